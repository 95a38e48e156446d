#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/rules/world/Request.h"

// Searches on the continent.
namespace WorldShared {

enum class FindType {
  HarvestWithItem,
  PatrolWithItem,
  Harvestable,
  SoloHarvestSteal,
  RallyHarvestSteal,
  OutpostByLevel,
  OutpostByCommander,
  HarvestableType,
  RallyHarvestableType,
  PatrolByCommander,
  BaseSteal,
  RallyHarvestWithItem
};
enum class SearchResultType { Harvestable, Patrol, PlayerHarvesting, PlayerBase, Outpost, RallyHarvestable, Count };

struct WorldSearchResult {
  SearchResultType targetType{};
  HexPos hexPos;
  std::shared_ptr<EntityData> entityData;  // or
  std::shared_ptr<ObjectData> objectData;

  static void describe(auto& type) {
    type.field("targetType", &WorldSearchResult::targetType);
    type.field("hexPos", &WorldSearchResult::hexPos);
    type.field("entityData", &WorldSearchResult::entityData);
    type.field("objectData", &WorldSearchResult::objectData);
  }
};

struct FindObjectCommand {
  std::int64_t uid = 0;
  HexPos searchPos = HexPos::Invalid;
  std::vector<ObjectType> objectTypes = {};
  std::optional<std::string> faction = {};
  bool isRally = false;
  std::optional<std::string> configId = {};
  std::int32_t minTier = -1;
  std::int32_t maxTier = -1;
  std::int32_t minQuality = -1;
  float armyPower = -1;
  std::int32_t level = -1;
  std::optional<std::string> harvestableType = {};

  static void describe(auto& type) {
    type.field("uid", &FindObjectCommand::uid);
    type.field("searchPos", &FindObjectCommand::searchPos);
    type.field("objectTypes", &FindObjectCommand::objectTypes);
    type.field("faction", &FindObjectCommand::faction);
    type.field("isRally", &FindObjectCommand::isRally);
    type.field("configId", &FindObjectCommand::configId);
    type.field("minTier", &FindObjectCommand::minTier);
    type.field("maxTier", &FindObjectCommand::maxTier);
    type.field("minQuality", &FindObjectCommand::minQuality);
    type.field("armyPower", &FindObjectCommand::armyPower);
    type.field("level", &FindObjectCommand::level);
    type.field("harvestableType", &FindObjectCommand::harvestableType);
  }
};

struct FindAttackableCommand {
  std::int64_t uid = 0;
  std::optional<std::string> harvestableId;
  std::int32_t combatPower = 0;
  std::int64_t aid = 0;
  EntityFaction faction{};

  static void describe(auto& type) {
    type.field("uid", &FindAttackableCommand::uid);
    type.field("harvestableId", &FindAttackableCommand::harvestableId);
    type.field("combatPower", &FindAttackableCommand::combatPower);
    type.field("aid", &FindAttackableCommand::aid);
    type.field("faction", &FindAttackableCommand::faction);
  }
};

struct FindEntityCommand {
  std::int64_t uid = 0;
  bool isNPC = false;
  HexPos searchPos = HexPos::Invalid;
  std::vector<EntityType> entityTypes;

  static void describe(auto& type) {
    type.field("uid", &FindEntityCommand::uid);
    type.field("isNPC", &FindEntityCommand::isNPC);
    type.field("searchPos", &FindEntityCommand::searchPos);
    type.field("entityTypes", &FindEntityCommand::entityTypes);
  }
};

struct FindHarvestableCommand {
  std::int64_t uid = 0;
  std::optional<std::string> harvestableId;

  static void describe(auto& type) {
    type.field("uid", &FindHarvestableCommand::uid);
    type.field("harvestableId", &FindHarvestableCommand::harvestableId);
  }
};

struct FindHarvestableTypeCommand {
  std::int64_t uid = 0;
  std::optional<std::string> harvestableType;
  bool isRally = false;

  static void describe(auto& type) {
    type.field("uid", &FindHarvestableTypeCommand::uid);
    type.field("harvestableType", &FindHarvestableTypeCommand::harvestableType);
    type.field("isRally", &FindHarvestableTypeCommand::isRally);
  }
};

struct FindHarvestableAtTierCommand {
  std::int64_t uid = 0;
  std::optional<std::string> harvestableId;
  std::int32_t tier = 0;
  std::int32_t spawnIfOutsideRadius = 0;

