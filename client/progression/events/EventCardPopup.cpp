/*
 * Runs the window of one challenge, with lists of milestones, ranks and alliance contributions,
 * and claims its rewards. RefreshPopup is the centre: it fetches the latest event, rebuilds the
 * list of the current mode together with `lines`, and selects a line, whose rewards Select hands
 * to the RewardsWidget. Ticks, profile changes, event data and claim replies lead back to it.
 * `lines` points into `evt` and follows the order of the rows, so the event, the lines and the
 * rows must change together.
 */
#include "client/progression/events/EventCardPopup.h"

#include <algorithm>
#include <functional>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/progression/events/ChallengeCard.h"
#include "client/progression/events/ChallengeInfoModal.h"
#include "client/progression/levelups/ClaimCountdown.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/store/GachaModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Find.h"

REGISTER_CLASS(EventCardPopup, NoxPopup);

using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Hub;
using Hux::Zentro::Milestone;
using Hux::Zentro::RankedRange;
using EventState = EventsEvent::EventState;
using RangeStatus = RankedRange::RankedRangeStatus;

// The order matters: the event comes first because all else reads it, and the tabs exist before
// InitUIForMode selects one. The listeners come last, so that no refresh runs on a half-built
// window.
void EventCardPopup::SetupWindow() {
  const auto info = InitData<InitInfo>();
  evt = info.evt;
  rank = info.rank;
  LocalPlayerUtils::MarkSeen(evt->Id);
  InitChallenge();
  NoxPopup::SetupWindow();
  RewardsWidget->onCta = {this, &EventCardPopup::OnClickRewardCta};
  InitTabs();
  InitUIForMode(FirstMode());
  Listen(NoxTimeManager::Instance().OnHuxTick, &EventCardPopup::OncePerSecond);
  Listen(UserProfileStore::Instance().onChanged, &EventCardPopup::RefreshPopup);
  Listen<EventsManager>(&EventsManager::DataChanged, &EventCardPopup::RefreshPopup);
  Listen<EventsManager>(&EventsManager::OnEventReport, &EventCardPopup::RefreshPopup);
  Listen<EventsManager>(&EventsManager::OnEventUpdated, &EventCardPopup::OnEventUpdated);
}

// ---- Content

void EventCardPopup::InitChallenge() {
  // The event must have a config; whoever opens the window has to make sure of that.
  const ChallengesConfig& config = *ChallengeManager::ConfigOf(*evt);
  const bool isOfAlliances = evt->CompType == EventsEvent::CompetitionType::alliances;
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, config.Name(),
              isOfAlliances ? "ID_ALLIANCE_EVENT" : "");
  About->Show(config);
  About->Owner().Find("InfoButton")->SetActive(!config.tags.empty());  // it explains how to earn points
}

void EventCardPopup::InitTabs() {
  std::vector<TabInfo> tabs;
  const auto addTab = [&tabs](bool isEnabled, ECCardMode tabMode, const char* title) {
    if (!isEnabled) return;
    // The mode travels as a number in the tab's data, from where OnTabClicked and UpdateTabs read
    // it back.
    const int number = static_cast<int>(tabMode);
    tabs.emplace_back(fmt::format("EventCard_{}", number), title).data = number;
  };
  addTab(!evt->Milestones.Milestones.empty(), ECCardMode::Milestones, "ID_MILESTONES");
  addTab(!evt->RankedRanges.RankedRanges.empty(), ECCardMode::Ranking, "ID_RANKINGS");
  addTab(evt->CompType == EventsEvent::CompetitionType::alliances, ECCardMode::Contribution, "ID_CONTRIBUTIONS");
  // A single list needs no tabs. `tabsWidget` then stays null, which the other methods check for.
  if (tabs.size() < 2) return;
  tabsWidget = TabsWidget::CreateTabs(tabs, *TabContainer, StyleGuide::TAB_WIDTH, StyleGuide::TAB_HEIGHT,
                                      StyleGuide::TAB_SPACING, /*fontSize=*/21);
  tabsWidget->OnClickTab += {this, &EventCardPopup::OnTabClicked};
}

