/*
 * Renders the log card for a milestone reward and lets the player claim it. Render writes the
 * texts and binds the children, and UpdateFromProps then fills the grid and the countdown through
 * those children, after mounting and after each update. A tap on the button goes to the entry
 * itself, which carries out the claim.
 */
#include "client/progression/levelups/ProgressLogEntryView.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/social/chat/ChatUtils.h"
#include "client/ui/items/RewardIcon.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr ProgressLogEntryView::Render() {
  const ProgressRewardLogData& entry = *props->logEntry;
  auto root = GetComponentRoot();
  root->Add(Bind("Timestamp", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(entry.addedTime))));
  root->Add(Bind("ResultLbl", GOP().SetLabelText(Localizer::Substitute("ID_PROGRESS_MILETONES_REWARDS_TITLE", "number",
                                                                       entry.milestone))));
  root->Add(Bind("Title", GOP().SetLabelText(
                              Localizer::Substitute("ID_PROGRESS_MILETONES_REWARDS_DESC", "number", entry.progress))));
  // Bound without content here, since UpdateFromProps fills in this label and the grid below.
  root->Add(Bind("TopLabel"));
  root->Add(Bind("RewardGrid"));
  root->Add(Bind("ClaimButton", GOP().SetOnClick(this, &ProgressLogEntryView::OnClaim)));
  return root;
}

bool ProgressLogEntryView::ShouldComponentUpdate(const Properties& newProps, const State&) {
  return !(newProps == *props);
}

void ProgressLogEntryView::UpdateFromProps() {
  const ProgressRewardLogData& entry = *props->logEntry;
  if (rewardsGrid) RewardIcon::Fill(*rewardsGrid, entry.rewards);
  countdown.Show(entry.expireAt, entry.bClaimed, topLbl.Get(), claimButton.Get());
}

void ProgressLogEntryView::OnClaim() {
  AudioClick::Play();
  // The position of the button is passed along with the claim.
  props->logEntry->Claim(ClaimCountdown::SpawnPoint(*claimButton));
}
