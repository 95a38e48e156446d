/*
 * Fills the reusable rows of event lists: prizes for points, prizes for ranks, and contenders.
 * FillRows creates or reuses row objects, hides the surplus ones and hands each visible row to a
 * callback, which can then call the row's Initialize. Both points rows reduce their data to a
 * ratio, a completeness flag and a state, and EventProgressRow::Show turns these into widgets.
 * Prizes of points and rank rows end in PrizeSlot::Show. As a row keeps its widgets from one fill
 * to the next, Initialize must also reset whatever an earlier item may have left behind.
 */
#include "client/progression/events/EventRows.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/progression/events/ChallengeCard.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/leaderboards/LeaderboardView.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(EventRow, engine::Component);
REGISTER_CLASS(EventProgressRow, EventRow);
REGISTER_CLASS(EventCenterMilestoneWidget, EventProgressRow);
REGISTER_CLASS(EventCenterSubAchievementWidget, EventProgressRow);
REGISTER_CLASS(EventCenterRankWidget, EventRow);
REGISTER_CLASS(EventContenderRow, EventRow);

using Hux::Localizer;
using Hux::Zentro::RankedRange;

// Accepts both prize types used by the rows. The branch is chosen at compile time, so a
// RedeemerObject is returned as it is and other types are converted. An empty list gives an empty
// Prize, which makes PrizeSlot::Show clear the slot.
template <class Prizes>
static PrizeSlot::Prize FirstPrize(const Prizes& prizes) {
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

// Walks over the hidden surplus rows as well, so no old selection survives in a row that is shown
// again later. An index past the last row deselects all of them.
void EventRow::ShowSelected(engine::SceneObject& list, std::size_t index) {
  std::size_t rowIndex = 0;
  for (const auto& row : RowContainer(list).Children()) {
    row->Get<EventRow>()->SetSelected(rowIndex == index);
    ++rowIndex;
  }
}

// ---- Points

void EventProgressRow::Show(const std::string& title, const std::string& points, double ratio, bool isComplete,
                            State state, const PrizeSlot::Prize& prize, float fadedAlpha) {
  const bool isClaimed = state == State::Claimed;
  // A claimed prize is complete too, but its bar is hidden, so the look of a full bar is reserved
  // for complete prizes that are unclaimed. These include Inactive ones, which get the gray color
  // below.
  const bool hasFullBar = isComplete && !isClaimed;
  ProgresTitleLabel->SetText(title);
  ProgressPointsLabel->SetText(isClaimed ? "ID_CLAIMED" : std::string_view(points));
  ChallengeCard::SetLabelLook(*ProgressPointsLabel, hasFullBar);
  // Callers may pass a ratio above 1, for example 1.2 for 12 of 10 points, which fills the bar
  // exactly.
  ProgressBar->SetValue(static_cast<float>(std::clamp(ratio, 0., 1.)));
  ProgressBar->Owner().SetActive(!isClaimed);
  ProgressCompleteWidget->SetRendering(hasFullBar);
  ProgressCompleteWidget->SetColor(state == State::Inactive ? StyleGuide::grayLight() : engine::Color());
  const float alpha = isClaimed || state == State::Inactive ? fadedAlpha : 1;
  ProgresTitleLabel->SetAlpha(alpha);
  Grid->SetAlpha(alpha);
  ProgressBar->Owner().Get<toolkit::Widget>()->SetAlpha(alpha);
  CheckMark->SetRendering(isClaimed);
  PrizeSlot::Show(Grid->Owner(), prize);
}

void EventCenterMilestoneWidget::Initialize(const Hux::Zentro::Milestone& milestone, std::int32_t score, State state,
                                            int number) {
  // Caps the score so that the text never exceeds the goal: 130 points for a milestone of 100 read
  // as 100 of 100, with ratio 1. A score of 30 for 40 points gives 0.75. Completeness follows from
  // this ratio, not from the state.
  const std::int32_t cappedScore = std::min(score, milestone.Points);
  const double ratio = static_cast<double>(cappedScore) / milestone.Points;
  Show(Localizer::Substitute("ID_MILESTONE_NUM", "number", number),
       Localizer::Substitute("ID_POINTS_FRACTION",
                             {{"number1", std::to_string(cappedScore)}, {"number2", std::to_string(milestone.Points)}}),
       ratio, ratio >= 1, state, FirstPrize(milestone.Prizes), MilestoneCompleteBGAlpha);
}

void EventCenterSubAchievementWidget::Initialize(const std::string& title, const std::vector<RedeemerObject>& prizes,
                                                 double points, double threshold, State state) {
  // Completeness comes from the state here, so reaching the threshold does not by itself give the
  // full look. The text caps the points, while the ratio is left to Show to clamp. A threshold of
  // 0 gives an empty bar instead of a division by zero.
  const bool isComplete = state == State::Claimable || state == State::Claimed || state == State::Inactive;
  Show(title,
       Localizer::Substitute("ID_ACHIEVEMENT_PROGRESS", {{"points", fmt::format("{}", std::min(points, threshold))},
                                                         {"total", fmt::format("{}", threshold)}}),
       threshold > 0 ? points / threshold : 0, isComplete, state, FirstPrize(prizes), CompleteBGAlpha);
}

// ---- Ranks

bool EventCenterRankWidget::IsWithin(const RankedRange& range, std::int32_t rank, std::int32_t totalContenders,
                                     std::int32_t lastFixedRank) {
  // Type "f" compares the rank itself with the bounds, both inclusive. Other types read the same
  // bounds as percentages.
  if (range.Type == "f") return rank >= range.Min && rank <= range.Max;
  // A rank below 1 means unranked and matches no percentage range.
  if (rank < 1 || rank < lastFixedRank) return false;
  // Rank 15 of 200 contenders is 7.5 percent, which lies in a range from 5 to 10. The factor 100.
  // makes this floating-point arithmetic, so the fraction is kept. Without contenders the result
  // is 0 rather than a division by zero.
  const double percentile = totalContenders > 0 ? 100. * rank / totalContenders : 0;
  return percentile >= range.Min && percentile <= range.Max;
}

void EventCenterRankWidget::Initialize(const RankedRange& range, std::int32_t rank, bool isOwn) {
  const bool isFixed = range.Type == "f";
  // A range with equal bounds, such as 1 to 1, is written with one number, others with two. The
  // ending of the text key tells fixed ranks (F) from percentages (P).
  BracketLabel->SetText(
      range.Min == range.Max
          ? Localizer::Substitute(isFixed ? "ID_CHALLENGE_RANK_REWARDS_F" : "ID_CHALLENGE_RANK_REWARDS_P", "number",
                                  range.Min)
          : Localizer::Substitute(isFixed ? "ID_CHALLENGE_RANK_REWARDS_RANGE_F" : "ID_CHALLENGE_RANK_REWARDS_RANGE_P",
                                  {{"number1", std::to_string(range.Min)}, {"number2", std::to_string(range.Max)}}));
  CurrentRankLabel->SetRendering(isOwn);
  CurrentRankLabel->SetText(Localizer::Substitute("ID_YOUR_RANK", "number", rank));
  ActiveHighlight->SetRendering(isOwn);
  ShowPrize(range);
}

void EventCenterRankWidget::Initialize(const Hux::Zentro::CompetitorRank* competitor, const RankedRange& range) {
  using enum RankedRange::RankedRangeStatus;
  // The row may have been selected in an earlier use.
  SetSelected(false);
  BracketLabel->SetText(competitor ? std::to_string(competitor->Rank) + competitor->Name : "");
  CurrentRankLabel->SetRendering(false);
  CurrentRankLabel->SetText(range.Status == Awarded || range.Status == Claimed ? "ID_FINAL_RANK" : "ID_CURRENT_RANK");
  ActiveHighlight->SetRendering(false);
  ShowPrize(range);
}

void EventCenterRankWidget::ShowPrize(const RankedRange& range) {
  CheckMark->SetRendering(range.Status == RankedRange::RankedRangeStatus::Claimed);
  PrizeSlot::Show(CostItemGrid->Owner(), FirstPrize(range.Prizes));
}

// ---- Contenders

void EventContenderRow::Initialize(const Contender& contender, bool showsScore) {
  RankBadge->SetRendering(contender.rank <= 3);
  RankBadge->SetColor(LBEntryView::RankColor(contender.rank));
  RankLabel->SetText(std::to_string(contender.rank));
  NameLabel->SetText(contender.name);
  ScoreLabel->SetText(std::to_string(contender.score));
  ScoreContainer->SetActive(showsScore);
  Picture->SetBaseTexturePath(contender.isAlliance ? ""
                                                   : UserProfileStore::Instance().GetUserPicturePath(contender.id));
  // Rank, score, name and picture are refreshed on each call, but the badge is rebuilt only for a
  // different contender. This avoids another alliance request whenever a score changes.
  if (!engine::SetIfChanged(shownId_, contender.id)) return;
  // Removed before the request, so the previous alliance's badge is not shown while the answer is
  // pending.
  AllianceUtils::RemoveAllianceBadge(*IconContainer);
  if (contender.isAlliance) ShowAllianceBadge(contender.id);
}

void EventContenderRow::ShowAllianceBadge(std::int64_t aid) {
  AllianceUtils::GetAlliance(aid, [self = Ref<EventContenderRow>(this), aid](const auto& alliance) {
    // The answer can arrive after the row was destroyed or refilled. If the row asked for alliance
    // 7 and now shows 9, the answer for 7 is dropped.
    if (self && alliance && self->shownId_ == aid)
      AllianceUtils::AddOrUpdateAllianceBadge(*alliance, *self->IconContainer);
  });
}
