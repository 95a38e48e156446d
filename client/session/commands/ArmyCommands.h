#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/Table.h"
#include "client/session/ZindleCommand.h"

struct CommanderData;

// The player's commands for their troops. Like the commands for the home base, each looks up, checks and pays before it
// changes anything. With `buyMissingIngredients`, `buyMissingItems` or `needsBuy`, missing items are paid for with
// "hc", the premium currency. `commanderId` is the id of the commander's row in the rules; `armyId` is the index of a
// deck, as a string.

// ---- Decks

namespace Zindle::Army {

struct ReplaceSlotContent : ZindleCommand {
  std::string armyId, commanderId;
  std::int32_t slotIndex = 0;
  std::string unitId;

  ReplaceSlotContent(std::string commanderId, std::string armyId, std::int32_t slotIndex, std::string unitId)
      : armyId(std::move(armyId)),
        commanderId(std::move(commanderId)),
        slotIndex(slotIndex),
        unitId(std::move(unitId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&ReplaceSlotContent::armyId, &ReplaceSlotContent::commanderId, &ReplaceSlotContent::slotIndex,
           &ReplaceSlotContent::unitId>(type);
  }
};

// Always throws, because decks have no names.
struct SetDeckName : ZindleCommand {
  std::string armyId, deckName;

  SetDeckName(std::string armyId, std::string deckName) : armyId(std::move(armyId)), deckName(std::move(deckName)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&SetDeckName::armyId, &SetDeckName::deckName>(type); }
};

// Always throws, because no deck can be chosen as the default.
struct SetDefaultDeck : ZindleCommand {
  std::string armyId;

  explicit SetDefaultDeck(std::string armyId) : armyId(std::move(armyId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&SetDefaultDeck::armyId>(type); }
};

struct StopAllArmies : ZindleCommand {  // stops armies on the map
  std::int32_t onlyCombats = 0;         // 1: stops only armies in combat

  explicit StopAllArmies(std::int32_t onlyCombats) : onlyCombats(onlyCombats) {}
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) { Fields<&StopAllArmies::onlyCombats>(type); }
};

}  // namespace Zindle::Army

// ---- Commanders

namespace Zindle::Commander {

struct StartRecovery : ZindleCommand {
  std::string commanderId;
  std::int32_t recoverySlot = 0;
  Hux::Action<> onReply;  // called even if the server refuses; not part of the request

  StartRecovery(std::string commanderId, std::int32_t recoverySlot)
      : commanderId(std::move(commanderId)), recoverySlot(recoverySlot) {}
  bool ExecuteClient() override { return true; }  // the server's push starts the recovery
  void HandleResponse(const std::string&, const engine::Json&) override { onReply(); }
  static void describe(auto& type) { Fields<&StartRecovery::commanderId, &StartRecovery::recoverySlot>(type); }
};

struct FinishRecovery : ZindleCommand {  // ends a recovery immediately, which may cost "hc"
  std::string commanderId;
  std::int32_t hcCost = 0;

  explicit FinishRecovery(std::string commanderId) : commanderId(std::move(commanderId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&FinishRecovery::commanderId, &FinishRecovery::hcCost>(type); }
};

// Uses an item that shortens a recovery. The new end arrives with the server's push.
struct UseItemOnRecoveringCommander : ZindleCommand {
  std::string itemId, commanderId;
  bool needsBuy = false;
  std::int32_t hcCost = 0;

  UseItemOnRecoveringCommander(const CommanderData& commander, std::string itemId, bool needsBuy);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UseItemOnRecoveringCommander::itemId, &UseItemOnRecoveringCommander::commanderId,
           &UseItemOnRecoveringCommander::needsBuy, &UseItemOnRecoveringCommander::hcCost>(type);
  }
};

// Uses one of the rules' options for healing. The server takes the items; nothing is spent here.
struct HealCommander : ZindleCommand {
  std::string commanderId;
  std::int32_t optionIndex = 0;
  float commanderHealth = 0;
  bool buyMissingItems = false;
  std::int32_t quantity = 0;

  HealCommander(std::shared_ptr<CommanderData> commander, std::int32_t optionIndex, float commanderHealth,
                std::int64_t quantity, bool buyMissingItems);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&HealCommander::commanderId, &HealCommander::optionIndex, &HealCommander::commanderHealth,
           &HealCommander::buyMissingItems, &HealCommander::quantity>(type);
  }

 private:
  const std::shared_ptr<CommanderData> commanderData;
};

struct UpgradeCommanderTalent : ZindleCommand {  // raises a talent by one rank
  std::string commanderId, talentId;
  bool buyMissingIngredients = false;

