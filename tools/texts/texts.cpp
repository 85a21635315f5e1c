// Lists, shows and translates the texts of a table. Without arguments it tells how.
#include <chrono>
#include <iostream>
#include <thread>

#include "developer/texts_tool.h"
#include "engine/engine.h"

int main(int count, char** arguments) {
  const auto run = developer::RunTextsTool({arguments + 1, arguments + count});
  constexpr std::chrono::duration<double> frame(0.01);
  while (!run.IsDone()) {
    std::this_thread::sleep_for(frame);
    Engine::Step(frame.count());
  }
  const auto result = run.Value();
  for (const auto& line : result.lines) std::cout << line << '\n';
  return result.exitCode;
}
