#pragma once

#include <optional>

#include "client/ui/items/CostButton.h"

// Shows one prize of an event. Lists are refilled whenever somebody scores, so the widget is recreated only if the
// prize has changed.
class PrizeSlot : public engine::Component {
 public:
  using Prize = std::optional<RedeemerObject>;

  static void Show(engine::SceneObject& container, const Prize& prize);
  // Adds a prize next to others. The player sees the version for their own faction.
  static void Add(engine::SceneObject& container, const RedeemerObject& prize, CostButton::LabelStyle style);

 private:
  Prize shown_;
};
