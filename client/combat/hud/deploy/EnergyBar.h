#pragma once

#include "engine/scene/Component.h"

// A battle player's energy as a row of pips.
class EnergyBar : public engine::Component {
 public:
  void Initialize(int numPips, int wid, int hei);
  void SetPercent(float percent);
  void HighlightRange(int amount);  // what a card would cost
  void ClearHighlight();
  void PulseSpend(int count);  // it has been paid
};
