/*
 * Loads, copies, scales, crops and compares textures, and keeps raw pixels in files. Sources may
 * have three channels or four, but copies, resized pictures and crops come out with four and with
 * mipmaps. The functions that take paths build on each other: bytes are decoded, the texture is
 * copied and scaled, and the result is saved. A picture that can't be decoded gives null and a log
 * entry, while a crop beyond the edges or a raw file that is too short throws.
 */
#include "utilities/media/textures.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/core/log.h"
#include "engine/media/pictures.h"
#include "engine/system/files.h"
#include "utilities/data/exceptions.h"
#include "utilities/system/files.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"

namespace {

// Four bytes for each pixel, whatever the texture has.
std::vector<uint8_t> FourChannels(std::vector<uint8_t> pixels, int channels) {
  // Four channels pass through unchanged; anything else is read as three bytes for each pixel.
  if (channels == 4) return pixels;
  std::vector<uint8_t> all;
  all.reserve(pixels.size() / 3 * 4);
  // Each pixel gets an opaque alpha, so {1, 2, 3} becomes {1, 2, 3, 255} and 6 bytes become 8. The
  // condition leaves out an incomplete pixel at the end.
  for (size_t i = 0; i + 2 < pixels.size(); i += 3) {
    all.insert(all.end(), {pixels[i], pixels[i + 1], pixels[i + 2], 255});
  }
  return all;
}

// The usual format: four channels, with mipmaps.
TexturePointer MakeTexture(int width, int height, std::vector<uint8_t> pixels) {
  // The pixels have to fill the size exactly, with width * height * 4 bytes.
  auto texture = std::make_shared<Texture>(width, height, 4, true);
  texture->Reset(width, height, 4, std::move(pixels));
  return texture;
}

}  // namespace

TexturePointer Texture2DUtilities::LoadTextureFromBytes(const std::string& bytes, int longestSide) {
  if (bytes.empty()) return nullptr;
  // The size is a placeholder; the decoder puts the real picture into this texture.
  auto texture = std::make_shared<Texture>(2, 2);
  try {
    Pictures::Decode(bytes, *texture, longestSide);
  } catch (const InvalidData& error) {
    // Only data that is no picture ends in null. Other exceptions go on to the caller.
    Log::Error(std::string("could not read an image: ") + error.what());
    return nullptr;
  }
  SetDownloadedTextureSettings(*texture);
  return texture;
}

TexturePointer Texture2DUtilities::LoadTextureFromPath(const std::string& path) {
  return LoadTextureFromBytes(Files::ReadBytes(path));
}

void Texture2DUtilities::SetDownloadedTextureSettings(Texture& texture) {
  texture.filter = TextureFilter::Bilinear;  // photos are shown at any size
  texture.anisotropy = 0;
  // Clamping keeps the bilinear filter from mixing in colours of the opposite edge at the borders.
  texture.wrap = TextureWrap::Clamp;
  texture.Apply();
}

void Texture2DUtilities::SetColor(Texture& tex2, const Color& color) {
  for (int y = 0; y < tex2.Height(); ++y) {
    for (int x = 0; x < tex2.Width(); ++x) tex2.SetPixel(x, y, color);
  }
  // Once after all pixels, not for each of them.
  tex2.Apply();
}

// Takes over size and pixels only. Filter, wrap and anisotropy of the original aren't carried
// along.
TexturePointer Texture2DUtilities::Copy(const Texture& original) {
  return MakeTexture(original.Width(), original.Height(),
                     FourChannels(original.Pixels(), original.Channels()));
}

