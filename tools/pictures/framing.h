#pragma once
#include "stage.h"

// How close the pictures of a point come.
enum class Closeness { Near, Wide };

// Near: its surroundings, as the app shows them when it is selected. Wide: the limb or the part of
// the body on which it lies, from a side that one knows.
Shot FramePoint(const SelectionObject& point, Closeness closeness, Stage& stage);
