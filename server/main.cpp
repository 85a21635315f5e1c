#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <malloc.h>
#include <sys/file.h>
#include <sys/stat.h>

#include "server/listener.h"
#include "server/text.h"

namespace {

void Say(const std::string& text) {
  std::printf("%s\n", text.c_str());
  std::fflush(stdout);
}

void Complain(const std::string& text) { std::fprintf(stderr, "%s\n", text.c_str()); }

// A stranger's words stay in the outbox: a terminal would obey their control characters.
void ShowMail(const server::Mail& mail) {
  const auto link = mail.replyTo.empty() ? mail.Link() : "";
  Say("Mail to " + mail.to + ": " + mail.subject + "\n  " +
      (link.empty() ? "It is in the outbox." : link));
}

// False for a name that isn't among the values, or that lacks its own.
bool ReadArguments(int count, char** arguments, server::Texts& values) {
  for (int i = 1; i < count; i += 2) {
    if (!values.contains(arguments[i]) || i + 1 == count) return false;
    values[arguments[i]] = arguments[i + 1];
  }
  return true;
}

// `malloc` takes large pages only if the environment asks for them at the start. On these, a
// password is hashed in two thirds of the time.
void StartOnLargePages(char** arguments) {
  if (getenv("GLIBC_TUNABLES")) return;
  setenv("GLIBC_TUNABLES", "glibc.malloc.hugetlb=1", 1);
  execvp(arguments[0], arguments);  // should this fail, the server runs without them
}

// Before there are threads, so that none of them takes these signals.
sigset_t HoldBackEndSignals() {
  sigset_t signals;
  sigemptyset(&signals);
  for (const int signal : {SIGINT, SIGTERM}) sigaddset(&signals, signal);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  return signals;
}

// Lists take and free some megabytes each. Threads share what is kept for that; the memory of an
// archive goes back at once.
void SetUpMemory() {
  mallopt(M_ARENA_MAX, 8);
  mallopt(M_TOP_PAD, 4 << 20);
  mallopt(M_TRIM_THRESHOLD, 16 << 20);
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
}

// Until this process ends. A second server would write its own address into the deployment file.
void HoldFolder(const std::string& folder) {
  std::filesystem::create_directories(folder);
  const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  throw std::runtime_error("another server uses " + folder);
}

}  // namespace

int main(int count, char** arguments) {
  StartOnLargePages(arguments);
  server::Texts values = {{"--data", ""}, {"--port", "8470"}, {"--host", "127.0.0.1"}};
  const bool areKnown = ReadArguments(count, arguments, values);
  const auto port = server::ReadNumber(values["--port"]).value_or(-1);
  if (!areKnown || values["--data"].empty() || port < 0 || port > 65535) {
    Complain("usage: acupuncture-server --data FOLDER [--port N] [--host ADDRESS]");
    return 2;
  }
  umask(077);
  SetUpMemory();
  const sigset_t endSignals = HoldBackEndSignals();
  try {
    HoldFolder(values["--data"]);
    const server::Listener listener(
        values["--host"], static_cast<int>(port),
        {.folder = values["--data"], .log = Complain, .showMail = ShowMail});
    Say("Listening on " + listener.Address());
    int signal = 0;
    sigwait(&endSignals, &signal);
    return 0;
  } catch (const std::exception& error) {
    Complain(std::string("acupuncture-server: ") + error.what());
    return 1;
  }
}
