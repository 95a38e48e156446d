#include "standins/backend/routes/InstanceRewards.h"

#include <algorithm>
#include <functional>

#include "client/core/data/Dot.h"
#include "client/kernel/HashUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RandomMC.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/InstanceMaps.h"
#include "standins/backend/routes/People.h"

namespace standins {
namespace {

using AvE::NodeStatus;
using AvE::NodeType;
using AvE::RewardType;
using engine::Json;
using Hux::Dot;

constexpr std::size_t kChoices = 3;

AvE::NodeData* IslandIn(const Call& call, const SquadMember& who) {
  return who.squad.map.FindNode(Dot::Integer("nodeId", call.data, -1));
}

// Claims a crate or a lighthouse. If somebody else was quicker, the client gets the current map.
template <NodeType type>
void Claim(Call& call, const SquadMember& who) {
  AvE::NodeData* island = IslandIn(call, who);
  if (!island || island->type != type) return call.Refuse();
  if (island->status == NodeStatus::Actionable) return WinIsland(call, who, *island);
  call.result.Set("instanceData", ShownMap(who.squad.map));
}

void Move(Call& call, const SquadMember& who) {
  const AvE::NodeData* island = IslandIn(call, who);
  if (!island || island->status != NodeStatus::Cleared) return call.Refuse();
  who.there.pos = island->pos;
}

// ---- Rewards for each member

void Grant(Call& call, const SquadMember& who, AvE::NodeData& island, const AvE::RewardData& reward) {
  const auto value = static_cast<std::int32_t>(reward.value);
  switch (reward.type) {
    case RewardType::ActionPoints: who.standing.extraActions += value; break;
    case RewardType::TeamBuff:  // lighthouses already count for the whole squad
      if (island.type != NodeType::Tower) who.there.buffs[std::string(kAllUnits)] += value;
      break;
    case RewardType::TroopBuffs: who.there.buffs[reward.id] += value; break;
    case RewardType::TroopUnlocks: OfferTroops(call, who, island, true); break;
    case RewardType::TeamRedeemer: Give(call, GoodsFor(call, std::vector{GoodOf(reward)})); break;
    case RewardType::HealPoints:
      for (auto& [id, commander] : who.there.commanders) Heal(commander);
      break;
    case RewardType::CombatEnergyMultiplier: who.squad.map.combatEnergyMultiplier += reward.value; break;
    case RewardType::TeamTowerBuff: who.squad.map.commanderBuffLevel += value; break;
  }
}

void ClaimReward(Call& call, const SquadMember& who) {
  AvE::NodeData* island = IslandIn(call, who);
  if (!island) return call.Refuse();
  const auto take = [&](const std::vector<AvE::RewardData>& rewards, std::vector<std::int64_t>& claimed) {
    if (engine::Contains(claimed, who.Uid())) return;
    claimed.push_back(who.Uid());
    for (const AvE::RewardData& reward : rewards) Grant(call, who, *island, reward);
  };
  if (island->status == NodeStatus::Cleared) take(island->rewardData, island->claimed);
  for (AvE::NPCData& enemy : island->npcData) {
    if (enemy.cleared != 0) take(enemy.rewardData, enemy.claimed);
  }
  const auto* options = engine::FindByKey(island->rewardOptions, who.Uid());
  if (options) call.result.Set("rewardOptions", engine::WriteRecord(*options));
}

void SelectReward(Call& call, const SquadMember& who) {
  AvE::NodeData* island = IslandIn(call, who);
  const auto options = island ? island->rewardOptions.find(who.Uid()) : decltype(island->rewardOptions.end())();
  const auto index = static_cast<std::size_t>(Dot::Integer("rewardIndex", call.data, -1));
  if (!island || options == island->rewardOptions.end() || index >= options->second.size()) return call.Refuse();
  const AvE::RewardOptionData option = options->second[index];
  (option.isUnlock ? who.there.unlocks : who.there.buffs)[option.id] += option.value;
  island->rewardOptions.erase(options);
}

const Routes routes({{"GET /ave/claimCrate/", InSquad<Claim<NodeType::SupplyCrate>>},
                     {"GET /ave/claimTower/", InSquad<Claim<NodeType::Tower>>},
                     {"GET /ave/movePlayer/", InSquad<Move>},
                     {"GET /ave/claimNodeReward/", InSquad<ClaimReward>},
                     {"GET /ave/selectReward/", InSquad<SelectReward>}});

}  // namespace

RedeemerObject GoodOf(const AvE::RewardData& reward) {
  std::string_view item = reward.id;
  const std::string type(engine::TakeUntil(':', item));
  return {type, std::string(item), static_cast<std::int64_t>(reward.value)};
}

void WinIsland(Call& call, const SquadMember& who, AvE::NodeData& island) {
  constexpr std::int32_t kRoom = 120;  // seconds by which wins are dated back, so that several at once fit before now
  AvE::InstanceData& map = who.squad.map;
  std::int32_t last = 0;  // each change needs its own time, or clients don't show it later
  for (const AvE::NodeData& node : map.nodes)
    last = std::max({last, node.revealedTS, node.actionableTS, node.clearedTS});
  AvERules::Clear(BalanceDataFacade::Instance().ave(), map, island,
                  std::max(last + 1, static_cast<std::int32_t>(call.Now()) - kRoom));
  island.cleared = who.Uid();
  who.there.pos = island.pos;
  const Json& score = call.Get<IslandBook>().text["score"];
  who.standing.score += static_cast<std::int32_t>(score[engine::EnumName(island.type)].Integer());
  if (island.type == NodeType::Boss) NotifySquad(call, who, island, "ave-nodeDefeated");
  if (island.type == NodeType::Tower) map.commanderBuffLevel += who.squad.Difficulty().towerBuffAmount;
}

std::vector<AvE::RewardOptionData> OfferTroops(Call& call, const SquadMember& who, AvE::NodeData& island,
                                               bool isUnlock) {
  const AvERules::Difficulty& difficulty = who.squad.Difficulty();
  RandomMC random(WylCommon::HashUtils::sGenHash(who.squad.map._id) + island.nodeId * 1000 + who.Uid());
  std::vector<std::string> troops = FavoredTroops(difficulty, FactionOf(call, who.Uid()));
  const Json& ownTroops = call.players.Find(who.Uid())["account"]["playerData"]["ud"];
  const Json& crate = call.Get<IslandBook>().text["crates"][engine::EnumName(RewardType::TroopUnlocks)];
  std::int64_t highest = 0;
  for (const auto& [id, troop] : ownTroops.Members()) highest = std::max(highest, troop["upgradeLevel"].Integer());
  const auto isOwn = [&](const std::string& id) { return ownTroops.Has(id) || who.there.unlocks.Find(id); };
  if (!isUnlock && std::ranges::any_of(troops, isOwn)) std::erase_if(troops, std::not_fn(isOwn));
  std::vector<AvE::RewardOptionData> options;
  while (options.size() < kChoices && !troops.empty()) {
    const auto next = troops.begin() + random.Range(0, static_cast<std::int32_t>(troops.size()));
    const bool isMissing = isUnlock && !isOwn(*next);
    const auto level = static_cast<std::int32_t>(highest + crate["level"].Integer());
    options.push_back({*next, isMissing ? level : DrawLevels(difficulty, island.tier, random), isMissing});
    troops.erase(next);
  }
  island.rewardOptions[who.Uid()] = options;
  return options;
}

}  // namespace standins
