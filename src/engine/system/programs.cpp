#include "engine/system/programs.h"

#include <cerrno>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// A program under way. If nobody waits for it any more, it is ended.
struct Running {
  pid_t process = 0;
  int output = -1;

  ~Running() {
    if (output >= 0) close(output);
    if (process <= 0) return;
    kill(process, SIGTERM);
    waitpid(process, nullptr, 0);
  }

  bool Start(const std::vector<std::string>& arguments) {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return false;
    output = ends[0];
    fcntl(output, F_SETFL, O_NONBLOCK);
    std::vector<char*> texts;
    for (const auto& argument : arguments) texts.push_back(const_cast<char*>(argument.c_str()));
    texts.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    const int failure = posix_spawnp(&process, texts[0], &actions, nullptr, texts.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (failure != 0) process = 0;
    return failure == 0;
  }

  // False once all has been said.
  bool Read(std::string& text) const {
    char part[4096];
    ssize_t got = 0;
    while ((got = read(output, part, sizeof part)) > 0) text.append(part, static_cast<size_t>(got));
    return got < 0 && errno == EAGAIN;
  }
};

}  // namespace

Task<ProgramResult> RunProgram(std::vector<std::string> arguments) {
  ProgramResult result;
  Running program;
  result.wasFound = program.Start(arguments);
  if (!result.wasFound) co_return result;
  while (program.Read(result.output)) co_await NextFrame{};
  int status = 0;
  while (waitpid(program.process, &status, WNOHANG) == 0) co_await NextFrame{};
  program.process = 0;
  result.exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  co_return result;
}
