/*
 * Ties a building's craft queues to its config's recipes by index and sums their orders.
 */
#include "client/economy/CraftUtils.h"

#include "client/region/data/BuildingData.h"
#include "client/rules/data/BuildingRows.h"

void CraftUtils::InitCraftData(BuildingData& building) {
  if (!building.craftList) building.craftList.emplace();
  const BuildingConfig* config = building.Config();
  // Without a config the list exists but may be empty, so HasCraftData has to test both.
  if (!config) return;
  const auto& recipes = config->Craftables();
  // The list only grows: queues beyond the present recipes keep their orders.
  if (building.craftList->size() < recipes.size()) building.craftList->resize(recipes.size());
  for (std::size_t i = 0; i < recipes.size(); ++i) (*building.craftList)[i].craftRecipeId = recipes[i];
}

bool CraftUtils::HasCraftData(const BuildingData& building) {
  return building.craftList && !building.craftList->empty();
}

std::int32_t CraftUtils::GetNumPending(const BuildingData& building) {
  std::int32_t pending = 0;
  if (!building.craftList) return pending;
  for (const CraftData& orders : *building.craftList) pending += orders.numQueued;
  return pending;
}
