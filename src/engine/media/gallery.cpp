/*
 * Lets the user pick a picture, loads it at a limited size, and saves textures under names that
 * are still free. Picking runs as a task, through the replaceable picker or else through a desktop
 * dialog in another program. Load and Save turn an Error into a log line and an empty result, so
 * callers check what they get.
 */
#include "engine/media/gallery.h"

#include <algorithm>
#include <cctype>
#include <filesystem>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/programs.h"

namespace {

// The dialogs that desktops bring along.
std::vector<std::vector<std::string>> DialogsFor(const std::string& title) {
  const auto folder = folders.pictures + "/";
  return {{"zenity", "--file-selection", "--title=" + title, "--filename=" + folder,
           "--file-filter=*.png *.jpg *.jpeg *.PNG *.JPG *.JPEG"},
          {"kdialog", "--title", title, "--getopenfilename", folder, "image/png image/jpeg"}};
}

// The title comes by value because the coroutine may outlive the caller's string.
Task<std::string> AskOnDesktop(std::string title) {
  if (!application.isOnScreen) co_return "";
  for (const auto& dialog : DialogsFor(title)) {
    auto answer = co_await RunProgram(dialog);
    // Only a missing program leads on to the next dialog. One that ran gives the final answer, and
    // a failing exit code, as after cancelling, counts as no picture.
    if (!answer.wasFound) continue;
    if (answer.output.ends_with('\n')) answer.output.pop_back();
    co_return answer.exitCode == 0 ? answer.output : "";
  }
  throw NotSupported("no picture can be picked: neither zenity nor kdialog is installed");
}

std::string ExtensionOf(const std::string& name) {
  auto extension = std::filesystem::path(name).extension().string();
  std::ranges::transform(extension, extension.begin(),
                         [](unsigned char c) { return std::tolower(c); });
  return extension;
}

}  // namespace

Task<std::string> Gallery::PickImage(std::string title, std::string mediaType) {
  return picker ? picker(std::move(title), std::move(mediaType)) : AskOnDesktop(std::move(title));
}

std::shared_ptr<Texture> Gallery::Load(const std::string& path, int longestSide) {
  try {
    auto texture = Pictures::Read(path);
    const int longest = std::max(texture->Width(), texture->Height());
    const auto scaled = [&](int side) {
      // With a limit of 1000, 4000 x 3000 becomes 1000 x 750. The product is taken in 64 bits, and
      // a very thin picture keeps at least one pixel.
      return std::max(1, static_cast<int>(static_cast<int64_t>(side) * longestSide / longest));
    };
    if (longest > longestSide) texture->Scale(scaled(texture->Width()), scaled(texture->Height()));
    texture->withMipmaps = true;
    return texture;
  } catch (const Error& error) {
    Log::Error(error.what());
    return nullptr;
  }
}

Gallery::Saved Gallery::Save(const Texture& texture, const std::string& album,
                             const std::string& name) {
  auto extension = ExtensionOf(name);
  const bool isJpeg = extension == ".jpg" || extension == ".jpeg";
  const bool isNamed = isJpeg || extension == ".png";
  // Cut from the name itself to keep its capitals: "Cat.JPG" gives ".JPG" and "Cat", while "v1.2"
  // stays whole and gets ".png".
  extension = isNamed ? name.substr(name.size() - extension.size()) : ".png";
  const auto stem = isNamed ? name.substr(0, name.size() - extension.size()) : name;
  try {
    const auto start = Files::JoinInside(folders.pictures, album + "/" + stem);
    if (start.empty()) return {};
    Files::RemoveUnfinished(std::filesystem::path(start).parent_path());
    auto path = start + extension;
    // A second "cat.png" becomes "cat 2.png", the next "cat 3.png".
    for (int i = 2; Files::Exists(path); ++i) path = start + " " + std::to_string(i) + extension;
    Files::Write(path, isJpeg ? Pictures::ToJpeg(texture, 95) : Pictures::ToPng(texture));
    return {true, path};
  } catch (const Error& error) {
    Log::Error(error.what());
    return {};
  }
}
