#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/asset.h"

enum class TextureFilter { Point, Bilinear };
enum class TextureWrap { Clamp, Repeat, Mirror };

// A picture in memory, 8 bits a channel, red green blue (alpha), not multiplied by alpha. Row 0 is
// the bottom row. Pixels stay readable; the graphics memory gets them at the next drawing after
// Apply.
class Texture : public Asset {
 public:
  Texture(int width, int height, int channels = 4, bool withMipmaps = false);
  ~Texture() override;

  int Width() const { return width_; }
  int Height() const { return height_; }
  int Channels() const { return channels_; }

  std::vector<uint8_t>& Pixels() { return pixels_; }
  const std::vector<uint8_t>& Pixels() const { return pixels_; }
  Color GetPixel(int x, int y) const;
  void SetPixel(int x, int y, const Color& color);
  // Both throw std::out_of_range for a block that isn't wholly inside.
  std::vector<uint8_t> GetBlock(int x, int y, int width, int height) const;
  void SetBlock(int x, int y, int width, int height, const std::vector<uint8_t>& pixels);
  void Reset(int width, int height, int channels, std::vector<uint8_t> pixels);  // and applies
  void Scale(int width, int height);                                             // and applies
  std::vector<uint8_t> ScaledPixels(int width, int height) const;                // on any thread
  void Apply();
  // For a texture that only the interface shows, when nothing outside the block has changed.
  void ApplyBlock(int x, int y, int width, int height);

  TextureFilter filter = TextureFilter::Bilinear;
  TextureWrap wrap = TextureWrap::Clamp;
  int anisotropy = 1;
  bool withMipmaps = false;

  struct OnCard;  // the renderer's side of it
  std::unique_ptr<OnCard> onCard;
  uint32_t version = 1;

 protected:
  struct WithoutPixels {};
  Texture(int width, int height, WithoutPixels);

 private:
  void CheckBlock(int x, int y, int width, int height) const;

  int width_, height_, channels_;
  std::vector<uint8_t> pixels_;
};
