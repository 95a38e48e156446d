/*
 * Holds the messages for moving armies, caravans and other entities, pricing a march, using items
 * and updating commanders. They are plain data without checks of their own. Each struct passes
 * pointers to its fields to `Fields` in `describe`, so a new field must be added there as well to
 * be visited. Responses derive from `Response` and list just their own fields. Optional texts can
 * be absent, while numbers, flags and positions have no unset state.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/Request.h"

// Commands about armies, marches and commanders.
namespace WorldShared {

// Carries the commander's state along with the march, so that level, health, talents and powers
// arrive together with the destination.
struct MoveArmyCommand {
  std::int64_t uid = 0;
  std::optional<std::string> armyId;
  std::optional<std::string> commanderId;
  std::int32_t commanderLevel = 0;
  float commanderHealth = 0;
  Table<std::int32_t> commanderTalents;
  std::int32_t maxMarches = 0;
  HexPos dest;
  // Has the table type that `ArmyPowerUtils::WriteArmyPower` takes, where the keys are tag lists
  // such as "attacking,npc" or "default".
  Table<std::int32_t> armyPowers;
  bool isJoiningRally = false;
  std::optional<std::string> rallyLeaderEid;
  std::int32_t debugFlags = 0;

  static void describe(auto& type) {
    Fields<&MoveArmyCommand::uid, &MoveArmyCommand::armyId, &MoveArmyCommand::commanderId,
           &MoveArmyCommand::commanderLevel, &MoveArmyCommand::commanderHealth, &MoveArmyCommand::commanderTalents,
           &MoveArmyCommand::maxMarches, &MoveArmyCommand::dest, &MoveArmyCommand::armyPowers,
           &MoveArmyCommand::isJoiningRally, &MoveArmyCommand::rallyLeaderEid, &MoveArmyCommand::debugFlags>(type);
  }
};

// Answers either with the id of an entity or with an error and a list of entities; the constructor
// chosen decides which.
struct MoveArmyResponse : Response {
  std::optional<std::string> eid;
  std::vector<std::shared_ptr<EntityData>> entities;

  MoveArmyResponse() = default;
  // A single text is taken as the id, not as an error. To report an error, use the constructor
  // with two arguments.
  explicit MoveArmyResponse(std::string eid) : eid(std::move(eid)) {}
  // The error is passed on as not fatal, and `eid` stays unset.
  MoveArmyResponse(std::string error, std::vector<std::shared_ptr<EntityData>> entities)
      : Response(std::move(error), std::nullopt, /*fatal=*/false), entities(std::move(entities)) {}

  static void describe(auto& type) { Fields<&MoveArmyResponse::eid, &MoveArmyResponse::entities>(type); }
};

// Names no destination hex, unlike the other move commands, so the receiver has to find it from
// `uid` and `eid`.
struct MoveArmyToBaseCommand {
  std::int64_t uid = 0;
  std::optional<std::string> eid;

  static void describe(auto& type) { Fields<&MoveArmyToBaseCommand::uid, &MoveArmyToBaseCommand::eid>(type); }
};

struct MoveCaravanCommand {
  std::int64_t uid = 0;
  std::optional<std::string> eid;
  std::optional<std::string> commanderId;
  std::optional<std::string> recipeId;
  std::int32_t maxMarches = 0;
  HexPos dest;

  static void describe(auto& type) {
    Fields<&MoveCaravanCommand::uid, &MoveCaravanCommand::eid, &MoveCaravanCommand::commanderId,
           &MoveCaravanCommand::recipeId, &MoveCaravanCommand::maxMarches, &MoveCaravanCommand::dest>(type);
  }
};

// Has no `uid`; the entity is known by `eid` alone.
struct MoveEntityCommand {
  std::optional<std::string> eid;
  HexPos dest;

  static void describe(auto& type) { Fields<&MoveEntityCommand::eid, &MoveEntityCommand::dest>(type); }
};

// Repeats the destination, march limit and rally fields of `MoveArmyCommand` but adds `aid` and
// leaves out the army's id, level, health and powers. Keep the shared fields alike in both, or the
// price may be asked for a different march than the one sent.
struct GetMoveCostCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::optional<std::string> commanderId;
  HexPos dest;
  std::int32_t maxMarches = 0;
  std::optional<std::string> rallyLeaderEid;
  bool isJoiningRally = false;

  static void describe(auto& type) {
    Fields<&GetMoveCostCommand::uid, &GetMoveCostCommand::aid, &GetMoveCostCommand::commanderId,
           &GetMoveCostCommand::dest, &GetMoveCostCommand::maxMarches, &GetMoveCostCommand::rallyLeaderEid,
           &GetMoveCostCommand::isJoiningRally>(type);
  }
};

