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
#include "client/rules/world/ActiveRallyData.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/rules/world/Request.h"

// Players' bases, and what else stands on the continent.
namespace WorldShared {

struct SyncBaseCommand {
  EntityFaction faction{};
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::int64_t aleader = 0;  // the alliance's leader
  std::optional<std::string> baseId;
  std::optional<std::string> armyId;
  std::optional<std::string> commanderId;
  HexPos pos = HexPos::Invalid;
  std::int32_t level = 0;
  std::int32_t baseHealth = 0;
  std::int32_t baseMaxHealth = 0;
  Table<std::int32_t> commonsLevels;
  Table<std::int32_t> gateLevels;
  Table<std::int32_t> armyPowers;
  std::optional<std::string> allianceTag;
  std::int32_t allianceBadge = 0;
  std::int32_t allianceLevel = 0;
  std::optional<std::string> playerName;
  bool isBot = false;
  std::int64_t postMaintenanceShieldDuration = 0;
  std::vector<RedeemerObject> stealableResources;

  static void describe(auto& type) {
    type.field("faction", &SyncBaseCommand::faction);
    type.field("uid", &SyncBaseCommand::uid);
    type.field("aid", &SyncBaseCommand::aid);
    type.field("aleader", &SyncBaseCommand::aleader);
    type.field("baseId", &SyncBaseCommand::baseId);
    type.field("armyId", &SyncBaseCommand::armyId);
    type.field("commanderId", &SyncBaseCommand::commanderId);
    type.field("pos", &SyncBaseCommand::pos);
    type.field("level", &SyncBaseCommand::level);
    type.field("baseHealth", &SyncBaseCommand::baseHealth);
    type.field("baseMaxHealth", &SyncBaseCommand::baseMaxHealth);
    type.field("commonsLevels", &SyncBaseCommand::commonsLevels);
    type.field("gateLevels", &SyncBaseCommand::gateLevels);
    type.field("armyPowers", &SyncBaseCommand::armyPowers);
    type.field("allianceTag", &SyncBaseCommand::allianceTag);
    type.field("allianceBadge", &SyncBaseCommand::allianceBadge);
    type.field("allianceLevel", &SyncBaseCommand::allianceLevel);
    type.field("playerName", &SyncBaseCommand::playerName);
    type.field("isBot", &SyncBaseCommand::isBot);
    type.field("postMaintenanceShieldDuration", &SyncBaseCommand::postMaintenanceShieldDuration);
    type.field("stealableResources", &SyncBaseCommand::stealableResources);
  }
};

struct TeleportBaseCommand {
  static constexpr std::int32_t DESTINATION_HEX = 0;
  static constexpr std::int32_t DESTINATION_HOME = 1;
  static constexpr std::int32_t DESTINATION_RANDOM = 2;

  std::int64_t uid = 0;
  HexPos dest;
  std::int32_t destinationType = DESTINATION_HEX;

  static void describe(auto& type) {
    type.field("uid", &TeleportBaseCommand::uid);
    type.field("dest", &TeleportBaseCommand::dest);
    type.field("destinationType", &TeleportBaseCommand::destinationType);
  }
};

struct TeleportBaseResponse : Response {
  std::optional<std::string> itemUsed;

  TeleportBaseResponse() = default;
  explicit TeleportBaseResponse(std::string err) : Response(std::move(err)) {}

  static void describe(auto& type) { type.field("itemUsed", &TeleportBaseResponse::itemUsed); }
};

struct RepairBaseCommand {
  std::optional<std::string> eid;
  std::int32_t health = 0;
  std::int32_t maxHealth = 0;

  static void describe(auto& type) {
    type.field("eid", &RepairBaseCommand::eid);
    type.field("health", &RepairBaseCommand::health);
    type.field("maxHealth", &RepairBaseCommand::maxHealth);
  }
};

struct RepairBaseTurretsCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { type.field("uid", &RepairBaseTurretsCommand::uid); }
};

struct SetBaseDefenderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> gateArmyId;
  std::optional<std::string> gateCommanderId;
  float commanderHealth = 0;
  Table<std::int32_t> commanderTalents;
  std::int32_t commanderLevel = 0;
  Table<std::int32_t> armyPowers;

  static void describe(auto& type) {
    type.field("uid", &SetBaseDefenderCommand::uid);
    type.field("gateArmyId", &SetBaseDefenderCommand::gateArmyId);
    type.field("gateCommanderId", &SetBaseDefenderCommand::gateCommanderId);
    type.field("commanderHealth", &SetBaseDefenderCommand::commanderHealth);
    type.field("commanderTalents", &SetBaseDefenderCommand::commanderTalents);
    type.field("commanderLevel", &SetBaseDefenderCommand::commanderLevel);
    type.field("armyPowers", &SetBaseDefenderCommand::armyPowers);
  }
};

struct SetBaseHealthCommand {
  std::optional<std::string> eid;
  float percent = 0;
  std::int32_t gateMaxHealth = 0;

  static void describe(auto& type) {
    type.field("eid", &SetBaseHealthCommand::eid);
    type.field("percent", &SetBaseHealthCommand::percent);
    type.field("gateMaxHealth", &SetBaseHealthCommand::gateMaxHealth);
  }
};

struct SetBaseStealableResourceStatCommand {
  std::int64_t uid = 0;
  std::vector<RedeemerObject> stealableResources;

  static void describe(auto& type) {
    type.field("uid", &SetBaseStealableResourceStatCommand::uid);
    type.field("stealableResources", &SetBaseStealableResourceStatCommand::stealableResources);
  }
};

