#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/OskelVersion.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "engine/core/Json.h"

// Data about battles that the client and the battle service exchange: who fights, where, why, and the result.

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
  std::string eid;  // entity id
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
    Fields<&WorldCombatParticipantData::uid, &WorldCombatParticipantData::eid, &WorldCombatParticipantData::armyId,
           &WorldCombatParticipantData::commanderId, &WorldCombatParticipantData::allianceName,
           &WorldCombatParticipantData::allianceBadge, &WorldCombatParticipantData::commanderLevel,
           &WorldCombatParticipantData::gateLevel, &WorldCombatParticipantData::name,
           &WorldCombatParticipantData::persistentBuildingStates, &WorldCombatParticipantData::buildingHealth,
           &WorldCombatParticipantData::combatBuffs, &WorldCombatParticipantData::combatTags>(type);
  }
};

// A battle on the world map.
struct WorldCombatData {
  std::string cid;
  std::string battleKnobId;
  HexPos pos;
  std::vector<WorldCombatParticipantData> participants;
  int tier = 0;
  std::string mapName;
  std::string enemyNpcId;  // row of a computer opponent
  std::string combatStateConfigId;
  std::vector<std::string> entitiesInvolved;
  Table<int> armyPowers;                // by army
  Table<std::vector<int>> towerLevels;  // by army
  WorldCombatType combatType = WorldCombatType::PVP;
  std::string matchmakerEntity;  // the rally that led to the battle; empty for none
  int debugFlags = 0;

  static void describe(auto& type) {
    Fields<&WorldCombatData::cid, &WorldCombatData::battleKnobId, &WorldCombatData::pos, &WorldCombatData::participants,
           &WorldCombatData::tier, &WorldCombatData::mapName, &WorldCombatData::enemyNpcId,
           &WorldCombatData::combatStateConfigId, &WorldCombatData::entitiesInvolved, &WorldCombatData::armyPowers,
           &WorldCombatData::towerLevels, &WorldCombatData::combatType, &WorldCombatData::matchmakerEntity,
           &WorldCombatData::debugFlags>(type);
  }
};

