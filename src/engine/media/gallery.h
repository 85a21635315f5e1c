#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/task.h"

class Texture;

// The device's pictures. On a desktop the user's pictures folder stands in for a phone's gallery.
namespace Gallery {

// Lets the user pick one picture. Answers with its path or with none, and throws NotSupported on a
// desktop that has no dialog for it.
Task<std::string> PickImage(std::string title, std::string mediaType = "image/*");
// How the user is asked. Tests and tours put their own answer here.
inline std::function<Task<std::string>(std::string title, std::string mediaType)> picker;

// No side is longer than the limit. Nothing if it can't be read, with the reason in the log.
std::shared_ptr<Texture> Load(const std::string& path, int longestSide);

struct Saved {
  bool success = false;
  std::string path;
};
// As PNG, unless the name ends in .jpg or .jpeg. An existing picture is never replaced.
Saved Save(const Texture& texture, const std::string& album, const std::string& name);

}  // namespace Gallery
