#pragma once

#include <string_view>

namespace engine::platform {

bool WasStartedWith(std::string_view argument);  // whether this is one of the program's arguments

}  // namespace engine::platform
