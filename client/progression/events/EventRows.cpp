#include "client/progression/events/EventRows.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/social/AllianceUtils.h"
#include "client/social/leaderboards/LeaderboardView.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/kit/UIHelper.h"

REGISTER_CLASS(EventRow, engine::Component);
REGISTER_CLASS(EventProgressRow, EventRow);
REGISTER_CLASS(EventCenterMilestoneWidget, EventProgressRow);
REGISTER_CLASS(EventCenterSubAchievementWidget, EventProgressRow);
REGISTER_CLASS(EventCenterRankWidget, EventRow);
REGISTER_CLASS(EventContenderRow, EventRow);

using Hux::Localizer;
using Hux::Zentro::RankedRange;

template <class Prizes>
static PrizeSlot::Prize FirstOf(const Prizes& prizes) {
  if (prizes.empty()) return {};
  if constexpr (std::is_same_v<typename Prizes::value_type, RedeemerObject>) {
    return prizes.front();
  } else {
    return ClientRedeemerUtils::ToRedeemerObject(prizes.front());
  }
}

engine::SceneObject* EventRow::AddRow(engine::SceneObject& rows, const engine::Held<engine::SceneObject>& source) {
  return UIHelper::AddChild(&rows, source);
}

void EventRow::ShowSelected(engine::SceneObject& list, std::size_t index) {
  std::size_t rowIndex = 0;
  for (const auto& row : RowsOf(list).Children()) row->Get<EventRow>()->SetSelected(rowIndex++ == index);
}

// ---- Points

void EventProgressRow::Show(const std::string& title, const std::string& points, double ratio, State state,
                            const PrizeSlot::Prize& prize) {
  constexpr float kFaded = 0.6f;
  const bool isClaimed = state == State::Claimed;
  ProgresTitleLabel->SetText(title);
  ProgressPointsLabel->SetText(isClaimed ? "ID_CLAIMED" : std::string_view(points));
  ProgressBar->SetValue(static_cast<float>(std::clamp(ratio, 0., 1.)));
  ProgressBar->Owner().SetActive(!isClaimed);
  ProgressCompleteWidget->SetRendering(ratio >= 1 && !isClaimed);
  const float alpha = isClaimed || state == State::Inactive ? kFaded : 1;
  ProgresTitleLabel->SetAlpha(alpha);
  Grid->SetAlpha(alpha);
  CheckMark->SetRendering(isClaimed);
  PrizeSlot::Show(Grid->Owner(), prize);
}

// Name of a prize, such as "100 × Shell Coins".
static std::string NameOf(const PrizeSlot::Prize& prize, int number) {
  if (!prize) return Localizer::Substitute("ID_MILESTONE_NUM", "number", number);
  const std::string name = RulesFacade::Instance()
                               .GetDisplayableGoodById(prize->data, RedeemerUtil::FACTION_SWAP_SOURCE_EVENT)
                               ->FlavorName();
  if (prize->quantity == 1) return name;
  return Localizer::Substitute("ID_UI_BUY_ITEM_AMOUNT",
                               {{"number", Localizer::FormatLong(prize->quantity)}, {"itemName", name}});
}

void EventCenterMilestoneWidget::Initialize(const Hux::Zentro::Milestone& milestone, std::int32_t score, State state,
                                            int number) {
  const std::int32_t shown = std::min(score, milestone.Points);
  const PrizeSlot::Prize prize = FirstOf(milestone.Prizes);
  Show(NameOf(prize, number),
       Localizer::Substitute("ID_POINTS_FRACTION",
                             {{"number1", std::to_string(shown)}, {"number2", std::to_string(milestone.Points)}}),
       static_cast<double>(shown) / milestone.Points, state, prize);
}

void EventCenterSubAchievementWidget::Initialize(const std::string& title, const std::vector<RedeemerObject>& prizes,
                                                 double points, double threshold, State state) {
  Show(title,
       Localizer::Substitute("ID_ACHIEVEMENT_PROGRESS", {{"points", fmt::format("{}", std::min(points, threshold))},
                                                         {"total", fmt::format("{}", threshold)}}),
       threshold > 0 ? points / threshold : 0, state, FirstOf(prizes));
}

// ---- Ranks

bool EventCenterRankWidget::IsWithin(const RankedRange& range, std::int32_t rank, std::int32_t totalContenders,
                                     std::int32_t lastFixedPlace) {
  if (range.Type == "f") return rank >= range.Min && rank <= range.Max;
  if (rank < 1 || rank < lastFixedPlace) return false;
  const double share = totalContenders > 0 ? 100. * rank / totalContenders : 0;
  return share >= range.Min && share <= range.Max;
}

void EventCenterRankWidget::Initialize(const RankedRange& range, std::int32_t rank, bool isOwn) {
  const bool isFixed = range.Type == "f";
  BracketLabel->SetText(
      range.Min == range.Max
          ? Localizer::Substitute(isFixed ? "ID_CHALLENGE_RANK_REWARDS_F" : "ID_CHALLENGE_RANK_REWARDS_P", "number",
                                  range.Min)
          : Localizer::Substitute(isFixed ? "ID_CHALLENGE_RANK_REWARDS_RANGE_F" : "ID_CHALLENGE_RANK_REWARDS_RANGE_P",
                                  {{"number1", std::to_string(range.Min)}, {"number2", std::to_string(range.Max)}}));
  CurrentRankLabel->SetRendering(isOwn);
  CurrentRankLabel->SetText(Localizer::Substitute("ID_YOUR_RANK", "number", rank));
  ActiveHighlight->SetRendering(isOwn);
  CheckMark->SetRendering(range.Status == RankedRange::RankedRangeStatus::Claimed);
  PrizeSlot::Show(CostItemGrid->Owner(), FirstOf(range.Prizes));
}

// ---- Contenders

void EventContenderRow::Initialize(const Contender& contender, bool showsScore) {
  RankBadge->SetRendering(contender.rank <= 3);
  RankBadge->SetColor(LBEntryView::ColorOfPlace(contender.rank));
  RankLabel->SetText(std::to_string(contender.rank));
  NameLabel->SetText(contender.name);
  ScoreLabel->SetText(Localizer::FormatLong(contender.score));
  ScoreContainer->SetActive(showsScore);
  Picture->SetBaseTexturePath(contender.isAlliance ? ""
                                                   : UserProfileStore::Instance().GetUserPicturePath(contender.id));
  if (std::exchange(shownId_, contender.id) == contender.id) return;
  AllianceUtils::RemoveAllianceBadge(*IconContainer);
  if (contender.isAlliance) ShowAllianceBadge(contender.id);
}

void EventContenderRow::ShowAllianceBadge(std::int64_t aid) {
  AllianceUtils::GetAlliance(aid, [self = Ref<EventContenderRow>(this), aid](const auto& alliance) {
    if (self && alliance && self->shownId_ == aid)
      AllianceUtils::AddOrUpdateAllianceBadge(*alliance, *self->IconContainer);
  });
}