  UpgradeCommanderTalent(std::string commanderId, std::string talentId, bool buyMissingIngredients,
                         std::int32_t currentRank)
      : commanderId(std::move(commanderId)),
        talentId(std::move(talentId)),
        buyMissingIngredients(buyMissingIngredients),
        currentRank(currentRank) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UpgradeCommanderTalent::commanderId, &UpgradeCommanderTalent::talentId,
           &UpgradeCommanderTalent::buyMissingIngredients>(type);
  }

 private:
  const std::int32_t currentRank;
};

struct SetCommanderHealth : ZindleCommand {
  std::string commanderId;
  float health = 0;
  std::optional<Table<float>> buildingHealth;  // health of the layout's buildings, by id; absent: all intact

  SetCommanderHealth(std::string commanderId, float health);
  bool ExecuteClient() override { return true; }
  static void describe(auto& type) {
    Fields<&SetCommanderHealth::commanderId, &SetCommanderHealth::health, &SetCommanderHealth::buildingHealth>(type);
  }
};

// The tutorial's step determines the commander and the health.
struct SetNUECommanderHealth : ZindleCommand {
  std::string nueModuleId, stepId, commanderId;
  float health = 0;

  SetNUECommanderHealth(std::string nueModuleId, std::string stepId);
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&SetNUECommanderHealth::nueModuleId, &SetNUECommanderHealth::stepId, &SetNUECommanderHealth::commanderId,
           &SetNUECommanderHealth::health>(type);
  }
};

struct Debug_SetCommanderTalent : ZindleCommand {
  std::string commanderId, talentId;
  std::int32_t rank = 0;

  Debug_SetCommanderTalent(std::string commanderId, std::string talentId, std::int32_t rank)
      : commanderId(std::move(commanderId)), talentId(std::move(talentId)), rank(rank) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&Debug_SetCommanderTalent::commanderId, &Debug_SetCommanderTalent::talentId,
           &Debug_SetCommanderTalent::rank>(type);
  }
};

}  // namespace Zindle::Commander

// ---- Units

namespace Zindle::Unit {

struct UnlockUnits : ZindleCommand {
  std::vector<std::string> unitIds;
  bool buyMissingIngredients = false;

  UnlockUnits(std::vector<std::string> unitIds, bool buyMissingIngredients)
      : unitIds(std::move(unitIds)), buyMissingIngredients(buyMissingIngredients) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&UnlockUnits::unitIds, &UnlockUnits::buyMissingIngredients>(type); }
};

struct UpgradeUnitRank : ZindleCommand {
  std::string unitId;
  bool buyMissingIngredients = false;
  std::int32_t destinationRank = 0;

  UpgradeUnitRank(std::string unitId, std::int32_t destinationRank, bool buyMissingIngredients)
      : unitId(std::move(unitId)), buyMissingIngredients(buyMissingIngredients), destinationRank(destinationRank) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UpgradeUnitRank::unitId, &UpgradeUnitRank::buyMissingIngredients, &UpgradeUnitRank::destinationRank>(type);
  }
};

struct UpgradeUnitTraining : ZindleCommand {
  std::string unitId;
  bool buyMissingIngredients = false;
  std::int32_t destinationTrainingLevel = 0;

  UpgradeUnitTraining(std::string unitId, std::int32_t destinationTrainingLevel, bool buyMissingIngredients)
      : unitId(std::move(unitId)),
        buyMissingIngredients(buyMissingIngredients),
        destinationTrainingLevel(destinationTrainingLevel) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&UpgradeUnitTraining::unitId, &UpgradeUnitTraining::buyMissingIngredients,
           &UpgradeUnitTraining::destinationTrainingLevel>(type);
  }
};

struct Debug_UnlockUnits : ZindleCommand {  // for developers: unlocks units free of charge
  std::vector<std::string> unitIds;

  explicit Debug_UnlockUnits(std::vector<std::string> unitIds) : unitIds(std::move(unitIds)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&Debug_UnlockUnits::unitIds>(type); }
};

struct Debug_UpgradeUnit : ZindleCommand {
  std::string unitId;
  std::int32_t destinationRank = 0, destinationTraining = 0;

  Debug_UpgradeUnit(std::string unitId, std::int32_t rank, std::int32_t training)
      : unitId(std::move(unitId)), destinationRank(rank), destinationTraining(training) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&Debug_UpgradeUnit::unitId, &Debug_UpgradeUnit::destinationRank, &Debug_UpgradeUnit::destinationTraining>(
        type);
  }
};

}  // namespace Zindle::Unit
