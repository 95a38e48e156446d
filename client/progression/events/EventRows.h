#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "client/progression/events/ChallengeRewardsWidget.h"
#include "client/progression/events/PrizeSlot.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"

// A row of a list in the windows of events and bundles. Rows are refilled after every change. The window handles taps
// and claims.
class EventRow : public engine::Component {
 public:
  Hux::Action<EventRow*> onClick;

  void SetSelected(bool isSelected) { Selected->SetRendering(isSelected); }

  // Calls `show` to fill a row for each item. Rows are reused by later calls.
  template <class Row, class Item>
  static void FillRows(engine::SceneObject& list, const engine::Held<engine::SceneObject>& source,
                       const std::vector<Item>& items, const Hux::Action<EventRow*>& onClick, auto&& show) {
    engine::SceneObject& rows = RowContainer(list);
    for (std::size_t i = 0; i < std::max(items.size(), rows.ChildCount()); ++i) {
      engine::SceneObject* object = i < rows.ChildCount() ? rows.Child(i) : AddRow(rows, source);
      object->SetActive(i < items.size());
      if (i >= items.size()) continue;
      Row& row = *object->Get<Row>();
      row.onClick = onClick;
      show(row, items[i], static_cast<int>(i));
    }
  }
  static void ShowSelected(engine::SceneObject& list, std::size_t index);
  static engine::SceneObject& RowContainer(engine::SceneObject& list) { return *list.Find("List/Rows"); }

  static void describe(auto& type) {
    Fields<&EventRow::Selected>(type);
    type.method("OnClickRow", &EventRow::OnClickRow);
  }

 protected:
  template <class T>
  using Ref = engine::Ref<T>;

 private:
  static engine::SceneObject* AddRow(engine::SceneObject& rows, const engine::Held<engine::SceneObject>& source);
  void OnClickRow() {
    if (onClick) onClick(this);
  }

  Ref<toolkit::Widget> Selected;
};

// A prize for a certain number of points.
class EventProgressRow : public EventRow {
 public:
  using State = ChallengeRewardsWidget::State;

  static void describe(auto& type) {
    using Row = EventProgressRow;
    Fields<&Row::ProgressBar, &Row::ProgressCompleteWidget, &Row::ProgresTitleLabel, &Row::ProgressPointsLabel,
           &Row::Grid, &Row::CheckMark>(type);
  }

 protected:
  // `fadedAlpha`: opacity of a prize that the player has claimed or can't get anymore
  void Show(const std::string& title, const std::string& points, double ratio, bool isComplete, State state,
            const PrizeSlot::Prize& prize, float fadedAlpha);

 private:
  Ref<toolkit::ProgressBar> ProgressBar;
  Ref<toolkit::Widget> ProgressCompleteWidget, Grid, CheckMark;
  Ref<toolkit::Label> ProgresTitleLabel, ProgressPointsLabel;
};

class EventCenterMilestoneWidget : public EventProgressRow {
 public:
  void Initialize(const Hux::Zentro::Milestone& milestone, std::int32_t score, State state, int number);

  static void describe(auto& type) { Fields<&EventCenterMilestoneWidget::MilestoneCompleteBGAlpha>(type); }

 private:
  float MilestoneCompleteBGAlpha = 0.6f;
};

class EventCenterSubAchievementWidget : public EventProgressRow {
 public:
  void Initialize(const std::string& title, const std::vector<RedeemerObject>& prizes, double points, double threshold,
                  State state);

  static void describe(auto& type) { Fields<&EventCenterSubAchievementWidget::CompleteBGAlpha>(type); }

 private:
  float CompleteBGAlpha = 0.5f;
};

// A prize for a range of ranks.
class EventCenterRankWidget : public EventRow {
 public:
  void Initialize(const Hux::Zentro::RankedRange& range, std::int32_t rank, bool isOwn);
  // Shows a competitor instead of the ranks, or neither if `competitor` is null.
  void Initialize(const Hux::Zentro::CompetitorRank* competitor, const Hux::Zentro::RankedRange& range);
  // Whether the rank is in the range. Ranges in percent of all contenders only apply from `lastFixedRank` on, the last
  // rank of the fixed ranges before them.
  static bool IsWithin(const Hux::Zentro::RankedRange& range, std::int32_t rank, std::int32_t totalContenders,
                       std::int32_t lastFixedRank);

  static void describe(auto& type) {
    using Row = EventCenterRankWidget;
    Fields<&Row::BracketLabel, &Row::CurrentRankLabel, &Row::CostItemGrid, &Row::ActiveHighlight, &Row::CheckMark>(
        type);
  }

 private:
  void ShowPrize(const Hux::Zentro::RankedRange& range);

  Ref<toolkit::Label> BracketLabel, CurrentRankLabel;
  Ref<toolkit::Widget> CostItemGrid, ActiveHighlight, CheckMark;
};

// A player or an alliance, with their rank.
class EventContenderRow : public EventRow {
 public:
  struct Contender {
    std::int64_t id = 0;
    bool isAlliance = false;
    std::int32_t rank = 0, score = 0;
    std::string name;
  };
  void Initialize(const Contender& contender, bool showsScore);

  static void describe(auto& type) {
    using Row = EventContenderRow;
    Fields<&Row::RankBadge, &Row::RankLabel, &Row::NameLabel, &Row::ScoreLabel, &Row::ScoreContainer, &Row::Picture,
           &Row::IconContainer>(type);
  }

 private:
  void ShowAllianceBadge(std::int64_t aid);

  Ref<toolkit::Widget> RankBadge, IconContainer;
  Ref<toolkit::Label> RankLabel, NameLabel, ScoreLabel;
  Ref<engine::SceneObject> ScoreContainer;
  Ref<Hux::UITextureRef> Picture;
  std::int64_t shownId_ = 0;
};
