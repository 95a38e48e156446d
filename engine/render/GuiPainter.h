#pragma once

namespace engine::render {

// Draws the developers' tools on the screen as they were laid out for this frame; does nothing if there are none.
void DrawGui();

}  // namespace engine::render
