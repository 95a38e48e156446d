#pragma once

#include <optional>

#include "client/ui/items/CostButton.h"

// Keeps one prize of an event in its object. The widget is made anew only where another prize comes, as lists are
// filled again whenever somebody scores.
class PrizeSlot : public engine::Component {
 public:
  using Prize = std::optional<RedeemerObject>;

  static void Show(engine::SceneObject& place, const Prize& prize);
  // Beside what is there. The player sees what his own faction gets.
  static void Add(engine::SceneObject& place, const RedeemerObject& prize, CostButton::LabelStyle style);

 private:
  Prize shown_;
};
