/*
 * Shows one achievement bundle with a line per goal, a line for completing them all, and the
 * rewards of the selected line. RefreshPopup is the center: it loads the latest data, rebuilds
 * `lines`, and selects the first one. It runs on opening, around a claim, and when the bundle's
 * end is passed. Taps act on `lines` through the index in `selected`, so rows and lines must keep
 * the same order.
 */
#include "client/progression/events/AchievementCardPopup.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/levelups/ClaimCountdown.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/kit/GenericModal.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(AchievementCardPopup, NoxPopup);

Hux::WindowInfoPtr AchievementCardPopup::Open(const std::string& otaId) {
  // Unknown bundles open no window, which is why SetupWindow can call value() on the same lookup.
  return AchievementManager::GetOtaInfo(otaId) ? Show<AchievementCardPopup>(InitInfo{otaId}) : nullptr;
}

void AchievementCardPopup::SetupWindow() {
  otaId = InitData<InitInfo>().otaId;
  achievementData = AchievementManager::GetOtaInfo(otaId).value();
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, achievementData.Ota->Name());
  About->Show(*achievementData.Ota);
  NoxPopup::SetupWindow();
  RewardsWidget->onCta = {this, &AchievementCardPopup::OnClickRewardCta};
  RefreshPopup();
  Listen(NoxTimeManager::Instance().OnHuxTick, &AchievementCardPopup::OncePerSecond);
  Listen<PlayerDataManager>(&PlayerDataManager::OnPlayerDataChanged, &AchievementCardPopup::OnPlayerDataChanged);
}

// ---- Content

void AchievementCardPopup::RefreshPopup() {
  // If the bundle can no longer be found, the popup keeps showing the data it has.
  if (auto latest = AchievementManager::GetOtaInfo(otaId)) achievementData = std::move(*latest);
  // Must be set before OncePerSecond is called below, which would otherwise see a difference and
  // start another refresh.
  wasOver = IsOver();
  // Must run before the count is shown, because it replaces a total of zero in `achievementData`.
  ListGoals();
  About->ShowCount(
      "ID_GOALS_COMPLETED",
      Hux::Localizer::Substitute("ID_BASIC_RATIO", {{"number1", fmt::format("{:.15g}", achievementData.Solved)},
                                                    {"number2", fmt::format("{:.15g}", achievementData.Total)}}));
  Select(0);
  OncePerSecond();
}

void AchievementCardPopup::ListGoals() {
  const AchievementBundleConfig& ota = *achievementData.Ota;
  // Places the line for the whole bundle right after the last unclaimed goal. With open goals at 2
  // and 5 and a claimed one at 9, it gets 6 and precedes the claimed goal. If all are claimed, it
  // gets 0.
  std::int64_t lastOpenPriority = -1;
  lines.clear();
  for (const auto& [state, goal, progress, priority] : achievementData.SubAchievements) {
    // A line points to the prizes instead of copying them, so the lines must be rebuilt whenever
    // `achievementData` is replaced.
    lines.push_back({goal->id, goal->Name(), goal->stat, &goal->prizes, progress.Points,
                     static_cast<double>(goal->threshold), state, priority});
    if (state != State::Claimed) lastOpenPriority = std::max(lastOpenPriority, priority);
  }
  if (achievementData.Total == 0) {
    achievementData.Solved = achievementData.Total = static_cast<double>(ota.subAchievements.size());
    achievementData.state = State::Inactive;
  }
  lines.push_back({otaId,
                   "ID_ACHIEVEMENT_COMPLETE_ALL",
                   {},
                   &ota.prizes,
                   achievementData.Solved,
                   achievementData.Total,
                   achievementData.state,
                   lastOpenPriority + 1});
  // Low priorities come first. On a tie the bundle's line is last, since it was added last and the
  // sort is stable.
  std::ranges::stable_sort(lines, {}, &Line::priority);
  EventRow::FillRows<EventCenterSubAchievementWidget>(
      *SubAchievementContainer, SubAchievementTemplate, lines, {this, &AchievementCardPopup::OnClickEntry},
      [](EventCenterSubAchievementWidget& row, const Line& line, int) {
        toolkit::Listener::Get(row.Owner()).Owner().SetName(line.id);  // tours look for a Listener with this name
        row.Initialize(line.title, *line.prizes, line.points, line.threshold, line.state);
      });
}

