#pragma once

#include <cstdint>
#include <functional>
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

// The data of the mode that an alliance's members play together, as exchanged by client and backend. A run has a map of
// islands for each squad. Timestamps are in seconds, health is from 0 to 1, and missing lists are empty.
//
// The backend's updates replace whole records. To keep a record, hold its std::shared_ptr; to keep a part of it, use a
// pointer that shares its ownership: std::shared_ptr<const NodeData>(instance, &node). Where the latest state counts,
// keep the id.
namespace AvE {

enum class AvEStatus { Active, Ending, Resolved };
enum class NodeType { Empty, Combat, SupplyCrate, Boss, MiniBoss, Tower, Start, Player, CombatPathReveal, Count };
enum class NodeStatus { Hidden, Revealed, Actionable, Cleared, Count };
enum class ParticipantResultsStatus { None, Viewed, Claimed };
enum class UIDisplayStyle { Generic, Difficulty, OverallProgress, TeamProgress };  // what a row of bosses shows
enum class BossArchetypes { Air, AntiAir, Tanky, Rush, WellRounded, Swarm, Building };

struct Extensions {
  // Returns the name of an enumerator, valid until the end of the process. Throws std::out_of_range for Count and
  // beyond.
  static const std::string& GetCachedString(NodeStatus status);
  static const std::string& GetCachedString(NodeType type);
};

// ---- A run

struct AvESummaryData {  // progress of a squad
  std::vector<NodeStatus> bosses;

  static void describe(auto& type) { Fields<&AvESummaryData::bosses>(type); }
};

// A member's progress in a run.
struct AvEParticipantData {
  std::int64_t uid = 0;
  std::string instanceId;  // of the squad that the member has joined
  std::int32_t score = 0;
  std::int32_t spentExtraActionPoints = 0;
  std::int32_t spentActionPoints = 0;  // since actionPointTS
  std::int32_t extraActions = 0;       // points that were bought or won, in addition to the ones that refill with time
  std::int32_t actionsPurchased = 0;   // since their price was last reset
  std::int32_t actionPointTS = 0;      // when action points began to refill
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

// What a member gets at the end of a run.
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
  std::vector<ParticipantResultsData> results;                   // empty until the run is resolved
  std::vector<std::string> archetypes;                           // one for each boss
  bool ended = false;                                            // the client has asked the backend to end the run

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
  std::vector<std::string> deck;  // the unit in each slot; empty: the same deck as outside the run

  static void describe(auto& type) {
    Fields<&CommanderData::commanderHealth, &CommanderData::buildingHealth, &CommanderData::deck>(type);
  }
};

// What a member has gained in a run, and their position on the map.
struct InstanceParticipantData {
  std::int64_t uid = 0;
  HexPos pos = HexPos::Invalid;
  std::int32_t bm = 0;              // bookmarks that the member may still set
  Table<std::int32_t> unlocks;      // levels of the units that the member has for this run, by unit id
  Table<std::int32_t> buffs;        // extra levels, by the id of a unit or of a filter for units
  Table<CommanderData> commanders;  // by id, in the order in which they were chosen
  std::int32_t deckTS = 0;          // when the member last looked at the deck

  static void describe(auto& type) {
    Fields<&InstanceParticipantData::uid, &InstanceParticipantData::pos, &InstanceParticipantData::bm,
           &InstanceParticipantData::unlocks, &InstanceParticipantData::buffs, &InstanceParticipantData::commanders,
           &InstanceParticipantData::deckTS>(type);
  }
};

struct RewardData {
  RewardType type = RewardType::ActionPoints;
  std::string id;  // depends on the type; for TeamRedeemer a type and an item, such as "inv:sc"
  float value = 0;

  static void describe(auto& type) { Fields<&RewardData::type, &RewardData::id, &RewardData::value>(type); }
};

// One of the rewards from which a member chooses.
struct RewardOptionData {
  std::string id;          // unit id
  std::int32_t value = 0;  // levels
  bool isUnlock = false;   // false: raises the unit by `value` levels

  static void describe(auto& type) {
    Fields<&RewardOptionData::id, &RewardOptionData::value, &RewardOptionData::isUnlock>(type);
  }
};

// The rewards of a battle from which a member chooses.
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

// A finished battle against an enemy.
struct NPCLogEntry {
  std::int64_t uid = 0;  // attacker
  std::int32_t ap = 0;   // power of the attacking army
  std::int32_t ts = 0;
  CombatOutcome outcome = CombatOutcome::Victory;  // for the attacker
  std::string combatId;
  float initialHealth = 0;  // the enemy's health before the battle
  float finalHealth = 0;    // the enemy's health after the battle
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

// An enemy on an island. It can be attacked if it is neither in a battle nor defeated.
struct NPCData {
  std::string combatId;       // empty: not in a battle
  std::int64_t attacker = 0;  // uid of the player who is fighting it
  std::int64_t cleared = 0;   // not 0: defeated
  float commanderHealth = 0;
  Table<float> buildingHealth;
  std::vector<RewardData> rewardData;
  std::vector<NPCLogEntry> log;
  std::string npcId;                  // its row in AvENPCs
  std::vector<std::int64_t> claimed;  // uids of members who have taken the rewards
  bool isPrivate = false;             // the battle runs on the attacker's own device, so nobody else can watch it

