/*
 * Carries out the player's dealings with the caravans of a trading post. The rules in Caravans
 * compute the outcome from the current post and a Harbor without changing the town; the commands
 * then store the new post and notify the bases. Deals that cost or earn something go through
 * CompleteTrade, while sending a caravan away or shortening its wait replaces the post directly.
 * After a deal, the commands fill in their result fields from the trade and the stored post.
 */
#include "client/session/commands/TradingPostCommands.h"

#include "client/economy/tradingpost/TradingPostActions.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/economy/Caravans.h"
#include "client/rules/progression/QuestRules.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;

namespace Zindle::TradingPost {

REGISTER_CLASS(BuyOrder, ZindleCommand);
REGISTER_CLASS(RushCaravan, ZindleCommand);
REGISTER_CLASS(TrashCaravan, ZindleCommand);
REGISTER_CLASS(DebugReduceTimeout, ZindleCommand);

namespace {

using Post = std::optional<TradingPostData>;

// Returns a reference into the base itself, so assigning to it changes the town.
Post& PostOf(const CaravanCommand& command) {
  return TradingPostUtils::PostOf(*FindBase(command.baseId), command.buildingConfigId);
}

// Uses the time of the command and not the clock, so the outcome depends only on what the command
// holds and the player's state.
Caravans::Harbor MakeHarbor(const CaravanCommand& command) {
  return {*RulesFacade::Instance().GetBuildingConfig(command.buildingConfigId, /*allowInvalid=*/false), LocalPlayer(),
          command.nowMS, command.baseId, FindBase(command.baseId)->uid};
}

// Pays for a trade, gives its rewards, and then updates the post. If the payment fails, the post stays unchanged.
void CompleteTrade(const CaravanCommand& command, const Caravans::Trade& trade, Post& post) {
  RedeemerPayload payload = MakePayload(command);
  payload.spends = trade.spends;
  payload.redeems = trade.redeems;
  // Throws if the payment fails, so it must come before the new post is stored.
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  post = trade.post;
  NotifyBases();
}

}  // namespace

bool BuyOrder::ExecuteClient() {
  Post& post = PostOf(*this);
  const auto trade = Caravans::Deliver(post, caravanIndex, orderIndex, MakeHarbor(*this));
  // An order that cannot be delivered is refused here, before anything is paid.
  if (!trade) return false;
  CompleteTrade(*this, *trade, post);
  result = {trade->rewards, trade->gacha, true, trade->isComplete};
  buffs = BuffUtils::DesyncString();
  // `post` refers to the stored post, which CompleteTrade has just replaced, so this is the seed
  // after the trade's draws.
  debugFinalSeed = post->RNG.seed;
  orderHCValue = trade->orderValue;
  hcCost = trade->price;
  xp = trade->xp;
  caravanHCValue = trade->boatValue;
  // Quests and the event below count whole boats, not single orders, so a delivery that leaves
  // orders open ends here.
  if (!trade->isComplete) return true;
  if (const auto player = LocalPlayerUtils::PlayerData()) {
    const std::string any[] = {"ANY"};
    QuestRules::CountAction(player->qLog, LocalPlayerUtils::Faction(), "Trade", any);
  }
  Dispatcher::Dispatch(BoatOrderComplete{});
  return true;
}

bool RushCaravan::ExecuteClient() {
  Post& post = PostOf(*this);
  const auto trade = Caravans::RushReturn(post, caravanIndex, MakeHarbor(*this));
  if (!trade) return false;
  CompleteTrade(*this, *trade, post);
  // Known only once the trade has been computed, so it is filled in after the payment.
  rushCost = trade->price;
  debugFinalSeed = post->RNG.seed;
  Dispatcher::Dispatch(CaravanRushed{caravanIndex, buildingConfigId}, this);
  return true;
}

bool TrashCaravan::ExecuteClient() {
  Post& post = PostOf(*this);
  // No trade takes place, so there is nothing to pay and no refusal to handle.
  post = Caravans::SendAway(post, caravanIndex, MakeHarbor(*this));
  NotifyBases();
  Dispatcher::Dispatch(CaravanTrashed{}, this);
  return true;
}

bool DebugReduceTimeout::ExecuteClient() {
  Post& post = PostOf(*this);
  post = Caravans::HalveTimeLeft(post, caravanIndex, MakeHarbor(*this));
  NotifyBases();
  return true;
}

}  // namespace Zindle::TradingPost
