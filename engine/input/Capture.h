#pragma once

// For code that handles input before the game does, and for the window, which cancels touches when the game is paused.
namespace engine::input {

// Claims a finger for the caller: Touches omits it until it is lifted. With finger 0, HoverPosition and the mouse wheel
// are also hidden in this frame. PointerPosition and Key::Mouse0 still follow the finger.
void CaptureFinger(int finger);

void CancelTouches();  // takes effect in the next frame

}  // namespace engine::input
