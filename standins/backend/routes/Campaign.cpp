// The player's progress in the campaign, whose battles run only on the client.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/GameData.h"
#include "client/rules/progression/CampaignRules.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

CampaignData ReadProgress(const Call& call) {
  return engine::ReadRecord<CampaignData>(call.player["account"]["campaign"], "campaign");
}
void SaveCampaign(Call& call, const CampaignData& data) {
  FindOrAddTable(call.player, "account").Set("campaign", engine::WriteRecord(data));
}

// Stores the stars that the player has won in a battle, and gives the rewards for them. Refuses battles that the player
// can't have reached, and impossible scores. Clients repeat a result until they get an answer, even after the results
// of later battles, so results that were stored recently are ignored.
void EndCombat(Call& call, const Json& command) {
  using NodeState = CampaignRules::NodeState;
  const std::string battle = Dot::String("battleKnobId", command);
  if (!battle.empty() && engine::Contains(call.player["campaignBattles"].Items(), Json(battle))) return;
  const std::string node = Dot::String("nid", command);
  const std::int32_t score = Dot::Integer("score", command);
  const Facts player(call);
  const CampaignMap map(player.Faction());
  const CampaignMap::Node* found = map.Find(node);
  CampaignData data = ReadProgress(call);
  CampaignData shownData = data;
  shownData.ostate = {};  // if two victories arrive late, the player has not yet seen the first one's stars
  if (!found || score < 0 || score > CampaignRules::kAllStars ||
      CampaignRules::GetNodeState(shownData, map, node, player) < NodeState::Available) {
    return call.Refuse();
  }
  const std::int32_t before = CampaignRules::StarsOf(data, node);
  if (score == 0 && before < CampaignRules::kAllStars) return;  // repeating a mastered node pays even after a defeat
  // Nobody wins two battles within 15 seconds. But victories can arrive late, and then together, so each one counts as
  // won at the earliest possible time within the last minute.
  constexpr std::int64_t kMinMS = 15'000;
  const std::int64_t earliest =
      std::max(call.player["campaignWonAt"].Integer() + kMinMS, call.NowMS() - kMaxCommandDelayMS);
  if (earliest > call.NowMS()) return call.Refuse();
  call.player.Set("campaignWonAt", earliest);
  constexpr std::size_t kMaxBattles = 10;
  Json battles = FindOrAddList(call.player, "campaignBattles");
  battles.Append(battle);
  if (battles.Size() > kMaxBattles) battles.Remove(0);
  CampaignRules::RecordStars(data, node, score);
  SaveCampaign(call, data);
  Give(call, CampaignRules::RewardsForStars(*found->config, before, score, player.Faction()));
  if (before > 0) return;  // a repeated battle changes neither the player's progress nor any ranking
  CountForEventsAndGoals(call, call.Uid(), "fight");
  // Others see the player at the farthest battle won, so a victory further back does not move them.
  Json stats = FindOrAddTable(call.player, "account.gamestats");
  const CampaignMap::Node* farthest = map.Find(map.FindByHash(Dot::Integer("camp", stats)));
  if (!farthest || farthest->index < found->index) stats.Set("camp", CampaignMap::HashOf(node));
  NotifyOfStats(call, call.Uid());
}

void UpdatePending(Call& call, const Json& command) {
  CampaignData data = ReadProgress(call);
  if (CampaignRules::MarkStarsShown(data, Dot::String("nid", command))) SaveCampaign(call, data);
}

void CollectAll(Call& call, const Json& command) {
  CampaignData data = ReadProgress(call);
  const Facts player(call);
  // The time never goes back, or the player could collect a day twice.
  const std::int64_t now = std::max(CommandTimeMS(call, command) / 1000, data.collectTime);
  // Each day is paid once, whatever the time zone.
  const std::int64_t day = (now + player.Timezone()) / Hux::Time::kSecondsPerDay;
  const std::int64_t lastDay = call.player["campaignDay"].Integer();
  const bool isPaid = now >= CampaignRules::NextRefresh(data, player) && day <= lastDay;
  if (isPaid || !CampaignRules::CanCollect(data, player, now)) return call.Refuse();
  Give(call, CampaignRules::Collect(data, player, now));
  call.player.Set("campaignDay", std::max(day, lastDay));
  SaveCampaign(call, data);
}

void CollectChapterReward(Call& call, const Json& command) {
  const std::string id = Dot::String("chapterId", command);
  const CampaignChapterConfig* chapter = RulesFacade::Instance().rules->CampaignChapterConfig.Find(id);
  CampaignData data = ReadProgress(call);
  if (!chapter || data.cr.Find(id) || CampaignRules::StarsOf(data, chapter->last) == 0) return call.Refuse();
  data.cr[id] = true;
  SaveCampaign(call, data);
  Give(call, chapter->ChapterRewards);
}

void CheatStars(Call& call, const Json& command) {
  CampaignData data = ReadProgress(call);
  const std::string node = Dot::String("nid", command);
  const std::int32_t score = Dot::Integer("score", command);
  if (score < 0 || score > CampaignRules::kAllStars) return call.Refuse();
  CampaignRules::RemoveStars(data, node);
  if (score > 0) data.state[node] = score;
  SaveCampaign(call, data);
}
void CheatDay(Call& call, const Json& command) {
  CampaignData data = ReadProgress(call);
  data.collectTime = CommandTimeMS(call, command) / 1000;
  SaveCampaign(call, data);
}

const Routes routes({{"POST /world/zindleCommand/Campaign/DebugSetState", DoCommand<AsDeveloper<CheatStars>>},
                     {"POST /world/zindleCommand/Campaign/DebugCompleteCollectAllTimer",
                      DoCommand<AsDeveloper<CheatDay>>},
                     {"POST /world/zindleCommand/Campaign/EndCombat", DoCommand<EndCombat>},
                     {"POST /world/zindleCommand/Campaign/UpdatePending", DoCommand<UpdatePending>},
                     {"POST /world/zindleCommand/Campaign/CollectAll", DoCommand<CollectAll>},
                     {"POST /world/zindleCommand/Campaign/CollectChapterReward", DoCommand<CollectChapterReward>}});

}  // namespace
}  // namespace standins
