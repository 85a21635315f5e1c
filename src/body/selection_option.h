#pragma once
#include "kit/command_manager.h"

// A named way of showing a part in its surroundings: hidden, seen through, alone. It gives a new
// command each time it is set, or nothing if it lacks what it needs; taking the option away undoes
// that command.
class SelectionOption : public Component, public virtual IGetableValue<Command> {};
