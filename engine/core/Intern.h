#pragma once

#include <string_view>

namespace engine {

// Returns the shared copy of a string that is used often, such as a member's name: equal strings have the same address.
// The copy is never freed. Any thread may call it, without locks.
std::string_view Intern(std::string_view text);

}  // namespace engine
