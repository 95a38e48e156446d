#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// How many bytes servers have sent in answers so far, whoever asked for them. From any thread.
inline std::atomic<std::int64_t> receivedBytes = 0;

}  // namespace engine
