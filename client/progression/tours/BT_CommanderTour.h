#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// To the card of a commander in the list of all.
class BT_CommanderTour : public BTSequence {
 public:
  explicit BT_CommanderTour(std::string commanderId);
  static bool IsViewingMatchingUI();  // the list

  const std::string CommanderId;
};
