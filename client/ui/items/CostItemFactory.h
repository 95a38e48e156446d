#pragma once

#include "client/ui/items/CostButton.h"
#include "engine/scene/SceneObject.h"

// Makes the widgets that show goods.
struct CostItemFactory {
  // Null: no good has a widget yet.
  static CostButton* AddCostItem(engine::SceneObject& /*parent*/, const CostButton::InitData* /*data*/,
                                 bool /*useGoTo*/ = false, bool /*hideCTA*/ = false, float /*scaleFactor*/ = 1) {
    return nullptr;
  }
};
