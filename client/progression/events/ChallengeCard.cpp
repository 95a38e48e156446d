#include "client/progression/events/ChallengeCard.h"

#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/progression/events/PrizeSlot.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/StyleGuide.h"

REGISTER_CLASS(ChallengeCard, engine::Component);

using Hux::Localizer;

void ChallengeCard::SetChallengeTypeLabel(std::string_view textId) {
  ChallengeTypeLabel->SetText(Localizer::Substitute(
      "ID_CHALLENGE_TYPE",
      {{"color", StyleGuide::ColorToHex(StyleGuide::secondaryLight())}, {"type", Localizer::GetString(textId)}}));
}

void ChallengeCard::SetBackgroundS3(const std::string& path) { KeyArtTexture::ShowTagOrUrl(*KeyArt, path, {}); }

void ChallengeCard::SetHighlight(bool isHighlighted) {
  Glow->SetRendering(isHighlighted);
  NotificationJewel->SetActive(isHighlighted);
}

void ChallengeCard::SetTopPrize(const std::optional<RedeemerObject>& prize) {
  TopPrizeContainer->SetRendering(prize.has_value());
  PrizeSlot::Show(TopPrizeContainer->Owner(), prize);
}

void ChallengeCard::ShowTime(std::string_view textId, std::int64_t moment) {
  TimerArea->SetActive(moment > 0);
  if (moment > 0) TimeRemainingLabel->SetText(TextOfTime(textId, moment));
}

std::string ChallengeCard::TextOfTime(std::string_view textId, std::int64_t moment) {
  const std::int64_t left = moment - Hux::Time::Now();
  return left > 0 ? Localizer::Substitute(textId, "time", TimeUtils::ShortFormatDuration(left))
                  : Localizer::Substitute("ID_CHALLENGE_ENDED", "time",
                                          Localizer::FormatTimeAgo(static_cast<std::int32_t>(moment)));
}

void ChallengeCard::ShowProgress(int reached, int total, float ratio, int percent) {
  const bool isComplete = ratio >= 1;
  ProgressBar->Owner().SetActive(true);
  ProgressBar->SetValue(isComplete ? 1 : ratio);
  ProgressCompleteWidget->SetRendering(isComplete);
  MilestonePercentLabel->SetText(Localizer::Substitute("ID_GENERIC_PERCENT", "number", percent));
  ProgressLabel->SetRendering(true);
  ProgressLabel->SetText(Localizer::Substitute(
      isComplete ? "ID_CHALLENGE_PROGRESS_FULLY_COMPLETED" : "ID_CHALLENGE_PROGRESS_COMPLETED",
      {{"color", StyleGuide::ColorToHex(isComplete ? StyleGuide::green() : StyleGuide::secondaryLight())},
       {"points", std::to_string(reached)},
       {"total", std::to_string(total)}}));
}

void ChallengeCard::HideProgress() {
  ProgressBar->Owner().SetActive(false);
  ProgressLabel->SetRendering(false);
}

void ChallengeCard::SetAlliance(bool isOfAlliances, bool isIneligible) {
  AllianceIndicator->SetActive(isOfAlliances);
  Ineligible->SetRendering(isIneligible);
}

void ChallengeCard::SetComingUp(bool isComingUp) { ComingUpLabel->SetRendering(isComingUp); }

void ChallengeCard::SetRank(const std::string& text) {
  RankContainer->SetRendering(!text.empty());
  CurrentRankLabel->SetText(text);
}
