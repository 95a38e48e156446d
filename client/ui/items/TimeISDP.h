#pragma once

#include <cstdint>

#include "client/ui/items/BasicISDP.h"

// The base of providers for speed-ups: it counts down what they shorten, and takes off at once what was used.
class TimeISDP : public BasicISDP {
 public:
  using BasicISDP::BasicISDP;

  float RemainingTime() const;  // in whole steps of a second; below 0 when it is over
  void SetRemainingTime(float time);

  void OnUseItem(const Item& item) override;

 protected:
  bool m_isMilliseconds = false;  // what all times are in; else in seconds

 private:
  std::int64_t UnitsPerSecond() const { return m_isMilliseconds ? 1000 : 1; }

  float m_remainingTime = 0;  // at m_setTS, by the server's clock
  std::int64_t m_setTS = 0;
  float m_usedTime = 0;
};
