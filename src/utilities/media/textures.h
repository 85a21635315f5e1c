#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/media/pictures.h"
#include "engine/render/texture.h"

using TexturePointer = std::shared_ptr<Texture>;

struct PictureSize {
  int width = 0;
  int height = 0;
  friend bool operator==(const PictureSize&, const PictureSize&) = default;
};

// Pictures in memory. Where a texture is returned it is new, and nothing stands for none.
namespace Texture2DUtilities {

// Nothing, with an error in the log, for what is no picture or has a longer side.
TexturePointer LoadTextureFromBytes(const std::string& bytes,
                                    int longestSide = Pictures::longestSide);
TexturePointer LoadTextureFromPath(const std::string& path);
void SetDownloadedTextureSettings(Texture& texture);
void SetColor(Texture& tex2, const Color& color);
TexturePointer Copy(const Texture& original);

// The size with the longer side cut down to the limit.
PictureSize GetResizeSizeKeepAspect(const Texture* resizeThis, int maxSize);
TexturePointer ResizeImage(const Texture& original, int maxSideSize);
TexturePointer ResizeImageFromPath(const std::string& pathToFullImage, int maxSideSize);
void ResizeImageFromPathAndSaveToPath(const std::string& pathToFullImage, int maxSideSize,
                                      const std::string& saveResizedImageToPath,
                                      bool overwriteExisting);
// Throws ImageCropOutOfBoundsException.
TexturePointer Crop(const Texture& imageToCrop, Vec2 positionToCropFrom, Vec2 cropSize);

bool IsSameTextureData(const Texture* textureA, const Texture* textureB);
std::string GetHash(const Texture& texture);
TexturePointer GenerateFakeTexture(int width, int height);
bool IsTextureEmpty(const Texture& texture);  // all of it transparent black

}  // namespace Texture2DUtilities

// Raw pixels in files: red, green, blue and alpha of each, and nothing else.
namespace ColorUtilities {
void SaveColor32Data(const std::string& filePath, const std::vector<uint8_t>& pixels);
std::vector<uint8_t> LoadColor32Data(const std::string& filePath, int width, int height);
}  // namespace ColorUtilities
