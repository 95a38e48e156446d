#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

namespace engine {

// Returns the path of a file in the folder, given a name that came from outside. Returns nothing if the name is
// absolute, has a drive letter or leads out of the folder, on any system.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

}  // namespace engine
