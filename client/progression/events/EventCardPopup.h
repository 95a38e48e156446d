#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "client/progression/events/ChallengeManager.h"
#include "client/progression/events/EventAbout.h"
#include "client/progression/events/EventRows.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/TabsWidget.h"

// Shows everything about a challenge: the rewards for points and for ranks, the leaderboard, and the contributions of
// alliance members. The player claims rewards here.
class EventCardPopup : public NoxPopup {
 public:
  enum class ECCardMode { Milestones, Ranking, Contribution };
  struct InitInfo {
    ChallengeManager::Event evt;
    std::int32_t rank = 0;  // the player's rank, or 0
  };
  static Hux::WindowInfoPtr Open(const ChallengeManager::Event& evt, std::int32_t rank) {
    return Show<EventCardPopup>(InitInfo{evt, rank});
  }

  void SetupWindow() override;

  static void describe(auto& type) {
    using Popup = EventCardPopup;
    Fields<&Popup::About, &Popup::TabContainer, &Popup::MilestoneContainer, &Popup::RankContainer,
           &Popup::RankNamesContainer, &Popup::ContributionContainer, &Popup::MilestoneWidgetTemplate,
           &Popup::RankWidgetTemplate, &Popup::RankNamesWidgetTemplate, &Popup::RewardsWidget>(type);
    type.method("OnClickInfoButton", &Popup::OnClickInfoButton);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using Template = engine::Held<engine::SceneObject>;
  using State = ChallengeRewardsWidget::State;
  using Prizes = Hux::Zentro::EventPrizes;

  // A line of the visible list, with the milestone or range of ranks whose reward it offers. Contenders without a
  // reward have neither.
  struct Line {
    const Hux::Zentro::Milestone* milestone = nullptr;
    const Hux::Zentro::RankedRange* range = nullptr;
    State state = State::None;
    bool isOwn = false;  // the player's own line
  };

  // ---- Content
  void InitChallenge();
  void InitTabs();
  ECCardMode FirstMode() const;
  void OnTabClicked(NoxTab* tab);
  void InitUIForMode(ECCardMode newMode);
  void OnEventUpdated(const std::shared_ptr<Hux::Zentro::EventsEvent>&) { RefreshPopup(); }
  void RefreshPopup();
  void UpdateTabs();
  void OncePerSecond();

  // ---- Lists
  void ListMilestones();
  void ListRanges();
  void ListContenders();
  void ListContributions();
  void FetchAlliance();

  // ---- The selected line
  engine::SceneObject& VisibleList() const;
  void SelectOwn();
  void OnClickEntry(EventRow* row);
  void Select(std::size_t index);
  void ScrollTo(std::size_t index);
  State PrizeState(const auto& prize) const;
  std::int32_t MinContribution() const;
  bool IsOver() const;

  // ---- Taps
  void OnClickInfoButton();
  void OnClickRewardCta();
  void ClaimMilestone(const Hux::Zentro::Milestone& milestone);
  void ClaimRanked();
  // `card` is null if the player has closed it by now.
  static void OnClaimed(const Ref<EventCardPopup>& card, bool isClaimed, const Prizes& prizes, bool isForRank);

  Ref<EventAbout> About;
  Ref<engine::SceneObject> TabContainer, MilestoneContainer, RankContainer, RankNamesContainer, ContributionContainer;
  Template MilestoneWidgetTemplate, RankWidgetTemplate, RankNamesWidgetTemplate;
  Ref<ChallengeRewardsWidget> RewardsWidget;

  ChallengeManager::Event evt;  // the last known state, if the event is gone
  std::int32_t rank = 0;
  ECCardMode mode = ECCardMode::Milestones;
  Ref<TabsWidget> tabsWidget;  // null where there is only one list
  std::vector<Line> lines;
  std::size_t selected = 0;
  bool isClaiming = false;
  bool wasOver = false;  // whether the event was over when the lines were filled
};
