#pragma once

#include <cstdint>

#include "client/region/data/LocalClaimableData.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/TapPause.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/TextureWidget.h"

// Shows a daily goal or bonus with its rewards. The button claims it, or leads to where the player can make progress.
class DailyObjectivesCard : public engine::Component {
 public:
  enum class RewardsGridStyle { FourSquare, SingleRow, Featured };

  Hux::Action<const LocalClaimableData&> onClaimCb;  // called after a reward has been claimed
  Hux::Action<> onRefreshListCb;                     // called when a bonus opens or closes

  void Initialize(const LocalClaimableData& claimable, RewardsGridStyle gridStyle, bool hideRewardsWhenClaimable,
                  bool hideCounts, bool hideFinder, bool useToggle,
                  const Hux::Action<const LocalClaimableData&>& onClaim, const Hux::Action<>& onRefreshList);
  void Refresh(const LocalClaimableData& claimable);
  const LocalClaimableData& ClaimableData() const { return claimableData; }
  CTAButton* Button() const { return ctaButton.Get(); }
  void UpdateDailyBonusCounter();
  void ToggleRewards();
  void RefreshRewardsVisibility();

  static void describe(auto& type) {
    using Card = DailyObjectivesCard;
    Fields<&Card::ObjectiveTitle, &Card::ObjectiveDesc, &Card::ObjectiveStatus, &Card::Bar, &Card::KeyArt,
           &Card::Header_Icon, &Card::ObjectiveHeader_Sprite, &Card::ScrollItemBg, &Card::RewardsContainer,
           &Card::CTAButtonContainer, &Card::rewardGridStyle, &Card::hideRewardsContainerWhenClaimVisible,
           &Card::hideRewardCounts, &Card::hideFinderButton, &Card::useRewardsToggle>(type);
  }

 protected:
  void OnUpdate() override { UpdateDailyBonusCounter(); }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  enum class DailyState { Uninitialized, Pending, CanCollect };  // only for bonuses

  bool IsBonus() const { return claimableData.type == LocalClaimableType::Bonus; }
  void ShowTexts();
  void ShowRewards();
  void ShowKeyArt();
  void ShowButton();
  void OnClickCta();
  void OnClaim();
  void OnGo();

  // Only ObjectiveTitle, RewardsContainer and CTAButtonContainer are required.
  Ref<toolkit::Label> ObjectiveTitle, ObjectiveDesc, ObjectiveStatus;
  Ref<toolkit::ProgressBar> Bar;
  Ref<toolkit::TextureWidget> KeyArt;
  Ref<toolkit::Sprite> Header_Icon, ObjectiveHeader_Sprite, ScrollItemBg;
  Ref<engine::SceneObject> RewardsContainer;
  Ref<toolkit::Widget> CTAButtonContainer;
  RewardsGridStyle rewardGridStyle = RewardsGridStyle::FourSquare;  // only Featured shows the number of further rewards
  bool hideRewardsContainerWhenClaimVisible = false;
  bool hideRewardCounts = false;
  bool hideFinderButton = false;  // shows the button only for claiming
  bool useRewardsToggle = false;  // shows the rewards only after ToggleRewards
  bool isRewardsShown = false;

  // After a claim, when the next card moves up. Its button may lead the player away from the window.
  static inline TapPause goPause;

  LocalClaimableData claimableData;
  Ref<CTAButton> ctaButton;
  bool m_transacting = false;  // waiting for the reply to a claim
  DailyState m_dailyState = DailyState::Uninitialized;
  std::int32_t m_lastSecondsTick = 0;
};
