#include "client/progression/levelups/ProgressLogEntryView.h"

#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/progression/levelups/RewardIcon.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/ChatUtils.h"
#include "client/ui/text/Localizer.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

// ---- What can be claimed

bool ClaimCountdown::Show(const LogEntryData& entry, bool isClaimed, toolkit::Label& label,
                          engine::SceneObject& claimButton) {
  constexpr std::int64_t kMarginMS = 10'000;  // a claim takes a while to arrive
  const std::int64_t left = entry.expireAt - Hux::Time::NowMS() - kMarginMS;
  const bool isOpen = left > 0 && !isClaimed;
  claimButton.SetActive(isOpen);
  label.SetText(isOpen      ? Localizer::Substitute("ID_LOG_TIMEOUT", "time", TimeUtils::GameFormatSeconds(left / 1000))
                : isClaimed ? Localizer::GetString("ID_LOG_CLAIMED")
                            : Localizer::GetString("ID_LOG_MISSED"));
  return isOpen;
}

engine::Vector3 ClaimCountdown::SpawnPoint(const engine::SceneObject& claimButton, const engine::SceneObject& row) {
  return claimButton.LocalPosition() + engine::Vector3(0, row.LocalPosition().y, 0);
}

// ---- The row

ElementPtr ProgressLogEntryView::Render() {
  const ProgressRewardLogData& entry = *props->logEntry;
  auto root = GetComponentRoot();
  root->Add(Bind("Timestamp", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(entry.addedTime))));
  root->Add(Bind("ResultLbl", GOP().SetLabelText(Localizer::Substitute("ID_PROGRESS_MILETONES_REWARDS_TITLE", "number",
                                                                       entry.milestone))));
  root->Add(Bind("Title", GOP().SetLabelText(Localizer::Substitute("ID_PROGRESS_MILETONES_REWARDS_DESC", "number",
                                                                   entry.progress))));
  root->Add(Bind("TopLabel"));
  root->Add(Bind("RewardGrid"));
  root->Add(Bind("ClaimButton", GOP().SetOnClick(this, &ProgressLogEntryView::OnClaim)));
  return root;
}

bool ProgressLogEntryView::ShouldComponentUpdate(const Properties& newProps, const State&) {
  return newProps.logEntry != props->logEntry || !(newProps == *props);
}

void ProgressLogEntryView::ComponentDidMount() { UpdateFromProps(); }
void ProgressLogEntryView::ComponentDidUpdate() { UpdateFromProps(); }
void ProgressLogEntryView::ComponentWillUnmount() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &ProgressLogEntryView::OnUpdate};
}

void ProgressLogEntryView::UpdateFromProps() {
  if (rewardsGrid) RewardIcon::Fill(*rewardsGrid, props->logEntry->rewards);
  const Hux::Action<> tick(this, &ProgressLogEntryView::OnUpdate);
  NoxTimeManager::Instance().OnHuxTick -= tick;
  NoxTimeManager::Instance().OnHuxTick += tick;
  OnUpdate();
}

void ProgressLogEntryView::OnUpdate() {
  const auto& entry = *props->logEntry;
  const bool goesOn = topLbl && claimButton && ClaimCountdown::Show(entry, entry.bClaimed, *topLbl, *claimButton);
  if (!goesOn) NoxTimeManager::Instance().OnHuxTick -= {this, &ProgressLogEntryView::OnUpdate};
}

void ProgressLogEntryView::OnClaim() {
  AudioClick::Play();
  props->logEntry->Claim(ClaimCountdown::SpawnPoint(*claimButton, *refGameObject));
}
