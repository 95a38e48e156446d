/*
 * Shows a gift as a row among the log messages of the chat and lets the player claim it. The entry
 * comes from the message and is cast on each use, and a message with another kind of entry renders
 * nothing. Render chooses the texts and the badge, then UpdateFromProps fills the rewards and the
 * countdown. Claiming changes the shared entry in place and refreshes the row directly.
 */
#include "client/progression/levelups/RewardLogEntryView.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/ui/items/RewardIcon.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

static const SocialActivity::ChatRow giftRow("reward", &SocialActivity::ChatRow::CreateRow<RewardLogEntryView>, 250,
                                             SocialActivity::MessageContext::Log);

RewardLogData* RewardLogEntryView::Entry() const {
  return dynamic_cast<RewardLogData*>(props->message->logEntry.get());
}

ElementPtr RewardLogEntryView::Render() {
  RewardLogData* entry = Entry();
  if (!entry) return nullptr;
  constexpr float kToLowerEdge = -241;  // rows are positioned by their top edge, this template by its bottom edge
  auto root = GetComponentRoot();
  auto row =
      root->Add(Prefab("RewardLogEntryView", "UI/SharedComponents/LogRewardItem", GOP().SetYOffset(kToLowerEdge)));
  row->Add(Bind("Timestamp", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(entry->addedTime))));
  // The configured gift supplies the texts if its id is known. Otherwise only the alliance
  // level-up source has texts of its own, and for other sources both labels stay unbound.
  const auto* gift = WorldRulesFacade::Instance().worldRules->RedeemerCollection.Find(entry->rewardCollectionId);
  if (gift) {
    row->Add(Bind("ResultLbl", GOP().SetLabelText(gift->FlavorName())));
    row->Add(Bind("Title", GOP().SetLabelText(gift->flavorInfo)));
  } else if (entry->rewardSource == "allianceLevelUp") {
    // A level of 0 stands for no known level, so the word "up" takes the place of the number.
    const std::string level = entry->level == 0 ? "up" : std::to_string(entry->level);
    row->Add(Bind("ResultLbl", GOP().SetLabelText("ID_UI_LOG_ALLIANCE_REWARDS")));
    row->Add(Bind("Title", GOP().SetLabelText(Localizer::Substitute("ID_UI_LOG_LEVEL_REWARDS_TITLE", "lvl", level))));
  }
  // The id is stored in the shared entry, so later renders reuse it. If the local id is 0 as well,
  // the badge is left out and the next render tries again.
  if (entry->aid == 0) entry->aid = AllianceUtils::LocalAID();
  auto badge = row->Add(Bind("Icon1Texture"));
  if (entry->aid != 0) badge->Add(AllianceBadgeView::Element({.aid = entry->aid}));
  row->Add(Bind("TopLabel"));
  row->Add(Bind("RewardGrid"));
  row->Add(Bind("ClaimButton", GOP().SetOnClick(this, &RewardLogEntryView::OnClaim)));
  return root;
}

bool RewardLogEntryView::ShouldComponentUpdate(const Properties& newProps, const State&) {
  const SocialActivity::Message &shown = *props->message, &next = *newProps.message;
  return next.logEntry != shown.logEntry || next.isActionable != shown.isActionable || !(newProps == *props);
}

void RewardLogEntryView::UpdateFromProps() {
  const RewardLogData* entry = Entry();
  if (!entry) return;
  if (rewardsGrid) RewardIcon::Fill(*rewardsGrid, entry->rewards);
  countdown.Show(entry->expireAt, entry->bClaimed, topLbl.Get(), claimButton.Get());
}

// Shows the gift as claimed immediately. If the backend refuses, the log is fetched again, and the player can try
// again.
void RewardLogEntryView::OnClaim() {
  AudioClick::Play();
  Entry()->Claim(ClaimCountdown::SpawnPoint(*claimButton));
  // ShouldComponentUpdate compares entry pointers and cannot notice this change, hence the direct
  // call to UpdateFromProps.
  Entry()->bClaimed = true;
  UpdateFromProps();
}
