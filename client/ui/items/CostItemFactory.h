#pragma once

#include "client/ui/items/CostButton.h"
#include "engine/scene/SceneObject.h"

// Makes the widgets that show goods.
struct CostItemFactory {
  // Without data it shows nothing yet. `useGoTo`: a tap explains the good, and can lead to where there is more of it;
  // `hideCTA`: without that. Null: no good has a widget yet.
  static CostButton* AddCostItem(engine::SceneObject& parent, std::optional<CostButton::InitData> data,
                                 bool useGoTo = false, bool hideCTA = false, float scaleFactor = 1);
};
