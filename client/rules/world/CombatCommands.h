/*
 * Defines the messages that start a battle, pass on its prepared data, fetch its results and
 * change the type of match. The battleKnobId ties them together: hosting returns it, and fetching
 * results sends it and gets it back. Nested types have a describe of their own, since Fields lists
 * only the direct members of a type.
 */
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

// Commands about battles.
namespace WorldShared {

// Holds all that is needed to set up a battle, with the participants as a list.
struct HostCombatCommand {
  struct TroopInfo {
    std::optional<std::string> troop;
    std::int32_t level = 0;

    static void describe(auto& type) { Fields<&TroopInfo::troop, &TroopInfo::level>(type); }
  };

  struct ShardInfo {
    std::optional<std::string> urlProdderr;
    std::int32_t idShard = 0;

    static void describe(auto& type) { Fields<&ShardInfo::urlProdderr, &ShardInfo::idShard>(type); }
  };

  struct ParticipantInfo {
    std::int64_t uid = 0;
    std::optional<std::string> commanderId;
    std::int32_t commanderLv = 0;
    std::vector<TroopInfo> loadouts;
    std::optional<std::string> layout;
    Table<float> buildingHealth;
    Table<std::int32_t> simplifiedBuffs;
    // The buffs are JSON text inside a string. The default is an empty array, so a reader gets
    // valid JSON even if nothing was set.
    std::optional<std::string> buffs = "[]";
    // The default 1 leaves the energy unchanged.
    float energyMultiplier = 1;
    std::optional<std::string> name;
    std::optional<std::string> allianceName;
    std::int32_t allianceBadge = 0;

    static void describe(auto& type) {
      Fields<&ParticipantInfo::uid, &ParticipantInfo::commanderId, &ParticipantInfo::commanderLv,
             &ParticipantInfo::loadouts, &ParticipantInfo::layout, &ParticipantInfo::buildingHealth,
             &ParticipantInfo::simplifiedBuffs, &ParticipantInfo::buffs, &ParticipantInfo::energyMultiplier,
             &ParticipantInfo::name, &ParticipantInfo::allianceName, &ParticipantInfo::allianceBadge>(type);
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
    // Inside describe, `type` is the parameter, so the member has to be named with its struct.
    Fields<&HostCombatCommand::battleKnobId, &HostCombatCommand::type, &HostCombatCommand::mapName,
           &HostCombatCommand::combatStateConfigId, &HostCombatCommand::participants, &HostCombatCommand::shardInfo,
           &HostCombatCommand::extraData>(type);
  }
};

struct HostCombatResponse : Response {
  std::optional<std::string> battleKnobId;

  HostCombatResponse() = default;
  // Takes the battle's id. TeleportBaseResponse in contrast takes an error in the same place, so a
  // string passed here does not mark a failure.
  explicit HostCombatResponse(std::optional<std::string> battleKnobId) : battleKnobId(std::move(battleKnobId)) {}

  static void describe(auto& type) { Fields<&HostCombatResponse::battleKnobId>(type); }
};

struct HostCombatLoaderCombatCommand {
  CombatType type{};
  CombatInstanceData combatInstanceData_ReadyToGo;

  static void describe(auto& type) {
    Fields<&HostCombatLoaderCombatCommand::type, &HostCombatLoaderCombatCommand::combatInstanceData_ReadyToGo>(type);
  }
};

// Brings back a CombatInstanceData of its own, separate from the one that was sent.
struct HostCombatLoaderCombatResponse : Response {
  std::optional<std::string> battleKnobId;
  CombatInstanceData revisedCombatInstanceData;

  static void describe(auto& type) {
    Fields<&HostCombatLoaderCombatResponse::battleKnobId, &HostCombatLoaderCombatResponse::revisedCombatInstanceData>(
        type);
  }
};

struct FetchCombatResults {
  std::optional<std::string> battleKnobId;

  static void describe(auto& type) { Fields<&FetchCombatResults::battleKnobId>(type); }
};

struct FetchCombatResultsResponse : Response {
  std::optional<std::string> battleKnobId;
  // A map holds at most one result for each uid, ordered by uid.
  std::map<std::int64_t, CombatParticipantResultData> combatParticipantResultData;  // by uid

  FetchCombatResultsResponse() = default;
  FetchCombatResultsResponse(std::optional<std::string> battleKnobId,
                             std::map<std::int64_t, CombatParticipantResultData> combatParticipantResultData)
      : battleKnobId(std::move(battleKnobId)), combatParticipantResultData(std::move(combatParticipantResultData)) {}

  static void describe(auto& type) {
    Fields<&FetchCombatResultsResponse::battleKnobId, &FetchCombatResultsResponse::combatParticipantResultData>(type);
  }
};

// The type is a plain integer here, not the CombatType that the hosting commands use.
struct ChangeMatchTypeCommand {
  std::int32_t type = 0;

  static void describe(auto& type) { Fields<&ChangeMatchTypeCommand::type>(type); }
};

}  // namespace WorldShared