// Rewards to claim decide first, then what the event has at all. With both milestones and ranks
// but just a rank reward unclaimed, the window opens on Ranking.
EventCardPopup::ECCardMode EventCardPopup::FirstMode() const {
  if (ChallengeManager::GetUnclaimedMilestoneCount(*evt) > 0) return ECCardMode::Milestones;
  if (ChallengeManager::GetUnclaimedRankRewardCount(*evt) > 0) return ECCardMode::Ranking;
  if (!evt->Milestones.Milestones.empty()) return ECCardMode::Milestones;
  return evt->RankedRanges.RankedRanges.empty() ? ECCardMode::Contribution : ECCardMode::Ranking;
}

void EventCardPopup::OnTabClicked(NoxTab* tab) {
  const auto tabMode = static_cast<ECCardMode>(tab->Info().data.Integer());
  // A tap on the open tab is ignored, since switching would lose the selected line and the scroll
  // position.
  if (tabMode != mode) InitUIForMode(tabMode);
}

void EventCardPopup::InitUIForMode(ECCardMode newMode) {
  mode = newMode;
  if (tabsWidget) tabsWidget->SetSelectedByData(static_cast<int>(mode), /*force=*/false);
  RewardsWidget->Owner().SetActive(mode != ECCardMode::Contribution);
  // Has to follow the change of `mode` and precede the scroll reset, because VisibleList depends
  // on the containers that it activates.
  RefreshPopup();
  // This doesn't undo the scrolling to the player's own line: ScrollTo waits some frames and so
  // acts after it.
  EventRow::RowContainer(VisibleList()).GetInParents<toolkit::ScrollView>()->ResetPosition();
  // The list appears at once with the members known so far, and is refreshed when the reply
  // arrives.
  if (mode == ECCardMode::Contribution) FetchAlliance();
}

void EventCardPopup::RefreshPopup() {
  // May replace `evt`, which leaves the pointers in `lines` stale. They are cleared below before
  // anything reads them.
  ChallengeManager::UpdateToLatest(evt, rank);
  // Must be set before the call of OncePerSecond at the end, which refreshes again if the value
  // differs from IsOver.
  wasOver = IsOver();
  lines.clear();
  About->ShowCount("ID_UI_TOTAL_POINTS", std::to_string(evt->Report.Score));
  const bool hasNames = evt->ShowNamedLeaderboards && !evt->PageContenders.empty();
  MilestoneContainer->SetActive(mode == ECCardMode::Milestones);
  RankContainer->SetActive(mode == ECCardMode::Ranking && !hasNames);
  RankNamesContainer->SetActive(mode == ECCardMode::Ranking && hasNames);
  ContributionContainer->SetActive(mode == ECCardMode::Contribution);
  if (mode == ECCardMode::Milestones) ListMilestones();
  if (mode == ECCardMode::Ranking) {
    if (hasNames) {
      ListContenders();
    } else {
      ListRanges();
    }
  }
  if (mode == ECCardMode::Contribution) ListContributions();
  // Needs the finished list. Contributions add no lines, so nothing is selected there.
  SelectOwn();
  UpdateTabs();
  OncePerSecond();
}

void EventCardPopup::UpdateTabs() {
  const bool canClaim = ChallengeManager::CanClaim(*evt);
  for (int i = 0; tabsWidget && i < tabsWidget->GetTabCount(); ++i) {
    NoxTab* tab = tabsWidget->GetTab(i);
    const auto tabMode = static_cast<ECCardMode>(tab->Info().data.Integer());
    int count = 0;
    if (tabMode == ECCardMode::Milestones) count = ChallengeManager::GetUnclaimedMilestoneCount(*evt);
    if (tabMode == ECCardMode::Ranking) count = ChallengeManager::GetUnclaimedRankRewardCount(*evt);
    // The count alone isn't enough: after an end with too little contribution, rewards may be
    // unclaimed but can't be claimed, and the badge must stay off.
    if (canClaim && count > 0) {
      tab->ShowBadge();
    } else {
      tab->HideBadge();
    }
  }
}

