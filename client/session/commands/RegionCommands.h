/*
 * Declares the commands that change the player's town and repair the base on the map. A command is
 * a small record: its constructor takes the ids and choices of the player, ExecuteClient applies
 * them to the local data, and describe lists the fields that make up the request. Some fields,
 * such as a cost, a level or a harvested amount, are results that travel with the request instead
 * of being passed in. The repair commands also hold the continent on which the base stands, which
 * stays on the client.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "client/rules/data/RegionPos.h"
#include "client/session/ZindleCommand.h"

// Forward declarations are enough because this header only holds shared pointers to the context
// and passes buildings by reference. Code that uses their members must include the full types.
class ClientContinentContext;
struct BuildingData;

// The player's commands for their home base. Each looks up, checks and pays before it changes anything, so a command
// that throws or returns false has changed nothing. With `buyMissingIngredients` or `needsBuy`, missing items are paid
// for with "hc", the premium currency. The commands for developers take effect only on the server.
namespace Zindle::Region {

// Places a building that starts at level 0 and under construction, so it still has to be finished
// like an upgrade. The caller chooses the entityId of the new building.
struct AddNewBuilding : ZindleCommand {
  std::string entityId, baseId, buildingConfigId;
  RegionPos pos;
  // Covers missing items only. Other unmet requirements, such as a free builder, still refuse the
  // command.
  bool buyMissingIngredients = false;
  std::int32_t builderIndex = 0;

  // Takes baseId before entityId, the reverse of the order of the fields. Both are strings, so
  // swapped arguments compile without a warning.
  AddNewBuilding(std::string baseId, std::string entityId, std::string buildingConfigId, RegionPos pos,
                 bool buyMissingIngredients);
  bool ExecuteClient() override;
  // A field that is not listed here is not part of the request, so a new field must be added here
  // as well.
  static void describe(auto& type) {
    Fields<&AddNewBuilding::entityId, &AddNewBuilding::baseId, &AddNewBuilding::buildingConfigId, &AddNewBuilding::pos,
           &AddNewBuilding::buyMissingIngredients, &AddNewBuilding::builderIndex>(type);
  }
};

// Refused while the building is already being upgraded or is at its last level, and
// buyMissingIngredients does not lift either rule.
struct StartBuildingUpgrade : ZindleCommand {
  std::string entityId, baseId;
  bool buyMissingIngredients = false;
  std::int32_t builderIndex = 0;

  StartBuildingUpgrade(std::string baseId, std::string entityId, bool buyMissingIngredients);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&StartBuildingUpgrade::entityId, &StartBuildingUpgrade::baseId, &StartBuildingUpgrade::buyMissingIngredients,
           &StartBuildingUpgrade::builderIndex>(type);
  }
};

// Finishes an upgrade immediately, which may cost "hc".
struct FinalizeBuildingUpgrade : ZindleCommand {
  std::string entityId, baseId;
  // The level that the building reaches and the "hc" charged for it. Finishing the hall's first
  // upgrade sends level 2, and an upgrade whose time has been used up by items sends a cost of 0.
  std::int32_t expectedLevel = 0, expectedCost = 0;

  FinalizeBuildingUpgrade(std::string baseId, std::string entityId);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&FinalizeBuildingUpgrade::entityId, &FinalizeBuildingUpgrade::baseId,
           &FinalizeBuildingUpgrade::expectedLevel, &FinalizeBuildingUpgrade::expectedCost>(type);
  }

 private:
  void BeginNextLevel(BuildingData& building);
};

// Uses an item that shortens an upgrade, which may finish it.
struct UseItemOnBuildingUpgrade : ZindleCommand {
  std::string entityId, baseId, itemId;
  // Buys the item and uses it at once, so the stock of that item is the same afterwards.
  bool needsBuy = false;

  UseItemOnBuildingUpgrade(std::string baseId, std::string entityId, std::string itemId, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UseItemOnBuildingUpgrade::entityId, &UseItemOnBuildingUpgrade::baseId, &UseItemOnBuildingUpgrade::itemId,
           &UseItemOnBuildingUpgrade::needsBuy>(type);
  }
};

// Collects whole units only. If 10.6 units have grown, harvestAmount is 10 and leftOver is about
// 0.6, which is kept for the next harvest. The field curStorage holds the stock before the
// harvest, not after it.
struct HarvestBuilding : ZindleCommand {
  std::int32_t harvestAmount = 0;
  std::string entityId, baseId;
  float leftOver = 0;
  std::int32_t maxStorage = 0, curStorage = 0;

  HarvestBuilding(std::string baseId, std::string entityId);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&HarvestBuilding::harvestAmount, &HarvestBuilding::entityId, &HarvestBuilding::baseId,
           &HarvestBuilding::leftOver, &HarvestBuilding::maxStorage, &HarvestBuilding::curStorage>(type);
  }

 private:
  static void PlayBuildingCelebrationVFX(const BuildingData& building, float fraction);
};

// A refused target leaves the building at its old position.
struct MoveBuilding : ZindleCommand {
  std::string entityId, baseId;
  RegionPos pos;

  MoveBuilding(std::string baseId, std::string entityId, RegionPos pos);
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&MoveBuilding::entityId, &MoveBuilding::baseId, &MoveBuilding::pos>(type); }
};

struct SeenBuilding : ZindleCommand {  // remembers that the player has seen the building in the build menu
  std::string buildingConfigId;

  explicit SeenBuilding(std::string buildingConfigId) : buildingConfigId(std::move(buildingConfigId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&SeenBuilding::buildingConfigId>(type); }
};

struct SetBaseDefender : ZindleCommand {
  std::string gateArmyId, gateCommanderId;

  SetBaseDefender(std::string armyId, std::string commanderId)
      : gateArmyId(std::move(armyId)), gateCommanderId(std::move(commanderId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&SetBaseDefender::gateArmyId, &SetBaseDefender::gateCommanderId>(type); }
};

// Used by the tutorial, whose steps may need buildings of a certain level.
struct SetBuildingLevel : ZindleCommand {
  std::string entityId, baseId;
  // A level outside the building's range, such as -1, is refused and not clamped.
  std::int32_t level = 0;
  std::string configAtLevelId;

  SetBuildingLevel(std::string baseId, std::string entityId, std::int32_t level);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&SetBuildingLevel::entityId, &SetBuildingLevel::baseId, &SetBuildingLevel::level,
           &SetBuildingLevel::configAtLevelId>(type);
  }
};

// Refused if the player has none of the item or if the item is not a pack.
struct UseItemPack : ZindleCommand {
  std::string itemId;

  explicit UseItemPack(std::string itemId) : itemId(std::move(itemId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&UseItemPack::itemId>(type); }
};

// ---- Repairs of the base on the map

// Shortens the repair of the base with an item or, without an `itemId`, buys the whole repair.
struct UseItemOnBaseHealth : ZindleCommand {
  std::string itemId, eid;
  bool needsBuy = false;
  // Supplied by the caller and compared with what the item takes off. A one-hour item used on
  // 7,200,000 ms leaves an hour, so autoRepair stays 0; used on 3,600,000 ms it ends the repair,
  // and autoRepair becomes 1.
  std::int64_t remainingTimeMS = 0;
  std::int32_t hcCost = 0;
  std::int32_t autoRepair = 0;  // 1: the base is fully repaired

  using Context = std::shared_ptr<ClientContinentContext>;
  UseItemOnBaseHealth(Context continent, std::int64_t remainingTimeMS, std::string itemId, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UseItemOnBaseHealth::itemId, &UseItemOnBaseHealth::eid, &UseItemOnBaseHealth::needsBuy,
           &UseItemOnBaseHealth::remainingTimeMS, &UseItemOnBaseHealth::hcCost, &UseItemOnBaseHealth::autoRepair>(type);
  }

 private:
  // Left out of describe, since it is only needed to find and change the base locally. Shared
  // ownership keeps the context alive as long as the command exists.
  const Context continent;
};

// Shortens the repair of the turrets with an item or, without an `itemId`, buys the whole repair.
struct UseItemOnTurretHealth : ZindleCommand {
  std::string itemId;
  std::int64_t remainingTimeMS = 0;
  std::int32_t hcCost = 0;
  bool needsBuy = false;

  using Context = std::shared_ptr<ClientContinentContext>;
  UseItemOnTurretHealth(Context continent, std::int64_t remainingTimeMS, std::string itemId, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UseItemOnTurretHealth::itemId, &UseItemOnTurretHealth::remainingTimeMS, &UseItemOnTurretHealth::hcCost,
           &UseItemOnTurretHealth::needsBuy>(type);
  }

 private:
  const Context continent;
};

// Has no fields of its own to send. It throws if the player has no base on the given continent.
struct RepairBaseTurrets : ZindleCommand {
  explicit RepairBaseTurrets(std::shared_ptr<ClientContinentContext> context) : m_context(std::move(context)) {}
  bool ExecuteClient() override;

 private:
  const std::shared_ptr<ClientContinentContext> m_context;
};

// ---- For developers

struct BaseHealthDoDamage : ZindleCommand {
  std::string eid;
  std::int32_t damage = 0;

  explicit BaseHealthDoDamage(std::int32_t damage);
  // Returns true although nothing changes locally, because false would mean that the command was
  // refused.
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&BaseHealthDoDamage::eid, &BaseHealthDoDamage::damage>(type); }
};

struct BaseHealthUpdateCooldown : ZindleCommand {
  std::int64_t amountMS = 0;

  explicit BaseHealthUpdateCooldown(std::int64_t amountMS) : amountMS(amountMS) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&BaseHealthUpdateCooldown::amountMS>(type); }
};

struct BaseHealthUpdateCriticalCooldown : ZindleCommand {
  std::string eid;
  std::int64_t amountMS = 0;

  // Takes only the duration; the eid is a field of the request but not an argument.
  explicit BaseHealthUpdateCriticalCooldown(std::int64_t amountMS);
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) {
    Fields<&BaseHealthUpdateCriticalCooldown::eid, &BaseHealthUpdateCriticalCooldown::amountMS>(type);
  }
};

struct Debug_RemoveAllStealableResources : ZindleCommand {
  bool ExecuteClient() override { return true; }
};
struct Debug_SetHarvestersToMaxUncollected : ZindleCommand {
  bool ExecuteClient() override { return true; }
};

}  // namespace Zindle::Region
