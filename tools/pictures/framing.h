#pragma once
#include <array>

#include "stage.h"

// How close the pictures of a point come.
enum class Closeness { Near, Wide };

// All is shown on the right side of the body, as a search selects it.

// Near: its surroundings, as the app shows them when it is selected. Wide: the limb or the part of
// the body on which it lies, from a side that one knows.
Shot FramePoint(const SelectionObject& point, Closeness closeness, Stage& stage);

// Whether a near picture of the one names the other.
bool AreNeighbours(const SelectionObject& point, const SelectionObject& other);

// The whole course of a meridian from two sides.
std::array<Shot, 2> FrameCourse(const SelectionObject& line);
// Which of these two shows a first or last point that the body hides in both.
size_t ShotOfHiddenEnd(const SelectionObject& end);
