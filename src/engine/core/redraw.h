#pragma once
#include <cstdint>

// The app lays out and draws only after something visible changed. Whoever changes something that
// can be seen says so here; what is computed from it at drawing time needs no call of its own.
inline bool pictureChanged = true;
inline uint64_t pictureChanges = 0;  // for those who look what changed, in their own time
inline void RequestDraw() {
  pictureChanged = true;
  ++pictureChanges;
}
// The same for what cameras see. While only the interface changes, its picture is used again.
inline uint64_t sceneChanges = 0;
inline void RequestSceneDraw() {
  ++sceneChanges;
  RequestDraw();
}