PictureSize Texture2DUtilities::GetResizeSizeKeepAspect(const Texture* resizeThis, int maxSize) {
  if (!resizeThis) {
    Log::Error("texture to resize is null!");
    return {maxSize, maxSize};
  }
  const int width = resizeThis->Width();
  const int height = resizeThis->Height();
  // Both sides have to be below the limit here. One that equals it goes through the calculation,
  // where a longer side of exactly maxSize gives the factor 1 and the size stays.
  if (width < maxSize && height < maxSize) return {width, height};
  const auto shorter = static_cast<float>(std::min(width, height));
  // 4000 by 3000 with a limit of 1024 gives the factor 3.90625, and 3000 / 3.90625 is 768, so the
  // result is 1024 by 768. maxSize has to be positive.
  const float factor = static_cast<float>(std::max(width, height)) / static_cast<float>(maxSize);
  // Halves go to the even neighbour. A very thin picture keeps a pixel.
  const int rounded = std::max(1, static_cast<int>(std::nearbyint(shorter / factor)));
  return width > height ? PictureSize{maxSize, rounded} : PictureSize{rounded, maxSize};
}

TexturePointer Texture2DUtilities::ResizeImage(const Texture& original, int maxSideSize) {
  auto copy = Copy(original);
  // Pictures are only made smaller. One of 500 by 300 with a limit of 1024 comes back as a copy of
  // the same size, and the original is left alone in either case.
  if (maxSideSize < original.Width() || maxSideSize < original.Height()) {
    const auto size = GetResizeSizeKeepAspect(&original, maxSideSize);
    copy->Scale(size.width, size.height);
  }
  return copy;
}

TexturePointer Texture2DUtilities::ResizeImageFromPath(const std::string& pathToFullImage,
                                                       int maxSideSize) {
  const auto texture = LoadTextureFromPath(pathToFullImage);
  // Null from the loader means an empty file or one that can't be decoded.
  if (texture) return ResizeImage(*texture, maxSideSize);
  Log::Error("failed to get image from path: " + pathToFullImage);
  return nullptr;
}

void Texture2DUtilities::ResizeImageFromPathAndSaveToPath(const std::string& pathToFullImage,
                                                          int maxSideSize,
                                                          const std::string& saveResizedImageToPath,
                                                          bool overwriteExisting) {
  const auto resized = ResizeImageFromPath(pathToFullImage, maxSideSize);
  if (!resized) return;
  if (saveResizedImageToPath.empty()) {
    Log::Error("didnt get path to save resized image to, not saved");
    return;
  }
  // Without leave to overwrite, an existing file is kept and only a log entry tells of it. The
  // savers below can therefore be told to overwrite.
  if (!overwriteExisting && Files::Exists(saveResizedImageToPath)) {
    Log::Info("not overriding exisiting image file");
    return;
  }
  // Lower case serves the comparison alone, so ".PNG" is found too; the file is saved under the
  // path as it was given.
  const auto target = ToLower(saveResizedImageToPath);
  if (target.find(".png") != std::string::npos) {
    IOUtilities::SaveTextureToPNGFile(*resized, saveResizedImageToPath, true);
  } else if (target.find(".jpg") != std::string::npos) {
    IOUtilities::SaveTextureToJPGFile(*resized, saveResizedImageToPath, 100, true);
  }
}

TexturePointer Texture2DUtilities::Crop(const Texture& imageToCrop, Vec2 positionToCropFrom,
                                        Vec2 cropSize) {
  const Vec2 end = positionToCropFrom + cropSize;
  // The end may touch the edge: in a picture 100 wide, a crop from 60 may be 40 wide but not 41. A
  // size of 0 fits as well.
  const bool fits = positionToCropFrom.x >= 0 && positionToCropFrom.y >= 0 && cropSize.x >= 0 &&
                    cropSize.y >= 0 && end.x <= static_cast<float>(imageToCrop.Width()) &&
                    end.y <= static_cast<float>(imageToCrop.Height());
  if (!fits) {
    throw ImageCropOutOfBoundsException("cropping is outside of the actual image, cannot do that");
  }
  // Fractions are cut off only after the check. That can't push the block over the edge, as start
  // and size both only get smaller: 10.5 and 5.5 end at 16, while 10 and 5 end at 15.
  const auto width = static_cast<int>(cropSize.x);
  const auto height = static_cast<int>(cropSize.y);
  const auto block = imageToCrop.GetBlock(static_cast<int>(positionToCropFrom.x),
                                          static_cast<int>(positionToCropFrom.y), width, height);
  return MakeTexture(width, height, FourChannels(block, imageToCrop.Channels()));
}