bool AchievementCardPopup::IsOver() const {
  const std::int64_t end = AchievementUtils::EndTime(achievementData.Log, *achievementData.Ota);
  // An end time of 0 or less means that the bundle does not end. At exactly the end time it is
  // over.
  return end > 0 && end <= Hux::Time::Now();
}

void AchievementCardPopup::OncePerSecond() {
  // Refreshes once when the end is passed, since the button and the rewards depend on it.
  if (wasOver != IsOver()) return RefreshPopup();
  About->ShowTime("ID_UI_ENDS_IN", AchievementUtils::CountdownTarget(achievementData.Log, *achievementData.Ota));
}

// ---- The selected line

void AchievementCardPopup::OnClickEntry(EventRow* row) {
  // The row's position among its siblings serves as the index into `lines`.
  const auto index = static_cast<std::size_t>(row->Owner().SiblingIndex());
  if (index == selected) return;
  AudioClick::Play();
  Select(index);
}

void AchievementCardPopup::Select(std::size_t index) {
  selected = index;
  // There is at least the bundle's own line, so Select(0) works even without goals.
  const Line& line = lines.at(index);
  EventRow::ShowSelected(*SubAchievementContainer, index);
  // The bundle's line never leads anywhere. Goals of a timed bundle do so only before its end and
  // if their stat has a destination.
  const bool isBundle = line.id == otaId, isTimed = achievementData.Ota->duration > 0;
  RewardsWidget->Initialize(
      {.rewards = *line.prizes,
       .state = line.state,
       .hasGoto = !isBundle && (!isTimed || (!wasOver && !AchievementUtils::GetGotoToken(line.stat).empty())),
       .goThereLoc = "ID_GO",
       .expired = wasOver,
       .pendingRewards = isBundle && line.state == State::None,
       .pendingLocKey = "ID_CLEAR_ALL_TO_CLAIM"});
}

// ---- Taps

void AchievementCardPopup::OnClickRewardCta() {
  // A copy, because Claim still uses the line while a refresh may clear `lines`.
  const Line line = lines.at(selected);
  if (line.state == State::Claimable) return Claim(line);
  const std::string token = line.state == State::Running ? AchievementUtils::GetGotoToken(line.stat) : "";
  if (token.empty()) return;
  CloseWindow();
  AchievementUtils::Follow(token);
}

void AchievementCardPopup::Claim(const Line& line) {
  // The popup may be closed before the reply arrives, so the callback holds a Ref and checks it.
  const auto onReply = [self = engine::Ref(this)](bool isClaimed,
                                                  const std::vector<Hux::Zentro::RedeemerItem>& prizes) {
    if (!self) return;
    // Refreshes after a failed claim too, so the button shows the actual state again. Rewards fly
    // only after a success.
    self->RefreshPopup();
    if (!isClaimed) return;
    DooberManager::SpawnDoobersUI(ClaimCountdown::SpawnPoint(self->RewardsWidget->Owner()), prizes);
  };
  AchievementManager& manager = *AchievementManager::GetInstance();
  if (line.id == otaId) {
    manager.ClaimAchievement(otaId, onReply);
  } else {
    manager.ClaimSubAchievement(otaId, line.id, onReply);
  }
  // Shows the state after sending the request, without waiting for the reply. Like each refresh,
  // it selects the first line again.
  RefreshPopup();
}

void AchievementCardPopup::OnClickInfoButton() {
  AudioClick::Play();
  GenericModal::Open({.title = "ID_PERSONAL_CHALLENGE", .msg = achievementData.Ota->LongDescription()});
}
