#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// Leads to a commander's card in the list of all commanders.
class BT_CommanderTour : public BTSequence {
 public:
  explicit BT_CommanderTour(std::string commanderId);
  static bool IsViewingMatchingUI();  // whether the list is open

  const std::string CommanderId;
};
