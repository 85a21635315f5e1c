// make_videos PICTURES SOUNDS OUTPUT_FOLDER
// A video for each meridian: its course, then its points in their order, each with its picture and
// its spoken name. All three folders are laid out like the shipped content.
#include <filesystem>
#include <future>
#include <iostream>

#include "clip_writer.h"

namespace {

using Path = std::filesystem::path;

struct Folders {
  Path pictures, sounds, output;
};

// For "LU" and 7 this gives en/LU_points/LU_7/_files, relative to whichever of the three folders
// it is joined to.
Path FilesOfPoint(const std::string& meridian, int number) {
  return Path("en") / (meridian + "_points") / (meridian + "_" + std::to_string(number)) / "_files";
}

void MakeVideo(const Folders& folders, const std::string& meridian) {
  const Path line = Path("en") / (meridian + "_line") / meridian / "_files";
  const Path video = folders.output / line / "points.mp4";
  // Opening the output doesn't create folders, so they have to be there before the ClipWriter.
  std::filesystem::create_directories(video.parent_path());
  try {
    ClipWriter clip(video);
    const auto addSlide = [&](const Path& files, const char* picture) {
      clip.AddSlide(folders.pictures / files / picture,
                    folders.sounds / files / "pronunciation.mp3");
    };
    addSlide(line, "course.jpg");
    // Numbers count from 1 and the first one without a sound folder ends the video, so points
    // after a gap are left out. A missing picture throws instead.
    for (int number = 1; exists(folders.sounds / FilesOfPoint(meridian, number)); ++number) {
      addSlide(FilesOfPoint(meridian, number), "location_near.jpg");
    }
    // The destructor writes no trailer, so this has to come before the clip goes out of scope.
    clip.Finish();
  } catch (const std::exception& failure) {
    throw std::runtime_error("can't make " + video.string() + ": " + failure.what());
  }
  copy_file(folders.pictures / FilesOfPoint(meridian, 1) / "location_wide.jpg",
            folders.output / line / "points_preview.jpg");
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 4) {
    std::cerr << "usage: make_videos PICTURES SOUNDS OUTPUT_FOLDER\n";
    return 2;
  }
  av_log_set_level(AV_LOG_ERROR);
  try {
    const Folders folders{arguments[1], arguments[2], arguments[3]};
    std::vector<std::future<void>> videos;
    for (const auto& entry : std::filesystem::directory_iterator(folders.sounds / "en")) {
      const std::string name = entry.path().filename();
      if (!name.ends_with("_line")) continue;
      // Each video gets its own thread, with its own copies of the folders and the name. "LU_line"
      // is cut at its first underscore to "LU".
      videos.push_back(
          std::async(std::launch::async, MakeVideo, folders, name.substr(0, name.find('_'))));
    }
    // Rethrows a task's failure here. The other futures wait for their threads when the vector is
    // destroyed, so all work has ended before the message is printed.
    for (auto& video : videos) video.get();
  } catch (const std::exception& failure) {
    std::cerr << "make_videos: " << failure.what() << "\n";
    return 1;
  }
}
