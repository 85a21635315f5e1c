#pragma once

// What outlives scene and managers goes back to what a new process has. A new global that keeps
// state gets its line in globals.cpp.
void ResetAppGlobals();
void ResetGlobals();  // also the system: folders, preferences, screen, input, network