void EventCardPopup::OncePerSecond() {
  // Passing the end changes the button, the note and the countdown, so everything is rebuilt; on
  // other ticks just the time is updated.
  if (wasOver != IsOver()) return RefreshPopup();
  if (ChallengeManager::HasEndedEarly(*evt)) return About->ShowEnded();
  About->ShowTime(evt->State == EventState::Pending ? "ID_UI_STARTS_IN" : "ID_UI_ENDS_IN",
                  ChallengeManager::CountdownTarget(*evt));
}

// ---- Lists

void EventCardPopup::ListMilestones() {
  struct NumberedMilestone {
    const Milestone* milestone;
    int number;
    State state;
  };
  std::vector<NumberedMilestone> milestones;
  for (const Milestone& milestone : evt->Milestones.Milestones) {
    // The number is fixed before sorting, so a milestone keeps it wherever its row ends up.
    milestones.push_back({&milestone, static_cast<int>(milestones.size()) + 1, PrizeState(milestone)});
  }
  // If milestones 1, 2 and 3 are Claimed, Claimable and Running, the rows show 2, 3, 1. Equal
  // states are ordered by points. A state missing from kOrder, such as Inactive, gets the index
  // past its end and goes last.
  std::ranges::stable_sort(milestones, {}, [](const NumberedMilestone& each) {  // claimable ones first
    constexpr State kOrder[] = {State::Claimable, State::NeedsContribution, State::Running, State::Pending,
                                State::Claimed};
    return std::pair(std::ranges::find(kOrder, each.state) - kOrder, each.milestone->Points);
  });
  for (const NumberedMilestone& each : milestones) lines.push_back({each.milestone, nullptr, each.state});
  EventRow::FillRows<EventCenterMilestoneWidget>(
      *MilestoneContainer, MilestoneWidgetTemplate, milestones, {this, &EventCardPopup::OnClickEntry},
      [this](EventCenterMilestoneWidget& row, const NumberedMilestone& each, int) {
        row.Initialize(*each.milestone, evt->Report.Score, each.state, each.number);
      });
}

void EventCardPopup::ListRanges() {
  std::vector<const RankedRange*> ranges;
  std::int32_t lastFixedRank = 0;
  for (const RankedRange& range : evt->RankedRanges.RankedRanges) {
    // Percentage ranges begin after the fixed ranks, so the highest fixed rank so far is carried
    // along. With fixed ranges 1 to 3 and 4 to 10, a following percentage range excludes ranks up
    // to 10. This relies on the fixed ranges coming first.
    if (range.Type == "f") lastFixedRank = range.Max;
    ranges.push_back(&range);
    const bool isOwn = EventCenterRankWidget::IsWithin(range, rank, evt->TotalContenders, lastFixedRank);
    lines.push_back({nullptr, &range, PrizeState(range), isOwn});
  }
  EventRow::FillRows<EventCenterRankWidget>(*RankContainer, RankWidgetTemplate, ranges,
                                            {this, &EventCardPopup::OnClickEntry},
                                            [this](EventCenterRankWidget& row, const RankedRange* range, int index) {
                                              row.Initialize(*range, rank, lines[index].isOwn);
                                            });
}

