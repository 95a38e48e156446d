#pragma once

#include "client/region/data/LocalClaimableData.h"
#include "client/ui/kit/CTAButton.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/TextureWidget.h"

// Shows a goal or a bonus of the day, with what it brings. Its button claims it, or leads to where the goal comes
// nearer.
class DailyObjectivesCard : public engine::Component {
 public:
  Hux::Action<const LocalClaimableData&> onClaimCb;  // he has it
  Hux::Action<> onRefreshListCb;                     // a bonus has opened, or closed

  void Refresh(const LocalClaimableData& claimable);
  const LocalClaimableData& ClaimableData() const { return claimableData; }
  CTAButton* Button() const { return ctaButton.Get(); }
  void UpdateDailyBonusCounter();

  static void describe(auto& type) {
    using Card = DailyObjectivesCard;
    Fields<&Card::ObjectiveTitle, &Card::ObjectiveDesc, &Card::ObjectiveStatus, &Card::Bar, &Card::KeyArt,
           &Card::Header_Icon, &Card::RewardsContainer, &Card::CTAButtonContainer, &Card::hideRewardCounts,
           &Card::hideFinderButton>(type);
  }

 protected:
  void OnUpdate() override { UpdateDailyBonusCounter(); }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  enum class DailyState { Uninitialized, Pending, CanCollect };  // of a bonus

  bool IsBonus() const { return claimableData.type == LocalClaimableType::Bonus; }
  void ShowTexts();
  void ShowRewards();
  void ShowKeyArt();
  void ShowButton();
  void OnClickCta();
  void OnClaim();
  void OnGo();

  // ---- Only the title and the places of the rewards and the button have to be there
  Ref<toolkit::Label> ObjectiveTitle, ObjectiveDesc, ObjectiveStatus;
  Ref<toolkit::ProgressBar> Bar;
  Ref<toolkit::TextureWidget> KeyArt;
  Ref<toolkit::Sprite> Header_Icon;
  Ref<engine::SceneObject> RewardsContainer;
  Ref<toolkit::Widget> CTAButtonContainer;
  bool hideRewardCounts = false;
  bool hideFinderButton = false;  // it only claims

  LocalClaimableData claimableData;
  Ref<CTAButton> ctaButton;
  bool m_transacting = false;  // he has claimed it, and the answer is on its way
  DailyState m_dailyState = DailyState::Uninitialized;
  std::int32_t m_lastSecondsTick = 0;
};
