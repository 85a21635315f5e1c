#pragma once

// The app lays out and draws only after something visible changed. Whoever changes something that
// can be seen says so here; what is computed from it at drawing time needs no call of its own.
inline bool pictureChanged = true;
inline void RequestDraw() { pictureChanged = true; }
