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

// Armies, their marches and commanders.
namespace WorldShared {

struct MoveArmyCommand {
  std::int64_t uid = 0;
  std::optional<std::string> armyId;
  std::optional<std::string> commanderId;
  std::int32_t commanderLevel = 0;
  float commanderHealth = 0;
  Table<std::int32_t> commanderTalents;
  std::int32_t maxMarches = 0;
  HexPos dest;
  Table<std::int32_t> armyPowers;
  bool isJoiningRally = false;
  std::optional<std::string> rallyLeaderEid;
  std::int32_t debugFlags = 0;

  static void describe(auto& type) {
    type.field("uid", &MoveArmyCommand::uid);
    type.field("armyId", &MoveArmyCommand::armyId);
    type.field("commanderId", &MoveArmyCommand::commanderId);
    type.field("commanderLevel", &MoveArmyCommand::commanderLevel);
    type.field("commanderHealth", &MoveArmyCommand::commanderHealth);
    type.field("commanderTalents", &MoveArmyCommand::commanderTalents);
    type.field("maxMarches", &MoveArmyCommand::maxMarches);
    type.field("dest", &MoveArmyCommand::dest);
    type.field("armyPowers", &MoveArmyCommand::armyPowers);
    type.field("isJoiningRally", &MoveArmyCommand::isJoiningRally);
    type.field("rallyLeaderEid", &MoveArmyCommand::rallyLeaderEid);
    type.field("debugFlags", &MoveArmyCommand::debugFlags);
  }
};

struct MoveArmyResponse : Response {
  std::optional<std::string> eid;
  std::vector<std::shared_ptr<EntityData>> entities;

  MoveArmyResponse() = default;
  explicit MoveArmyResponse(std::string eid) : eid(std::move(eid)) {}
  MoveArmyResponse(std::string error, std::vector<std::shared_ptr<EntityData>> entities)
      : Response(std::move(error), std::nullopt, false), entities(std::move(entities)) {}

  static void describe(auto& type) {
    type.field("eid", &MoveArmyResponse::eid);
    type.field("entities", &MoveArmyResponse::entities);
  }
};

struct MoveArmyToBaseCommand {
  std::int64_t uid = 0;
  std::optional<std::string> eid;

  static void describe(auto& type) {
    type.field("uid", &MoveArmyToBaseCommand::uid);
    type.field("eid", &MoveArmyToBaseCommand::eid);
  }
};

struct MoveCaravanCommand {
  std::int64_t uid = 0;
  std::optional<std::string> eid;
  std::optional<std::string> commanderId;
  std::optional<std::string> recipeId;
  std::int32_t maxMarches = 0;
  HexPos dest;

  static void describe(auto& type) {
    type.field("uid", &MoveCaravanCommand::uid);
    type.field("eid", &MoveCaravanCommand::eid);
    type.field("commanderId", &MoveCaravanCommand::commanderId);
    type.field("recipeId", &MoveCaravanCommand::recipeId);
    type.field("maxMarches", &MoveCaravanCommand::maxMarches);
    type.field("dest", &MoveCaravanCommand::dest);
  }
};

struct MoveEntityCommand {
  std::optional<std::string> eid;
  HexPos dest;

  static void describe(auto& type) {
    type.field("eid", &MoveEntityCommand::eid);
    type.field("dest", &MoveEntityCommand::dest);
  }
};

struct GetMoveCostCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::optional<std::string> commanderId;
  HexPos dest;
  std::int32_t maxMarches = 0;
  std::optional<std::string> rallyLeaderEid;
  bool isJoiningRally = false;

  static void describe(auto& type) {
    type.field("uid", &GetMoveCostCommand::uid);
    type.field("aid", &GetMoveCostCommand::aid);
    type.field("commanderId", &GetMoveCostCommand::commanderId);
    type.field("dest", &GetMoveCostCommand::dest);
    type.field("maxMarches", &GetMoveCostCommand::maxMarches);
    type.field("rallyLeaderEid", &GetMoveCostCommand::rallyLeaderEid);
    type.field("isJoiningRally", &GetMoveCostCommand::isJoiningRally);
  }
};

