#pragma once
#include <string_view>

namespace server {

// The longer side of a JPEG, in pixels; 0 if the bytes aren't one of the plain kind that the app
// writes: baseline, and all of it in one scan. Others can cost whoever opens them seconds.
int SideOfPlainJpeg(std::string_view bytes);

}  // namespace server
