#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/progression/events/AchievementManager.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/events/EventsEvent.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/text/Label.h"

class CTAButton;

// Shows the rewards of a milestone, a rank or a goal, with the button that claims them or leads to where the player can
// earn them. Up to four rewards have their own slots; more go into a list.
class ChallengeRewardsWidget : public engine::Component {
 public:
  using Rewards = std::vector<RedeemerObject>;
  using State = Wyl::Shared::Managers::AchievementManager::State;

  struct Offer {
    Rewards rewards;
    State state = State::None;
    std::int32_t minContribution = 0;  // contribution that the player must reach first; 0: none
    bool hasGoto = false;              // in the state Running, the button leads to where to earn the rewards
    std::string goThereLoc;            // text id for the button, unless it claims
    bool expired = false;
    bool pendingRewards = false;  // the rewards depend on something else, as `pendingLocKey` explains
    std::string pendingLocKey = "ID_CHALLENGE_PENDING_REWARDS";
  };
  Hux::Action<> onCta;

  void Initialize(Offer offer);
  void SetClaimed();

  static State RewardState(Hux::Zentro::Milestone::MilestoneStatus status, Hux::Zentro::EventsEvent::EventState event,
                           std::int32_t minContribution);
  static State RewardState(Hux::Zentro::RankedRange::RankedRangeStatus status,
                           Hux::Zentro::EventsEvent::EventState event, std::int32_t minContribution);

  static void describe(auto& type) {
    using Widget = ChallengeRewardsWidget;
    Fields<&Widget::One, &Widget::Twos, &Widget::Threes, &Widget::Fours, &Widget::ScrollView, &Widget::ScrollContent,
           &Widget::CtaContainer, &Widget::Glow, &Widget::ClaimedLabel, &Widget::NeedsContributionSprite,
           &Widget::NeedsContributionLabel>(type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using Slots = std::vector<Ref<toolkit::Widget>>;

  void SetRewards(const Rewards& rewards);
  void ShowButton();
  void ShowNote(bool hasButton);
  void OnClick();

  Slots One, Twos, Threes, Fours;
  Ref<toolkit::ScrollView> ScrollView;
  Ref<engine::SceneObject> ScrollContent;
  Ref<toolkit::Widget> CtaContainer, Glow, NeedsContributionSprite;
  Ref<toolkit::Label> ClaimedLabel, NeedsContributionLabel;

  Ref<CTAButton> m_button;
  Offer m_offer;
};
