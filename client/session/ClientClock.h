#pragma once

#include <cstdint>

#include "client/rules/world/Clock.h"

// The server's clock for the rules of the world. It stands still within a frame, so that all rules agree.
class ClientClock : public WorldShared::IClock {
 public:
  std::int64_t GetTime() const override;

 private:
  mutable std::int64_t lastTimeUpdateFrame = -1;
  mutable std::int64_t timeMS = 0;
};
