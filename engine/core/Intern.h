#pragma once

#include <string_view>

namespace engine {

// The one shared copy of a text that is used again and again, such as a member's name: equal texts give the same
// address. It is never freed. Any thread may ask; none waits for another.
std::string_view Intern(std::string_view text);

}  // namespace engine
