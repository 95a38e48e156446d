#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

namespace engine {

// The path of a file in the folder by a name that came from outside. None when that is absolute, has a drive letter or
// leads out of the folder, on any system.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

}  // namespace engine
