#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/rules/data/RegionPos.h"
#include "client/session/ZindleCommand.h"

class ClientContinentContext;
struct BuildingData;

// What the player does in his home base. Each looks up, checks and pays before it changes anything, so one that is
// refused leaves all as it was; why, it throws or says in the log. Costs that the player cannot pay whole may be made
// up for with "hc" where a command says `buyMissingIngredients` or `needsBuy`.
namespace Zindle::Region {

struct AddNewBuilding : ZindleCommand {
  std::string entityId, baseId, buildingConfigId;
  RegionPos pos;
  bool buyMissingIngredients = false;
  std::int32_t builderIndex = 0;

  AddNewBuilding(std::string baseId, std::string entityId, std::string buildingConfigId, RegionPos pos,
                 bool buyMissingIngredients);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("entityId", &AddNewBuilding::entityId);
    type.field("baseId", &AddNewBuilding::baseId);
    type.field("buildingConfigId", &AddNewBuilding::buildingConfigId);
    type.field("pos", &AddNewBuilding::pos);
    type.field("buyMissingIngredients", &AddNewBuilding::buyMissingIngredients);
    type.field("builderIndex", &AddNewBuilding::builderIndex);
  }
};

struct StartBuildingUpgrade : ZindleCommand {
  std::string entityId, baseId;
  bool buyMissingIngredients = false;
  std::int32_t builderIndex = 0;
  bool endsAtOnce = false;  // part of an unlock, which has asked for what it needs and takes no builder; not sent

  StartBuildingUpgrade(std::string baseId, std::string entityId, bool buyMissingIngredients);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("entityId", &StartBuildingUpgrade::entityId);
    type.field("baseId", &StartBuildingUpgrade::baseId);
    type.field("buyMissingIngredients", &StartBuildingUpgrade::buyMissingIngredients);
    type.field("builderIndex", &StartBuildingUpgrade::builderIndex);
  }
};

// Ends an upgrade at once, for "hc" where that costs something.
struct FinalizeBuildingUpgrade : ZindleCommand {
  std::string entityId, baseId;
  std::int32_t expectedLevel = 0, expectedCost = 0;

  FinalizeBuildingUpgrade(std::string baseId, std::string entityId);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("entityId", &FinalizeBuildingUpgrade::entityId);
    type.field("baseId", &FinalizeBuildingUpgrade::baseId);
    type.field("expectedLevel", &FinalizeBuildingUpgrade::expectedLevel);
    type.field("expectedCost", &FinalizeBuildingUpgrade::expectedCost);
  }

 private:
  void BeginNextLevel(BuildingData& building);
};

// An item that skips time of an upgrade, which may end by it.
struct UseItemOnBuildingUpgrade : ZindleCommand {
  std::string entityId, baseId, itemId;
  bool needsBuy = false;

  UseItemOnBuildingUpgrade(std::string baseId, std::string entityId, std::string itemId, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("entityId", &UseItemOnBuildingUpgrade::entityId);
    type.field("baseId", &UseItemOnBuildingUpgrade::baseId);
    type.field("itemId", &UseItemOnBuildingUpgrade::itemId);
    type.field("needsBuy", &UseItemOnBuildingUpgrade::needsBuy);
  }
};

struct HarvestBuilding : ZindleCommand {
  std::int32_t harvestAmount = 0;
  std::string entityId, baseId;
  float leftOver = 0;
  std::int32_t maxStorage = 0, curStorage = 0;

  HarvestBuilding(std::string baseId, std::string entityId);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("harvestAmount", &HarvestBuilding::harvestAmount);
    type.field("entityId", &HarvestBuilding::entityId);
    type.field("baseId", &HarvestBuilding::baseId);
    type.field("leftOver", &HarvestBuilding::leftOver);
    type.field("maxStorage", &HarvestBuilding::maxStorage);
    type.field("curStorage", &HarvestBuilding::curStorage);
  }

 private:
  static void PlayBuildingCelebrationVFX(const BuildingData& building, float share);
};

struct MoveBuilding : ZindleCommand {
  std::string entityId, baseId;
  RegionPos pos;

  MoveBuilding(std::string baseId, std::string entityId, RegionPos pos);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("entityId", &MoveBuilding::entityId);
    type.field("baseId", &MoveBuilding::baseId);
    type.field("pos", &MoveBuilding::pos);
  }
};

struct SeenBuilding : ZindleCommand {  // in the build menu
  std::string buildingConfigId;

