// Commands that harvest buildings, use items and repair the base.

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/CurveManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/VFXManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/data/StorageUtils.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/region/BuildingRules.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;

namespace Zindle::Region {

REGISTER_CLASS(UseItemOnBuildingUpgrade, ZindleCommand);
REGISTER_CLASS(HarvestBuilding, ZindleCommand);
REGISTER_CLASS(UseItemPack, ZindleCommand);
REGISTER_CLASS(UseItemOnBaseHealth, ZindleCommand);
REGISTER_CLASS(UseItemOnTurretHealth, ZindleCommand);
REGISTER_CLASS(RepairBaseTurrets, ZindleCommand);
REGISTER_CLASS(BaseHealthDoDamage, ZindleCommand);
REGISTER_CLASS(BaseHealthUpdateCooldown, ZindleCommand);
REGISTER_CLASS(BaseHealthUpdateCriticalCooldown, ZindleCommand);
REGISTER_CLASS(Debug_RemoveAllStealableResources, ZindleCommand);
REGISTER_CLASS(Debug_SetHarvestersToMaxUncollected, ZindleCommand);

namespace {

using Entity = std::shared_ptr<WorldShared::EntityData>;

// Returns a reference, so callers need no test for null; an unknown item ends the command here.
const ConsumableConfigData& RequireConsumable(const std::string& itemId) {
  if (const auto* config = WorldRulesFacade::Instance().GetConsumableConfigData(itemId)) return *config;
  Refuse("Unable to find ConsumableConfigData={}", itemId);
}

// Returns by how much the item shortens a repair, in ms. With `needsBuy`, it must also have a price.
std::int64_t RequireSkippedMS(const std::string& itemId, bool needsBuy) {
  // The item's own row is needed only for a purchase. An item that the player already owns needs
  // just its consumable data.
  if (needsBuy && !WorldRulesFacade::Instance().GetItemConfig(itemId)) Refuse("Unable to find Item={}", itemId);
  return RequireConsumable(itemId).SkippedMS();
}

constexpr const char* kCannotAfford = "Cannot afford to buy consumable to reduce duration";

// Hands the price back unchanged, so that a caller can check and store it in one expression.
std::int32_t RequireAffordable(std::int32_t price) {
  if (LocalPlayerUtils::CanAffordHardCurrency(price)) return price;
  throw std::runtime_error(kCannotAfford);
}

// Pays for a repair. With `needsBuy`, takes the price of the item in "hc" or, without an item, the price of the whole
// repair. Otherwise uses up the item.
void PayRepair(const ZindleCommand& command, const std::string& itemId, bool needsBuy, std::int64_t remainingTimeMS,
               std::int32_t& hcCost) {
  RedeemerPayload payload = MakePayload(command);
  if (needsBuy) {
    // Whole seconds, rounded down: 90,500 ms are charged as 90 s. Saturating keeps a very long
    // time within 32 bits.
    const auto seconds = engine::Saturate<std::int32_t>(static_cast<double>(remainingTimeMS / 1000));
    // An empty item id means that the repair itself is bought, priced by the time left. Otherwise
    // the price is that of one item, however much time is left.
    const std::int32_t price = itemId.empty()
                                   ? LocalGameExchange::HCCostForSpeedup(seconds, RushCost::RushCostType::Gate)
                                   : LocalGameExchange::HCCostForItem(itemId, 1);
    // Writes to the caller's field, and only once the price is known to be affordable. When an
    // owned item is used, the field keeps its old value.
    hcCost = RequireAffordable(price);
    // The bought item doesn't pass through the inventory: no redeem or spend is added for it, just
    // its price.
    AddHCSpend(payload, hcCost);
  } else {
    RedeemerUtil::AddSpend(payload, itemId, 1);
  }
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
}

Entity RequireHomeBase(const std::shared_ptr<ClientContinentContext>& continent) {
  // A missing continent and a continent without the player's base end in the same refusal.
  if (const Entity home = continent ? continent->GetHomeBaseEntity() : nullptr) return home;
  Refuse("The player has no base on this continent");
}

// Gives an empty id instead of throwing, because constructors call it, where the commands haven't
// started yet.
std::string HomeEid() {
  const Entity home = WorldManager::HomeBaseEntity();
  return home ? home->eid : std::string();
}

// `expireTS` is a point in time, not a duration, so callers add the time left to a clock value.
void SetExpiry(WorldShared::EntityData& home, std::string_view type, std::int64_t expireTS) {
  EntityAttribute attribute;
  attribute.type = type;
  attribute.expireTS = expireTS;
  attribute.stackType = WorldShared::StackType::Add;
  EntityAttributeUtils::UpdateAttribute(home, attribute);
}

// Removes the damage and the pending repair time together. A repair time left behind would belong
// to turrets that are already whole.
void RepairTurrets(WorldShared::EntityData& home) {
  EntityAttributeUtils::RemoveByType(home, EntityAttribute::BASE_TURRET_HEALTH);
  EntityAttributeUtils::RemoveByType(home, EntityAttribute::BASE_TURRET_REPAIR_TS);
}

}  // namespace

// ---- UseItemOnBuildingUpgrade

UseItemOnBuildingUpgrade::UseItemOnBuildingUpgrade(std::string baseId, std::string entityId, std::string itemId,
                                                   bool needsBuy)
    : entityId(std::move(entityId)), baseId(std::move(baseId)), itemId(std::move(itemId)), needsBuy(needsBuy) {}

// Without a running upgrade it returns false before building a payload, so the item isn't used up.
bool UseItemOnBuildingUpgrade::ExecuteClient() {
  const auto building = FindBuilding(baseId, entityId);
  if (!building || !building->IsUpgrading()) return false;
  RedeemerPayload payload = MakePayload(*this);
  if (needsBuy && WorldRulesFacade::Instance().GetItemConfig(itemId)) {
    // Adds the item and its price without sending them, so the refusals below still cost nothing.
    AddItemPurchase(payload, itemId, kCannotAfford);
  }
  const ConsumableConfigData& config = RequireConsumable(itemId);
  const std::int64_t skippedTime = BuildingRules::SpeedupMS(config);
  // An item that doesn't shorten upgrades gives 0 and is refused before it is spent.
  if (skippedTime <= 0) {
    Refuse("ConsumableConfigData method not upgrade speed={}", config.id);
  }
  // Skipped for a purchase, because the item then comes from the payload itself.
  if (!needsBuy && LocalPlayerUtils::GetInventoryCount(itemId) < 1) {
    Refuse("localPlayer doesn't own enough={}", itemId);
  }
  RedeemerUtil::AddSpend(payload, itemId, 1);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);

