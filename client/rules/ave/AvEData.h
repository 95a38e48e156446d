#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/rules/world/HexGrid.h"
#include "client/sdk/social/Bookmark.h"
#include "engine/core/Math.h"

// The mode that the members of an alliance play together, as client and backend tell each other of it. A run has a map
// of islands for each squad. Stamps are in seconds, health is of 1, and lists that are missing are empty ones.
//
// Records are replaced whole when the backend tells of them anew. Whoever keeps one holds its std::shared_ptr, and for
// a part of one a pointer that keeps all of it: std::shared_ptr<const NodeData>(instance, &node). Where the newest
// counts, keep the id.
namespace AvE {

enum class AvEStatus { Active, Ending, Resolved };
enum class NodeType { Empty, Combat, SupplyCrate, Boss, MiniBoss, Tower, Start, Player, CombatPathReveal, Count };
enum class NodeStatus { Hidden, Revealed, Actionable, Cleared, Count };
enum class ParticipantResultsStatus { None, Viewed, Claimed };
enum class UIDisplayStyle { Generic, Difficulty, OverallProgress, TeamProgress };  // what a row of bosses shows
enum class BossArchetypes { Air, AntiAir, Tanky, Rush, WellRounded, Swarm, Building };

struct Extensions {
  // A member's name, which lives as long as the process. Throws std::out_of_range for Count and beyond.
  static const std::string& GetCachedString(NodeStatus status);
  static const std::string& GetCachedString(NodeType type);
};

// ---- A run

struct AvESummaryData {  // of a squad
  std::vector<NodeStatus> bosses;

  static void describe(auto& type) { Fields<&AvESummaryData::bosses>(type); }
};

// How a member stands in a run.
struct AvEParticipantData {
  std::int64_t uid = 0;
  std::string instanceId;  // where he has joined
  std::int32_t score = 0;
  std::int32_t spentExtraActionPoints = 0;
  std::int32_t spentActionPoints = 0;  // since actionPointTS
  std::int32_t extraActions = 0;       // that he has besides those that grow
  std::int32_t actionsPurchased = 0;   // since their price was last reset
  std::int32_t actionPointTS = 0;      // from when on his points have grown
  std::vector<std::string> commanders;

  static void describe(auto& type) {
    Fields<&AvEParticipantData::uid, &AvEParticipantData::instanceId, &AvEParticipantData::score,
           &AvEParticipantData::commanders>(type);
    type.field("spentExtraActionPoints", &AvEParticipantData::spentExtraActionPoints).tag("seap");
    type.field("spentActionPoints", &AvEParticipantData::spentActionPoints).tag("sap");
    type.field("extraActions", &AvEParticipantData::extraActions).tag("eap");
    type.field("actionsPurchased", &AvEParticipantData::actionsPurchased).tag("pap");
    type.field("actionPointTS", &AvEParticipantData::actionPointTS).tag("apTS");
  }
};

// What a member gets at the end.
struct ParticipantResultsData {
  std::int64_t uid = 0;
  std::vector<RedeemerObject> rewards;
  ParticipantResultsStatus status = ParticipantResultsStatus::None;

  static void describe(auto& type) {
    Fields<&ParticipantResultsData::uid, &ParticipantResultsData::rewards, &ParticipantResultsData::status>(type);
  }
};

struct AvEData {
  std::string aveId;
  std::string aveConfigId;  // its difficulty: AvEDifficultyConfig::aveId
  AvEStatus status = AvEStatus::Active;
  std::int32_t startTS = 0, endTS = 0;
  std::string startedBy;          // a member's name
  std::int32_t killedBosses = 0;  // by all squads
  std::vector<std::string> instanceIds;
  std::map<std::string, AvESummaryData, std::less<>> summaries;  // by instance
  std::map<std::int64_t, AvEParticipantData> participants;       // by uid
  std::vector<ParticipantResultsData> results;                   // empty until it is resolved
  std::vector<std::string> archetypes;                           // of each boss
  bool ended = false;                                            // the client has asked the backend to end it

  static void describe(auto& type) {
    Fields<&AvEData::aveId, &AvEData::aveConfigId, &AvEData::status, &AvEData::startTS, &AvEData::endTS,
           &AvEData::startedBy, &AvEData::instanceIds, &AvEData::summaries, &AvEData::participants, &AvEData::results,
           &AvEData::archetypes, &AvEData::ended>(type);
    type.field("killedBosses", &AvEData::killedBosses).tag("kb");
  }
};

// ---- The map of a squad

// A commander in a run.
struct CommanderData {
  float commanderHealth = 0;
  Table<float> buildingHealth;    // by building
  std::vector<std::string> deck;  // the unit in each slot; empty: as it is elsewhere