  static void describe(auto& type) {
    type.field("uid", &FindHarvestableAtTierCommand::uid);
    type.field("harvestableId", &FindHarvestableAtTierCommand::harvestableId);
    type.field("tier", &FindHarvestableAtTierCommand::tier);
    type.field("spawnIfOutsideRadius", &FindHarvestableAtTierCommand::spawnIfOutsideRadius);
  }
};

struct FindHexNearAllianceLeaderCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::int64_t aleader = 0;  // the leader

  static void describe(auto& type) {
    type.field("uid", &FindHexNearAllianceLeaderCommand::uid);
    type.field("aid", &FindHexNearAllianceLeaderCommand::aid);
    type.field("aleader", &FindHexNearAllianceLeaderCommand::aleader);
  }
};

struct FindItemCommand {
  std::int64_t uid = 0;
  FindType type{};
  std::optional<std::string> itemId;
  std::int32_t combatPower = 0;

  static void describe(auto& type) {
    type.field("uid", &FindItemCommand::uid);
    type.field("type", &FindItemCommand::type);
    type.field("itemId", &FindItemCommand::itemId);
    type.field("combatPower", &FindItemCommand::combatPower);
  }
};

struct FindNPCCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;
  std::int32_t combatPower = 0;

  static void describe(auto& type) {
    type.field("uid", &FindNPCCommanderCommand::uid);
    type.field("commanderId", &FindNPCCommanderCommand::commanderId);
    type.field("combatPower", &FindNPCCommanderCommand::combatPower);
  }
};

struct FindOutpostCommanderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;

  static void describe(auto& type) {
    type.field("uid", &FindOutpostCommanderCommand::uid);
    type.field("commanderId", &FindOutpostCommanderCommand::commanderId);
  }
};

struct FindOutpostOfLevelCommand {
  std::int64_t uid = 0;
  std::int32_t level = 0;

  static void describe(auto& type) {
    type.field("uid", &FindOutpostOfLevelCommand::uid);
    type.field("level", &FindOutpostOfLevelCommand::level);
  }
};

struct FindStealableCommand {
  std::int64_t uid = 0;
  std::optional<std::string> itemId;
  std::int32_t combatPower = 0;
  std::int64_t aid = 0;
  bool isRally = false;
  EntityFaction faction{};

  static void describe(auto& type) {
    type.field("uid", &FindStealableCommand::uid);
    type.field("itemId", &FindStealableCommand::itemId);
    type.field("combatPower", &FindStealableCommand::combatPower);
    type.field("aid", &FindStealableCommand::aid);
    type.field("isRally", &FindStealableCommand::isRally);
    type.field("faction", &FindStealableCommand::faction);
  }
};

struct FindTargetsCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::optional<std::string> itemId;
  std::int64_t combatPower = 0;

  static void describe(auto& type) {
    type.field("uid", &FindTargetsCommand::uid);
    type.field("aid", &FindTargetsCommand::aid);
    type.field("itemId", &FindTargetsCommand::itemId);
    type.field("combatPower", &FindTargetsCommand::combatPower);
  }
};

struct FindAllCombatsCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::int32_t combatPower = 0;

  static void describe(auto& type) {
    type.field("uid", &FindAllCombatsCommand::uid);
    type.field("aid", &FindAllCombatsCommand::aid);
    type.field("combatPower", &FindAllCombatsCommand::combatPower);
  }
};

struct FindObjectResponse : Response {
  HexPos pos;  // HexPos::Invalid when nothing was found

  FindObjectResponse() = default;
  explicit FindObjectResponse(HexPos pos) : pos(pos) {}

  static void describe(auto& type) { type.field("pos", &FindObjectResponse::pos); }
};

struct FindTargetsResponse : Response {
  std::vector<WorldSearchResult> searchResults;

  FindTargetsResponse() = default;
  explicit FindTargetsResponse(std::vector<WorldSearchResult> searchResults)
      : searchResults(std::move(searchResults)) {}

  static void describe(auto& type) { type.field("searchResults", &FindTargetsResponse::searchResults); }
};

}  // namespace WorldShared
