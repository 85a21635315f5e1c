#pragma once
#include <string>

// Where tests find their files. Only places.cpp is told the paths, so that all other test sources
// compile alike in every worktree.
std::string ProjectFolder();
std::string DataFolder();      // what the build made for the app
std::string TestDataFolder();  // tests/data, packed
