/*
 * Walks through a JPEG's segments without decoding it, and gives up with 0 at the first thing it
 * doesn't expect.
 */
#include "server/pictures.h"

#include <algorithm>

namespace server {
namespace {

constexpr int frame = 0xC0, huffmanTables = 0xC4, scan = 0xDA, quantization = 0xDB, restarts = 0xDD,
              firstOfApps = 0xE0, lastOfApps = 0xEF, comment = 0xFE;

bool IsPlain(int marker) {
  return marker == frame || marker == huffmanTables || marker == scan || marker == quantization ||
         marker == restarts || marker == comment || (marker >= firstOfApps && marker <= lastOfApps);
}

}  // namespace

int SideOfPlainJpeg(std::string_view bytes) {
  // Beyond the end this reads 0, which is no marker, so a file cut short ends the loop.
  const auto byte = [&](size_t place) {
    return place < bytes.size() ? static_cast<unsigned char>(bytes[place]) : 0;
  };
  const auto number = [&](size_t place) { return byte(place) << 8 | byte(place + 1); };
  if (!bytes.starts_with("\xFF\xD8")) return 0;
  int side = 0, colors = 0;
  // A segment's length counts its own two bytes but not the marker's: one at 2 with length 16
  // leads to 20.
  for (size_t place = 2;; place += 2 + number(place + 2)) {
    const int marker = byte(place + 1);
    if (byte(place) != 0xFF || !IsPlain(marker)) return 0;
    if (marker == frame) {
      const int height = number(place + 5), width = number(place + 7);
      if (side > 0 || height == 0 || width == 0) return 0;
      side = std::max(width, height);
      colors = byte(place + 9);
    }
    if (marker != scan) continue;
    if (byte(place + 4) != colors) return 0;  // the others would follow in further scans
    // Within the scan, a zero follows each byte that would begin a marker.
    size_t end = bytes.find('\xFF', place + 2);
    while (end != bytes.npos && byte(end + 1) == 0) end = bytes.find('\xFF', end + 2);
    // The first marker after the scan must be the end of the image, with no byte behind it.
    return bytes.substr(std::min(end, bytes.size())) == "\xFF\xD9" ? side : 0;
  }
}

}  // namespace server