  static void describe(auto& type) {
    Fields<&CommanderData::commanderHealth, &CommanderData::buildingHealth, &CommanderData::deck>(type);
  }
};

// What a member has gained in a run, and where he stands.
struct InstanceParticipantData {
  std::int64_t uid = 0;
  HexPos pos = HexPos::Invalid;
  std::int32_t bm = 0;              // so many places may he still mark
  Table<std::int32_t> unlocks;      // the level at which he has a unit for the run, by its id
  Table<std::int32_t> buffs;        // levels more, by a unit's id or a filter of units
  Table<CommanderData> commanders;  // by id, in the order in which he chose them
  std::int32_t deckTS = 0;          // when he last looked at his deck

  static void describe(auto& type) {
    Fields<&InstanceParticipantData::uid, &InstanceParticipantData::pos, &InstanceParticipantData::bm,
           &InstanceParticipantData::unlocks, &InstanceParticipantData::buffs, &InstanceParticipantData::commanders,
           &InstanceParticipantData::deckTS>(type);
  }
};

struct RewardData {
  RewardType type = RewardType::ActionPoints;
  std::string id;  // what it is about; for TeamRedeemer "inv:sc", a type and an item
  float value = 0;

  static void describe(auto& type) { Fields<&RewardData::type, &RewardData::id, &RewardData::value>(type); }
};

// One of the rewards from which a member chooses.
struct RewardOptionData {
  std::string id;          // of a unit
  std::int32_t value = 0;  // levels
  bool isUnlock = false;   // else the unit gets so many levels more

  static void describe(auto& type) {
    Fields<&RewardOptionData::id, &RewardOptionData::value, &RewardOptionData::isUnlock>(type);
  }
};

// Those of a battle.
struct CombatRewardOptionData {
  std::string instanceId;
  std::int32_t nodeId = 0;
  std::string combatId;
  std::vector<RewardOptionData> rewardOptions;

  static void describe(auto& type) {
    Fields<&CombatRewardOptionData::instanceId, &CombatRewardOptionData::nodeId, &CombatRewardOptionData::combatId,
           &CombatRewardOptionData::rewardOptions>(type);
  }
};

// A battle that is over.
struct NPCLogEntry {
  std::int64_t uid = 0;  // who attacked
  std::int32_t ap = 0;   // with an army of that power
  std::int32_t ts = 0;
  CombatOutcome outcome = CombatOutcome::Victory;  // for him
  std::string combatId;
  float initialHealth = 0, finalHealth = 0;  // of the enemy
  std::string commanderId;
  std::int32_t commanderLevel = 0;

  static void describe(auto& type) {
    Fields<&NPCLogEntry::uid, &NPCLogEntry::ap, &NPCLogEntry::ts>(type);
    type.field("outcome", &NPCLogEntry::outcome).tag("out");
    type.field("combatId", &NPCLogEntry::combatId).tag("kid");
    type.field("initialHealth", &NPCLogEntry::initialHealth).tag("ihp");
    type.field("finalHealth", &NPCLogEntry::finalHealth).tag("fhp");
    type.field("commanderId", &NPCLogEntry::commanderId).tag("cmdrId");
    type.field("commanderLevel", &NPCLogEntry::commanderLevel).tag("cmdrLv");
  }
};

// An enemy on an island. A battle against him can begin when he has none and is not defeated.
struct NPCData {
  std::string combatId;       // empty: nobody fights him
  std::int64_t attacker = 0;  // who does
  std::int64_t cleared = 0;   // he is defeated, unless it is 0
  float commanderHealth = 0;
  Table<float> buildingHealth;
  std::vector<RewardData> rewardData;
  std::vector<NPCLogEntry> log;
  std::string npcId;                  // his row in AvENPCs
  std::vector<std::int64_t> claimed;  // who has taken the rewards

  bool IsAvailable() const { return combatId.empty() && cleared == 0; }

  static void describe(auto& type) {
    Fields<&NPCData::combatId, &NPCData::attacker, &NPCData::cleared, &NPCData::commanderHealth,
           &NPCData::buildingHealth, &NPCData::rewardData, &NPCData::log, &NPCData::npcId, &NPCData::claimed>(type);
  }
};

// An island.
struct NodeData {
  NodeType type = NodeType::Empty;
  std::int32_t tier = 0;  // from 1
  std::int32_t nodeId = 0;
  HexPos pos = HexPos::Invalid;
  std::int64_t cleared = 0;
  NodeStatus status = NodeStatus::Hidden;
  std::vector<NPCData> npcData;                                         // who is to be fought, in that order
  std::vector<RewardData> rewardData;                                   // of the island itself
  std::map<std::int64_t, std::vector<RewardOptionData>> rewardOptions;  // from which members choose, by uid
  std::vector<std::int64_t> claimed;                                    // who has taken the rewards
  std::int32_t revealedTS = 0, actionableTS = 0, clearedTS = 0;         // 0: not yet
  std::int32_t adjMask = 0;                                             // paths to its neighbors, a bit for each HexDir