bool Texture2DUtilities::IsSameTextureData(const Texture* textureA, const Texture* textureB) {
  // Two null textures don't count as the same either.
  if (!textureA || !textureB) {
    Log::Info("One of the textures is null");
    return false;
  }
  // Sizes are compared first, which spares hashing two pictures that can't match.
  if (textureA->Width() != textureB->Width() || textureA->Height() != textureB->Height()) {
    Log::Info(
        Format("Texture dimensions do not match: A({0}x{1}), B({2}x{3})",
               {textureA->Width(), textureA->Height(), textureB->Width(), textureB->Height()}));
    return false;
  }
  const auto hashA = GetHash(*textureA);
  const auto hashB = GetHash(*textureB);
  Log::Info("Hash A: " + hashA + ", Hash B: " + hashB);
  Log::Info("Hashes equal: " + TextOf(hashA == hashB));
  // Equal hashes are taken as equal pictures; the pixels themselves aren't compared.
  return hashA == hashB;
}

std::string Texture2DUtilities::GetHash(const Texture& texture) { return Pictures::Hash(texture); }

TexturePointer Texture2DUtilities::GenerateFakeTexture(int width, int height) {
  auto texture = std::make_shared<Texture>(width, height, 4, true);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      // A gradient: the first channel grows with x and the second with y, while the other two stay
      // full. With a width of 4 the first takes the values 0, 0.25, 0.5 and 0.75, so it doesn't
      // reach 1.
      texture->SetPixel(x, y,
                        {static_cast<float>(x) / static_cast<float>(width),
                         static_cast<float>(y) / static_cast<float>(height), 1, 1});
    }
  }
  texture->Apply();
  return texture;
}

bool Texture2DUtilities::IsTextureEmpty(const Texture& texture) {
  const auto& pixels = texture.Pixels();
  if (texture.Channels() < 4) return pixels.empty();  // without alpha all is opaque
  // Colour bytes count as well as alpha, so a fully transparent white pixel makes the texture not
  // empty. A texture without pixels is empty, as all_of is true for nothing.
  return std::ranges::all_of(pixels, [](uint8_t byte) { return byte == 0; });
}

// The file holds the bare bytes without a size, so whoever loads it has to know width and height.
void ColorUtilities::SaveColor32Data(const std::string& filePath,
                                     const std::vector<uint8_t>& pixels) {
  // These files are large and of no use after this run, so nobody waits for the disk.
  if (const auto folder = std::filesystem::path(filePath).parent_path(); !folder.empty()) {
    Files::CreateFolders(folder.string());
  }
  std::ofstream file(filePath, std::ios::binary);
  file.write(reinterpret_cast<const char*>(pixels.data()), std::ssize(pixels));
  // The stream buffers, so a full disk may show only when the rest is written out here. The test
  // has to come after the close to notice that.
  file.close();
  if (!file) throw Error("can't write " + filePath);
}

std::vector<uint8_t> ColorUtilities::LoadColor32Data(const std::string& filePath, int width,
                                                     int height) {
  const auto bytes = Files::ReadBytes(filePath);
  // Multiplied as size_t, because 20000 by 30000 pixels need 2.4 billion bytes, more than an int
  // of 32 bits holds.
  const auto needed = size_t{4} * static_cast<size_t>(width) * static_cast<size_t>(height);
  // Negative sides need a test of their own: -1 times -1 gives 1 in size_t too, and 4 bytes would
  // seem enough.
  if (width < 0 || height < 0 || bytes.size() < needed) {
    throw InvalidData(filePath + " holds fewer pixels than expected");
  }
  // Bytes beyond the needed ones are left out, so a longer file is accepted.
  return {bytes.begin(), bytes.begin() + static_cast<ptrdiff_t>(needed)};
}