struct CombatInstanceData {
  static constexpr std::int64_t UID_NEUTRAL = 0;  // the neutral player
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
        Fields<&BuffData::Type, &BuffData::Value, &BuffData::ValueStr, &BuffData::ValueType, &BuffData::ObjectFilter>(
            type);
      }
    };

    std::int64_t Uid = 0;
    std::string Name;
    std::string Loadout;  // the army's units
    std::string Layout;
    std::string BaseLayout;  // of the defended base
    std::string Buffs;
    std::string SimplifiedBuffs;  // in the format of the simulation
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
    std::vector<std::string> ActionTags;  // tags of the action that led to the battle
    float EnergyMultiplier = 1;

    static void describe(auto& type) {
      Fields<&Player::Uid, &Player::Name, &Player::Loadout, &Player::Layout, &Player::BaseLayout, &Player::Buffs,
             &Player::SimplifiedBuffs, &Player::ArmyId, &Player::CommanderId, &Player::CommanderLevel,
             &Player::AllianceName, &Player::AllianceBadge, &Player::GateLevel, &Player::Type, &Player::Team,
             &Player::Side, &Player::AutoWin, &Player::HeartbeatTimestamp, &Player::Immortal,
             &Player::PersistentBuildingStates, &Player::BuildingHealth, &Player::ActionTags,
             &Player::EnergyMultiplier>(type);
    }
  };

  struct CombatShardInfo {
    static constexpr int SSGID_InvalidShardGroupId = -1;

    std::string urlProdderr;  // the battle's server; empty: the default one
    int idShard = SSGID_InvalidShardGroupId;

    static void describe(auto& type) { Fields<&CombatShardInfo::urlProdderr, &CombatShardInfo::idShard>(type); }
  };

  std::vector<Player> Players;  // the two sides alternate
  std::string BattleKnobId;     // the battle's id
  std::string BattleSeedId;
  std::string cid;  // id of the battle on the world map
  // The rules with which the battle was created.
  std::string configSet;
  std::string configSetVersion_BalanceData;
  std::string configSetVersion_Combat;
  std::string configSetVersion_Rules;
  std::string configSetVersion_World;
  std::string MapName;
  std::int64_t StartTimestamp = 0;
  std::int64_t AttackerUid = 0;
  std::string CombatStateConfigId;
  int UseEnergy = 0;             // 1: also in battles that normally have no energy
  int ButtonsStartInactive = 0;  // 1: the buttons for deploying units are disabled at first, for the tutorial
  int DebugFlags = 0;
  std::optional<WorldCombatData> WorldData;  // absent if the battle is not fought on the world map
  int SacredSiteChallengePoints = 0;
  std::string SimId;
  ServerSimState SimState = ServerSimState::None;  // None: the client simulates alone
  ::CombatType CombatType = ::CombatType::World;
  engine::Json HostedCombatData;
  CombatShardInfo shardInfo;
  int loadtestPersist = 0;
  // Version of this record's format.
  std::string oskelCombatInitGroup =
      std::to_string(Oskel::OskelVersion::OSKELVER_listInterestingGroup_CombatInit_GroupAggregate);

  static bool IsPlayer(std::int64_t uid) { return uid > UID_NPC; }
  // Counts the players, excluding the neutral one.
  std::size_t CountFighters() const;
  bool IsBetweenTeams() const { return CountFighters() > 2; }
  const Player* GetPlayerByUid(std::int64_t uid) const;  // or null
  const Player* GetOpponent(std::int64_t myUID) const;   // first player of the other side, maybe the computer; or null

  static void describe(auto& type) {
    Fields<&CombatInstanceData::Players, &CombatInstanceData::BattleKnobId, &CombatInstanceData::BattleSeedId,
           &CombatInstanceData::cid, &CombatInstanceData::configSet, &CombatInstanceData::configSetVersion_BalanceData,
           &CombatInstanceData::configSetVersion_Combat, &CombatInstanceData::configSetVersion_Rules,
           &CombatInstanceData::configSetVersion_World, &CombatInstanceData::MapName,
           &CombatInstanceData::StartTimestamp, &CombatInstanceData::AttackerUid,
           &CombatInstanceData::CombatStateConfigId, &CombatInstanceData::UseEnergy,
           &CombatInstanceData::ButtonsStartInactive, &CombatInstanceData::DebugFlags, &CombatInstanceData::WorldData,
           &CombatInstanceData::SacredSiteChallengePoints, &CombatInstanceData::SimId, &CombatInstanceData::SimState,
           &CombatInstanceData::CombatType, &CombatInstanceData::HostedCombatData, &CombatInstanceData::shardInfo,
           &CombatInstanceData::loadtestPersist, &CombatInstanceData::oskelCombatInitGroup>(type);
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
  std::vector<float> persistentBuildingHealth;  // one for each id above
  std::vector<int> buildingMaxHealths;
  std::optional<std::string> healthBackId;  // the HealthBackData that restored some of the commander's health
  float healthBackHealth = 0;               // the commander's health, including what was restored

  engine::Json ToHashtable() const;

  static void describe(auto& type) {
    Fields<&ArmyCombatResultData::uid, &ArmyCombatResultData::armyId, &ArmyCombatResultData::gateTowersLost,
           &ArmyCombatResultData::defenseTowersLost, &ArmyCombatResultData::mainBuildingsLost,
           &ArmyCombatResultData::gateTowersKilled, &ArmyCombatResultData::defenseTowersKilled,
           &ArmyCombatResultData::mainBuildingsKilled, &ArmyCombatResultData::numBuildingMaxHealths,
           &ArmyCombatResultData::commanderHealth, &ArmyCombatResultData::autoDefeated,
           &ArmyCombatResultData::persistentBuildingsLost, &ArmyCombatResultData::persistentBuildingIds,
           &ArmyCombatResultData::persistentBuildingHealth, &ArmyCombatResultData::buildingMaxHealths,
           &ArmyCombatResultData::healthBackId, &ArmyCombatResultData::healthBackHealth>(type);
  }
};