  bool IsNormalCombat() const { return type == NodeType::Combat || type == NodeType::CombatPathReveal; }

  static void describe(auto& type) {
    Fields<&NodeData::type, &NodeData::tier, &NodeData::nodeId, &NodeData::pos, &NodeData::cleared, &NodeData::status,
           &NodeData::npcData, &NodeData::rewardData, &NodeData::rewardOptions, &NodeData::claimed,
           &NodeData::revealedTS, &NodeData::actionableTS, &NodeData::clearedTS, &NodeData::adjMask>(type);
  }
};

struct InstanceData {
  struct Extents {  // both corners belong to it
    HexPos min, max;

    static void describe(auto& type) { Fields<&Extents::min, &Extents::max>(type); }
  };
  static constexpr std::int32_t kMaxSize = 64;  // hexes along each side

  std::string _id;
  std::int64_t aid = 0;
  std::string aveId;                    // the run
  std::int32_t commanderBuffLevel = 0;  // of all towers of the squad
  Table<std::int32_t> teamBuffs;
  std::vector<Hux::Zentro::Bookmark> bookmarks;
  std::int32_t killedBosses = 0;
  float combatEnergyMultiplier = 0;
  std::string aveConfigId;  // as that of the run
  std::int32_t mapWidth = 0, mapHeight = 0;
  std::int32_t endTS = 0, startTS = 0;
  std::int32_t actionRefreshTS = 0;
  std::int32_t purchaseRefreshTS = 0;                            // action points cost as much as at first again
  std::map<std::int64_t, InstanceParticipantData> participants;  // by uid
  std::vector<NodeData> nodes;
  std::optional<Extents> extents;  // where islands can be; absent: anywhere

  // Null where there is none. Those that were read are found at once; a list that was filled by hand is searched.
  const NodeData* FindNode(std::int32_t nodeId) const;
  const NodeData* NodeAt(HexPos pos) const;
  NodeData* FindNode(std::int32_t nodeId) { return const_cast<NodeData*>(std::as_const(*this).FindNode(nodeId)); }
  NodeData* NodeAt(HexPos pos) { return const_cast<NodeData*>(std::as_const(*this).NodeAt(pos)); }

  bool HasMap() const { return mapWidth > 0 && mapHeight > 0; }  // one without is of no use to anybody
  // Makes `places`, and leaves out islands that are not on the map, or on another one's hex. A map that is too large
  // becomes none.
  void OnRead();

  WorldShared::HexGrid<std::int16_t> places;  // of nodes in their list, from 1; 0 where there is none

  static void describe(auto& type) {
    Fields<&InstanceData::_id, &InstanceData::aid, &InstanceData::aveId, &InstanceData::aveConfigId,
           &InstanceData::mapWidth, &InstanceData::mapHeight, &InstanceData::endTS, &InstanceData::startTS,
           &InstanceData::actionRefreshTS, &InstanceData::purchaseRefreshTS, &InstanceData::participants,
           &InstanceData::nodes, &InstanceData::extents>(type);
    type.field("commanderBuffLevel", &InstanceData::commanderBuffLevel).tag("cbl");
    type.field("teamBuffs", &InstanceData::teamBuffs).tag("tbs");
    type.field("bookmarks", &InstanceData::bookmarks).tag("bms");
    type.field("killedBosses", &InstanceData::killedBosses).tag("kb");
    type.field("combatEnergyMultiplier", &InstanceData::combatEnergyMultiplier).tag("cem");
  }
};

// ---- Beside them

// For which island of which map a battle is fought.
struct HostedCombatData {
  std::int64_t uid = 0, aid = 0;
  std::string instanceId;
  std::int32_t nodeId = 0;

  static void describe(auto& type) {
    Fields<&HostedCombatData::uid, &HostedCombatData::aid, &HostedCombatData::instanceId, &HostedCombatData::nodeId>(
        type);
  }
};

// What matters to the player now.
struct RelevantLocalData {
  std::shared_ptr<AvEData> aveData;                      // the run on the screen, or the next one to end; null: none
  std::shared_ptr<InstanceData> joinedInstance;          // null when he is in no squad, or its map is not there yet
  std::shared_ptr<AvEParticipantData> localParticipant;  // null when he is in no squad
};

// How an island lies in the sky.
struct VariationData {
  VariationData() = default;
  VariationData(engine::Vector3 pos, engine::Quaternion rotation, engine::Vector3 scale, float temporalOffset)
      : pos(pos), rotation(rotation), scale(scale), TemporalOffset(temporalOffset) {}

  engine::Vector3 pos{0};
  engine::Quaternion rotation{1, 0, 0, 0};
  engine::Vector3 scale{1};
  float TemporalOffset = 0;  // of its rise and fall, in seconds
};

}  // namespace AvE
