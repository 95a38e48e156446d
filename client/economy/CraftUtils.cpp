#include "client/economy/CraftUtils.h"

#include "client/region/data/BuildingData.h"
#include "client/rules/data/BuildingRows.h"

void CraftUtils::InitCraftData(BuildingData& building) {
  if (!building.craftList) building.craftList.emplace();
  const BuildingConfig* config = building.Config();
  if (!config) return;
  const auto& recipes = config->Craftables();
  if (building.craftList->size() < recipes.size()) building.craftList->resize(recipes.size());
  for (std::size_t i = 0; i < recipes.size(); ++i) (*building.craftList)[i].craftRecipeId = recipes[i];
}
