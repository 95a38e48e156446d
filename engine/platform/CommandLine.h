#pragma once

#include <string_view>

namespace engine::platform {

bool WasStartedWith(std::string_view argument);  // whether that is one of the program's

}  // namespace engine::platform
