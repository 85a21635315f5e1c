#pragma once
#include <memory>
#include <string>
#include <string_view>

class Texture;

// PNG and JPEG, recognised by their content.
namespace Pictures {

constexpr int longestSide = 16384;

// The texture takes the picture's size, with four channels. What is no sound picture, or has a
// longer side, throws InvalidData and leaves the texture as it was. A photo is turned as its camera
// was held.
void Decode(std::string_view bytes, Texture& texture, int longest = longestSide);
std::shared_ptr<Texture> Read(const std::string& path);

std::string ToPng(const Texture& texture);
// Quality 1 to 100. What is transparent stands on white.
std::string ToJpeg(const Texture& texture, int quality);

// 32 hexadecimal digits, equal for equal pictures. For comparisons within one run.
std::string Hash(const Texture& texture);

}  // namespace Pictures
