/*
 * Wins islands for a squad and hands out what they hold. A claim that succeeds ends in
 * ClearIsland, which changes the shared map along with the winner's position and score. Members
 * then collect the rewards by requests of their own, and the claimed lists keep anyone from being
 * paid twice. Unlocks of troops take one more request: they leave options on the island under the
 * member's id, and SelectReward turns one of them into levels. The handlers change the squad
 * through the references in SquadMember and don't save it themselves.
 */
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
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/InstanceMaps.h"

namespace standins {
namespace {

using AvE::NodeStatus;
using AvE::NodeType;
using AvE::RewardType;
using engine::Json;
using Hux::Dot;

constexpr std::size_t kMaxChoices = 3;

// Returns null if there is no such island. A request without a node id searches for -1, so callers
// test the result before they use it.
AvE::NodeData* RequestedIsland(const Call& call, const SquadMember& member) {
  return member.squad.map.FindNode(Dot::Integer("nodeId", call.data, -1));
}

// Claims a crate or a lighthouse. If somebody else was quicker, the client gets the current map.
template <NodeType type>
void Claim(Call& call, const SquadMember& member) {
  AvE::NodeData* island = RequestedIsland(call, member);
  if (!island || island->type != type) return call.Refuse();
  // Other states change nothing: an island that is already won, or not yet open, only brings the
  // current map.
  if (island->status == NodeStatus::Actionable) return ClearIsland(call, member, *island);
  call.result.Set("instanceData", VisibleMapData(member.squad.map));
}

void Move(Call& call, const SquadMember& member) {
  const AvE::NodeData* island = RequestedIsland(call, member);
  // Any island that the squad has won will do, however far away. The winner doesn't need this
  // request, since ClearIsland moves them.
  if (!island || island->status != NodeStatus::Cleared) return call.Refuse();
  member.participant.pos = island->pos;
}

// ---- Rewards for each member

void Grant(Call& call, const SquadMember& member, AvE::NodeData& island, const AvE::RewardData& reward) {
  // Levels and points are whole numbers, so a fraction is cut off: 2.7 counts as 2. The energy
  // multiplier below is added with its fraction instead.
  const auto value = static_cast<std::int32_t>(reward.value);
  switch (reward.type) {
    case RewardType::ActionPoints: member.standing.extraActions += value; break;
    case RewardType::TeamBuff:  // lighthouses already count for the whole squad
      if (island.type != NodeType::Tower) member.participant.buffs[std::string(kAllUnits)] += value;
      break;
    case RewardType::TroopBuffs: member.participant.buffs[reward.id] += value; break;
    // The returned list can be ignored, because OfferTroops also stores it on the island, where
    // ClaimReward picks it up for the reply.
    case RewardType::TroopUnlocks: OfferTroops(call, member, island, /*isUnlock=*/true); break;
    case RewardType::TeamRedeemer: Give(call, GoodsForSide(call, std::vector{ToRedeemerObject(reward)})); break;
    case RewardType::HealPoints:
      for (auto& [id, commander] : member.participant.commanders) Heal(commander);
      break;
    case RewardType::CombatEnergyMultiplier: member.squad.map.combatEnergyMultiplier += reward.value; break;
    case RewardType::TeamTowerBuff: member.squad.map.commanderBuffLevel += value; break;
  }
}

void ClaimReward(Call& call, const SquadMember& member) {
  AvE::NodeData* island = RequestedIsland(call, member);
  if (!island) return call.Refuse();
  const auto take = [&](const std::vector<AvE::RewardData>& rewards, std::vector<std::int64_t>& claimed) {
    if (engine::Contains(claimed, member.Uid())) return;
    // Noted before the rewards are granted, so a repeated request finds the member here and grants
    // nothing more.
    claimed.push_back(member.Uid());
    for (const AvE::RewardData& reward : rewards) Grant(call, member, *island, reward);
  };
  if (island->status == NodeStatus::Cleared) take(island->rewardData, island->claimed);
  // Each enemy has its own list of claims. A member can thus collect from a beaten enemy while the
  // island is still contested, and come back for the island's rewards later.
  for (AvE::NPCData& enemy : island->npcData) {
    if (enemy.cleared != 0) take(enemy.rewardData, enemy.claimed);
  }
  // Sent even if nothing new was claimed: a member who has not chosen yet gets the same options
  // again.
  const auto* options = engine::FindByKey(island->rewardOptions, member.Uid());
  if (options) call.result.Set("rewardOptions", engine::WriteRecord(*options));
}

// Makes other crates offer a boost in place of a troop that the member now has. Otherwise, choosing the troop again
// would add its whole level a second time.
void ReplaceUnlocksByBoosts(const SquadMember& member, std::string_view troop) {
  for (AvE::NodeData& island : member.squad.map.nodes) {
    auto* options = engine::FindByKey(island.rewardOptions, member.Uid());
    if (!options) continue;
    for (AvE::RewardOptionData& option : *options) {
      if (option.id != troop || !option.isUnlock) continue;
      option.isUnlock = false;
      // The old value was a whole level, such as 13, and not a gain. As a boost, the troop gets a
      // single level.
      option.value = 1;
    }
  }
}

void SelectReward(Call& call, const SquadMember& member) {
  AvE::NodeData* island = RequestedIsland(call, member);
  if (!island) return call.Refuse();
  const auto options = island->rewardOptions.find(member.Uid());
  // A missing or negative index becomes a huge unsigned number, so the one comparison with the
  // size below refuses it, too.
  const auto index = static_cast<std::size_t>(Dot::Integer("rewardIndex", call.data, -1));
  if (options == island->rewardOptions.end() || index >= options->second.size()) return call.Refuse();
  // This has to be a copy, since erasing the options below destroys the list that holds it.
  const AvE::RewardOptionData option = options->second[index];
  auto& levels = option.isUnlock ? member.participant.unlocks : member.participant.buffs;
  levels[option.id] += option.value;
  // Each offer allows one choice. With the entry gone, a second request for it is refused.
  island->rewardOptions.erase(options);
  if (option.isUnlock) ReplaceUnlocksByBoosts(member, option.id);
}

const Routes routes({{"GET /ave/claimCrate/", InSquad<Claim<NodeType::SupplyCrate>>},
                     {"GET /ave/claimTower/", InSquad<Claim<NodeType::Tower>>},
                     {"GET /ave/movePlayer/", InSquad<Move>},
                     {"GET /ave/claimNodeReward/", InSquad<ClaimReward>},
                     {"GET /ave/selectReward/", InSquad<SelectReward>}});

}  // namespace

RedeemerObject ToRedeemerObject(const AvE::RewardData& reward) {
  std::string_view item = reward.id;
  const std::string type(engine::TakeUntil(':', item));
  return {type, std::string(item), static_cast<std::int64_t>(reward.value)};
}

// Doesn't check whether the island is already won. A second call would add the score and the
// lighthouse bonus again, so callers look at the status first.
void ClearIsland(Call& call, const SquadMember& member, AvE::NodeData& island) {
  // Wins are dated back by this many seconds. As each needs a time of its own, several wins at once would otherwise lie
  // in the future.
  constexpr std::int32_t kBackdatingSeconds = 120;
  AvE::InstanceData& map = member.squad.map;
  std::int32_t last = 0;  // time of the latest change; clients don't show another change with the same time
  for (const AvE::NodeData& node : map.nodes)
    last = std::max({last, node.revealedTS, node.actionableTS, node.clearedTS});
  // With the clock at 10000, a win gets the time 9880 if the map last changed before that. If the
  // latest change was at 9880, it gets 9881 instead.
  AvERules::MarkCleared(BalanceDataFacade::Instance().ave(), map, island,
                        std::max(last + 1, static_cast<std::int32_t>(call.Now()) - kBackdatingSeconds));
  island.cleared = member.Uid();
  member.participant.pos = island.pos;
  const Json& score = call.Get<IslandConfig>().data["score"];
  member.standing.score += static_cast<std::int32_t>(score[engine::EnumName(island.type)].Integer());
  if (island.type == NodeType::Boss) ReportToSquad(call, member, island, "ave-nodeDefeated");
  // Added once for the whole squad, which is why Grant skips the TeamBuff reward of a lighthouse.
  if (island.type == NodeType::Tower) map.commanderBuffLevel += member.squad.Difficulty().towerBuffAmount;
}

std::vector<AvE::RewardOptionData> OfferTroops(Call& call, const SquadMember& member, AvE::NodeData& island,
                                               bool isUnlock) {
  const AvERules::Difficulty& difficulty = member.squad.Difficulty();
  // The seed depends only on the squad, the island and the player, so the same troops to choose
  // from lead to the same offers.
  RandomMC random(WylCommon::HashUtils::sGenHash(member.squad.map._id) + island.nodeId * 1000 + member.Uid());
  std::vector<std::string> troops = UpgradableTroops(difficulty, FactionOf(call, member.Uid()));
  const Json& ownTroops = call.players.Find(member.Uid())["account"]["playerData"]["ud"];
  const Json& crate = call.Get<IslandConfig>().data["crates"][engine::EnumName(RewardType::TroopUnlocks)];
  std::int64_t highest = 0;
  for (const auto& [id, data] : ownTroops.Members()) highest = std::max(highest, data["upgradeLevel"].Integer());
  // Troops unlocked during this run count as the player's own, although the account doesn't list
  // them.
  const auto isOwn = [&](const std::string& id) { return ownTroops.Has(id) || member.participant.unlocks.Find(id); };
  // If the player has none of the favored troops, all of them stay in, so that there is something
  // to offer. They are then offered as boosts, not as unlocks.
  if (!isUnlock && std::ranges::any_of(troops, isOwn)) std::erase_if(troops, std::not_fn(isOwn));
  std::vector<AvE::RewardOptionData> options;
  while (options.size() < kMaxChoices && !troops.empty()) {
    const auto troop = troops.begin() + random.Range(0, static_cast<std::int32_t>(troops.size()));
    const bool isMissing = isUnlock && !isOwn(*troop);
    // A missing troop starts above the player's best one: with troops at levels 7 and 12 and a
    // crate level of 1, it is offered at 13.
    const auto level = static_cast<std::int32_t>(highest + crate["level"].Integer());
    options.push_back({*troop, isMissing ? level : RandomLevelGain(difficulty, island.tier, random), isMissing});
    // Keeps the choices distinct. If fewer than three troops are left, the list is shorter, and it
    // can be empty.
    troops.erase(troop);
  }
  // Replaces any offer that the player still had open on this island.
  island.rewardOptions[member.Uid()] = options;
  return options;
}

}  // namespace standins
