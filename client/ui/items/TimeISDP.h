#pragma once

#include <cstdint>

#include "client/ui/items/BasicISDP.h"

// Base class of data providers for speed-ups. Counts down the remaining time, and subtracts what used items skip.
class TimeISDP : public BasicISDP {
 public:
  using BasicISDP::BasicISDP;

  float RemainingTime() const;  // changes once per second; negative once it is over
  void SetRemainingTime(float time);

  void OnUseItem(const Item& item) override;

 protected:
  bool m_isMilliseconds = false;  // unit of all times; otherwise seconds

 private:
  std::int64_t UnitsPerSecond() const { return m_isMilliseconds ? 1000 : 1; }

  float m_remainingTime = 0;  // remaining time at the server time m_setTS
  std::int64_t m_setTS = 0;
  float m_usedTime = 0;
};