struct GetMoveCostResponse : Response {
  RedeemerObject Cost;

  GetMoveCostResponse() = default;
  explicit GetMoveCostResponse(RedeemerObject Cost) : Cost(std::move(Cost)) {}

  static void describe(auto& type) { type.field("Cost", &GetMoveCostResponse::Cost); }
};

struct StopAllArmiesCommand {
  std::int64_t uid = 0;
  std::int32_t onlyCombats = 0;

  static void describe(auto& type) {
    type.field("uid", &StopAllArmiesCommand::uid);
    type.field("onlyCombats", &StopAllArmiesCommand::onlyCombats);
  }
};

struct SetArmyPowersCommand {
  struct SetArmyPowersEntry {
    std::optional<std::string> eid;
    std::optional<std::string> commanderId;
    Table<std::int32_t> armyPowers;

    static void describe(auto& type) {
      type.field("eid", &SetArmyPowersEntry::eid);
      type.field("commanderId", &SetArmyPowersEntry::commanderId);
      type.field("armyPowers", &SetArmyPowersEntry::armyPowers);
    }
  };

  std::vector<SetArmyPowersEntry> entityData;

  static void describe(auto& type) { type.field("entityData", &SetArmyPowersCommand::entityData); }
};

struct UseItemCommand {
  std::optional<std::string> eid;
  std::optional<std::string> itemId;
  HexPos dest;

  static void describe(auto& type) {
    type.field("eid", &UseItemCommand::eid);
    type.field("itemId", &UseItemCommand::itemId);
    type.field("dest", &UseItemCommand::dest);
  }
};

// An empty `msg` means success.
struct UseItemResponse : Response {
  std::optional<std::string> eid;
  std::shared_ptr<EntityData> entity;

  UseItemResponse() = default;
  UseItemResponse(std::optional<std::string> eid, std::shared_ptr<EntityData> entity)
      : eid(std::move(eid)), entity(std::move(entity)) {}

  static void describe(auto& type) {
    type.field("eid", &UseItemResponse::eid);
    type.field("entity", &UseItemResponse::entity);
  }
};

struct UpdateCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;
  float commanderHealth = 0;
  std::int32_t commanderLevel = 0;
  std::int64_t recoveryEndTS = 0;
  Table<std::int32_t> armyPowers;
  Table<std::int32_t> commanderTalents;

  static void describe(auto& type) {
    type.field("uid", &UpdateCommanderCommand::uid);
    type.field("commanderId", &UpdateCommanderCommand::commanderId);
    type.field("commanderHealth", &UpdateCommanderCommand::commanderHealth);
    type.field("commanderLevel", &UpdateCommanderCommand::commanderLevel);
    type.field("recoveryEndTS", &UpdateCommanderCommand::recoveryEndTS);
    type.field("armyPowers", &UpdateCommanderCommand::armyPowers);
    type.field("commanderTalents", &UpdateCommanderCommand::commanderTalents);
  }
};

struct UpdateCommanderRecoveryCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;
  std::int64_t recoveryEndTS = 0;

  static void describe(auto& type) {
    type.field("uid", &UpdateCommanderRecoveryCommand::uid);
    type.field("commanderId", &UpdateCommanderRecoveryCommand::commanderId);
    type.field("recoveryEndTS", &UpdateCommanderRecoveryCommand::recoveryEndTS);
  }
};

struct VerifyHealCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;

  static void describe(auto& type) {
    type.field("uid", &VerifyHealCommanderCommand::uid);
    type.field("commanderId", &VerifyHealCommanderCommand::commanderId);
  }
};

struct VerifyCanHealCommanderResponse : Response {
  bool canHeal = false;

  VerifyCanHealCommanderResponse() = default;
  explicit VerifyCanHealCommanderResponse(bool canHeal) : canHeal(canHeal) {}

  static void describe(auto& type) { type.field("canHeal", &VerifyCanHealCommanderResponse::canHeal); }
};

}  // namespace WorldShared
