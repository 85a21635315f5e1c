#pragma once

// Lower floors can't include higher ones. Where one needs something from above, it has a global
// function for that, and all of these are plugged in here.
void ConnectFloors();
