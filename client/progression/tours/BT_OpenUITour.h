#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// Lets what was open close first.
class BT_OpenUIWaitTick : public BTBehavior {
 public:
  explicit BT_OpenUIWaitTick(int tickCount) : tickCount(tickCount) {}
  Status Update() override { return ticks == tickCount ? Status::Success : (++ticks, Status::Running); }

 private:
  const int tickCount;
  int ticks = 0;
};

// Opens a screen by its name: "ChatUI", "AvE", or "Store" with the section before or behind it. Where nobody knows it, the
// player is told by texts of that name where he finds it.
struct BT_OpenUITour : BTSequence {
  explicit BT_OpenUITour(const std::string& UIName);
};