void EventCardPopup::ListContenders() {
  const bool isOfAlliances = evt->CompType == EventsEvent::CompetitionType::alliances;
  // Contenders are alliances or players depending on the event, so the own id must be of the same
  // kind to match theirs.
  const std::int64_t ownId = isOfAlliances ? AllianceUtils::LocalAID() : LocalPlayerUtils::uid();
  std::vector<EventContenderRow::Contender> contenders;
  const auto addContender = [&](std::int64_t id, const Hux::Zentro::CompetitorRank& standing,
                                std::int32_t contenderRank) {
    const RankedRange* won = engine::FindIf(evt->RankedRanges.RankedRanges, [contenderRank](const auto& each) {
      return each.Min <= contenderRank && contenderRank <= each.Max;
    });
    // A contender whose rank is in no range still gets a line, with no rewards and the state None,
    // because each row needs one.
    lines.push_back({nullptr, won, won ? PrizeState(*won) : State::None, id == ownId});
    contenders.push_back(
        {id, isOfAlliances, contenderRank, standing.Score, PlayerNameUtils::BuildName(standing.Tag, standing.Name)});
  };
  for (const auto& contender : evt->PageContenders) addContender(contender.UserID.Value(), contender, contender.Rank);
  // The page may not include the player or their alliance. Their own report then supplies a line
  // at the end, provided that a rank is known; the rank in the report takes precedence over the
  // window's.
  if (rank > 0 && ownId != 0 && std::ranges::none_of(lines, &Line::isOwn)) {
    addContender(ownId, evt->Report, evt->Report.Rank > 0 ? evt->Report.Rank : rank);
  }
  EventRow::FillRows<EventContenderRow>(
      *RankNamesContainer, RankNamesWidgetTemplate, contenders, {this, &EventCardPopup::OnClickEntry},
      [this](EventContenderRow& row, const auto& contender, int) { row.Initialize(contender, evt->ShowScores); });
}

// Lists what each member of the alliance has contributed, even if it is nothing.
void EventCardPopup::ListContributions() {
  std::vector<EventContenderRow::Contender> contenders;
  const auto addContender = [&contenders](std::int64_t uid, std::int32_t score) {
    contenders.push_back({.id = uid, .score = score, .name = UserProfileStore::Instance().GetUserName(uid)});
  };
  for (const auto& contribution : evt->Report.Contributions) addContender(contribution.id.Value(), contribution.score);
  // Sorted before the silent members are added with 0, so these follow at the end. Scores of 20
  // and 50 and one silent member give 50, 20, 0 with ranks 1, 2, 3; equal scores still get
  // different ranks. Contributors who are no longer members stay listed.
  std::ranges::stable_sort(contenders, std::greater(), &EventContenderRow::Contender::score);
  if (const auto alliance = AllianceUtils::GetLocalAlliance()) {
    for (const auto& member : alliance->members()) {
      const std::int64_t uid = member->uid.Value();
      if (!engine::Contains(contenders, uid, &EventContenderRow::Contender::id)) addContender(uid, 0);
    }
  }
  for (std::size_t i = 0; i < contenders.size(); ++i) contenders[i].rank = static_cast<std::int32_t>(i) + 1;
  EventRow::FillRows<EventContenderRow>(
      *ContributionContainer, RankNamesWidgetTemplate, contenders, {this, &EventCardPopup::OnClickEntry},
      [](EventContenderRow& row, const auto& member, int) { row.Initialize(member, /*showsScore=*/true); });
}

void EventCardPopup::FetchAlliance() {
  Hub::Find<Hux::Zentro::AlliancesManager>()->GetAllianceDetails(
      AllianceUtils::LocalAID(), [self = engine::Ref(this)](const std::string&, const Hux::Zentro::AlliancesDB& db) {
        // The window may have closed before the reply arrives.
        if (!self) return;
        if (db.IsInAlliance()) return self->RefreshPopup();
        FloatingTextManager::SpawnTextUI("ID_ALLIANCE_MANAGE_ERROR_FETCH");
        self->CloseWindow();
      });
}

// ---- The selected line

engine::SceneObject& EventCardPopup::VisibleList() const {
  if (mode == ECCardMode::Contribution) return *ContributionContainer;
  if (mode == ECCardMode::Milestones) return *MilestoneContainer;
  // Both rank lists share one mode; RefreshPopup activates the one that fits the event.
  return RankContainer->IsActive() ? *RankContainer : *RankNamesContainer;
}

