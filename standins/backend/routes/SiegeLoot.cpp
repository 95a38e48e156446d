/*
 * Works out what a siege yields: goods for the winners, losses for the defenders, and entries in
 * the players' logs. DivideLoot returns its shares in the order of the winners it is given, and
 * the caller loads them onto the armies. For a player's base it also takes the goods away, while
 * the loss of a harvesting group is applied separately by EndHarvestOfDefeatedRally. The log
 * functions write to the record of the player they are given, and the count of progress rewards is
 * kept per outpost in the backend's own state.
 */
#include "standins/backend/routes/SiegeLoot.h"

#include <algorithm>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Harvests.h"
#include "standins/backend/routes/Logs.h"
#include "standins/backend/routes/Rallies.h"

namespace standins {

using engine::Json;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::HarvestUtils;
using WorldShared::LootTable;
using WorldShared::LootUtils;
using WorldShared::ParticipantData;
using WorldShared::RallyUtils;
using Goods = std::vector<RedeemerObject>;

// The loser decides where the loot comes from: the loot table of a computer's base, the goods of a
// player's base, or what a group has harvested. `winners` must not be empty, because the first
// one's faction selects the shared loot. The result can be empty, so callers must check the index
// before they read a share.
std::vector<Goods> DivideLoot(Call& call, const EntityData& loser, const std::vector<World::Entity>& winners) {
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  // One entry for each winner, in the same order. The shares calculated from it are matched to the
  // armies by index.
  LootUtils::Amounts room;
  for (const World::Entity& army : winners) {
    room.push_back(LootUtils::GetLootSteal(context, *army, LootUtils::LootStealTags(&loser, nullptr, army->faction)));
  }
  if (CombatUtils::IsNPCBase(loser)) {
    // Stands in for a missing loot table, so that both lookups below simply find nothing. It needs
    // a name because `loot` refers to it until the end of the block.
    const LootTable none;
    const LootTable& loot = loser.lootData ? *loser.lootData : none;
    const Goods* sharedLoot = loot.Find(engine::EnumName(winners.front()->faction));
    const Goods* lootPerArmy = loot.Find(RallyUtils::kPerParticipantLootID);
    std::vector<Goods> shares =
        LootUtils::CalcStolenLootRedeemsForBase(sharedLoot ? *sharedLoot : Goods(), room, /*isPlayer=*/false);
    for (Goods& share : shares) {
      // Added after the shared loot has been divided, so these goods do not depend on the room
      // that an army has left.
      if (lootPerArmy) share.insert(share.end(), lootPerArmy->begin(), lootPerArmy->end());
    }
    return shares;
  }
  if (loser.type == WorldShared::EntityType::Base) {
    std::vector<Goods> shares =
        LootUtils::CalcStolenLootRedeemsForBase(StealableGoods(call, loser.uid), room, /*isPlayer=*/true);
    // Only what the winners carry off is taken, share by share. Whatever did not fit stays with
    // the owner.
    for (const Goods& share : shares) TakeGoodsFrom(call, loser.uid, share);
    return shares;
  }
  if (!loser.harvestData) return {};
  Goods gatheredGoods;
  HarvestUtils::SplitRedeemers(
      HarvestUtils::CalcLootRedeems(context, loser),
      BalanceDataFacade::Instance().Section(&BalanceData::lootSteal).maxHarvestLootStealPercent, gatheredGoods);
  // Scales the goods to the whole group before they are divided: a line of 30 with 4 participants
  // becomes 120. EndSiege later splits the total loss by the same number of participants. The
  // loser must have a group here.
  for (RedeemerObject& line : gatheredGoods) line.quantity *= std::ssize(loser.groupData->participants);
  return LootUtils::CalcStolenLootRedeemsForHarvest(gatheredGoods, room);
}

// `leader` is a private copy that StopHarvest works on. It has to be stored before the leader is
// read from the world again below, otherwise the loop would start from the old record and undo the
// end of the harvest.
void EndHarvestOfDefeatedRally(Call& call, EntityData leader, const Goods& loss) {
  World& world = World::Of(call);
  StopHarvest(call, leader);
  world.Put(call, leader);
  std::vector<World::Entity> armies = OtherArmiesOf(call, leader);
  armies.push_back(world.FindEntity(leader.eid));
  for (const World::Entity& army : armies) {
    EntityData robbedArmy = *army;
    if (!robbedArmy.lootData) continue;
    // Loot is kept per faction, and the same loss is subtracted from each faction's goods. Armies
    // without loot data are skipped above.
    for (auto& [faction, goods] : *robbedArmy.lootData) LootUtils::Subtract(goods, loss);
    world.Put(call, robbedArmy);
  }
}

// `isWon` adds one for the base itself, which fights last and has no place among the participants
// counted by CountDone. With 4 beaten defenders and a won siege, `beaten` is 5.
void LogProgressRewards(Call& call, const EntityData& outpost, std::int64_t uid, bool isWon) {
  const std::int32_t beaten = RallyUtils::CountDone(outpost) + isWon;
  const Json log = call.players.Find(uid)["account"]["Log"]["logs"];
  // The number of rewards that each player already has.
  Json rewardCounts = FindOrAddTable(call.state["outposts"], outpost.eid);
  const std::string player = KeyOf(uid);
  // Starts behind the rewards that the player already has and stops at the first one out of reach,
  // so `rewardData` must be sorted by requirement. With requirements 1, 3 and 5, a count of 1 and
  // 4 beaten, only the second reward is added.
  for (auto i = static_cast<std::size_t>(rewardCounts[player].Integer());
       i < outpost.rewardData.size() && outpost.rewardData[i].requirement <= beaten; ++i) {
    const auto milestone = static_cast<std::int64_t>(i + 1);
    // Set before the log is searched, so that a reward found there is counted too and not looked
    // up again next time.
    rewardCounts.Set(player, milestone);
    const auto matches = [&](const Json& entry) {
      return entry["rewardData"]["eid"].Text() == outpost.eid && entry["rewardData"]["milestone"] == milestone;
    };
    if (std::ranges::any_of(log.Items(), matches)) continue;  // older versions only kept the entry in the log
    AddToLog(call, uid,
             Json::Table({{"type", "progress"},
                          {"hexPos", engine::WriteRecord(outpost.pos.next)},
                          {"rewards", engine::WriteRecord(outpost.rewardData[i].lootRewards)},
                          {"rewardData", Json::Table({{"rewardSource", "rally"},
                                                      {"milestone", milestone},
                                                      {"progress", beaten},
                                                      {"eid", outpost.eid},
                                                      {"claimed", false}})}}));
  }
}

// `group` is the side that the entry is written for, and `enemy` the other one. Nothing is logged
// for a uid without a player record. A base that is no participant of its own group gets an empty
// `healthBackId`.
void LogRally(Call& call, const EntityData& group, const EntityData& enemy, std::int64_t uid, const std::string& eid,
              bool isWon, const Goods& rewards, const Goods& lost) {
  if (call.players.Find(uid).IsNull()) return;
  const ParticipantData* participant = RallyUtils::FindParticipant(group, eid);
  AddToLog(call, uid,
           Json::Table({{"type", "rally"},
                        {"hexPos", engine::WriteRecord(group.pos.next)},
                        {"rewards", engine::WriteRecord(rewards)},
                        {"lost", engine::WriteRecord(lost)},
                        {"rallyData", Json::Table({{"enemyAid", enemy.aid},
                                                   {"won", isWon},
                                                   {"healthBackId", participant ? participant->healthBackId : ""}})}}));
}

}  // namespace standins
