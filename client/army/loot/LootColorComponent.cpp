/*
 * Colors one part of a crate by tier. SetLoot derives the tier from the rarest item and passes it
 * to SetState, which recolors only when the tier changes. UpdateColor maps the tier to a rarity
 * through the balance data, and the rarity to a color.
 */
#include "client/army/loot/LootColorComponent.h"

#include <algorithm>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/world/map/objects/ColorLookup.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(LootColorComponent, engine::Component);

void LootColorComponent::SetState(std::int32_t newTier) {
  if (newTier < 1) {
    engine::log::Error("Cannot assign color for tier = {}", newTier);
    newTier = 1;
  }
  // The tier starts at 0 and newTier is at least 1 here, so the first call does color the part.
  if (engine::SetIfChanged(tier, newTier)) UpdateColor();
}

void LootColorComponent::SetLoot(const std::vector<RedeemerObject>& loot) {
  std::int32_t rarity = 2;  // common; currencies and commodities have the same color
  for (const RedeemerObject& reward : loot) {
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(reward.data);
    if (item) rarity = std::max(rarity, static_cast<std::int32_t>(item->rarity));
  }
  // Tiers lie one below rarities: common 2 becomes tier 1, and rarity 4 becomes tier 3. Empty loot
  // also gives tier 1.
  SetState(rarity - 1);
}

void LootColorComponent::UpdateColor() {
  auto* renderer = colorGO ? colorGO->Get<engine::Renderer>() : nullptr;
  if (!renderer || renderer->OwnMaterials().empty()) {
    return engine::log::Error("LootColorComponent on GO={} has no part to colour", ObjectName());
  }
  const auto& colors = ColorLookup::Instance().Tier;
  const auto& rarities = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting).rarityPerTier;
  const auto count = static_cast<std::int32_t>(colors.size());
  // With an empty table, the size - 1 bounds below would not be valid.
  if (count == 0 || rarities.empty()) return;
  if (tier > count - 1) {
    engine::log::Error("Error: Trying to assign color for tier = {} when tierColorLookup only has {} values.", tier,
                       count - 1);
    tier = count - 1;
  }
  // Tiers past the end of the table use its last entry: tier 4 with three entries reads index 2.
  const std::size_t index = std::min(static_cast<std::size_t>(tier), rarities.size() - 1);
  const std::int32_t rarity = std::clamp(rarities[index], 0, count - 1);
  // Only the last of the renderer's own materials takes the color.
  engine::Material& material = *renderer->OwnMaterials().back();
  material.EnableKeyword("_ENABLE_HOUSE_COLOR");
  material.SetColor("_HouseColor", colors[rarity]);
}
