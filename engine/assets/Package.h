#pragma once

#include <memory>
#include <string>

#include "engine/assets/FileSet.h"

namespace engine {

// Opens the files that ship with the game, for code that reads their raw content by path, such as "text/env.json".
// `path` is directories::PackageData(). To create objects from them, use resources::Load on the main thread instead. A
// broken package counts as empty.
std::shared_ptr<const FileSet> OpenPackage(const std::string& path);

}  // namespace engine
