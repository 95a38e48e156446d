/*
 * Keeps a reward's label and claim button up to date with the clock. Show() stores the row and
 * subscribes to the tick of NoxTimeManager, and OnTick() redraws the row until it is claimed or
 * missed, then unsubscribes.
 */
#include "client/progression/levelups/ClaimCountdown.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"

using Hux::Localizer;

void ClaimCountdown::Show(std::int64_t expireAt, bool isClaimed, toolkit::Label* label,
                          engine::SceneObject* claimButton) {
  // Show() may be called again for the same row; without this the tick would be subscribed twice.
  Stop();
  expireAt_ = expireAt;
  isClaimed_ = isClaimed;
  label_ = label;
  claimButton_ = claimButton;
  NoxTimeManager::Instance().OnHuxTick += {this, &ClaimCountdown::OnTick};
  // Fills the row at once instead of at the next tick, and ends the subscription again if nothing
  // is left to count.
  OnTick();
}

void ClaimCountdown::OnTick() {
  constexpr std::int64_t kMarginMS = 10'000;  // time for a claim to reach the backend
  // With 25 seconds until expiry the row shows 15, and in the last 10 it already reads as missed.
  const std::int64_t millisecondsLeft = expireAt_ - Hux::Time::NowMS() - kMarginMS;
  const bool isOpen = millisecondsLeft > 0 && !isClaimed_;
  if (claimButton_) claimButton_->SetActive(isOpen);
  if (label_) {
    label_->SetText(
        isOpen ? Localizer::Substitute("ID_LOG_TIMEOUT", "time", TimeUtils::GameFormatSeconds(millisecondsLeft / 1000))
               : Localizer::GetString(isClaimed_ ? "ID_LOG_CLAIMED" : "ID_LOG_MISSED"));
  }
  if (!isOpen || !label_) Stop();
}

void ClaimCountdown::Stop() { NoxTimeManager::Instance().OnHuxTick -= {this, &ClaimCountdown::OnTick}; }

engine::Vector3 ClaimCountdown::SpawnPoint(const engine::SceneObject& claimButton) {
  const auto* doobers = DooberManager::Instance();
  // Converts the button's position to the space of the DooberManager, in which the rewards fly.
  return doobers ? doobers->Owner().ToLocal(claimButton.Position()) : engine::Vector3(0);
}
