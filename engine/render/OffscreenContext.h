#pragma once

#include <memory>

namespace engine::render {

// Creates an OpenGL context without a window and makes it current. Returns null if this machine offers none.
std::shared_ptr<void> MakeOffscreenContext();

}  // namespace engine::render
