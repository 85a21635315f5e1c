// tour FILE --out FOLDER [--size 400x800] [--density 2] [--seed N] [--mouse] [--scene NAME]
//      [--theme dark] [--notch] [--data FOLDER] [--list] [--times]
#include <iostream>

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/ui/control.h"
#include "engine/ui/label.h"
#include "tests/tours/driver/tour.h"

using namespace tours;

namespace {

struct Command {
  std::string file;
  bool list = false;
  Options options;
};

// Options are looked up in two tables that point into the command, so a new switch or text needs
// just a line there. Numbers and sizes are converted one by one. Any other word is taken as the
// script's file, and the last one wins.
Command Read(int count, char** arguments) {
  Command command;
  Options& options = command.options;
  const std::map<std::string, bool*> switches{{"--mouse", &options.mouse},
                                              {"--notch", &options.notch},
                                              {"--times", &options.times},
                                              {"--list", &command.list}};
  const std::map<std::string, std::string*> texts{{"--out", &options.out},
                                                  {"--scene", &options.scene},
                                                  {"--theme", &options.theme},
                                                  {"--data", &options.data}};
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    // Moves the loop's own index on, so the value is not read as an option afterwards; an option
    // at the very end throws.
    const auto value = [&] {
      if (++i >= count) throw StepFailed(name + " needs a value");
      return std::string(arguments[i]);
    };
    if (switches.contains(name)) {
      *switches.at(name) = true;
    } else if (texts.contains(name)) {
      *texts.at(name) = value();
    } else if (name == "--size") {
      options.size = ReadSize(value());
    } else if (name == "--density") {
      options.density = std::stof(value());
    } else if (name == "--seed") {
      options.seed = static_cast<unsigned>(std::stoul(value()));
    } else {
      command.file = name;
    }
  }
  return command;
}

// The addresses of all visible elements with their texts.
void List() {
  for (const auto& root : world.Roots()) {
    for (const auto* transform : root->GetAllBelow<RectTransform>(false)) {
      const SceneObject& object = *transform->object;
      const auto* label = object.Get<AnyLabel>();
      // Keeps what a script can read or operate: visible objects with a label or a control.
      if (!OnScreen::IsVisible(object) || (!label && !object.Get<Control>())) continue;
      std::cout << object.Path() << (label ? "  \"" + label->Text() + "\"" : "") << '\n';
    }
  }
}

// Checks both ways: each expected part has to turn up in the log, and each line at error level has
// to contain at least one of those parts. Other levels pass.
void CheckErrors(const LogRecorder& log, const std::vector<std::string>& expected) {
  for (const auto& part : expected) {
    if (!log.Has(part)) throw StepFailed("the log lacks the error " + part);
  }
  for (const LogLine& line : log.lines) {
    const auto isIn = [&](const std::string& part) { return line.text.find(part) != part.npos; };
    if (line.level != LogLevel::Error || std::ranges::any_of(expected, isIn)) continue;
    throw StepFailed("there are errors in the log: " + line.text);
  }
}

}  // namespace

// Runs the script, lists the elements if asked, and checks the log last, because errors may be
// logged although every step went well. Anything thrown on the way is printed and gives exit code
// 1.
int main(int count, char** arguments) {
  try {
    const Command command = Read(count, arguments);
    // Stands before the tour so that it also records what is logged while the app starts. Being
    // built first, it also outlives the tour.
    const LogRecorder log;
    Tour tour(command.options);
    if (!command.file.empty()) tour.RunFile(command.file);
    if (command.list) List();
    CheckErrors(log, tour.expectedErrors);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << "tour: " << error.what() << '\n';
    return 1;
  }
}
