#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// Leads to a quest giver after `delay` seconds. Gives way to windows that open in the meantime.
class BT_GiverTour : public BTSequence {
 public:
  BT_GiverTour(std::string giverId, float delay);

  const std::string GiverId;
  const float Delay;
};
