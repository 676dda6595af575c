#pragma once

namespace engine {

/// Hands on what the window, the keyboard, the mouse, the touch screen and the game controllers have to say:
/// input to `Input`; focus, pause and quit to `FrameLoop`.
void pollDevices();

} // namespace engine
