/*
 * Fills a challenge's card in two stages. Initialize sets the art, title and top prize, subscribes
 * to clicks and the clock, and requests the leaderboard, whose answer updates the rank. Refresh
 * then swaps the stored event for its latest state before it redraws what can change, so
 * Initialize must run first. A click passes the stored event and rank on to the handler that the
 * owner of the card has set.
 */
#include "client/progression/events/EventCenterCard.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(EventCenterCard, engine::Component);

using Hux::Localizer;
using Hux::Zentro::EventsEvent;
using Hux::Zentro::EventsManager;
using Hux::Zentro::Hub;
using EventState = EventsEvent::EventState;

// Featured items win over ranks. Otherwise the prize comes from the first range that contains rank
// 1: with the ranges 1 to 3 and 4 to 10, it is the first prize of 1 to 3. Without such a range, or
// if it has no prizes, the result is empty.
static std::optional<RedeemerObject> TopPrizeOf(const EventsEvent& event) {
  if (!event.FeaturedItems.empty()) return ClientRedeemerUtils::ToRedeemerObject(event.FeaturedItems.front());
  const auto* firstRange = engine::FindIf(event.RankedRanges.RankedRanges,
                                          [](const auto& range) { return range.Min <= 1 && range.Max >= 1; });
  if (!firstRange || firstRange->Prizes.empty()) return {};
  return ClientRedeemerUtils::ToRedeemerObject(firstRange->Prizes.front());
}

void EventCenterCard::Initialize(const ChallengeManager::Event& event) {
  evt = event;
  card = Owner().Get<ChallengeCard>();
  // The rest needs the challenge's config, so without an id the card stops here, with neither a
  // click handler nor a countdown.
  if (evt->challengeId.empty()) {
    engine::log::Error("No challengeId found for evtId= {}", evt->Id);
    return card->SetTitle("Error");
  }
  const bool isOfAlliances = evt->CompType == EventsEvent::CompetitionType::alliances;
  const ChallengesConfig& config = *ChallengeManager::ConfigOf(*evt);
  card->SetChallengeTypeLabel(isOfAlliances ? "ID_CHALLENGE_TYPE_ALLIANCE_EVENT" : "ID_CHALLENGE_TYPE_EVENT");
  card->SetBackgroundS3(BySide(config.keyArtTehlani, config.keyArtKovant));
  card->SetTitle(config.Name());
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto member = alliance ? alliance->GetLocalMember() : nullptr;
  ineligible = isOfAlliances && member && evt->IsIneligible(member->earliestAllianceEvent);
  card->SetAlliance(isOfAlliances, ineligible);
  card->SetTopPrize(TopPrizeOf(*evt));
  toolkit::Listener::Get(Owner()).onClick += {this, &EventCenterCard::OnCardClicked};
  NoxTimeManager::Instance().OnHuxTick += {this, &EventCenterCard::ShowTime};
  Hub::Find<EventsManager>()->GetLeaderboardData(
      evt->Id, 1, EventsManager::Direction::next,
      [self = engine::Ref(this)](const std::string&, const auto& leaderboard) {
        // The card may be gone when the answer comes, for example after a change of tab, which
        // destroys the cards.
        if (self && leaderboard) self->OnLeaderboardReceived(*leaderboard);
      });
}

void EventCenterCard::OnDestroy() { NoxTimeManager::Instance().OnHuxTick -= {this, &EventCenterCard::ShowTime}; }

void EventCenterCard::OnLeaderboardReceived(const EventsEvent& event) {
  if (const auto* contender = event.OwnContender()) rank = contender->Rank;
  const auto& page = event.PageContenders;
  if (event.ShowNamedLeaderboards && !page.empty()) {
    leader = Localizer::Substitute("ID_LB_CARD_RANK_ONE_TITLE", "name",
                                   PlayerNameUtils::BuildName(page.front().Tag, page.front().Name));
  }
  ShowRank();
}

// ---- Refreshing

void EventCenterCard::Refresh() {
  ChallengeManager::UpdateToLatest(evt, rank);
  card->SetHighlight(!LocalPlayerUtils::HasSeen(evt->Id) || ChallengeManager::CanClaim(*evt));
  if (evt->challengeId.empty()) return;
  ShowRank();
  ShowMilestones();
  card->SetComingUp(evt->State == EventState::Pending);
  ShowTime();
}

void EventCenterCard::ShowRank() {
  // The leader's name takes the place of the player's rank, but `rank` is still kept, because
  // OnCardClicked passes it on.
  if (!leader.empty()) return card->SetRank(leader, 0);
  const bool isShown = rank > 0 && !ineligible;
  card->SetRank(isShown ? "ID_CURRENT_RANK_COLON" : "", isShown ? rank : 0);
}

void EventCenterCard::ShowMilestones() {
  const auto& milestones = evt->Milestones.Milestones;
  if (milestones.empty()) return card->HideProgress();
  const std::int32_t score = evt->Report.Score;
  // A milestone with exactly `score` points counts as reached. The index of the next one equals
  // the number reached only if the milestones are in ascending order. With 100, 250 and 500 points
  // and a score of 125, the card shows 1 of 3, a ratio of 0.5 and 50 percent; the ratio counts
  // from zero, not from the last milestone.
  const auto next =
      std::ranges::find_if(milestones, [score](const auto& milestone) { return milestone.Points > score; });
  const int total = static_cast<int>(milestones.size());
  if (next == milestones.end()) return card->ShowProgress(total, total, 1, 100);
  const float ratio = static_cast<float>(score) / static_cast<float>(next->Points);
  card->ShowProgress(static_cast<int>(next - milestones.begin()), total, ratio, static_cast<int>(ratio * 100));
}

void EventCenterCard::ShowTime() {
  if (ChallengeManager::HasEndedEarly(*evt)) return card->ShowEnded();
  card->ShowTime(evt->State == EventState::Pending ? "ID_UI_STARTS_IN" : "ID_UI_ENDS_IN",
                 ChallengeManager::CountdownTarget(*evt));
}

void EventCenterCard::OnCardClicked(engine::SceneObject*) {
  // Without a handler nothing opens, so the event isn't marked as seen either.
  if (!OnClickEventCard) return;
  LocalPlayerUtils::MarkSeen(evt->Id);
  OnClickEventCard(evt, rank);
}
