#pragma once

#include <memory>
#include <string>

#include "engine/assets/FileSet.h"

namespace engine {

// The files that ship with the game, as they are: "text/env.json". The path is directories::PackageData(). Objects are
// made of them by resources::Load, on the main thread; this is for all others. One that is broken is as good as empty.
std::shared_ptr<const FileSet> OpenPackage(const std::string& path);

}  // namespace engine
