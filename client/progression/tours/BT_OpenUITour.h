#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// Waits for `tickCount` ticks of the tour, so that open windows can close first.
class BT_OpenUIWaitTick : public BTBehavior {
 public:
  explicit BT_OpenUIWaitTick(int tickCount) : tickCount(tickCount) {}
  Status Update() override { return ticks == tickCount ? Status::Success : (++ticks, Status::Running); }

 private:
  const int tickCount;
  int ticks = 0;
};

// Opens a screen by its name: "ChatUI", "AvE", or "Store" with the name of a tab before or after it. For any other
// name, shows a dialog with the texts "ID_<NAME>_TITLE" and "ID_<NAME>_DESC".
struct BT_OpenUITour : BTSequence {
  explicit BT_OpenUITour(const std::string& UIName);
};
