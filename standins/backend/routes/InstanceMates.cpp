#include "standins/backend/routes/InstanceMates.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/kernel/HashUtils.h"
#include "client/rules/data/RandomMC.h"
#include "engine/core/Class.h"
#include "standins/backend/Backend.h"
#include "standins/backend/battle/BattleRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerActivity.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/InstanceFights.h"
#include "standins/backend/routes/InstanceRewards.h"

namespace standins {
namespace {

using AvE::NodeData;
using AvE::NodeStatus;
using AvE::NodeType;
using engine::Json;

constexpr std::string_view kScheduledSquads = "island-mates";  // squads whose next step is scheduled

// ---- Fights reserved for players

std::int64_t CountFights(Squad& squad, HexPos hex, bool isNear) {
  return std::ranges::count_if(squad.map.nodes, [&](NodeData& node) {
    return FindAvailableEnemy(node) && AvERules::IsInRange(squad.map, &squad.Difficulty(), hex, node.pos) == isNear;
  });
}

// Whether an island is reserved for players. Each player keeps at least one other fight nearby, and at least `minLeft`
// fights if one counts those that open up behind this island. A player without a fight nearby, such as a latecomer,
// keeps one elsewhere. The last master is reserved, too. Players who have left the alliance keep nothing, and neither
// do players who are offline in the last quarter of a run: otherwise, the alliance could not beat all masters.
bool IsReservedForPlayers(Call& call, Squad& squad, const NodeData& node, std::int64_t minLeft) {
  const auto isStanding = [](const NodeData& each) {
    return each.type == NodeType::Boss && each.status != NodeStatus::Cleared;
  };
  const bool isEnding = 4 * (squad.run.endTS - call.Now()) < squad.run.endTS - squad.run.startTS;
  for (const auto& [uid, participant] : squad.map.participants) {
    if (!IsHumanPlayer(uid) || Aid(AllianceOf(call, uid)) != squad.map.aid) continue;
    if (isEnding && !call.backend.IsConnected(uid)) continue;
    if (node.type == NodeType::Boss && std::ranges::count_if(squad.map.nodes, isStanding) < 2) return true;
    if (node.npcData.empty()) continue;
    const bool isNear = AvERules::IsInRange(squad.map, &squad.Difficulty(), participant.pos, node.pos);
    if (!isNear && CountFights(squad, participant.pos, /*isNear=*/true) > 0) continue;
    const std::int64_t others = CountFights(squad, participant.pos, isNear) - 1;
    const auto next = std::ranges::count_if(AvERules::LinkedNodes(squad.map, node), [](const NodeData* linked) {
      return linked->status < NodeStatus::Actionable && !linked->npcData.empty();
    });
    if (others < 1 || (isNear && others + next < minLeft)) return true;
  }
  return false;
}

// ---- Actions

struct Step {
  std::int64_t uid = 0;
  NodeData* node = nullptr;  // null if there is nothing to do
};

template <class Item>
Item PickRandom(const std::vector<Item>& items, RandomMC& random) {
  return items.empty() ? Item() : items[random.Range(0, static_cast<std::int32_t>(items.size()))];
}

Step ChooseStep(Call& call, Squad& squad, RandomMC& random) {
  std::vector<std::int64_t> idleUids;
  for (const auto& [uid, participant] : squad.map.participants) {
    const bool canFight = !squad.run.participants[uid].commanders.empty() && !IsFighting(squad.map, uid);
    if (!IsHumanPlayer(uid) && canFight) idleUids.push_back(uid);
  }
  std::vector<NodeData*> openNodes;
  for (NodeData& node : squad.map.nodes) {
    const bool isAvailable =
        node.status == NodeStatus::Actionable && (node.npcData.empty() || FindAvailableEnemy(node));
    if (isAvailable && !IsReservedForPlayers(call, squad, node, call.Get<IslandConfig>().data["leave"].Integer()))
      openNodes.push_back(&node);
  }
  return idleUids.empty() ? Step() : Step{PickRandom(idleUids, random), PickRandom(openNodes, random)};
}

// Ends a fight of a computer player. Most are won, and a lost one still hurts the enemy. If somebody is watching, the
// battle continues to its own end instead.
void EndFight(Call& call) {
  const auto battle = engine::ReadRecord<CombatInstanceData>(call.data["battle"]);
  if (call.Get<BattleRooms>().HasRunningRoom(battle.BattleKnobId)) return;
  RandomMC random(WylCommon::HashUtils::sGenHash(battle.BattleKnobId));
  const bool isWon = random.Range(0, 100) < call.Get<IslandConfig>().data["wins"].Integer();
  CombatParticipantResultData own, enemy;
  own.armyResult.commanderHealth = 1;
  own.outcome = isWon ? CombatOutcome::Victory : CombatOutcome::Defeat;
  enemy.outcome = isWon ? CombatOutcome::Defeat : CombatOutcome::Victory;
  enemy.armyResult.commanderHealth = isWon ? 0 : random.Range(0.4f, 0.9f);
  if (FindBattle(call, battle.BattleKnobId).IsNull()) {  // nobody could watch it, or it has ended by itself
    EndIslandFight(call, {battle, own, &enemy});
  } else {
    EndBattle(call, battle.BattleKnobId, {{battle.Players[0].Uid, own}, {CombatInstanceData::UID_NPC, enemy}});
  }
}

// If there are players in the squad, they can watch the fight.
void BeginFight(Call& call, Squad& squad, const Step& step, double seconds) {
  const auto member = FindSquadMember(squad, step.uid);
  const auto isPlayed = [](const auto& each) { return IsHumanPlayer(each.first); };
  const bool canWatch = seconds > 0 && std::ranges::any_of(squad.map.participants, isPlayed);
  const bool isNear = AvERules::IsInRange(squad.map, &squad.Difficulty(), member->participant.pos, step.node->pos);
  member->standing.spentActionPoints += AvERules::ActionsToAttack(isNear);  // for display only
  const auto battle =
      BeginIslandFight(call, *member, *step.node, *FindAvailableEnemy(*step.node), member->standing.commanders.front(),
                       canWatch ? BattleMode::OnServer : BattleMode::ResultOnly);
  SaveSquad(call, squad);
  const Json data = Json::Table({{"battle", engine::WriteRecord(battle)}});
  const ActingFor nobody(call, {});
  if (seconds > 0) {
    call.Later(seconds, EndFight, data);
  } else {
    const Json before = std::exchange(call.data, data);
    EndFight(call);
    call.data = before;
  }
}

void TakeMateStep(Call& call, const std::string& instanceId, double fightSeconds) {
  auto squad = FindSquad(call, instanceId);
  if (!squad || squad->run.status != AvE::AvEStatus::Active) return;
  RandomMC random(call.state.NewId());
  const Step step = ChooseStep(call, *squad, random);
  if (!step.node) return;
  MarkActive(call, step.uid);
  if (FindAvailableEnemy(*step.node)) return BeginFight(call, *squad, step, fightSeconds);
  ClearIsland(call, *FindSquadMember(*squad, step.uid), *step.node);
  SaveSquad(call, *squad);
}

double MateStepSeconds(Call& call, const std::string& instanceId, const char* name) {
  return ConfigOverridesOf(call, instanceId)[name].Number(call.Get<IslandConfig>().data[name].Number());
}

void ScheduleNextMateStep(Call& call, const std::string& instanceId);

void TakeScheduledMateStep(Call& call) {
  const std::string id(call.data["id"].Text());
  call.state[kScheduledSquads].Remove(id);
  const auto squad = FindSquad(call, id);
  const auto isOnline = [&](std::int64_t uid) { return call.backend.IsConnected(uid); };
  if (!squad || std::ranges::none_of(MembersOf(call, squad->map.aid), isOnline)) return;
  TakeMateStep(call, id, MateStepSeconds(call, id, "fight"));
  ScheduleNextMateStep(call, id);
}

void ScheduleNextMateStep(Call& call, const std::string& instanceId) {
  Json scheduled = call.state[kScheduledSquads];
  if (scheduled.Has(instanceId)) return;
  scheduled.Set(instanceId, /*value=*/true);
  const ActingFor nobody(call, {});
  call.LaterFromNow(MateStepSeconds(call, instanceId, "pause"), TakeScheduledMateStep,
                    Json::Table({{"id", instanceId}}));
}

const Routes routes({{"EVENT mates-go-on", TakeScheduledMateStep}, {"EVENT mate-has-fought", EndFight}});

}  // namespace

void ScheduleMateSteps(Call& call, const AvE::AvEData& run) {
  if (run.status != AvE::AvEStatus::Active) return;
  for (const std::string& id : run.instanceIds) ScheduleNextMateStep(call, id);
}

void TakeMateStepNow(Call& call, const std::string& instanceId) { TakeMateStep(call, instanceId, 0); }

}  // namespace standins
