// Measures the app without a window and prints one table, each figure the median of several runs,
// beside the one in the file given. Nothing fails on a time.
//   measure FILE          compares with the table in FILE
//   measure FILE --keep   writes the new table there
//   measure --once NAME   one run of one measurement
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <map>
#include <sys/resource.h>
#include <unistd.h>

#include "tests/measure/measuring.h"

namespace measuring {
namespace {

const auto processStart = std::chrono::steady_clock::now();

struct Listed {
  void (*measure)();
  int runs;
};

std::map<std::string, Listed>& Measurements() {
  static std::map<std::string, Listed> all;
  return all;
}

// In the order in which they were measured.
struct Figures {
  std::vector<std::pair<std::string, std::vector<double>>> rows;

  std::vector<double>& operator[](const std::string& name) {
    const auto row = std::ranges::find(rows, name, [](const auto& each) { return each.first; });
    return row == rows.end() ? rows.emplace_back(name, std::vector<double>()).second : row->second;
  }
};

// In a process of its own, for the start counts. False if it failed.
bool RunOnce(const std::string& program, const std::string& name, Figures& figures) {
  FILE* pipe = popen((program + " --once " + name + " 2>/dev/null").c_str(), "r");
  char line[200];
  while (fgets(line, sizeof line, pipe)) {
    const std::string text = line;
    const size_t tab = text.find('\t');
    if (tab != std::string::npos)
      figures[text.substr(0, tab)].push_back(std::stod(text.substr(tab)));
  }
  return pclose(pipe) == 0;
}

std::map<std::string, double> ReadTable(const std::string& file) {
  std::map<std::string, double> table;
  std::ifstream stream(file);
  for (std::string line; std::getline(stream, line);) {
    const size_t tab = line.find('\t');
    if (tab != std::string::npos) table[line.substr(0, tab)] = std::stod(line.substr(tab));
  }
  return table;
}

// Returns the new table.
std::string Print(const Figures& figures, const std::map<std::string, double>& last) {
  std::string table;
  std::printf("%-56s %10s %10s\n", "", "now", "last");
  for (const auto& [name, values] : figures.rows) {
    const double value = Median(values);
    const auto before = last.find(name);
    std::printf("%-56s %10.3g ", name.c_str(), value);
    std::printf(before == last.end() ? "\n" : "%10.3g\n",
                before == last.end() ? 0 : before->second);
    char line[200];
    std::snprintf(line, sizeof line, "%s\t%.3g\n", name.c_str(), value);
    table += line;
  }
  return table;
}

}  // namespace

Measurement::Measurement(const std::string& name, void (*measure)(), int runs) {
  Measurements()[name] = {measure, runs};
}

void Report(const std::string& figure, double value) {
  std::printf("%s\t%g\n", figure.c_str(), value);
}

double Now() {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - processStart)
      .count();
}

double ProcessorTime() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  const auto seconds = [](const timeval& time) {
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
  };
  return (seconds(usage.ru_utime) + seconds(usage.ru_stime)) * 1000;
}

double MemoryInUse() {
  long pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

double TimeOf(const std::function<void()>& work) {
  const double begin = Now();
  work();
  return Now() - begin;
}

double Median(std::vector<double> values) {
  std::ranges::sort(values);
  return values.empty() ? 0 : values[values.size() / 2];
}

double MedianOf(int count, const std::function<void()>& work) {
  std::vector<double> times;
  for (int i = 0; i < count; ++i) times.push_back(TimeOf(work));
  return Median(std::move(times));
}

}  // namespace measuring

int main(int count, char** arguments) {
  using namespace measuring;
  const std::string first = count > 1 ? arguments[1] : "";
  if (first == "--once" && count > 2) {
    Measurements().at(arguments[2]).measure();
    return 0;
  }
  Figures figures;
  for (const auto& [name, listed] : Measurements()) {
    for (int run = 0; run < listed.runs; ++run) {
      if (RunOnce(arguments[0], name, figures)) continue;
      std::fprintf(stderr, "The measurement \"%s\" failed.\n", name.c_str());
      return 1;
    }
  }
  const std::string table = Print(figures, ReadTable(first));
  if (count > 2) std::ofstream(first) << table;
}
