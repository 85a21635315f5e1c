#pragma once

class Window;

// Serves those who wait for the end of the frame. The interface goes through its painting, but
// pixels take long and are made only if the app is about to read them.
void EndFrame(Window& window);
