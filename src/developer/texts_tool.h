#pragma once
#include <string>
#include <vector>

#include "engine/core/task.h"

// The commands of the program "texts", which helps to maintain a table of interface texts.
namespace developer {

struct ToolResult {
  std::vector<std::string> lines;  // to print; what went wrong is in the log
  int exitCode = 0;
};
Task<ToolResult> RunTextsTool(std::vector<std::string> arguments);

}  // namespace developer
