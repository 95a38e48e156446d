#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/TextureWidget.h"
#include "toolkit/text/Label.h"

// The event center's card for a challenge or a bundle of goals. Another component of the same object fills it.
class ChallengeCard : public engine::Component {
 public:
  void SetTitle(const std::string& title) { TitleLabel->SetText(title); }
  void SetChallengeTypeLabel(std::string_view textId);
  void SetBackgroundS3(const std::string& path);  // a tag of the KeyArtManager, or a URL
  void SetBackgroundByKeyArt(const std::string& tag);
  void SetBackgroundURL(const std::string& url) { SetBackgroundURL({}, url); }
  void SetBackgroundURL(const std::string& cachePath, const std::string& url);  // empty `cachePath`: cached by URL
  void SetHighlight(bool isHighlighted);  // true: there is something new or something to claim
  void SetTopPrize(const std::optional<RedeemerObject>& prize);
  void HideTopPrize() { TopPrizeContainer->SetRendering(false); }

  void ShowTime(std::string_view captionId, std::int64_t timestamp);  // 0: hides the time
  // Shows the time left until `timestamp`, such as "Ends in" and "2h 5m". Afterwards, shows how long ago it was.
  static void ShowTime(toolkit::Label& caption, toolkit::Label& time, std::string_view captionId,
                       std::int64_t timestamp);
  void ShowEnded();  // says that it has ended, but not when
  // Shows how many goals or milestones are reached, and a progress bar filled to `ratio` (from 0 to 1) with the text
  // `percent`.
  void ShowProgress(int reached, int total, float ratio, int percent);
  void HideProgress();
  // Makes the text on a progress bar readable: dark on a full bar, otherwise light with an outline.
  static void SetLabelLook(toolkit::Label& label, bool isBarFull);

  // ---- Only for challenges
  void SetAlliance(bool isOfAlliances, bool isIneligible);  // ineligible: the player joined the alliance too late
  void SetComingUp(bool isComingUp);                        // replaces the progress bar, so call it after ShowProgress
  void SetRank(std::string_view caption, std::int32_t rank);  // 0: shows only the caption, if there is one

  static void describe(auto& type) {
    using Card = ChallengeCard;
    Fields<&Card::NotificationJewel, &Card::TitleLabel, &Card::AllianceIndicator, &Card::TimerArea,
           &Card::TimerContextLabel, &Card::TimeRemainingLabel, &Card::RankContainer, &Card::CurrentRankLabel,
           &Card::RankPercentLabel, &Card::MilestonePercentLabel, &Card::ProgressLabel, &Card::ChallengeTypeLabel,
           &Card::ComingUpLabel, &Card::KeyArt, &Card::ProgressBar, &Card::ProgressCompleteWidget, &Card::Glow,
           &Card::TopPrizeContainer, &Card::Ineligible>(type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  Ref<engine::SceneObject> NotificationJewel, AllianceIndicator, TimerArea;
  Ref<toolkit::Label> TitleLabel, TimerContextLabel, TimeRemainingLabel, CurrentRankLabel, RankPercentLabel,
      MilestonePercentLabel, ProgressLabel, ChallengeTypeLabel, ComingUpLabel;
  Ref<toolkit::Widget> RankContainer, ProgressCompleteWidget, Glow, TopPrizeContainer, Ineligible;
  Ref<toolkit::TextureWidget> KeyArt;
  Ref<toolkit::ProgressBar> ProgressBar;
};
