#pragma once

// For who comes before the game, and for who knows that no more news of the player will come.
namespace engine::input {

// From now on that finger is the caller's alone: Touches leaves it out until it is lifted, and with finger 0 nobody
// else hears what the mouse does in this frame. Pointer and keys tell of it all the same.
void Take(int finger);

void CancelTouches();  // in the next frame

}  // namespace engine::input