// Selects the player's own line, the last one if their ranges overlap; if there is none, the first line.
void EventCardPopup::SelectOwn() {
  if (lines.empty()) return;
  // Searches from the end to find the last match. With own lines at 1 and 3, it stops at 3, and
  // the distance to rend() is 4, so the index is 3. Without a match the distance is 0 and the
  // index -1, which max() turns into the first line.
  const auto own = std::ranges::find(lines.rbegin(), lines.rend(), /*value=*/true, &Line::isOwn);
  const std::ptrdiff_t ownIndex = lines.rend() - own - 1;  // -1: none
  Select(static_cast<std::size_t>(std::max(ownIndex, std::ptrdiff_t{0})));
  if (ownIndex > 0) ScrollTo(selected);
}

void EventCardPopup::OnClickEntry(EventRow* row) {
  // This list has no lines, so Select would fail on the index.
  if (mode == ECCardMode::Contribution) return;
  AudioClick::Play();
  // Works because the rows are filled in the same order as `lines`.
  Select(static_cast<std::size_t>(row->Owner().SiblingIndex()));
}

void EventCardPopup::Select(std::size_t index) {
  selected = index;
  const Line& line = lines.at(index);
  EventRow::ShowSelected(VisibleList(), index);

  const bool isOver = IsOver();
  ChallengeRewardsWidget::Offer offer{.state = line.state, .minContribution = MinContribution()};
  offer.goThereLoc = "ID_GET";
  offer.hasGoto = !isOver;
  // A contender outside the reward ranges has nothing that could expire, so no note appears for
  // it.
  offer.expired = isOver && (line.milestone || line.range);
  if (line.milestone) offer.rewards = ClientRedeemerUtils::ToRedeemerObjects(line.milestone->Prizes);
  if (line.range) {
    offer.rewards = ClientRedeemerUtils::ToRedeemerObjects(line.range->Prizes);
    // Explains an open rank reward just on the player's own range, and not in the list of names.
    offer.pendingRewards = line.range->Status == RangeStatus::NotAwarded && line.isOwn && RankContainer->IsActive();
  }
  RewardsWidget->Initialize(std::move(offer));
}

// Centers a line in the list, once the rows are laid out.
void EventCardPopup::ScrollTo(std::size_t index) {
  constexpr int kFramesToLayOut = 2;
  Hux::Coroutines::WaitFrames(kFramesToLayOut, [self = engine::Ref(this), index] {
    // During the wait the window may have closed, or a refresh may have shortened the list.
    if (!self || index >= self->lines.size()) return;
    auto& view = *EventRow::RowContainer(self->VisibleList()).GetInParents<toolkit::ScrollView>();
    const float visibleFraction = view.VisibleFraction().y;
    const float center = (static_cast<float>(index) + 0.5f) / static_cast<float>(self->lines.size());
    // With 10 lines, half of them visible, index 4 has its center at 0.45, which gives (0.45 -
    // 0.25) / 0.5 = 0.4. The last line would give 1.4 and is clamped to 1. If the whole list is
    // visible there is nothing to scroll, and the divisor would be 0.
    if (visibleFraction < 1)
      view.SetDragAmount(0, engine::Clamp01((center - visibleFraction / 2) / (1 - visibleFraction)));
  });
}

EventCardPopup::State EventCardPopup::PrizeState(const auto& prize) const {
  return ChallengeRewardsWidget::RewardState(prize.Status, evt->State, MinContribution());
}

std::int32_t EventCardPopup::MinContribution() const {
  // Returns the whole minimum, not the part still missing, and 0 once it is reached, which turns
  // awarded rewards claimable.
  return ChallengeManager::PlayerNeedsToContributeForRewards(*evt) ? evt->MinContributionForRewards : 0;
}

bool EventCardPopup::IsOver() const {
  const std::int64_t end = ChallengeManager::EndTimeForPlayer(*evt);
  // Uses the player's own end, which can differ from the event's for a personal challenge. An end
  // of 0 means no time limit, so such a challenge is not over.
  return evt->State != EventState::Pending && end > 0 && end <= Hux::Time::Now();
}

// ---- Taps