struct GetMoveCostResponse : Response {
  RedeemerObject Cost;

  GetMoveCostResponse() = default;
  explicit GetMoveCostResponse(RedeemerObject Cost) : Cost(std::move(Cost)) {}

  static void describe(auto& type) { Fields<&GetMoveCostResponse::Cost>(type); }
};

struct StopAllArmiesCommand {
  std::int64_t uid = 0;
  // An integer, not a bool, so keep its type when filling or reading it.
  std::int32_t onlyCombats = 0;

  static void describe(auto& type) { Fields<&StopAllArmiesCommand::uid, &StopAllArmiesCommand::onlyCombats>(type); }
};

// Sets the powers of several armies in one message. Each entry has its own ids and its own table,
// so entries do not depend on each other.
struct SetArmyPowersCommand {
  struct SetArmyPowersEntry {
    std::optional<std::string> eid;
    std::optional<std::string> commanderId;
    Table<std::int32_t> armyPowers;

    static void describe(auto& type) {
      Fields<&SetArmyPowersEntry::eid, &SetArmyPowersEntry::commanderId, &SetArmyPowersEntry::armyPowers>(type);
    }
  };

  std::vector<SetArmyPowersEntry> entityData;

  static void describe(auto& type) { Fields<&SetArmyPowersCommand::entityData>(type); }
};

struct UseItemCommand {
  std::optional<std::string> eid;
  std::optional<std::string> itemId;
  HexPos dest;

  static void describe(auto& type) {
    Fields<&UseItemCommand::eid, &UseItemCommand::itemId, &UseItemCommand::dest>(type);
  }
};

// Reports an error in `msg`, not in `err`; empty or none on success.
struct UseItemResponse : Response {
  std::optional<std::string> eid;
  std::shared_ptr<EntityData> entity;

  UseItemResponse() = default;
  UseItemResponse(std::optional<std::string> eid, std::shared_ptr<EntityData> entity)
      : eid(std::move(eid)), entity(std::move(entity)) {}

  static void describe(auto& type) { Fields<&UseItemResponse::eid, &UseItemResponse::entity>(type); }
};

// Carries a full set of commander values. Fill in every one: a number left at its default of 0
// looks the same as a real 0.
struct UpdateCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;
  float commanderHealth = 0;
  std::int32_t commanderLevel = 0;
  std::int64_t recoveryEndTS = 0;
  Table<std::int32_t> armyPowers;
  Table<std::int32_t> commanderTalents;

  static void describe(auto& type) {
    Fields<&UpdateCommanderCommand::uid, &UpdateCommanderCommand::commanderId, &UpdateCommanderCommand::commanderHealth,
           &UpdateCommanderCommand::commanderLevel, &UpdateCommanderCommand::recoveryEndTS,
           &UpdateCommanderCommand::armyPowers, &UpdateCommanderCommand::commanderTalents>(type);
  }
};

// Carries the recovery time alone, so that it can change without resending health, level, powers
// and talents.
struct UpdateCommanderRecoveryCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;
  std::int64_t recoveryEndTS = 0;

  static void describe(auto& type) {
    Fields<&UpdateCommanderRecoveryCommand::uid, &UpdateCommanderRecoveryCommand::commanderId,
           &UpdateCommanderRecoveryCommand::recoveryEndTS>(type);
  }
};

struct VerifyHealCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;

  static void describe(auto& type) {
    Fields<&VerifyHealCommanderCommand::uid, &VerifyHealCommanderCommand::commanderId>(type);
  }
};

struct VerifyCanHealCommanderResponse : Response {
  // Starts as false, so a response built without a value does not permit healing.
  bool canHeal = false;

  VerifyCanHealCommanderResponse() = default;
  explicit VerifyCanHealCommanderResponse(bool canHeal) : canHeal(canHeal) {}

  static void describe(auto& type) { Fields<&VerifyCanHealCommanderResponse::canHeal>(type); }
};

}  // namespace WorldShared