  // Shortens the upgrade after the payment, so an exception there leaves the timer as it was.
  building->ReduceRemainingDuration(skippedTime);
  // If the item skips at least the time left, the upgrade is finished at once by a command of its
  // own. With 10 minutes left, an item for 15 puts the completion in the past and triggers it; an
  // item for 5 leaves 5 minutes to wait.
  if (Hux::Time::NowMS() >= building->GetUpgradeCompleteTimestamp()) {
    ZindleManager::TryCommand(std::make_shared<FinalizeBuildingUpgrade>(baseId, entityId));
  }
  NotifyBases();
  return true;
}

// ---- HarvestBuilding

HarvestBuilding::HarvestBuilding(std::string baseId, std::string entityId)
    : entityId(std::move(entityId)), baseId(std::move(baseId)) {}

bool HarvestBuilding::ExecuteClient() {
  const RegionHarvestUtils::Harvest harvest = RegionHarvestUtils::CalculateYield(baseId, entityId, nowMS);
  // Less than one whole item is refused, so the harvest data isn't reset for nothing.
  if (harvest.amount < 1) Refuse("HarvestBuilding failed");
  const auto building = FindBuilding(baseId, entityId);
  const HarvesterConfig& config = *RegionHarvestUtils::GetHarvesterConfig(building.get());
  harvestAmount = harvest.amount;
  leftOver = harvest.leftOver;
  maxStorage = StorageUtils::GetMaxStorage(config.Item);
  // Read before the goods are granted, so it is the stock without this harvest.
  curStorage = LocalPlayerUtils::GetInventoryCount(config.Item);

  RedeemerPayload payload = MakePayload(*this);
  RedeemerUtil::AddRedeem(payload, config.Item, harvestAmount);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  // Starts a new period at the time of the command and carries the rest over. With 70 harvested
  // and 30 left over, the building begins again with 30 uncollected.
  building->harvestData = RegionHarvestData{.uncollected = leftOver, .lastHarvestTime = nowMS};

  // At least 1, so that the division below can't be by zero.
  const auto maxYield = static_cast<float>(std::max(1, RegionHarvestUtils::GetMaxYield(*building, config)));
  // The share of a full harvest, which sets the size of the effect: 50 of 200 gives 0.25. The
  // clamp holds it at 1 if the harvest exceeds the maximum.
  const float fraction = engine::Clamp01(static_cast<float>(harvestAmount) / maxYield);
  engine::Guarded("showing the harvested items", [&] {
    RegionViewUtils::SpawnDoobers(config.Item, harvestAmount, DooberManager::LastTappedWorldUiPos, 1);
    PlayBuildingCelebrationVFX(*building, fraction);
  });
  return true;
}

void HarvestBuilding::PlayBuildingCelebrationVFX(const BuildingData& building, float fraction) {
  const engine::Vector2 range = CurveManager::Instance().dr_collection_vfx_scale_range;
  // Blends between the two ends of the range, then enlarges by a quarter. With a range from 1 to 2
  // and a fraction of 0.5, the scale is 1.25 × 1.5 = 1.875.
  const float scale = 1.25f * std::lerp(range.x, range.y, fraction);
  VFXManager::CreateFX(BySide("vfx_ui_collectorTouchTehlani", "vfx_ui_collectorTouchKovant"),
                       LocalBuildingUtils::GetBuildingPosition(building), engine::FromEuler({0, 45, 0}),
                       engine::Vector3(scale), {}, /*max=*/1000);
}

