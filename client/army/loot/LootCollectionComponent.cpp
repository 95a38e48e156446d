/*
 * Shows one of three crate piles beside a harvesting army, picked by the quantity collected so
 * far. Render chooses the prefab by faction and by whether the army is a group, and keeps the
 * latter in isRally, which UpdateFromProps later reads to pick the thresholds. UpdateFromProps
 * turns the quantity into a step, and Show activates the matching pile and colors it.
 */
#include "client/army/loot/LootCollectionComponent.h"

#include <array>

#include "client/army/loot/LootColorComponent.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/NoxTimeManager.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::HarvestUtils;

static constexpr std::array<const char*, 3> kPileSteps = {"loot_1", "loot_2", "loot_3"};  // the smallest first

static const char* PilePath(bool isTehlani, bool isRally) {
  if (isTehlani) return isRally ? "LootCrate_Rally_Tehlani_01_pre" : "LootCrate_Tehlani_01_pre";
  return isRally ? "LootCrate_Rally_Kovant_01_pre" : "LootCrate_Kovant_01_pre";
}

ElementPtr LootCollectionComponent::Render() {
  if (!props->entity) return nullptr;
  isRally = WorldShared::RallyUtils::HasGroup(*props->entity);
  const bool isTehlani = props->entity->faction == WorldShared::EntityFaction::Tehlani;
  auto root = GetComponentRoot();
  root->Add(Prefab("LootPile", PilePath(isTehlani, isRally)));
  return root;
}

void LootCollectionComponent::ComponentDidMount() {
  // Hides all piles first, since UpdateFromProps returns early without harvest data and would
  // leave them as the prefab has them.
  Show(-1);
  // The collected quantity can change while the properties stay the same, so each tick checks it
  // again.
  Listen(NoxTimeManager::Instance().OnHuxTick, &LootCollectionComponent::UpdateFromProps);
  UpdateFromProps();
}

void LootCollectionComponent::UpdateFromProps() {
  const auto& entity = props->entity;
  if (!lootPile || !entity || !entity->harvestData) return;
  const auto& balance = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting);
  const auto& thresholds = isRally ? balance.visualRallyLootThreshold : balance.visualLootThreshold;
  const std::int32_t collectedQuantity = HarvestUtils::GetQuantityCollected(**continentContext, *entity);
  // Searches from the highest threshold down for one that is strictly exceeded. With thresholds of
  // 0, 100 and 500, a quantity of 100 gives step 0 and 101 gives step 1.
  int step = static_cast<int>(thresholds.size()) - 1;
  while (step >= 0 && thresholds[step] >= collectedQuantity) --step;
  Show(step);  // -1 below the first threshold
}

void LootCollectionComponent::Show(int step) {
  if (!lootPile) return;
  for (int i = 0; i < static_cast<int>(kPileSteps.size()); ++i) {
    auto* crates = Hux::Util::GetObjectExactMatch(lootPile, kPileSteps[i]);
    if (!crates) continue;
    crates->SetActive(i == step);
    auto* color = i == step ? crates->Get<LootColorComponent>() : nullptr;
    // The entity is read only for a shown pile, so Show(-1) also works without an entity.
    if (color) color->SetState(HarvestUtils::GetHighestBonusQuality(**continentContext, *props->entity));
  }
}
