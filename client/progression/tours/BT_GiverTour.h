#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// To who gives quests, after so many seconds. Whatever opens meanwhile comes first.
class BT_GiverTour : public BTSequence {
 public:
  BT_GiverTour(std::string giverId, float delay);

  const std::string GiverId;
  const float Delay;
};
