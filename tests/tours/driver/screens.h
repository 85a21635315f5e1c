#pragma once
#include <map>
#include <string>

class SceneObject;

// The screens of the app, as its scene has them: a new one needs no line in any list.
namespace tours {

using Screens = std::map<std::string, bool>;  // by address: whether it was seen
void NoteScreens(Screens& screens, bool withInactive);

std::string KindOf(const SceneObject& object);  // its address; the rows of a list count as one

}  // namespace tours
