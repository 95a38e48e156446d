#pragma once

namespace engine::render {

// Draws on the active target what the developers' tools have laid out for this frame, if there are any.
void DrawGui();

}  // namespace engine::render
