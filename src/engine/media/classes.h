#pragma once

// Also the kinds of assets "texture:pictures/a.png" and "sound:sounds/a.mp3".
void AddMediaClasses();