  bool IsAvailable() const { return combatId.empty() && cleared == 0; }

  static void describe(auto& type) {
    Fields<&NPCData::combatId, &NPCData::attacker, &NPCData::cleared, &NPCData::commanderHealth,
           &NPCData::buildingHealth, &NPCData::rewardData, &NPCData::log, &NPCData::npcId, &NPCData::claimed,
           &NPCData::isPrivate>(type);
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
  std::vector<NPCData> npcData;                                         // enemies, in the order of the fights
  std::vector<RewardData> rewardData;                                   // of the island itself
  std::map<std::int64_t, std::vector<RewardOptionData>> rewardOptions;  // options for each member, by uid
  std::vector<std::int64_t> claimed;                                    // uids of members who have taken the rewards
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
  struct Extents {  // both corners are included
    HexPos min, max;

    static void describe(auto& type) { Fields<&Extents::min, &Extents::max>(type); }
  };
  static constexpr std::int32_t kMaxSize = 64;  // hexes along each side

  std::string _id;
  std::int64_t aid = 0;
  std::string aveId;                    // id of the run
  std::int32_t commanderBuffLevel = 0;  // extra levels for the towers of the squad's commanders
  Table<std::int32_t> teamBuffs;
  std::vector<Hux::Zentro::Bookmark> bookmarks;
  std::int32_t killedBosses = 0;
  float combatEnergyMultiplier = 0;
  std::string aveConfigId;  // same as in the run
  std::int32_t mapWidth = 0, mapHeight = 0;
  std::int32_t endTS = 0, startTS = 0;
  std::int32_t actionRefreshTS = 0;
  std::int32_t purchaseRefreshTS = 0;                            // when action points are back at their lowest price
  std::map<std::int64_t, InstanceParticipantData> participants;  // by uid
  std::vector<NodeData> nodes;
  std::optional<Extents> extents;  // area that can contain islands; absent: the whole map

  const NodeData* FindNode(std::int32_t nodeId) const;  // or null
  const NodeData* NodeAt(HexPos pos) const;             // or null; slow until OnRead() has filled `nodeIndices`
  NodeData* FindNode(std::int32_t nodeId) { return const_cast<NodeData*>(std::as_const(*this).FindNode(nodeId)); }
  NodeData* NodeAt(HexPos pos) { return const_cast<NodeData*>(std::as_const(*this).NodeAt(pos)); }

  bool HasMap() const { return mapWidth > 0 && mapHeight > 0; }  // false: the record cannot be used
  // Fills `nodeIndices`, and drops islands that are outside the map or on an occupied hex. A map of invalid size is
  // emptied.
  void OnRead();

  WorldShared::HexGrid<std::int16_t> nodeIndices;  // index in `nodes` plus 1; 0: no island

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

// ---- Other data

// The island for which a battle is fought, and the map that contains it.
struct HostedCombatData {
  std::int64_t uid = 0, aid = 0;
  std::string instanceId;
  std::int32_t nodeId = 0;

  static void describe(auto& type) {
    Fields<&HostedCombatData::uid, &HostedCombatData::aid, &HostedCombatData::instanceId, &HostedCombatData::nodeId>(
        type);
  }
};

// The local player's current run, map and progress.
struct RelevantLocalData {
  std::shared_ptr<AvEData> aveData;                      // the run on the screen, or the next one to end; null: none
  std::shared_ptr<InstanceData> joinedInstance;          // null without a squad, or until its map has arrived
  std::shared_ptr<AvEParticipantData> localParticipant;  // null without a squad
};

// How an island is placed in the sky.
struct VariationData {
  VariationData() = default;
  VariationData(engine::Vector3 pos, engine::Quaternion rotation, engine::Vector3 scale, float temporalOffset)
      : pos(pos), rotation(rotation), scale(scale), TemporalOffset(temporalOffset) {}

  engine::Vector3 pos{0};
  engine::Quaternion rotation{1, 0, 0, 0};
  engine::Vector3 scale{1};
  float TemporalOffset = 0;  // phase of its up-and-down motion, in seconds
};

}  // namespace AvE
