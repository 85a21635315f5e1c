#pragma once
#include <string>

// The base folders, none with a slash at its end. The app looks them up at its start; tests and
// tours put scratch folders in their place. Unset ones are empty, and no file can be written there.
struct Folders {
  std::string shipped;      // content that the app brings along, read-only
  std::string installed;    // all that belongs to the app, read-only
  std::string persistent;   // what the app writes, kept across runs and updates
  std::string preferences;  // the file of the preferences lies here
  std::string desktop;
  std::string pictures;  // stands in for a phone's gallery

  static Folders OfThisMachine();
  // All of them below one folder, which needs to hold nothing. Installed data stay where they are.
  static Folders Below(const std::string& root);
};
inline Folders folders;
