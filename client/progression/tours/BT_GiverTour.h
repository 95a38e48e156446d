#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// Leads to a quest giver after `delay` seconds. Ends early if a window opens, unless UISurfaceQueueManager still has
// something to show.
class BT_GiverTour : public BTSequence {
 public:
  BT_GiverTour(std::string giverId, float delay);

  const std::string GiverId;
  const float Delay;
};