struct SetBaseTurretStateCommand {
  std::optional<std::string> eid;
  std::int32_t tid = 0;
  float state = 0;

  static void describe(auto& type) {
    type.field("eid", &SetBaseTurretStateCommand::eid);
    type.field("tid", &SetBaseTurretStateCommand::tid);
    type.field("state", &SetBaseTurretStateCommand::state);
  }
};

struct BaseGateLevelUpCommand {
  std::int64_t uid = 0;
  std::optional<std::string> baseId;
  std::int32_t level = 0;
  std::int32_t maxHealth = 0;

  static void describe(auto& type) {
    type.field("uid", &BaseGateLevelUpCommand::uid);
    type.field("baseId", &BaseGateLevelUpCommand::baseId);
    type.field("level", &BaseGateLevelUpCommand::level);
    type.field("maxHealth", &BaseGateLevelUpCommand::maxHealth);
  }
};

struct BaseHealthDoDamageCommand {
  std::optional<std::string> eid;
  std::int32_t damage = 0;

  static void describe(auto& type) {
    type.field("eid", &BaseHealthDoDamageCommand::eid);
    type.field("damage", &BaseHealthDoDamageCommand::damage);
  }
};

struct CommonsLevelUpCommand {
  std::int64_t uid = 0;
  std::optional<std::string> baseId;
  std::int32_t level = 0;

  static void describe(auto& type) {
    type.field("uid", &CommonsLevelUpCommand::uid);
    type.field("baseId", &CommonsLevelUpCommand::baseId);
    type.field("level", &CommonsLevelUpCommand::level);
  }
};

struct UpdateBaseHealthCooldownCommand {
  std::int64_t uid = 0;
  std::int64_t amountMS = 0;
  std::int64_t clientMS = 0;
  std::int64_t nowMS = 0;
  std::int32_t autoRepair = 0;

  static void describe(auto& type) {
    type.field("uid", &UpdateBaseHealthCooldownCommand::uid);
    type.field("amountMS", &UpdateBaseHealthCooldownCommand::amountMS);
    type.field("clientMS", &UpdateBaseHealthCooldownCommand::clientMS);
    type.field("nowMS", &UpdateBaseHealthCooldownCommand::nowMS);
    type.field("autoRepair", &UpdateBaseHealthCooldownCommand::autoRepair);
  }
};

struct UpdateBaseHealthCriticalCooldownCommand {
  std::optional<std::string> eid;
  std::int64_t amountMS = 0;

  static void describe(auto& type) {
    type.field("eid", &UpdateBaseHealthCriticalCooldownCommand::eid);
    type.field("amountMS", &UpdateBaseHealthCriticalCooldownCommand::amountMS);
  }
};

struct UpdateTurretHealthCooldownCommand {
  std::int64_t uid = 0;
  std::int64_t amountMS = 0;
  std::int64_t clientMS = 0;

  static void describe(auto& type) {
    type.field("uid", &UpdateTurretHealthCooldownCommand::uid);
    type.field("amountMS", &UpdateTurretHealthCooldownCommand::amountMS);
    type.field("clientMS", &UpdateTurretHealthCooldownCommand::clientMS);
  }
};

struct ReduceCeasefireCooldownCommand {
  std::optional<std::string> eid;
  float percent = 0;

  static void describe(auto& type) {
    type.field("eid", &ReduceCeasefireCooldownCommand::eid);
    type.field("percent", &ReduceCeasefireCooldownCommand::percent);
  }
};

struct ReduceCeasefireDurationCommand {
  std::optional<std::string> eid;
  float percent = 0;

  static void describe(auto& type) {
    type.field("eid", &ReduceCeasefireDurationCommand::eid);
    type.field("percent", &ReduceCeasefireDurationCommand::percent);
  }
};

struct SetMaintenanceShieldCommand {
  std::int64_t expTimeMS = 0;
  std::int32_t duration = 0;

  static void describe(auto& type) {
    type.field("expTimeMS", &SetMaintenanceShieldCommand::expTimeMS);
    type.field("duration", &SetMaintenanceShieldCommand::duration);
  }
};

struct GetUserEntitiesCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { type.field("uid", &GetUserEntitiesCommand::uid); }
};

struct GetUserEntitiesResponse : Response {
  std::vector<std::shared_ptr<EntityData>> entities;
  std::vector<ActiveRallyData> activeRallies;

  GetUserEntitiesResponse() = default;
  GetUserEntitiesResponse(std::vector<std::shared_ptr<EntityData>> entities, std::vector<ActiveRallyData> activeRallies)
      : entities(std::move(entities)), activeRallies(std::move(activeRallies)) {}

  static void describe(auto& type) {
    type.field("entities", &GetUserEntitiesResponse::entities);
    type.field("activeRallies", &GetUserEntitiesResponse::activeRallies);
  }
};

struct RemoveUserEntitiesCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { type.field("uid", &RemoveUserEntitiesCommand::uid); }
};

struct GetObjectsByIdCommand {
  std::vector<std::string> oids;

  static void describe(auto& type) { type.field("oids", &GetObjectsByIdCommand::oids); }
};

struct GetObjectsByIdResponse : Response {
  std::vector<std::shared_ptr<ObjectData>> objectData;

  GetObjectsByIdResponse() = default;
  explicit GetObjectsByIdResponse(std::vector<std::shared_ptr<ObjectData>> objectData)
      : objectData(std::move(objectData)) {}

  static void describe(auto& type) { type.field("objectData", &GetObjectsByIdResponse::objectData); }
};

}  // namespace WorldShared