// ---- UseItemPack

bool UseItemPack::ExecuteClient() {
  // Called only because it throws for an unknown item; the result isn't needed.
  RequireConsumable(itemId);
  RedeemerPayload payload = MakePayload(*this);
  RedeemerUtil::AddSpend(payload, itemId, 1);
  if (const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId)) {
    // The contents go into the payload that also takes the pack, so both happen in one call.
    payload.redeems = item->packRedeemers;
  }
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

// ---- Repairs of the base on the map

UseItemOnBaseHealth::UseItemOnBaseHealth(Context continent, std::int64_t remainingTimeMS, std::string itemId,
                                         bool needsBuy)
    : itemId(std::move(itemId)),
      needsBuy(needsBuy),
      remainingTimeMS(remainingTimeMS),
      continent(std::move(continent)) {}

bool UseItemOnBaseHealth::ExecuteClient() {
  const Entity home = RequireHomeBase(continent);
  // Buying without naming an item means paying for the whole repair.
  const bool isFullRepair = needsBuy && itemId.empty();
  // Worked out before the payment, because an unknown item throws here. A full repair removes the
  // cooldown outright, so its 0 isn't used.
  const std::int64_t skippedTime = isFullRepair ? 0 : RequireSkippedMS(itemId, needsBuy);
  eid = home->eid;
  PayRepair(*this, itemId, needsBuy, remainingTimeMS, hcCost);

  if (isFullRepair) {
    EntityAttributeUtils::RemoveByType(*home, EntityAttribute::BASE_DAMAGE_COOLDOWN);
  } else {
    // Counts from the time of the command. At 1,000,000 with 600,000 left and 200,000 skipped, the
    // cooldown ends at 1,400,000; skipping 900,000 gives 700,000, which is already over.
    SetExpiry(*home, EntityAttribute::BASE_DAMAGE_COOLDOWN, nowMS + remainingTimeMS - skippedTime);
  }
  // Even a partial repair ends the critical state, so this stands outside the branches.
  EntityAttributeUtils::RemoveByType(*home, EntityAttribute::BASE_CRITICAL_COOLDOWN);
  std::int64_t timeLeft = 0;
  // Asks for the cooldown again after the change. It may be gone after a full repair, or present
  // but expired, so both the result and the time are tested.
  const bool isDamaged =
      EntityAttributeUtils::GetRemainingTime(*continent, *home, EntityAttribute::BASE_DAMAGE_COOLDOWN, timeLeft) &&
      timeLeft > 0;
  autoRepair = !isDamaged;
  NotifyBases();
  return true;
}

UseItemOnTurretHealth::UseItemOnTurretHealth(Context continent, std::int64_t remainingTimeMS, std::string itemId,
                                             bool needsBuy)
    : itemId(std::move(itemId)),
      remainingTimeMS(remainingTimeMS),
      needsBuy(needsBuy),
      continent(std::move(continent)) {}

bool UseItemOnTurretHealth::ExecuteClient() {
  const Entity home = RequireHomeBase(continent);
  const bool isFullRepair = needsBuy && itemId.empty();
  // A full repair counts as skipping exactly the time left, which makes the comparison below take
  // the branch for finished repairs.
  const std::int64_t skippedTime = isFullRepair ? remainingTimeMS : RequireSkippedMS(itemId, needsBuy);
  PayRepair(*this, itemId, needsBuy, remainingTimeMS, hcCost);

  // With 300,000 ms left, an item for 300,000 or more repairs the turrets now, while one for
  // 100,000 moves the end of the repair to 200,000 ms from now.
  if (skippedTime >= remainingTimeMS) {
    RepairTurrets(*home);
  } else {
    // The new end is measured on the continent's clock, not from the time of the command.
    SetExpiry(*home, EntityAttribute::BASE_TURRET_REPAIR_TS,
              continent->clock().GetTime() + remainingTimeMS - skippedTime);
  }
  return true;
}

// Repairs at once and builds no payload, so it costs nothing here.
bool RepairBaseTurrets::ExecuteClient() {
  RepairTurrets(*RequireHomeBase(m_context));
  return true;
}

// The base's id is fixed when the command is created, not when it runs, and is empty if there is
// no home base at that moment.
BaseHealthDoDamage::BaseHealthDoDamage(std::int32_t damage) : eid(HomeEid()), damage(damage) {}
BaseHealthUpdateCriticalCooldown::BaseHealthUpdateCriticalCooldown(std::int64_t amountMS)
    : eid(HomeEid()), amountMS(amountMS) {}

}  // namespace Zindle::Region
