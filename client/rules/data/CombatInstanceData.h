#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/OskelVersion.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "engine/core/Json.h"

// Battles as the client and the battle service tell each other of them: who fights, where and why, and what came of it.

enum class CombatType { World, AvE, FBPvP, CombatLoader, Campaign };
enum class WorldCombatType { PVP, PVE, Rally, LocalPVE, Vivu, CombatLoader };
enum class CombatResult { None, AttackerWon, DefenderWon, Tie, Autoresolved };
enum class CombatOutcome { Victory, Defeat, Tie };
enum class CombatPlayerType {
  PLAYER_TYPE_HUMAN = 100,
  PLAYER_TYPE_AI,
  PLAYER_TYPE_NETWORKED,
  PLAYER_TYPE_NEUTRAL,
  PLAYER_TYPE_PENDING
};

struct WorldCombatParticipantData {
  std::int64_t uid = 0;
  std::string eid;  // the entity
  std::string armyId;
  std::string commanderId;
  std::string allianceName;
  int allianceBadge = 0;
  int commanderLevel = 0;
  int gateLevel = 0;
  std::string name;
  std::vector<int> persistentBuildingStates;
  Table<float> buildingHealth;
  Table<int> combatBuffs;
  std::vector<std::string> combatTags;

  static void describe(auto& type) {
    type.field("uid", &WorldCombatParticipantData::uid);
    type.field("eid", &WorldCombatParticipantData::eid);
    type.field("armyId", &WorldCombatParticipantData::armyId);
    type.field("commanderId", &WorldCombatParticipantData::commanderId);
    type.field("allianceName", &WorldCombatParticipantData::allianceName);
    type.field("allianceBadge", &WorldCombatParticipantData::allianceBadge);
    type.field("commanderLevel", &WorldCombatParticipantData::commanderLevel);
    type.field("gateLevel", &WorldCombatParticipantData::gateLevel);
    type.field("name", &WorldCombatParticipantData::name);
    type.field("persistentBuildingStates", &WorldCombatParticipantData::persistentBuildingStates);
    type.field("buildingHealth", &WorldCombatParticipantData::buildingHealth);
    type.field("combatBuffs", &WorldCombatParticipantData::combatBuffs);
    type.field("combatTags", &WorldCombatParticipantData::combatTags);
  }
};

// A battle's place in the world.
struct WorldCombatData {
  std::string cid;
  std::string battleKnobId;
  HexPos pos;
  std::vector<WorldCombatParticipantData> participants;
  int tier = 0;
  std::string mapName;
  std::string enemyNpcId;  // the row of an opponent who is no player
  std::string combatStateConfigId;
  std::vector<std::string> entitiesInvolved;
  Table<int> armyPowers;                // by army
  Table<std::vector<int>> towerLevels;  // by army
  WorldCombatType combatType = WorldCombatType::PVP;
  std::string matchmakerEntity;  // the rally that led to the battle; empty for none
  int debugFlags = 0;

  static void describe(auto& type) {
    type.field("cid", &WorldCombatData::cid);
    type.field("battleKnobId", &WorldCombatData::battleKnobId);
    type.field("pos", &WorldCombatData::pos);
    type.field("participants", &WorldCombatData::participants);
    type.field("tier", &WorldCombatData::tier);
    type.field("mapName", &WorldCombatData::mapName);
    type.field("enemyNpcId", &WorldCombatData::enemyNpcId);
    type.field("combatStateConfigId", &WorldCombatData::combatStateConfigId);
    type.field("entitiesInvolved", &WorldCombatData::entitiesInvolved);
    type.field("armyPowers", &WorldCombatData::armyPowers);
    type.field("towerLevels", &WorldCombatData::towerLevels);
    type.field("combatType", &WorldCombatData::combatType);
    type.field("matchmakerEntity", &WorldCombatData::matchmakerEntity);
    type.field("debugFlags", &WorldCombatData::debugFlags);
  }
};

struct CombatInstanceData {
  static constexpr std::int64_t UID_NEUTRAL = 0;  // nobody
  static constexpr std::int64_t UID_NPC = 1;      // the computer

  enum class ServerSimState { None, Pending, Acquired, Established, Demolished, Discarded };

  struct Player {
    struct BuffData {
      std::string Type;
      int Value = 0;
      std::string ValueStr;
      std::string ValueType;
      std::string ObjectFilter;

      static void describe(auto& type) {
        type.field("Type", &BuffData::Type);
        type.field("Value", &BuffData::Value);
        type.field("ValueStr", &BuffData::ValueStr);
        type.field("ValueType", &BuffData::ValueType);
        type.field("ObjectFilter", &BuffData::ObjectFilter);
      }
    };

