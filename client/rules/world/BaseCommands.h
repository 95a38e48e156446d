/*
 * Defines the messages that change or query players' bases, shields and entities, with responses
 * for those that return data. They are plain data: defaults fill whatever a sender leaves out, and
 * no values are checked here. Each type has a static describe that passes its member pointers to
 * Fields, so one list serves whatever visitor is given as `type`. A new field therefore has to be
 * added both as a member and to that list. Some commands name the owner by uid, others one entity
 * by eid.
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
#include "client/rules/world/ActiveRallyData.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/rules/world/Request.h"

// Commands about players' bases and everything else on the continent.
namespace WorldShared {

// Carries the state of a player's base in one message, from its position and health to the
// alliance and the resources that can be stolen.
struct SyncBaseCommand {
  EntityFaction faction{};
  std::int64_t uid = 0;
  // In the combat rules, 0 stands for no alliance.
  std::int64_t aid = 0;
  std::int64_t aleader = 0;  // the alliance's leader
  // Optional strings keep an absent value apart from an empty one.
  std::optional<std::string> baseId;
  std::optional<std::string> armyId;
  std::optional<std::string> commanderId;
  // Starts as Invalid because {0, 0} is a real hex, so a position that was not set cannot be taken
  // for one.
  HexPos pos = HexPos::Invalid;
  std::int32_t level = 0;
  std::int32_t baseHealth = 0;
  std::int32_t baseMaxHealth = 0;
  Table<std::int32_t> commonsLevels;
  Table<std::int32_t> gateLevels;
  // The same type of table that ArmyPowerUtils::WriteArmyPower accepts for an army.
  Table<std::int32_t> armyPowers;
  std::optional<std::string> allianceTag;
  std::int32_t allianceBadge = 0;
  std::int32_t allianceLevel = 0;
  std::optional<std::string> playerName;
  bool isBot = false;
  std::int64_t postMaintenanceShieldDuration = 0;
  std::vector<RedeemerObject> stealableResources;

  static void describe(auto& type) {
    Fields<&SyncBaseCommand::faction, &SyncBaseCommand::uid, &SyncBaseCommand::aid, &SyncBaseCommand::aleader,
           &SyncBaseCommand::baseId, &SyncBaseCommand::armyId, &SyncBaseCommand::commanderId, &SyncBaseCommand::pos,
           &SyncBaseCommand::level, &SyncBaseCommand::baseHealth, &SyncBaseCommand::baseMaxHealth,
           &SyncBaseCommand::commonsLevels, &SyncBaseCommand::gateLevels, &SyncBaseCommand::armyPowers,
           &SyncBaseCommand::allianceTag, &SyncBaseCommand::allianceBadge, &SyncBaseCommand::allianceLevel,
           &SyncBaseCommand::playerName, &SyncBaseCommand::isBot, &SyncBaseCommand::postMaintenanceShieldDuration,
           &SyncBaseCommand::stealableResources>(type);
  }
};

// Asks to move the base of the player `uid`. The type of destination is a plain integer on the
// wire, so the values of these constants must stay as they are.
struct TeleportBaseCommand {
  static constexpr std::int32_t DESTINATION_HEX = 0;
  static constexpr std::int32_t DESTINATION_HOME = 1;
  static constexpr std::int32_t DESTINATION_RANDOM = 2;

  std::int64_t uid = 0;
  HexPos dest;
  // By default the move goes to a chosen hex, so a sender that sets just uid and dest gets that.
  std::int32_t destinationType = DESTINATION_HEX;

  static void describe(auto& type) {
    Fields<&TeleportBaseCommand::uid, &TeleportBaseCommand::dest, &TeleportBaseCommand::destinationType>(type);
  }
};

// Its one-argument constructor takes an error, not the item used; itemUsed has to be assigned
// afterwards.
struct TeleportBaseResponse : Response {
  std::optional<std::string> itemUsed;

  TeleportBaseResponse() = default;
  explicit TeleportBaseResponse(std::string err) : Response(std::move(err)) {}

  // Lists the field added here and none of those inherited from Response.
  static void describe(auto& type) { Fields<&TeleportBaseResponse::itemUsed>(type); }
};

// Names the base by its entity id and carries the health together with its maximum, so that both
// can be set from one message.
struct RepairBaseCommand {
  std::optional<std::string> eid;
  std::int32_t health = 0;
  std::int32_t maxHealth = 0;

  static void describe(auto& type) {
    Fields<&RepairBaseCommand::eid, &RepairBaseCommand::health, &RepairBaseCommand::maxHealth>(type);
  }
};

// Needs only the owner, as it names no single turret.
struct RepairBaseTurretsCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { Fields<&RepairBaseTurretsCommand::uid>(type); }
};

// Describes the army and commander at the gate along with the commander's condition, so the
// receiver gets one consistent set of values. Both ids are optional and absent by default.
struct SetBaseDefenderCommand {
  std::int64_t uid = 0;
  std::optional<std::string> gateArmyId;
  std::optional<std::string> gateCommanderId;
  // A float, unlike the health of bases and gates, which is whole.
  float commanderHealth = 0;
  Table<std::int32_t> commanderTalents;
  std::int32_t commanderLevel = 0;
  Table<std::int32_t> armyPowers;

  static void describe(auto& type) {
    Fields<&SetBaseDefenderCommand::uid, &SetBaseDefenderCommand::gateArmyId, &SetBaseDefenderCommand::gateCommanderId,
           &SetBaseDefenderCommand::commanderHealth, &SetBaseDefenderCommand::commanderTalents,
           &SetBaseDefenderCommand::commanderLevel, &SetBaseDefenderCommand::armyPowers>(type);
  }
};

// Gives the health as a share, with the gate's maximum beside it to turn the share into points.
struct SetBaseHealthCommand {
  std::optional<std::string> eid;
  float percent = 0;
  std::int32_t gateMaxHealth = 0;

  static void describe(auto& type) {
    Fields<&SetBaseHealthCommand::eid, &SetBaseHealthCommand::percent, &SetBaseHealthCommand::gateMaxHealth>(type);
  }
};

struct SetBaseStealableResourceStatCommand {
  std::int64_t uid = 0;
  std::vector<RedeemerObject> stealableResources;

  static void describe(auto& type) {
    Fields<&SetBaseStealableResourceStatCommand::uid, &SetBaseStealableResourceStatCommand::stealableResources>(type);
  }
};

// One turret is addressed by two keys: the entity by eid and the turret within it by tid.
struct SetBaseTurretStateCommand {
  std::optional<std::string> eid;
  std::int32_t tid = 0;
  float state = 0;

  static void describe(auto& type) {
    Fields<&SetBaseTurretStateCommand::eid, &SetBaseTurretStateCommand::tid, &SetBaseTurretStateCommand::state>(type);
  }
};

// Carries both the owner and the optional base id, and the maximum health next to the level, so
// the two can change together.
struct BaseGateLevelUpCommand {
  std::int64_t uid = 0;
  std::optional<std::string> baseId;
  std::int32_t level = 0;
  std::int32_t maxHealth = 0;

  static void describe(auto& type) {
    Fields<&BaseGateLevelUpCommand::uid, &BaseGateLevelUpCommand::baseId, &BaseGateLevelUpCommand::level,
           &BaseGateLevelUpCommand::maxHealth>(type);
  }
};

// Holds an amount of damage, not the health that remains, so applying the same command twice would
// count it twice.
struct BaseHealthDoDamageCommand {
  std::optional<std::string> eid;
  std::int32_t damage = 0;

  static void describe(auto& type) {
    Fields<&BaseHealthDoDamageCommand::eid, &BaseHealthDoDamageCommand::damage>(type);
  }
};

struct CommonsLevelUpCommand {
  std::int64_t uid = 0;
  std::optional<std::string> baseId;
  std::int32_t level = 0;

  static void describe(auto& type) {
    Fields<&CommonsLevelUpCommand::uid, &CommonsLevelUpCommand::baseId, &CommonsLevelUpCommand::level>(type);
  }
};

// Carries two times, clientMS and nowMS, beside the amount. All three are 64-bit, because Unix
// time in milliseconds does not fit into 32 bits.
struct UpdateBaseHealthCooldownCommand {
  std::int64_t uid = 0;
  std::int64_t amountMS = 0;
  std::int64_t clientMS = 0;
  std::int64_t nowMS = 0;
  std::int32_t autoRepair = 0;

  static void describe(auto& type) {
    Fields<&UpdateBaseHealthCooldownCommand::uid, &UpdateBaseHealthCooldownCommand::amountMS,
           &UpdateBaseHealthCooldownCommand::clientMS, &UpdateBaseHealthCooldownCommand::nowMS,
           &UpdateBaseHealthCooldownCommand::autoRepair>(type);
  }
};

// Unlike the other cooldown of a base's health, it names the entity and brings no times.
struct UpdateBaseHealthCriticalCooldownCommand {
  std::optional<std::string> eid;
  std::int64_t amountMS = 0;

  static void describe(auto& type) {
    Fields<&UpdateBaseHealthCriticalCooldownCommand::eid, &UpdateBaseHealthCriticalCooldownCommand::amountMS>(type);
  }
};

struct UpdateTurretHealthCooldownCommand {
  std::int64_t uid = 0;
  std::int64_t amountMS = 0;
  std::int64_t clientMS = 0;

  static void describe(auto& type) {
    Fields<&UpdateTurretHealthCooldownCommand::uid, &UpdateTurretHealthCooldownCommand::amountMS,
           &UpdateTurretHealthCooldownCommand::clientMS>(type);
  }
};

struct ReduceCeasefireCooldownCommand {
  std::optional<std::string> eid;
  float percent = 0;

  static void describe(auto& type) {
    Fields<&ReduceCeasefireCooldownCommand::eid, &ReduceCeasefireCooldownCommand::percent>(type);
  }
};

// Has the same fields as ReduceCeasefireCooldownCommand, so only the type tells the two apart.
struct ReduceCeasefireDurationCommand {
  std::optional<std::string> eid;
  float percent = 0;

  static void describe(auto& type) {
    Fields<&ReduceCeasefireDurationCommand::eid, &ReduceCeasefireDurationCommand::percent>(type);
  }
};

// Names neither player nor entity. The expiry time is 64-bit, the duration 32-bit.
struct SetMaintenanceShieldCommand {
  std::int64_t expTimeMS = 0;
  std::int32_t duration = 0;

  static void describe(auto& type) {
    Fields<&SetMaintenanceShieldCommand::expTimeMS, &SetMaintenanceShieldCommand::duration>(type);
  }
};

struct GetUserEntitiesCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { Fields<&GetUserEntitiesCommand::uid>(type); }
};

// The entities are shared pointers, so a response built in this process refers to the same objects
// as its source, while the rallies are held by value.
struct GetUserEntitiesResponse : Response {
  std::vector<std::shared_ptr<EntityData>> entities;
  std::vector<ActiveRallyData> activeRallies;

  GetUserEntitiesResponse() = default;
  // The parameters have the members' names; inside the initializers, std::move(entities) means the
  // parameter. Both are taken by value, so a caller can move its lists in without copying.
  GetUserEntitiesResponse(std::vector<std::shared_ptr<EntityData>> entities, std::vector<ActiveRallyData> activeRallies)
      : entities(std::move(entities)), activeRallies(std::move(activeRallies)) {}

  static void describe(auto& type) {
    Fields<&GetUserEntitiesResponse::entities, &GetUserEntitiesResponse::activeRallies>(type);
  }
};

struct RemoveUserEntitiesCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { Fields<&RemoveUserEntitiesCommand::uid>(type); }
};

struct GetObjectsByIdCommand {
  std::vector<std::string> oids;

  static void describe(auto& type) { Fields<&GetObjectsByIdCommand::oids>(type); }
};

// Returns a plain list without the requested ids beside it, so a caller should match objects by
// their own oid rather than by position.
struct GetObjectsByIdResponse : Response {
  std::vector<std::shared_ptr<ObjectData>> objectData;

  GetObjectsByIdResponse() = default;
  explicit GetObjectsByIdResponse(std::vector<std::shared_ptr<ObjectData>> objectData)
      : objectData(std::move(objectData)) {}

  static void describe(auto& type) { Fields<&GetObjectsByIdResponse::objectData>(type); }
};

}  // namespace WorldShared
