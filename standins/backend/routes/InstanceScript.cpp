// Commands by which scripts and developers change a run: {"uid": 1001, "do": "act", "times": 3}

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/InstanceMates.h"
#include "standins/backend/routes/InstanceRewards.h"

namespace standins {
namespace {

using AvE::NodeData;
using AvE::NodeStatus;
using AvE::NodeType;
using engine::Json;
using Hux::Dot;

// Returns the player's squad, or the first one if they are in none.
std::optional<Squad> SquadOf(Call& call) {
  // The first run that is not resolved and has squads decides, and later ones are not searched. A
  // run whose time is up still counts until it is resolved.
  for (const AvE::AvEData& run : RunsOf(call, OwnAid(call))) {
    if (run.status == AvE::AvEStatus::Resolved || run.instanceIds.empty()) continue;
    const auto* participant = engine::FindByKey(run.participants, call.Uid());
    return FindSquad(call, participant ? participant->instanceId : run.instanceIds.front());
  }
  return {};
}

void BeginByScript(Call& call) {
  const std::string config = Dot::String("config", call.data, call.Get<IslandConfig>().data["quick"]["config"].Text());
  const AvERules::Kind kind = AvERules::FindKind(BalanceDataFacade::Instance().ave(), config);
  const Json alliance = AllianceOf(call, call.Uid());
  if (!kind || alliance.IsNull()) return call.Refuse("unknown \"config\", or the player is in no alliance");
  // Without "seconds", the run lasts as long as its difficulty says. Unlike BeginQuickRun, this
  // passes no settings of the quick run along.
  const std::int64_t seconds = Dot::Long("seconds", call.data, kind.difficulty->duration);
  call.result = engine::WriteRecord(BeginRun(call, alliance, kind, {seconds, {}}));
}

// Wins an island, as if a member of the squad had beaten all enemies there.
void ClearIslandAsMember(Call& call, Squad& squad, NodeData& node) {
  const auto& members = squad.map.participants;
  const std::int64_t uid = call.Uid();
  // The player wins the island if they are in the squad, and otherwise its first member does. An
  // empty squad has no first member, so the player's own id is looked up then.
  const auto member = FindSquadMember(squad, members.contains(uid) || members.empty() ? uid : members.begin()->first);
  // Without the check of the status, clearing an island twice would add its score twice.
  if (!member || node.status == NodeStatus::Cleared) return;
  for (AvE::NPCData& enemy : node.npcData) {
    // ClaimReward pays for an enemy only if this is set, so the members can collect these rewards
    // as after a real fight.
    enemy.cleared = member->Uid();
    enemy.commanderHealth = 0;
  }
  ClearIsland(call, *member, node);
}

void Clear(Call& call, Squad& squad) {
  // The island need not be open: even a hidden one can be won this way.
  NodeData* node = squad.map.FindNode(Dot::Integer({"node", "nodeId"}, call.data, -1));
  if (node) {
    ClearIslandAsMember(call, squad, *node);
  } else {
    call.Refuse("unknown island");
  }
}

void Reveal(Call& call, Squad& squad) {
  for (NodeData& node : squad.map.nodes) {
    // Islands that are already revealed, open or won keep their status and times.
    if (node.status != NodeStatus::Hidden) continue;
    node.status = NodeStatus::Revealed;
    // ClearIsland dates a win after the latest change on the map. If this is 10000, the next win
    // gets at least 10001.
    node.revealedTS = static_cast<std::int32_t>(call.Now());
  }
}

void BeatMaster(Call& call, Squad& squad) {
  // Takes the first standing master in the order of the map, whether or not the squad has reached
  // it.
  NodeData* master = engine::FindIf(squad.map.nodes, [](const NodeData& node) {
    return node.type == NodeType::Boss && node.status != NodeStatus::Cleared;
  });
  if (!master) {
    call.Refuse("all masters are already beaten");
  } else {
    ClearIslandAsMember(call, squad, *master);
  }
}

void BeatMasters(Call& call, Squad& squad) {
  // The count is a total, not an addition: with one master beaten and a count of 3, two more fall.
  while (squad.run.killedBosses < Dot::Integer("count", call.data)) {
    const std::int32_t before = squad.run.killedBosses;
    BeatMaster(call, squad);
    // The loop reads killedBosses, so the count has to be brought up to date after each win.
    UpdateMasterCounts(squad);
    // Once no further master falls, the count stays the same, and the loop would never end without
    // this.
    if (squad.run.killedBosses == before) return;
  }
}

void CancelIslandFights(Call& call, Squad& squad) {
  NodeData* node = squad.map.FindNode(Dot::Integer("nodeId", call.data, -1));
  if (!node) return call.Refuse("unknown island");
  // Only the enemies' links to their fights are cut. The battles themselves are not ended here.
  for (AvE::NPCData& enemy : node->npcData) enemy.combatId.clear();
}

void AddActionPoints(Call& call, Squad& squad) {
  const auto member = FindSquadMember(squad, call.Uid());
  if (!member) return call.Refuse("the player is in no squad");
  member->standing.extraActions += Dot::Integer({"count", "actionPoints"}, call.data, 1);
}

void MoveActionPointTimer(Call& call, Squad& squad) {
  if (const auto member = FindSquadMember(squad, call.Uid())) {
    // A positive time moves the timer into the past: 5000 becomes 4940 for a time of 60. For
    // somebody outside the squad, nothing changes, and it is no error.
    member->standing.actionPointTS -= Dot::Integer("time", call.data);
  }
}

void EndNow(Call& call, Squad& squad) {
  // The run and the map each hold the end time, and both have to agree.
  squad.run.endTS = squad.map.endTS = static_cast<std::int32_t>(call.Now());
  // The end was planned for the old time, so it has to be scheduled anew. The run is not resolved
  // right here.
  ScheduleRunEnd(call, squad.map.aid, squad.run);
}

void MoveRunEnd(Call& call, Squad& squad) {
  squad.run.endTS += Dot::Integer("time", call.data);
  // Copied from the run rather than moved by the same amount, so the two can't drift apart.
  squad.map.endTS = squad.run.endTS;
  ScheduleRunEnd(call, squad.map.aid, squad.run);
}

struct RunChange {
  std::string_view name;
  void (*act)(Call& call, Squad& squad);
};
// "start" and "act" are missing here because they don't fit ChangeRun: the former needs no run,
// and the latter saves the squad by itself.
constexpr RunChange kRunChanges[] = {
    {"clear", Clear}, {"reveal", Reveal}, {"boss", BeatMaster}, {"points", AddActionPoints}, {"end", EndNow}};

void ChangeRun(Call& call, void (*act)(Call& call, Squad& squad)) {
  auto squad = SquadOf(call);
  if (!squad) return call.Refuse("no run is under way");
  act(call, *squad);
  // The actions return nothing and report failure through the error. A refused change is not
  // saved.
  if (!call.error.IsNull()) return;
  SaveSquad(call, *squad, SendTime::Now);
  call.result = engine::WriteRecord(squad->map);
}

void TakeMateStepsByScript(Call& call) {
  const auto squad = SquadOf(call);
  if (!squad) return call.Refuse("no run is under way");
  // Each step loads and saves the squad on its own, so the copy above only serves for its id.
  // Saving that copy afterwards would undo the steps.
  for (std::int64_t i = 0; i < Dot::Long("times", call.data, 1); ++i) TakeMateStepNow(call, squad->map._id);
  // Read again, because the copy above still shows the map before the steps.
  call.result = engine::WriteRecord(SquadOf(call)->map);
}

void ChangeRunByScript(Call& call) {
  if (call.player.IsNull()) return call.Refuse("unknown player: \"uid\" is missing or wrong");
  const std::string name = Dot::String("do", call.data);
  if (name == "start") return BeginByScript(call);
  if (name == "act") return TakeMateStepsByScript(call);
  const RunChange* action = engine::Find(kRunChanges, name, &RunChange::name);
  if (!action) {
    call.Refuse("\"do\" is missing or unknown");
  } else {
    ChangeRun(call, action->act);
  }
}

// Changes the run as `ChangeRun` does, at the request of a client. Refuses unless cheats are allowed.
template <void (*act)(Call&, Squad&)>
void ChangeRunAsDeveloper(Call& call) {
  if (call.backend.Settings().allowsCheats) {
    ChangeRun(call, act);
  } else {
    call.Refuse();
  }
}

void ClearAsDeveloper(Call& call) {
  ChangeRunAsDeveloper<Clear>(call);
  // ChangeRun leaves the whole map as the result. This reply is cut down to the player's own entry
  // in it.
  if (call.error.IsNull()) call.result = call.result["participants"][KeyOf(call.Uid())];
}

// Doesn't go through ChangeRun, which would save the squad again after its run was removed.
void RemoveAsDeveloper(Call& call) {
  const std::int64_t aid = OwnAid(call);
  if (!call.backend.Settings().allowsCheats) return call.Refuse();
  for (const AvE::AvEData& run : RunsOf(call, aid)) {
    if (run.aveId == Dot::String("aveId", call.data)) RemoveRun(call, aid, run);
  }
}

const Routes routes({{"SCRIPT ave", ChangeRunByScript},
                     {"GET /ave/debugIncActionPoints/", ChangeRunAsDeveloper<AddActionPoints>},
                     {"GET /ave/debugSetElitesKilled/", ChangeRunAsDeveloper<BeatMasters>},
                     {"GET /ave/debugClearNode/", ClearAsDeveloper},
                     {"GET /ave/debugClearCombat", ChangeRunAsDeveloper<CancelIslandFights>},
                     {"GET /ave/debugIncTimer", ChangeRunAsDeveloper<MoveRunEnd>},
                     {"GET /ave/debugIncAPTimer", ChangeRunAsDeveloper<MoveActionPointTimer>},
                     {"GET /ave/debugKillElite", ChangeRunAsDeveloper<BeatMaster>},
                     {"GET /ave/debugRevealMap", ChangeRunAsDeveloper<Reveal>},
                     {"GET /ave/debugGrantRewards", ChangeRunAsDeveloper<EndNow>},
                     {"GET /ave/debugDelete", RemoveAsDeveloper}});

}  // namespace

// Raises the player's commons to the level that runs require, and starts a run.
void BeginQuickRun(Call& call) {
  const Json quick = call.Get<IslandConfig>().data["quick"];
  const Json alliance = AllianceOf(call, call.Uid());
  const std::int64_t commons = quick["commons"].Integer();
  // Only the first base is changed, and commons that are high enough stay as they are. This
  // happens even if no run can begin below.
  for (Json building : call.player["account"]["bases"][0]["buildingData"].Items()) {
    const std::string_view id = building["buildingConfigId"].Text();
    if (!engine::ContainsText(id, "_commons_") || building["level"].Integer() >= commons) continue;
    // The id ends in the level as two digits, so it has to change together with the level: for
    // level 7, an id ending in "_commons_03" then ends in "_commons_07".
    building.Set("buildingConfigId", fmt::format("{}{:02}", id.substr(0, id.size() - 2), commons));
    building.Set("level", commons);
  }
  const auto isUnderWay = [](const AvE::AvEData& run) { return run.status == AvE::AvEStatus::Active; };
  const AvERules::Kind kind = AvERules::FindKind(BalanceDataFacade::Instance().ave(), quick["config"].Text());
  // One active run in the alliance is enough to prevent another. This returns silently, since
  // having no run to start is no error here.
  if (alliance.IsNull() || !kind || std::ranges::any_of(RunsOf(call, Aid(alliance)), isUnderWay)) return;
  BeginRun(call, alliance, kind, {quick["seconds"].Integer(), quick});
}

}  // namespace standins
