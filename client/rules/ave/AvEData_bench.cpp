/*
 * Measures how long it takes to turn one JSON text into an InstanceData, by two routes. PushedMap
 * builds the text once by writing a filled InstanceData as a record, and both benchmarks parse
 * that text anew in each iteration, so parsing counts in both results. ReadIslands leaves the
 * fields to engine::ReadRecord. ReadIslandsByRapidJson walks the document itself: participants go
 * to ReadMember and nodes to ReadNode, which passes enemies on to ReadNPC. These fill the structs
 * through small helpers that leave a field at its default when its member is missing.
 */
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

#include "client/core/data/JSON.h"
#include "client/rules/ave/AvEData.h"
#include "engine/core/Class.h"

// Reads a squad's map with 60 islands, as the backend pushes it, and compares that with a reader written by hand.
namespace AvE {
namespace {

const std::string& PushedMap() {
  // The lambda runs on the first call and its result is kept, so both benchmarks read identical
  // bytes.
  static const std::string text = [] {
    InstanceData map;
    map._id = "5f0c2d7e9a1b4c3d";
    map.aveId = "5f0c2d7e9a1b4c3e";
    map.mapWidth = 14;
    map.mapHeight = 12;
    for (std::int64_t uid = 1; uid <= 5; ++uid) {
      InstanceParticipantData& member = map.participants[uid];
      member.uid = uid;
      member.pos = {5, 5};
      member.buffs["military_infantry"] = 3;
      member.commanders["cmdr_tl_sahri"].deck = {"bow", "spear", "shield", "bow", "spear", "shield", "bow", "spear"};
    }
    // Each island needs a hex of its own inside the 14 x 12 map, because reading a record drops
    // islands that are outside or on an occupied hex. Here q runs from 1 to 12 and r takes 1, 3,
    // 5, 7 and 9; island 59, for example, lands on (12, 9).
    for (int i = 0; i < 60; ++i) {
      NodeData& node = map.nodes.emplace_back();
      node.nodeId = i;
      node.pos = {i % 12 + 1, i / 12 * 2 + 1};
      node.type = NodeType::Combat;
      node.revealedTS = node.actionableTS = 1'700'000'000 + i;
      // Islands get 3, 2 or 1 enemies in turn, which makes 120 enemies on the 60 islands.
      for (int enemy = i % 3; enemy < 3; ++enemy) {
        NPCData& npc = node.npcData.emplace_back();
        npc.npcId = "ave_1_tehlani_2";
        npc.buildingHealth["gate"] = 0.5f;
        npc.rewardData = {{RewardType::TeamBuff, "Units", 1}};
        npc.log.emplace_back().combatId = "5f0c2d7e9a1b4c3f";
      }
    }
    return engine::WriteRecord(map).ToText();
  }();
  return text;
}

void ReadIslands(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(engine::ReadRecord<InstanceData>(Hux::JSON::Parse(PushedMap())));
}
BENCHMARK(ReadIslands)->Unit(benchmark::kMicrosecond);

using Value = rapidjson::Value;

// Leaves `into` as it is if the member is missing or not a string. `row` must be a JSON object, as
// FindMember requires. Passing the length keeps text with embedded zero characters whole.
void ReadText(std::string& into, const Value& row, const char* name) {
  if (const auto member = row.FindMember(name); member != row.MemberEnd() && member->value.IsString()) {
    into.assign(member->value.GetString(), member->value.GetStringLength());
  }
}
// Takes integers, floats and enums alike by going through double, which is exact for integers up
// to 2^53. The decay strips the reference from the type of `into`, so that the cast yields a plain
// value. Members that aren't numbers leave the default.
void ReadNumber(auto& into, const Value& row, const char* name) {
  if (const auto member = row.FindMember(name); member != row.MemberEnd() && member->value.IsNumber()) {
    into = static_cast<std::decay_t<decltype(into)>>(member->value.GetDouble());
  }
}
void ReadPosition(HexPos& into, const Value& row) {
  const auto member = row.FindMember("pos");
  if (member == row.MemberEnd()) return;
  ReadNumber(into.q, member->value, "q");
  ReadNumber(into.r, member->value, "r");
}
// Lets one visitor serve both JSON arrays and objects: array items come with an empty key, object
// members with their name. A missing member or a plain value results in no visits.
void ForEachItem(const Value& row, const char* name, const auto& visit) {
  const auto member = row.FindMember(name);
  if (member == row.MemberEnd()) return;
  if (member->value.IsArray()) {
    for (const Value& item : member->value.GetArray()) visit(std::string(), item);
  } else if (member->value.IsObject()) {
    for (const auto& [key, item] : member->value.GetObject()) {
      visit(std::string(key.GetString(), key.GetStringLength()), item);
    }
  }
}
void ReadRewards(std::vector<RewardData>& into, const Value& row) {
  ForEachItem(row, "rewardData", [&](const std::string&, const Value& from) {
    RewardData& reward = into.emplace_back();
    ReadNumber(reward.type, from, "type");
    ReadText(reward.id, from, "id");
    ReadNumber(reward.value, from, "value");
  });
}

// The names must match those the record writer uses, and some differ from the fields, such as
// "kid" for combatId in the log. A misspelled name raises no error; the field just keeps its
// default, and the benchmark then does less work.
void ReadNPC(NPCData& npc, const Value& row) {
  ReadText(npc.combatId, row, "combatId");
  ReadText(npc.npcId, row, "npcId");
  ReadNumber(npc.attacker, row, "attacker");
  ReadNumber(npc.cleared, row, "cleared");
  ReadNumber(npc.commanderHealth, row, "commanderHealth");
  // Health values and uids in `claimed` are fetched without the type check of ReadNumber, so they
  // must be numbers in the JSON.
  ForEachItem(row, "buildingHealth",
              [&](const std::string& id, const Value& health) { npc.buildingHealth[id] = health.GetFloat(); });
  ReadRewards(npc.rewardData, row);
  ForEachItem(row, "claimed", [&](const std::string&, const Value& uid) { npc.claimed.push_back(uid.GetInt64()); });
  ForEachItem(row, "log", [&](const std::string&, const Value& from) {
    NPCLogEntry& entry = npc.log.emplace_back();
    ReadNumber(entry.uid, from, "uid");
    ReadNumber(entry.ap, from, "ap");
    ReadNumber(entry.ts, from, "ts");
    ReadNumber(entry.outcome, from, "out");
    ReadText(entry.combatId, from, "kid");
    ReadNumber(entry.initialHealth, from, "ihp");
    ReadNumber(entry.finalHealth, from, "fhp");
    ReadText(entry.commanderId, from, "cmdrId");
    ReadNumber(entry.commanderLevel, from, "cmdrLv");
  });
}

void ReadNode(NodeData& node, const Value& row) {
  ReadNumber(node.type, row, "type");
  ReadNumber(node.status, row, "status");
  // The first pair fixes the element type of the list and the others convert to it, so the six
  // fields must share one type. A field of another type needs its own ReadNumber call.
  for (const auto& [name, number] : {std::pair("tier", &node.tier),
                                     {"nodeId", &node.nodeId},
                                     {"revealedTS", &node.revealedTS},
                                     {"actionableTS", &node.actionableTS},
                                     {"clearedTS", &node.clearedTS},
                                     {"adjMask", &node.adjMask}}) {
    ReadNumber(*number, row, name);
  }
  ReadNumber(node.cleared, row, "cleared");
  ReadPosition(node.pos, row);
  ReadRewards(node.rewardData, row);
  ForEachItem(row, "claimed", [&](const std::string&, const Value& uid) { node.claimed.push_back(uid.GetInt64()); });
  // The new enemy is filled completely before the next one is appended, so the reference from
  // emplace_back isn't used after the list has grown.
  ForEachItem(row, "npcData", [&](const std::string&, const Value& npc) { ReadNPC(node.npcData.emplace_back(), npc); });
}

void ReadMember(InstanceParticipantData& member, const Value& row) {
  ReadNumber(member.uid, row, "uid");
  ReadNumber(member.bm, row, "bm");
  ReadNumber(member.deckTS, row, "deckTS");
  ReadPosition(member.pos, row);
  ForEachItem(row, "buffs", [&](const std::string& id, const Value& level) { member.buffs[id] = level.GetInt(); });
  ForEachItem(row, "unlocks", [&](const std::string& id, const Value& level) { member.unlocks[id] = level.GetInt(); });
  ForEachItem(row, "commanders", [&](const std::string& id, const Value& from) {
    // Indexing creates the commander even when its JSON object is empty, so a commander without
    // health or deck still appears in the result.
    CommanderData& commander = member.commanders[id];
    ReadNumber(commander.commanderHealth, from, "commanderHealth");
    ForEachItem(from, "deck",
                [&](const std::string&, const Value& unit) { commander.deck.emplace_back(unit.GetString()); });
  });
}

// Appends each entry of "nodes" without looking at its hex, whereas ReadRecord also sorts out
// islands that don't fit the map.
void ReadIslandsByRapidJson(benchmark::State& state) {
  for (auto _ : state) {
    // The document lives inside the loop, so allocating and freeing its tree is part of the
    // measured time. Text is copied from it into `map`, which therefore doesn't depend on it.
    rapidjson::Document document;
    document.Parse(PushedMap().data(), PushedMap().size());
    InstanceData map;
    ReadText(map._id, document, "_id");
    ReadText(map.aveId, document, "aveId");
    ReadNumber(map.mapWidth, document, "mapWidth");
    ReadNumber(map.mapHeight, document, "mapHeight");
    ForEachItem(document, "participants", [&](const std::string& uid, const Value& member) {
      // JSON keys are text, but participants are keyed by number. std::stoll throws if a key
      // doesn't start with one.
      ReadMember(map.participants[std::stoll(uid)], member);
    });
    ForEachItem(document, "nodes",
                [&](const std::string&, const Value& node) { ReadNode(map.nodes.emplace_back(), node); });
    // Without this, the compiler could drop work whose result nobody uses.
    benchmark::DoNotOptimize(map);
  }
}
BENCHMARK(ReadIslandsByRapidJson)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace AvE