    std::int64_t Uid = 0;
    std::string Name;
    std::string Loadout;  // the army's units
    std::string Layout;
    std::string BaseLayout;  // of the defended base
    std::string Buffs;
    std::string SimplifiedBuffs;  // as the simulation takes them
    std::string ArmyId;
    std::string CommanderId;
    int CommanderLevel = 0;
    std::string AllianceName;
    int AllianceBadge = 0;
    int GateLevel = 0;
    int Type = 0;  // a CombatPlayerType
    std::string Team;
    int Side = 0;  // 0 or 1
    int AutoWin = 0;
    std::int64_t HeartbeatTimestamp = 0;
    int Immortal = 0;
    std::vector<int> PersistentBuildingStates;  // of the defended base
    Table<float> BuildingHealth;
    std::vector<std::string> ActionTags;  // of what led to the battle
    float EnergyMultiplier = 1;

    static void describe(auto& type) {
      type.field("Uid", &Player::Uid);
      type.field("Name", &Player::Name);
      type.field("Loadout", &Player::Loadout);
      type.field("Layout", &Player::Layout);
      type.field("BaseLayout", &Player::BaseLayout);
      type.field("Buffs", &Player::Buffs);
      type.field("SimplifiedBuffs", &Player::SimplifiedBuffs);
      type.field("ArmyId", &Player::ArmyId);
      type.field("CommanderId", &Player::CommanderId);
      type.field("CommanderLevel", &Player::CommanderLevel);
      type.field("AllianceName", &Player::AllianceName);
      type.field("AllianceBadge", &Player::AllianceBadge);
      type.field("GateLevel", &Player::GateLevel);
      type.field("Type", &Player::Type);
      type.field("Team", &Player::Team);
      type.field("Side", &Player::Side);
      type.field("AutoWin", &Player::AutoWin);
      type.field("HeartbeatTimestamp", &Player::HeartbeatTimestamp);
      type.field("Immortal", &Player::Immortal);
      type.field("PersistentBuildingStates", &Player::PersistentBuildingStates);
      type.field("BuildingHealth", &Player::BuildingHealth);
      type.field("ActionTags", &Player::ActionTags);
      type.field("EnergyMultiplier", &Player::EnergyMultiplier);
    }
  };

  struct CombatShardInfo {
    static constexpr int SSGID_InvalidShardGroupId = -1;

    std::string urlProdderr;  // of the server for the battle; empty: the usual one
    int idShard = SSGID_InvalidShardGroupId;

    static void describe(auto& type) {
      type.field("urlProdderr", &CombatShardInfo::urlProdderr);
      type.field("idShard", &CombatShardInfo::idShard);
    }
  };

  std::vector<Player> Players;
  std::string BattleKnobId;  // the battle's id
  std::string BattleSeedId;
  std::string cid;  // of the battle in the world
  // The rules that it was made with.
  std::string configSet;
  std::string configSetVersion_BalanceData;
  std::string configSetVersion_Combat;
  std::string configSetVersion_Rules;
  std::string configSetVersion_World;
  std::string MapName;
  std::int64_t StartTimestamp = 0;
  std::int64_t AttackerUid = 0;
  std::string CombatStateConfigId;
  int UseEnergy = 0;             // 1: even where battles do without
  int ButtonsStartInactive = 0;  // 1: in the tutorial
  int DebugFlags = 0;
  std::optional<WorldCombatData> WorldData;  // none: it is not fought on the world map
  int SacredSiteChallengePoints = 0;
  std::string SimId;
  ServerSimState SimState = ServerSimState::None;  // None: the client simulates alone
  ::CombatType CombatType = ::CombatType::World;
  engine::Json HostedCombatData;
  CombatShardInfo shardInfo;
  int loadtestPersist = 0;
  std::string oskelCombatInitGroup = std::to_string(
      Oskel::OskelVersion::OSKELVER_listInterestingGroup_CombatInit_GroupAggregate);  // the format of this record

  static bool IsPlayer(std::int64_t uid) { return uid > UID_NPC; }
  // The first that fits; null when none does. The computer can be an opponent.
  const Player* GetPlayerByUid(std::int64_t uid) const;
  const Player* GetOpponent(std::int64_t myUID) const;

