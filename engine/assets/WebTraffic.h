#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// Total number of bytes received in responses so far. Any thread may read it.
inline std::atomic<std::int64_t> receivedBytes = 0;

}  // namespace engine
