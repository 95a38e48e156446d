/*
 * Fills the widgets of an event card with values that the caller has already worked out. Some
 * setters share a widget, so their order matters: ShowProgress turns the bar on and SetComingUp
 * can turn it off again, while ShowTime and ShowEnded both switch the timer area and its time
 * label. Texts are computed once per call, so the caller has to call again as time or progress
 * moves on.
 */
#include "client/progression/events/ChallengeCard.h"

#include "client/army/commanders/KeyArtManager.h"
#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/progression/events/PrizeSlot.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

REGISTER_CLASS(ChallengeCard, engine::Component);

using Hux::Localizer;

void ChallengeCard::SetChallengeTypeLabel(std::string_view textId) {
  ChallengeTypeLabel->SetText(Localizer::Substitute(
      "ID_CHALLENGE_TYPE",
      {{"color", StyleGuide::ColorToHex(StyleGuide::secondaryDark())}, {"type", Localizer::GetString(textId)}}));
}

void ChallengeCard::SetBackgroundS3(const std::string& path) {
  // Tags are tried first, and only other paths are searched for "://". A path that is neither is
  // logged and leaves the current picture as it is.
  if (KeyArtManager::Instance().IsValidTag(path)) return SetBackgroundByKeyArt(path);
  if (engine::ContainsText(path, "://")) return SetBackgroundURL(path);
  engine::log::Error("Path: {} is not a valid URL or KeyArt tag. Try importing keyart metadata?", path);
}

void ChallengeCard::SetBackgroundByKeyArt(const std::string& tag) {
  // Holds its own copy of the tag, so the message does not depend on the caller's string if
  // loading ends later.
  KeyArtTexture::Show(*KeyArt, tag, [tag](bool isLoaded) {
    if (!isLoaded) engine::log::Error("Failed to load store card image backgroundTag={}", tag);
  });
}

void ChallengeCard::SetBackgroundURL(const std::string& cachePath, const std::string& url) {
  // Without a URL, the card keeps the picture it has.
  if (url.empty()) return;
  KeyArtTexture::ShowFromWeb(*KeyArt, cachePath, url,
                             [](bool isLoaded) { engine::log::Info("Store card image done {}", isLoaded); });
}

void ChallengeCard::SetHighlight(bool isHighlighted) {
  Glow->SetRendering(isHighlighted);
  NotificationJewel->SetActive(isHighlighted);
}

void ChallengeCard::SetTopPrize(const std::optional<RedeemerObject>& prize) {
  if (!prize) return HideTopPrize();
  TopPrizeContainer->SetRendering(true);
  PrizeSlot::Show(TopPrizeContainer->Owner(), prize);
}

void ChallengeCard::ShowTime(std::string_view captionId, std::int64_t timestamp) {
  TimerArea->SetActive(timestamp > 0);
  // ShowEnded turns this label off, so it has to be turned on again for a card that is filled
  // anew.
  TimeRemainingLabel->Owner().SetActive(true);
  if (timestamp > 0) ShowTime(*TimerContextLabel, *TimeRemainingLabel, captionId, timestamp);
}

void ChallengeCard::ShowTime(toolkit::Label& caption, toolkit::Label& time, std::string_view captionId,
                             std::int64_t timestamp) {
  // A timestamp 7500 seconds ahead gives a duration of 2h 5m under the given caption. At 0 seconds
  // left it already counts as ended, and the caption is replaced.
  const std::int64_t secondsLeft = timestamp - Hux::Time::Now();
  caption.SetText(secondsLeft > 0 ? captionId : "ID_CHALLENGE_ENDED");
  time.SetText(secondsLeft > 0 ? TimeUtils::ShortFormatDuration(secondsLeft)
                               : Localizer::FormatTimeAgo(static_cast<std::int32_t>(timestamp)));
}

void ChallengeCard::ShowEnded() {
  TimerArea->SetActive(true);
  TimerContextLabel->SetText("ID_CHALLENGE_ENDED");
  TimeRemainingLabel->Owner().SetActive(false);
}

void ChallengeCard::ShowProgress(int reached, int total, float ratio, int percent) {
  // Only `ratio` decides whether the card looks complete, not `reached` and `total`. A ratio of
  // 1.2 fills the bar to 1, but `percent` is shown just as it was passed.
  const bool isComplete = ratio >= 1;
  ProgressBar->Owner().SetActive(true);
  ProgressBar->SetValue(isComplete ? 1 : ratio);
  ProgressCompleteWidget->SetRendering(isComplete);
  MilestonePercentLabel->SetText(Localizer::Substitute("ID_GENERIC_PERCENT", "number", percent));
  SetLabelLook(*MilestonePercentLabel, isComplete);
  ProgressLabel->SetRendering(true);
  ProgressLabel->SetText(Localizer::Substitute(
      isComplete ? "ID_CHALLENGE_PROGRESS_FULLY_COMPLETED" : "ID_CHALLENGE_PROGRESS_COMPLETED",
      {{"color", StyleGuide::ColorToHex(isComplete ? StyleGuide::green() : StyleGuide::secondaryDark())},
       {"points", std::to_string(reached)},
       {"total", std::to_string(total)}}));
}

void ChallengeCard::SetLabelLook(toolkit::Label& label, bool isBarFull) {
  label.SetLabelStyleName(isBarFull ? "buttonNote" : "onPicture");
  if (isBarFull) label.SetEffect(toolkit::Label::Effect::None);
  label.SetColorLookupName(isBarFull ? StyleGuide::textDarkAlpha70Id : "");
  // Needed when a label goes from a full bar back to a partial one: it would otherwise keep the
  // dark color.
  if (!isBarFull) label.SetColor(engine::Color());  // an empty name does not change the color
}

void ChallengeCard::HideProgress() {
  ProgressBar->Owner().SetActive(false);
  ProgressLabel->SetRendering(false);
}

void ChallengeCard::SetAlliance(bool isOfAlliances, bool isIneligible) {
  AllianceIndicator->SetActive(isOfAlliances);
  Ineligible->SetRendering(isIneligible);
}

void ChallengeCard::SetComingUp(bool isComingUp) {
  ComingUpLabel->SetRendering(isComingUp);
  // Passing false does not bring the bar back; ShowProgress does that.
  if (isComingUp) ProgressBar->Owner().SetActive(false);
}

void ChallengeCard::SetRank(std::string_view caption, std::int32_t rank) {
  // An empty caption hides the whole container, so a rank without a caption is not shown.
  RankContainer->SetRendering(!caption.empty());
  CurrentRankLabel->SetText(caption);
  RankPercentLabel->Owner().SetActive(rank > 0);
  RankPercentLabel->SetText(std::to_string(rank));
}