void EventCardPopup::OnClickInfoButton() {
  AudioClick::Play();
  ChallengeInfoModal::Open(evt, ChallengeInfoModal::Mode::Detailed);
}

void EventCardPopup::OnClickRewardCta() {
  const Line& line = lines.at(selected);
  if (line.state != State::Claimable) {
    ChallengeInfoModal::Open(evt, ChallengeInfoModal::Mode::GoThere);
  } else if (!isClaiming && line.milestone) {
    isClaiming = !line.milestone->ClaimUrl.empty();  // no request is sent if there is no URL
    ClaimMilestone(*line.milestone);
  } else if (!isClaiming) {
    ClaimRanked();
  }
}

void EventCardPopup::ClaimMilestone(const Milestone& milestone) {
  Hub::Find<EventsManager>()->ClaimMilestone(
      milestone, [self = engine::Ref(this)](const std::string& error, const Prizes& prizes) {
        OnClaimed(self, error.empty(), prizes, /*isForRank=*/false);
      });
}

// Claims the rewards for all of the player's ranks, and shows them together after the last reply.
void EventCardPopup::ClaimRanked() {
  // Shared by the callbacks of all requests, which keep it alive until the last reply even if the
  // window closes.
  struct Claims {
    std::size_t openCount = 0;
    bool isAnyClaimed = false;
    Prizes prizes;
  };
  const auto claims = std::make_shared<Claims>();
  // Holds copies, because a refresh caused by an early reply may replace `evt` while the loop is
  // still running.
  std::vector<RankedRange> awarded;
  std::ranges::copy_if(evt->RankedRanges.RankedRanges, std::back_inserter(awarded), [](const RankedRange& range) {
    return range.Status == RangeStatus::Awarded && !range.ClaimUrl.empty();
  });
  isClaiming = !awarded.empty();
  // Set to the full number before the first request. Counting up inside the loop would let an
  // immediate reply reach 0 too early and show the rewards in parts.
  claims->openCount = awarded.size();
  for (const RankedRange& range : awarded) {
    Hub::Find<EventsManager>()->ClaimRanked(
        range, [self = engine::Ref(this), claims](const std::string& error, const Prizes& prizes) {
          // One success is enough to show the prizes; failed requests don't hide those of the
          // others.
          claims->isAnyClaimed |= error.empty();
          claims->prizes.insert(claims->prizes.end(), prizes.begin(), prizes.end());
          --claims->openCount;
          if (claims->openCount == 0) OnClaimed(self, claims->isAnyClaimed, claims->prizes, /*isForRank=*/true);
        });
  }
}

// Takes the card as a reference that may be null, since the window can close before the reply. The
// flag is reset after a failure too, so the player can try again.
void EventCardPopup::OnClaimed(const Ref<EventCardPopup>& card, bool isClaimed, const Prizes& prizes, bool isForRank) {
  constexpr std::size_t kMaxFlyingPrizes = 4;  // more prizes are listed in a window instead
  if (card) {
    card->isClaiming = false;
    card->RefreshPopup();
  }
  // Without the card, rank rewards still appear in their own window. Milestone rewards are not
  // shown then, because flying prizes need the card as their starting point.
  if (!isClaimed || (!card && !isForRank)) return;
  const bool hasChest = std::ranges::any_of(prizes, [](const auto& prize) {
    return prize.Type == RedeemerUtil::AUTO_SPIN_BOX || prize.Type == RedeemerUtil::AUTO_OPEN_PACK;
  });
  if (isForRank || hasChest || prizes.size() > kMaxFlyingPrizes) {
    GachaModal::ShowRewards(prizes, isForRank ? "ID_RANK_REWARDS" : "ID_MILESTONE_REWARDS", "");
  } else {
    // The card exists here: the return above handles a closed card for milestones, and rank
    // rewards take the other branch.
    DooberManager::SpawnDoobersUI(ClaimCountdown::SpawnPoint(card->RewardsWidget->Owner()), prizes);
  }
}
