#include "engine/system/programs.h"

#include <cerrno>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/clock.h"
#include "engine/core/log.h"

namespace {

std::vector<char*> ToArgv(const std::vector<std::string>& arguments) {
  std::vector<char*> texts;
  for (const auto& argument : arguments) texts.push_back(const_cast<char*>(argument.c_str()));
  texts.push_back(nullptr);
  return texts;
}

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
    const auto texts = ToArgv(arguments);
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

// 0 if it can't be started. The end of our terminal, or a Control+C there, doesn't reach it.
pid_t StartApart(const std::vector<std::string>& arguments) {
  const auto texts = ToArgv(arguments);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) {
    posix_spawn_file_actions_addopen(&actions, stream, "/dev/null", O_RDWR, 0);
  }
  pid_t process = 0;
  const int failure =
      posix_spawnp(&process, texts[0], &actions, &attributes, texts.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  posix_spawnattr_destroy(&attributes);
  return failure == 0 ? process : 0;
}

// An ended program stays in the system's list until somebody has asked how it ended.
Task<> WaitForEnd(pid_t process) {
  while (waitpid(process, nullptr, WNOHANG) == 0) co_await Seconds{1};
}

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

Task<bool> OpenOnDesktop(std::string target) {
  if (target.starts_with('-')) co_return false;  // that would be an option
  const pid_t opener = StartApart({"xdg-open", target});
  if (opener == 0) {
    Log::Warning("xdg-open is missing");
    co_return false;
  }
  constexpr double secondsToFail = 3;
  for (const double start = now.real; now.real - start < secondsToFail;) {
    int status = 0;
    if (waitpid(opener, &status, WNOHANG) != 0) co_return status == 0;
    co_await NextFrame{};
  }
  WaitForEnd(opener).Forget();  // where there is no desktop, it is the browser itself
  co_return true;
}
