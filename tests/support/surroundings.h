#pragma once
#include <string>

// What tests and tours put around the app in the place of the real world.
namespace Surroundings {

// "2026-03-14 09:30:00", in UTC. From then on the date goes on with the frames.
void SetDate(const std::string& text);
void SkipMinutes(double minutes);  // moves the date alone: what waits for frames still waits

// These two count from the next start on; stop the app first. A device has its own files and
// preferences below the folder, and the first one is "desktop".
void UseDevice(const std::string& folder, const std::string& name);
void SetPlatform(const std::string& platform);  // "IPhonePlayer"

// What the gallery answers from now on: a file, or nothing as if the user had cancelled.
void PickFile(const std::string& path);
void PickPicture(int width, int height);  // one that is made for it

}  // namespace Surroundings