  static void describe(auto& type) {
    type.field("Players", &CombatInstanceData::Players);
    type.field("BattleKnobId", &CombatInstanceData::BattleKnobId);
    type.field("BattleSeedId", &CombatInstanceData::BattleSeedId);
    type.field("cid", &CombatInstanceData::cid);
    type.field("configSet", &CombatInstanceData::configSet);
    type.field("configSetVersion_BalanceData", &CombatInstanceData::configSetVersion_BalanceData);
    type.field("configSetVersion_Combat", &CombatInstanceData::configSetVersion_Combat);
    type.field("configSetVersion_Rules", &CombatInstanceData::configSetVersion_Rules);
    type.field("configSetVersion_World", &CombatInstanceData::configSetVersion_World);
    type.field("MapName", &CombatInstanceData::MapName);
    type.field("StartTimestamp", &CombatInstanceData::StartTimestamp);
    type.field("AttackerUid", &CombatInstanceData::AttackerUid);
    type.field("CombatStateConfigId", &CombatInstanceData::CombatStateConfigId);
    type.field("UseEnergy", &CombatInstanceData::UseEnergy);
    type.field("ButtonsStartInactive", &CombatInstanceData::ButtonsStartInactive);
    type.field("DebugFlags", &CombatInstanceData::DebugFlags);
    type.field("WorldData", &CombatInstanceData::WorldData);
    type.field("SacredSiteChallengePoints", &CombatInstanceData::SacredSiteChallengePoints);
    type.field("SimId", &CombatInstanceData::SimId);
    type.field("SimState", &CombatInstanceData::SimState);
    type.field("CombatType", &CombatInstanceData::CombatType);
    type.field("HostedCombatData", &CombatInstanceData::HostedCombatData);
    type.field("shardInfo", &CombatInstanceData::shardInfo);
    type.field("loadtestPersist", &CombatInstanceData::loadtestPersist);
    type.field("oskelCombatInitGroup", &CombatInstanceData::oskelCombatInitGroup);
  }
};

// What one side of a battle lost and destroyed.
struct ArmyCombatResultData {
  static constexpr float INVALID_GATE_HEALTH = 8080;  // not set

  std::int64_t uid = 0;
  std::optional<std::string> armyId;
  int gateTowersLost = 0;
  int defenseTowersLost = 0;
  int mainBuildingsLost = 0;
  int gateTowersKilled = 0;
  int defenseTowersKilled = 0;
  int mainBuildingsKilled = 0;
  int numBuildingMaxHealths = 0;
  float commanderHealth = 0;
  bool autoDefeated = false;  // without a fight
  std::vector<int> persistentBuildingsLost;
  std::vector<int> persistentBuildingIds;
  std::vector<float> persistentBuildingHealth;  // in the order of their ids
  std::vector<int> buildingMaxHealths;
  std::optional<std::string> healthBackId;  // of the health that the commander got back
  float healthBackHealth = 0;               // with it

  engine::Json ToHashtable() const;

  static void describe(auto& type) {
    type.field("uid", &ArmyCombatResultData::uid);
    type.field("armyId", &ArmyCombatResultData::armyId);
    type.field("gateTowersLost", &ArmyCombatResultData::gateTowersLost);
    type.field("defenseTowersLost", &ArmyCombatResultData::defenseTowersLost);
    type.field("mainBuildingsLost", &ArmyCombatResultData::mainBuildingsLost);
    type.field("gateTowersKilled", &ArmyCombatResultData::gateTowersKilled);
    type.field("defenseTowersKilled", &ArmyCombatResultData::defenseTowersKilled);
    type.field("mainBuildingsKilled", &ArmyCombatResultData::mainBuildingsKilled);
    type.field("numBuildingMaxHealths", &ArmyCombatResultData::numBuildingMaxHealths);
    type.field("commanderHealth", &ArmyCombatResultData::commanderHealth);
    type.field("autoDefeated", &ArmyCombatResultData::autoDefeated);
    type.field("persistentBuildingsLost", &ArmyCombatResultData::persistentBuildingsLost);
    type.field("persistentBuildingIds", &ArmyCombatResultData::persistentBuildingIds);
    type.field("persistentBuildingHealth", &ArmyCombatResultData::persistentBuildingHealth);
    type.field("buildingMaxHealths", &ArmyCombatResultData::buildingMaxHealths);
    type.field("healthBackId", &ArmyCombatResultData::healthBackId);
    type.field("healthBackHealth", &ArmyCombatResultData::healthBackHealth);
  }
};

struct CombatParticipantResultData {
  CombatOutcome outcome = CombatOutcome::Victory;
  ArmyCombatResultData armyResult;
  int stars = 0;

  engine::Json ToHashtable() const;