  explicit SeenBuilding(std::string buildingConfigId) : buildingConfigId(std::move(buildingConfigId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { type.field("buildingConfigId", &SeenBuilding::buildingConfigId); }
};

struct SetBaseDefender : ZindleCommand {
  std::string gateArmyId, gateCommanderId;

  SetBaseDefender(std::string armyId, std::string commanderId)
      : gateArmyId(std::move(armyId)), gateCommanderId(std::move(commanderId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("gateArmyId", &SetBaseDefender::gateArmyId);
    type.field("gateCommanderId", &SetBaseDefender::gateCommanderId);
  }
};

// For the tutorial, which brings a town to where it should be.
struct SetBuildingLevel : ZindleCommand {
  std::string entityId, baseId;
  std::int32_t level = 0;
  std::string configAtLevelId;

  SetBuildingLevel(std::string baseId, std::string entityId, std::int32_t level);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("entityId", &SetBuildingLevel::entityId);
    type.field("baseId", &SetBuildingLevel::baseId);
    type.field("level", &SetBuildingLevel::level);
    type.field("configAtLevelId", &SetBuildingLevel::configAtLevelId);
  }
};

struct UseItemPack : ZindleCommand {
  std::string itemId;

  explicit UseItemPack(std::string itemId) : itemId(std::move(itemId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { type.field("itemId", &UseItemPack::itemId); }
};

// ---- The base as it stands in the world. Without an item these buy the whole repair.

struct UseItemOnBaseHealth : ZindleCommand {
  std::string itemId, eid;
  bool needsBuy = false;
  std::int64_t remainingTimeMS = 0;
  std::int32_t hcCost = 0;
  std::int32_t autoRepair = 0;  // 1: the base is whole again

  using Context = std::shared_ptr<ClientContinentContext>;
  UseItemOnBaseHealth(Context continent, std::int64_t remainingTimeMS, std::string itemId, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("itemId", &UseItemOnBaseHealth::itemId);
    type.field("eid", &UseItemOnBaseHealth::eid);
    type.field("needsBuy", &UseItemOnBaseHealth::needsBuy);
    type.field("remainingTimeMS", &UseItemOnBaseHealth::remainingTimeMS);
    type.field("hcCost", &UseItemOnBaseHealth::hcCost);
    type.field("autoRepair", &UseItemOnBaseHealth::autoRepair);
  }

 private:
  const Context continent;
};

struct UseItemOnTurretHealth : ZindleCommand {
  std::string itemId;
  std::int64_t remainingTimeMS = 0;
  std::int32_t hcCost = 0;
  bool needsBuy = false;

  using Context = std::shared_ptr<ClientContinentContext>;
  UseItemOnTurretHealth(Context continent, std::int64_t remainingTimeMS, std::string itemId, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    type.field("itemId", &UseItemOnTurretHealth::itemId);
    type.field("remainingTimeMS", &UseItemOnTurretHealth::remainingTimeMS);
    type.field("hcCost", &UseItemOnTurretHealth::hcCost);
    type.field("needsBuy", &UseItemOnTurretHealth::needsBuy);
  }

 private:
  const Context continent;
};

struct RepairBaseTurrets : ZindleCommand {
  explicit RepairBaseTurrets(std::shared_ptr<ClientContinentContext> context) : m_context(std::move(context)) {}
  bool ExecuteClient() override;

 private:
  const std::shared_ptr<ClientContinentContext> m_context;
};

// ---- For developers. Only the server does something.

struct BaseHealthDoDamage : ZindleCommand {
  std::string eid;
  std::int32_t damage = 0;

  explicit BaseHealthDoDamage(std::int32_t damage);
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) {
    type.field("eid", &BaseHealthDoDamage::eid);
    type.field("damage", &BaseHealthDoDamage::damage);
  }
};

struct BaseHealthUpdateCooldown : ZindleCommand {
  std::int64_t amountMS = 0;

  explicit BaseHealthUpdateCooldown(std::int64_t amountMS) : amountMS(amountMS) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { type.field("amountMS", &BaseHealthUpdateCooldown::amountMS); }
};

struct BaseHealthUpdateCriticalCooldown : ZindleCommand {
  std::string eid;
  std::int64_t amountMS = 0;

  explicit BaseHealthUpdateCriticalCooldown(std::int64_t amountMS);
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) {
    type.field("eid", &BaseHealthUpdateCriticalCooldown::eid);
    type.field("amountMS", &BaseHealthUpdateCriticalCooldown::amountMS);
  }
};

struct Debug_RemoveAllStealableResources : ZindleCommand {
  bool ExecuteClient() override { return true; }
};
struct Debug_SetHarvestersToMaxUncollected : ZindleCommand {
  bool ExecuteClient() override { return true; }
};

}  // namespace Zindle::Region
