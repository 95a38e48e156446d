#include "client/ui/items/CostItemFactory.h"

CostButton* CostItemFactory::AddCostItem(engine::SceneObject&, std::optional<CostButton::InitData>, bool, bool, float) {
  return nullptr;
}