  static void describe(auto& type) {
    type.field("outcome", &CombatParticipantResultData::outcome);
    type.field("armyResult", &CombatParticipantResultData::armyResult);
    type.field("stars", &CombatParticipantResultData::stars);
  }
};

// What is shown after a battle.
struct CombatDisplayRewards {
  std::int64_t uid = 0;
  std::string battleKnobId;
  std::string eid;
  std::vector<RedeemerObject> rewards;

  static void describe(auto& type) {
    type.field("uid", &CombatDisplayRewards::uid);
    type.field("battleKnobId", &CombatDisplayRewards::battleKnobId);
    type.field("eid", &CombatDisplayRewards::eid);
    type.field("rewards", &CombatDisplayRewards::rewards);
  }
};

// Pushed as "CombatCreated".
struct CombatInstanceCreatedEvent {
  CombatInstanceData instanceData;

  static void describe(auto& type) { type.field("instanceData", &CombatInstanceCreatedEvent::instanceData); }
};

// Pushed as "CombatRemoved".
struct CombatOutcomeEvent {
  std::string battleKnobId;
  std::string opponentName;
  std::string commanderId;
  std::string healthBackId;
  float commanderHealth = 0;
  float healthBackHealth = 0;
  CombatOutcome outcome = CombatOutcome::Victory;
  std::optional<CombatDisplayRewards> rewardsData;

  static void describe(auto& type) {
    type.field("battleKnobId", &CombatOutcomeEvent::battleKnobId);
    type.field("opponentName", &CombatOutcomeEvent::opponentName);
    type.field("commanderId", &CombatOutcomeEvent::commanderId);
    type.field("healthBackId", &CombatOutcomeEvent::healthBackId);
    type.field("commanderHealth", &CombatOutcomeEvent::commanderHealth);
    type.field("healthBackHealth", &CombatOutcomeEvent::healthBackHealth);
    type.field("outcome", &CombatOutcomeEvent::outcome);
    type.field("rewardsData", &CombatOutcomeEvent::rewardsData);
  }
};

// Pushed as "CombatIncoming" and "RallyIncoming".
struct CombatInstanceIncomingEvent {
  std::string attackerName;
  HexPos hexPos;
  bool isBase = false;  // it is the player's base that is attacked

  static void describe(auto& type) {
    type.field("attackerName", &CombatInstanceIncomingEvent::attackerName);
    type.field("hexPos", &CombatInstanceIncomingEvent::hexPos);
    type.field("isBase", &CombatInstanceIncomingEvent::isBase);
  }
};

// Pushed as "Refund".
struct CombatReimbursmentEvent {
  std::string targetName;
  std::string npcCommanderId;
  RedeemerObject refund;

  static void describe(auto& type) {
    type.field("targetName", &CombatReimbursmentEvent::targetName);
    type.field("npcCommanderId", &CombatReimbursmentEvent::npcCommanderId);
    type.field("refund", &CombatReimbursmentEvent::refund);
  }
};

// Asks for a battle's token, and brings it.
struct CombatPrepareQueryReply {
  std::int64_t uidSender = 0;
  std::string uuidCombatConverterId;  // the battle's id
  std::optional<std::string> combatToken;

  static void describe(auto& type) {
    type.field("uidSender", &CombatPrepareQueryReply::uidSender);
    type.field("uuidCombatConverterId", &CombatPrepareQueryReply::uuidCombatConverterId);
    type.field("combatToken", &CombatPrepareQueryReply::combatToken);
  }
};

// Compares the clocks of client and server: the client sends the first three, and the answer brings the next two. All
// times are in milliseconds.
struct CombatTempoQueryReply {
  std::string uuidInquiry;
  std::int64_t idxInquirySeq = 0;
  std::int64_t tymQuerySentMillis = 0;
  std::int64_t tymQueryReadMillis = 0;
  std::int64_t tymReplySentMillis = 0;
  std::int64_t tymReplyReadMillis = 0;

  static void describe(auto& type) {
    type.field("uuidInquiry", &CombatTempoQueryReply::uuidInquiry);
    type.field("idxInquirySeq", &CombatTempoQueryReply::idxInquirySeq);
    type.field("tymQuerySentMillis", &CombatTempoQueryReply::tymQuerySentMillis);
    type.field("tymQueryReadMillis", &CombatTempoQueryReply::tymQueryReadMillis);
    type.field("tymReplySentMillis", &CombatTempoQueryReply::tymReplySentMillis);
    type.field("tymReplyReadMillis", &CombatTempoQueryReply::tymReplyReadMillis);
  }
};
