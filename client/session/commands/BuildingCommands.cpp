// Commands that build, upgrade and move buildings.

#include "client/core/runtime/Telemetry.h"
#include "client/core/runtime/Time.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingActions.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/windows/BuildingUpgradedPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/region/BuildingRules.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/InviteManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"

using Hux::Zentro::Hub;

namespace Zindle::Region {

REGISTER_CLASS(AddNewBuilding, ZindleCommand);
REGISTER_CLASS(StartBuildingUpgrade, ZindleCommand);
REGISTER_CLASS(FinalizeBuildingUpgrade, ZindleCommand);
REGISTER_CLASS(MoveBuilding, ZindleCommand);
REGISTER_CLASS(SeenBuilding, ZindleCommand);
REGISTER_CLASS(SetBaseDefender, ZindleCommand);
REGISTER_CLASS(SetBuildingLevel, ZindleCommand);

namespace {

using Obstacle = BuildingRules::Obstacle;

// MoveBuilding's logger also serves SetBuildingLevel, so messages about set levels appear under
// the same logger.
WylCommon::WylLogger& BuildingLog() { return WylCommon::WylLogger::GetLogger<MoveBuilding>(); }

[[noreturn]] void RefuseToBuild(std::string_view check) { Refuse("Cannot build building. Check Failure: {}", check); }

// Fetches the player's messages again, because a new level may come with new ones.
void RefreshMessages() {
  if (auto* messages = Hub::Instance()->MessageManager) messages->ForceRefresh(Hux::Time::Now());
}

}  // namespace

// ---- AddNewBuilding

AddNewBuilding::AddNewBuilding(std::string baseId, std::string entityId, std::string buildingConfigId, RegionPos pos,
                               bool buyMissingIngredients)
    : entityId(std::move(entityId)),
      baseId(std::move(baseId)),
      buildingConfigId(std::move(buildingConfigId)),
      pos(pos),
      buyMissingIngredients(buyMissingIngredients) {}

// The checks and lookups come first, then the payment, then the new building. Each refusal throws
// before PayCosts, so a refused command costs nothing and leaves the base as it was.
bool AddNewBuilding::ExecuteClient() {
  using BuildCheck = LocalPlayerUtils::BuildCheck;
  const BuildCheck check = LocalPlayerUtils::CanBuildBuilding(baseId, buildingConfigId);
  // A lack of goods is forgiven only if the command may buy them. With CannotAffordCost and
  // buyMissingIngredients the method goes on; with the same result and no permission to buy, or
  // with another failed check, it refuses.
  const bool buysCosts = buyMissingIngredients && check == BuildCheck::CannotAffordCost;
  if (check != BuildCheck::Success && !buysCosts) RefuseToBuild(engine::EnumName(check));
  // Checks again without the costs, because `check` reports missing goods before some other obstacles, and "hc" pays
  // only for goods.
  const BuildingConfig& config = *RulesFacade::Instance().GetBuildingConfig(buildingConfigId, /*allowInvalid=*/false);
  const Obstacle obstacle = BuildingRules::ObstacleToBuild(config, LocalPlayer(), nowMS);
  if (obstacle != Obstacle::None) RefuseToBuild(engine::EnumName(obstacle));
  const auto base = FindBase(baseId);
  // The position is tested before the payment, because nothing below would give the goods back.
  if (!RegionViewUtils::CanMoveBuildingToPos(buildingConfigId, pos)) {
    Refuse("Invalid pos {} for building {}", pos.ToString(), buildingConfigId);
  }
  // The builder is chosen from the state before this building joins the base, and is kept in the
  // command for StartUpgrade below.
  builderIndex = BuildingRules::FindFreeBuilder(config, LocalPlayer(), nowMS);
  // Throws if the goods can't be paid for, so the base must not change above this line.
  PayCosts(*this, config.spends, buyMissingIngredients);

  const auto building = LocalBuildingUtils::InitBuilding(entityId, buildingConfigId, pos, *base);
  // Construction is run as an upgrade, so a new building also has to go through
  // FinalizeBuildingUpgrade.
  building->StartUpgrade(nowMS, builderIndex);
  // The building joins the base with its upgrade already started, so listeners told by NotifyBases
  // don't see it idle.
  base->buildingData.push_back(building);
  NotifyBases();
  return true;
}

// ---- StartBuildingUpgrade

StartBuildingUpgrade::StartBuildingUpgrade(std::string baseId, std::string entityId, bool buyMissingIngredients)
    : entityId(std::move(entityId)), baseId(std::move(baseId)), buyMissingIngredients(buyMissingIngredients) {}

bool StartBuildingUpgrade::ExecuteClient() {
  // A missing base throws inside FindBuilding, while a missing building comes back as null and is
  // refused here.
  const auto building = FindBuilding(baseId, entityId);
  if (!building) {
    Refuse("Error: BuildingData should not be null. entityId={}", entityId);
  }
  // Already upgrading, at the maximum level, or without an upgrade time: there is nothing to pay for.
  if (building->IsUpgrading() || !LocalBuildingUtils::IsUpgradable(*building) || building->UpgradeDuration() <= 0) {
    return false;
  }
  // The costs stand in the row of the current level, the same row whose UpgradesTo names the next
  // one.
  const BuildingConfig& config = *building->Config();
  builderIndex = BuildingRules::FindFreeBuilder(config, LocalPlayer(), nowMS);
  PayCosts(*this, config.spends, buyMissingIngredients);
  // Runs after PayCosts, because a payment that throws must leave the building idle.
  building->StartUpgrade(nowMS, builderIndex);
  NotifyBases();
  return true;
}

// ---- FinalizeBuildingUpgrade

FinalizeBuildingUpgrade::FinalizeBuildingUpgrade(std::string baseId, std::string entityId)
    : entityId(std::move(entityId)), baseId(std::move(baseId)) {}

// Everything that can refuse stands before RedeemAndSpend. The level changes after the payment,
// and the popup, tutorial, messages and quests follow because they report the new level or react
// to it.
bool FinalizeBuildingUpgrade::ExecuteClient() {
  const auto building = FindBuilding(baseId, entityId);
  if (!building) {
    Refuse("FinalizeBuildingUpgrade() couldn't find building entityId={}", entityId);
  }
  if (!building->IsUpgrading()) {
    Refuse("FinalizeBuildingUpgrade() building not currently upgarding entityId={}", entityId);
  }
  // With allowInvalid a missing row gives null instead of an exception, so the refusal below can
  // name the id.
  const BuildingConfig* config =
      RulesFacade::Instance().GetBuildingConfig(building->buildingConfigId, /*allowInvalid=*/true);
  if (!config) {
    Refuse("FinalizeBuildingUpgrade() couldn't find BuildingConfig={}", building->buildingConfigId);
  }
  // Throws if the rules lack the next level.
  RulesFacade::Instance().GetBuildingConfig(config->UpgradesTo, /*allowInvalid=*/false);
  // The price depends on the time of the command. When it is 0, AddHCSpend adds no spend, and
  // finishing is free.
  expectedCost = LocalBuildingUtils::GetCostToFinalize(*building, nowMS);

  RedeemerPayload payload = MakePayload(*this);
  // Captures the payload by reference, so each call adds one more entry to the payload that is
  // sent below.
  const auto redeem = [&](std::string_view type, const char* data, std::int32_t quantity) {
    payload.redeems.push_back({std::string(type), data, quantity});
  };
  AddHCSpend(payload, expectedCost);
  // `config` is the row of the level being left, so the event points of an upgrade belong to the
  // level it starts from.
  if (config->EventPoints > 0) redeem(RedeemerUtil::ALL_EVENTS_POINT_REDEEMER, "building_upgrade", config->EventPoints);
  redeem(RedeemerUtil::SET_STAT_REDEEMER, "pbs", LocalPlayerUtils::GetBuildingScore());
  // The price and the rewards go in one payload, before the building changes.
  ClientRedeemerService::Instance().RedeemAndSpend(payload);

  building->FinalizeUpgrade();
  // Read after FinalizeUpgrade, so it holds the new level, while `config` still points to the old
  // row.
  expectedLevel = building->level;
  // Must follow FinalizeUpgrade, because it reads the building's config and level again.
  BeginNextLevel(*building);
  BuildingUpgradedPopup::Open(building);
  // The event is dispatched only while a tutorial module is active. It carries its own copy of the
  // class name.
  if (NUEDataManager::HasActiveModule()) {
    ReactiveViewLayer::Dispatcher::Dispatch(
        BuildingUpgradeFinalized{std::string(std::string_view(config->BuildingClass))});
  }
  NotifyBases();
  RefreshMessages();
  // The upgrade's timer is over, so its request for help is withdrawn.
  InviteManager::RemoveTimerHelp(entityId);
  // Type and class come from the old row, but the level is the new one: finishing an upgrade from
  // 4 to 5 gives credit for level 5.
  QuestUtils::GiveBuildingQuestCredit(config->BuildingType, config->BuildingClass, expectedLevel);
  return true;
}

// Prepares what a building of certain classes needs at its new level. A class that matches none of
// the tests needs nothing here.
void FinalizeBuildingUpgrade::BeginNextLevel(BuildingData& building) {
  const std::string_view buildingClass = building.Config()->BuildingClass;
  if (buildingClass == BuildingConfig::CRAFTING) CraftUtils::InitCraftData(building);
  // Replaces the harvest data with a fresh value, so what was recorded at the old level doesn't
  // carry over.
  if (buildingClass == BuildingConfig::HARVESTER) building.harvestData.emplace();
  if (buildingClass == BuildingConfig::ORDER || buildingClass == BuildingConfig::TECH_ORDER) {
    // Caravans belong to the base as well as to the building, so the base is looked up again.
    // ExecuteClient has already found it by this id.
    TradingPostUtils::AddCaravans(*FindBase(baseId), building);
  }
  // The level of the COMMONS building is what telemetry takes as the user's level.
  if (buildingClass == BuildingConfig::COMMONS) Telemetry::SetUserLevel(building.level);
}

// ---- The others

MoveBuilding::MoveBuilding(std::string baseId, std::string entityId, RegionPos pos)
    : entityId(std::move(entityId)), baseId(std::move(baseId)), pos(pos) {}

// A missing building or a blocked position gives false, but a missing base still throws in
// FindBuilding. Moving costs nothing, so there is no payload.
bool MoveBuilding::ExecuteClient() {
  const auto building = FindBuilding(baseId, entityId);
  if (!building || !RegionViewUtils::CanMoveBuildingToPos(building->buildingConfigId, pos)) return false;
  building->pos = pos;
  BuildingLog().Info("Building {0} moved to {1}", building->buildingConfigId, pos.ToString());
  NotifyBases();
  return true;
}

bool SeenBuilding::ExecuteClient() {
  LocalPlayerUtils::SeenBuildings().push_back(buildingConfigId);
  return true;
}

bool SetBaseDefender::ExecuteClient() {
  const auto base = LocalPlayerUtils::HomeBase();
  // Both halves of the defence are set before listeners hear of it, so they don't see a new army
  // with the old commander.
  base->gateArmyId = gateArmyId;
  base->gateCommanderId = gateCommanderId;
  NotifyBases();
  return true;
}

SetBuildingLevel::SetBuildingLevel(std::string baseId, std::string entityId, std::int32_t level)
    : entityId(std::move(entityId)), baseId(std::move(baseId)), level(level) {}

// Sets a level directly, with no payment, builder or timer.
bool SetBuildingLevel::ExecuteClient() {
  const auto building = FindBuilding(baseId, entityId);
  // Merges two cases into one null: no such building, and a building without a config. Both give
  // the same refusal.
  const BuildingConfig* config = building ? building->Config() : nullptr;
  if (!config) Refuse("SetBuildingLevel finds no building {}", entityId);
  BuildingLog().Info("Setting building: {0} to level {1}", std::string_view(config->BuildingType), level);
  if (level < 0) return false;
  // Finds the row by type and level rather than by following UpgradesTo, so the level can jump
  // several steps or go down. From level 3, both 7 and 1 work if the type has such rows.
  const BuildingConfig* next =
      RulesFacade::Instance().GetBuildingConfigForType(config->BuildingType, level, /*allowFail=*/true);
  if (!next) Refuse("SetBuildingLevel has no config at level: {}", level);

  configAtLevelId = next->id;
  // Level and config id are passed together, because they must describe the same row.
  building->SetLevel(level, next->id);
  if (next->BuildingClass == BuildingConfig::CRAFTING) CraftUtils::InitCraftData(*building);
  NotifyBases();
  RefreshMessages();
  return true;
}

}  // namespace Zindle::Region
