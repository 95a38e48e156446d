#pragma once

#include <filesystem>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// Measures the speed of the device, which takes about a second. Returns the milliseconds for writing and reading files
// in the folder, for arithmetic and for copying memory; -1 for a measurement that failed. Any thread.
engine::Json RunBenchmarks(const std::filesystem::path& folder);

}  // namespace Hux::Zentro
