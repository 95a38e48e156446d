#pragma once

#include <filesystem>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// Measures the device for a second or so: a table of milliseconds for writing and reading files in that folder,
// arithmetic and copying. What failed has -1. Any thread.
engine::Json RunBenchmarks(const std::filesystem::path& folder);

}  // namespace Hux::Zentro
