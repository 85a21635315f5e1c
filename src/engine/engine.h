#pragma once
#include <functional>

class Window;

// The frame loop: what happens in which order, and whether anything has to be drawn.
namespace Engine {
// Registers the classes and the kinds of assets that the engine brings along.
void Start();

// Behaviour of one frame, without a picture: requests, scene loads, hooks, routines, tasks.
void Step(double seconds);
void Layout();  // if something visible changed; drawing comes with its own
// Lays out and draws, then goes on with what waits for the finished picture. What that changes is
// drawn, too.
void Draw(Window& window);
void Draw(Window& window, void (*drawPicture)());  // with something else for the painting
bool NeedsDrawing();

// Frames by the real clock until the app quits. At rest they come more slowly and draw nothing.
void Run(Window& window);

// Ends scene and assets while everything they may call is still there.
void Stop();
}  // namespace Engine
