/*
 * Gives out campaign rewards and then records them in CampaignManager. The commands that grant
 * goods work out a list and pass it to Redeem, which sends it in one payload for the player. Where
 * a collection is recorded, that happens after Redeem returns, so a failed payment leaves it
 * uncollected. EndCombat also has a second step: when the answer arrives, it decides whether the
 * stored battle result can be dropped.
 */
#include "client/session/commands/CampaignCommands.h"

#include "client/combat/session/KeptResults.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"

namespace Zindle::Campaign {

REGISTER_CLASS(EndCombat, ZindleCommand);
REGISTER_CLASS(UpdatePending, ZindleCommand);
REGISTER_CLASS(CollectAll, ZindleCommand);
REGISTER_CLASS(CollectChapterReward, ZindleCommand);
REGISTER_CLASS(DebugSetState, ZindleCommand);
REGISTER_CLASS(DebugCompleteCollectAllTimer, ZindleCommand);

namespace {

// An empty list sends nothing, so callers can pass on whatever the rules return. The list is taken
// by value so that it can be moved into the payload.
void Redeem(const ZindleCommand& command, std::vector<RedeemerObject> goods) {
  if (goods.empty()) return;
  RedeemerPayload payload = MakePayload(command);
  payload.redeems = std::move(goods);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
}

}  // namespace

bool EndCombat::ExecuteClient() {
  const CampaignConfig& node = RulesFacade::Instance().rules->CampaignConfig.At(nid);
  // Both scores are passed, because the reward depends on the stars held before the battle as well
  // as on those just earned.
  Redeem(*this, CampaignRules::RewardsForStars(node, oldScore, score, LocalPlayerUtils::Faction()));
  return true;
}

// Without a connection, an error means that the backend may not have received the result. Then the next session sends
// the stored result again.
void EndCombat::HandleResponse(const std::string& err, const engine::Json&) {
  // Success removes the stored result, and so does an error while connected, because the backend
  // has then answered. Only an error without a connection keeps it.
  if (err.empty() || Hux::Zentro::Hub::Instance()->IsConnected()) CampaignManager::StoredResults().Remove(battleKnobId);
}

bool UpdatePending::ExecuteClient() {
  CampaignManager::Instance()->UpdatePending(nid);
  return true;
}

bool CollectAll::ExecuteClient() {
  // Set here and not by the caller, so that the command carries the timezone at the time it runs.
  tz = LocalPlayerUtils::Timezone();
  // A copy, so the manager keeps its old collection time and amount until Collected is called
  // after the payment.
  CampaignData data = CampaignManager::Instance()->Data();
  Redeem(*this, CampaignRules::Collect(data, LocalPlayer(), nowMS / 1000));
  CampaignManager::Instance()->Collected(data.collectTime, data.collectAmount);
  return true;
}

bool CollectChapterReward::ExecuteClient() {
  const auto* chapter = RulesFacade::Instance().rules->CampaignChapterConfig.Find(chapterId);
  if (!chapter) {
    engine::log::Error("Unknown config for cid:{}", chapterId);
    return false;
  }
  // Checked before the payment and marked after it, so that a second command for the same chapter
  // grants nothing.
  if (CampaignManager::Instance()->HasClaimedChapterReward(chapterId)) return false;
  Redeem(*this, chapter->ChapterRewards);
  CampaignManager::Instance()->CollectedChapterReward(chapterId);
  return true;
}

bool DebugSetState::ExecuteClient() {
  CampaignManager::Instance()->DebugSetState(nid, score);
  return true;
}

bool DebugCompleteCollectAllTimer::ExecuteClient() {
  // Stored in seconds, as in CollectAll: 5,500 ms becomes 5.
  CampaignManager::Instance()->Data().collectTime = nowMS / 1000;
  return true;
}

}  // namespace Zindle::Campaign