struct CombatParticipantResultData {
  CombatOutcome outcome = CombatOutcome::Victory;
  ArmyCombatResultData armyResult;
  int stars = 0;

  engine::Json ToHashtable() const;

  static void describe(auto& type) {
    Fields<&CombatParticipantResultData::outcome, &CombatParticipantResultData::armyResult,
           &CombatParticipantResultData::stars>(type);
  }
};

// Rewards to show after a battle.
struct CombatDisplayRewards {
  std::int64_t uid = 0;
  std::string battleKnobId;
  std::string eid;
  std::vector<RedeemerObject> rewards;

  static void describe(auto& type) {
    Fields<&CombatDisplayRewards::uid, &CombatDisplayRewards::battleKnobId, &CombatDisplayRewards::eid,
           &CombatDisplayRewards::rewards>(type);
  }
};

// Pushed as "CombatCreated".
struct CombatInstanceCreatedEvent {
  CombatInstanceData instanceData;

  static void describe(auto& type) { Fields<&CombatInstanceCreatedEvent::instanceData>(type); }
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
    Fields<&CombatOutcomeEvent::battleKnobId, &CombatOutcomeEvent::opponentName, &CombatOutcomeEvent::commanderId,
           &CombatOutcomeEvent::healthBackId, &CombatOutcomeEvent::commanderHealth,
           &CombatOutcomeEvent::healthBackHealth, &CombatOutcomeEvent::outcome, &CombatOutcomeEvent::rewardsData>(type);
  }
};

// Pushed as "CombatIncoming" and "RallyIncoming".
struct CombatInstanceIncomingEvent {
  std::string attackerName;
  HexPos hexPos;
  bool isBase = false;  // the player's base is under attack

  static void describe(auto& type) {
    Fields<&CombatInstanceIncomingEvent::attackerName, &CombatInstanceIncomingEvent::hexPos,
           &CombatInstanceIncomingEvent::isBase>(type);
  }
};

// Pushed as "Refund".
struct CombatReimbursmentEvent {
  std::string targetName;
  std::string npcCommanderId;
  RedeemerObject refund;

  static void describe(auto& type) {
    Fields<&CombatReimbursmentEvent::targetName, &CombatReimbursmentEvent::npcCommanderId,
           &CombatReimbursmentEvent::refund>(type);
  }
};

// Request for a battle's token, and the reply that contains it.
struct CombatPrepareQueryReply {
  std::int64_t uidSender = 0;
  std::string uuidCombatConverterId;  // the battle's id
  std::optional<std::string> combatToken;

  static void describe(auto& type) {
    Fields<&CombatPrepareQueryReply::uidSender, &CombatPrepareQueryReply::uuidCombatConverterId,
           &CombatPrepareQueryReply::combatToken>(type);
  }
};

// Compares the clocks of client and server. The client sends the query, and the server adds its own times.
struct CombatTempoQueryReply {
  std::string uuidInquiry;
  std::int64_t idxInquirySeq = 0;
  std::int64_t tymQuerySentMillis = 0;  // by the client
  std::int64_t tymQueryReadMillis = 0;  // by the server
  std::int64_t tymReplySentMillis = 0;  // by the server
  std::int64_t tymReplyReadMillis = 0;  // by the client

  static void describe(auto& type) {
    Fields<&CombatTempoQueryReply::uuidInquiry, &CombatTempoQueryReply::idxInquirySeq,
           &CombatTempoQueryReply::tymQuerySentMillis, &CombatTempoQueryReply::tymQueryReadMillis,
           &CombatTempoQueryReply::tymReplySentMillis, &CombatTempoQueryReply::tymReplyReadMillis>(type);
  }
};
