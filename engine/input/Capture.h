#pragma once

// For code that handles input before the game does, or that knows when no more input will come.
namespace engine::input {

// Claims a finger for the caller: Touches omits it until it is lifted. With finger 0, HoverPosition and the mouse wheel
// are also hidden in this frame. PointerPosition and the keys still include it.
void CaptureFinger(int finger);

void CancelTouches();  // takes effect in the next frame

}  // namespace engine::input
