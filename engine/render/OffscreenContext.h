#pragma once

#include <memory>

namespace engine::render {

// Makes an OpenGL context without a window and makes it current. Null when there is none to be had.
std::shared_ptr<void> MakeOffscreenContext();

}  // namespace engine::render
