#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/Table.h"
#include "client/rules/world/Request.h"
#include "engine/core/Json.h"

// Battles.
namespace WorldShared {

struct HostCombatCommand {
  struct TroopInfo {
    std::optional<std::string> troop;
    std::int32_t level = 0;

    static void describe(auto& type) {
      type.field("troop", &TroopInfo::troop);
      type.field("level", &TroopInfo::level);
    }
  };

  struct ShardInfo {
    std::optional<std::string> urlProdderr;
    std::int32_t idShard = 0;

    static void describe(auto& type) {
      type.field("urlProdderr", &ShardInfo::urlProdderr);
      type.field("idShard", &ShardInfo::idShard);
    }
  };

  struct ParticipantInfo {
    std::int64_t uid = 0;
    std::optional<std::string> commanderId;
    std::int32_t commanderLv = 0;
    std::vector<TroopInfo> loadouts;
    std::optional<std::string> layout;
    Table<float> buildingHealth;
    Table<std::int32_t> simplifiedBuffs;
    std::optional<std::string> buffs = "[]";
    float energyMultiplier = 1;
    std::optional<std::string> name;
    std::optional<std::string> allianceName;
    std::int32_t allianceBadge = 0;

    static void describe(auto& type) {
      type.field("uid", &ParticipantInfo::uid);
      type.field("commanderId", &ParticipantInfo::commanderId);
      type.field("commanderLv", &ParticipantInfo::commanderLv);
      type.field("loadouts", &ParticipantInfo::loadouts);
      type.field("layout", &ParticipantInfo::layout);
      type.field("buildingHealth", &ParticipantInfo::buildingHealth);
      type.field("simplifiedBuffs", &ParticipantInfo::simplifiedBuffs);
      type.field("buffs", &ParticipantInfo::buffs);
      type.field("energyMultiplier", &ParticipantInfo::energyMultiplier);
      type.field("name", &ParticipantInfo::name);
      type.field("allianceName", &ParticipantInfo::allianceName);
      type.field("allianceBadge", &ParticipantInfo::allianceBadge);
    }
  };

  std::optional<std::string> battleKnobId;
  CombatType type{};
  std::optional<std::string> mapName;
  std::optional<std::string> combatStateConfigId;
  std::vector<ParticipantInfo> participants;
  ShardInfo shardInfo;
  engine::Json extraData;

  static void describe(auto& type) {
    type.field("battleKnobId", &HostCombatCommand::battleKnobId);
    type.field("type", &HostCombatCommand::type);
    type.field("mapName", &HostCombatCommand::mapName);
    type.field("combatStateConfigId", &HostCombatCommand::combatStateConfigId);
    type.field("participants", &HostCombatCommand::participants);
    type.field("shardInfo", &HostCombatCommand::shardInfo);
    type.field("extraData", &HostCombatCommand::extraData);
  }
};

struct HostCombatResponse : Response {
  std::optional<std::string> battleKnobId;

  HostCombatResponse() = default;
  explicit HostCombatResponse(std::optional<std::string> battleKnobId) : battleKnobId(std::move(battleKnobId)) {}

  static void describe(auto& type) { type.field("battleKnobId", &HostCombatResponse::battleKnobId); }
};

struct HostCombatLoaderCombatCommand {
  CombatType type{};
  CombatInstanceData combatInstanceData_ReadyToGo;

  static void describe(auto& type) {
    type.field("type", &HostCombatLoaderCombatCommand::type);
    type.field("combatInstanceData_ReadyToGo", &HostCombatLoaderCombatCommand::combatInstanceData_ReadyToGo);
  }
};

struct HostCombatLoaderCombatResponse : Response {
  std::optional<std::string> battleKnobId;
  CombatInstanceData revisedCombatInstanceData;

  static void describe(auto& type) {
    type.field("battleKnobId", &HostCombatLoaderCombatResponse::battleKnobId);
    type.field("revisedCombatInstanceData", &HostCombatLoaderCombatResponse::revisedCombatInstanceData);
  }
};

struct FetchCombatResults {
  std::optional<std::string> battleKnobId;

  static void describe(auto& type) { type.field("battleKnobId", &FetchCombatResults::battleKnobId); }
};

struct FetchCombatResultsResponse : Response {
  std::optional<std::string> battleKnobId;
  std::map<std::int64_t, CombatParticipantResultData> combatParticipantResultData;  // by uid

  FetchCombatResultsResponse() = default;
  FetchCombatResultsResponse(std::optional<std::string> battleKnobId,
                             std::map<std::int64_t, CombatParticipantResultData> combatParticipantResultData)
      : battleKnobId(std::move(battleKnobId)), combatParticipantResultData(std::move(combatParticipantResultData)) {}

  static void describe(auto& type) {
    type.field("battleKnobId", &FetchCombatResultsResponse::battleKnobId);
    type.field("combatParticipantResultData", &FetchCombatResultsResponse::combatParticipantResultData);
  }
};

struct ChangeMatchTypeCommand {
  std::int32_t type = 0;

  static void describe(auto& type) { type.field("type", &ChangeMatchTypeCommand::type); }
};

}  // namespace WorldShared
