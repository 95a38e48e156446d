#pragma once

#include <string>

// The drawing of a frame.
namespace engine::render {

void DrawFrame();

// The last frame as a PNG file. False, and a log line, when there is none or it cannot be written.
bool SavePicture(const std::string& file);

}  // namespace engine::render
