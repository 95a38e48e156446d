/*
 * Builds the popup that lists the leaderboards of the selected tab as cards, and the cards
 * themselves. The popup passes a board and the tab's isLocal to each card, which fetches its own
 * data once it is mounted. The first page gives the leader and perhaps the player's own entry; if
 * the own entry isn't on it, a second request looks around the player's score. Both replies add to
 * nextState_, which is then handed to SetState, so the card fills in step by step. A click on the
 * card passes the entry found so far on to LeaderboardView.
 */
#include "client/social/leaderboards/LBOverviewPopup.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/sdk/events/LeaderboardS3Manager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/leaderboards/LeaderboardUtils.h"
#include "client/social/leaderboards/LeaderboardView.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/GridViewComponent.h"
#include "engine/core/Find.h"

using Hux::Localizer;
using Hux::Zentro::LeaderboardS3;
using Hux::Zentro::LeaderboardS3Entry;
using ReactiveViewLayer::ElementPtr;

void LBOverviewPopup::Open() {
  const auto flags =
      HUDVisibilityFlags::WindowHeaderBar | HUDVisibilityFlags::StaticBackgroundA | HUDVisibilityFlags::WindowHeaderNav;
  ReactPopup::Open<LBOverviewPopup>("ID_LB_OVERVIEW_TITLE", "", flags, HUDCurrencyFlags::Minimal);
}

ElementPtr LBOverviewPopup::Render() {
  auto top = GetComponentRoot();
  auto root = top->Add(Prefab("Root", "UI/SharedComponents/Leaderboards/LBOverviewWidget"));
  NoxTabsProperties tabs;
  // The order matters: OnTabSelected takes index 0 for the local tab and any other index for the
  // global one.
  tabs.tabInfos = {{"local", "ID_LB_TAB_LOCAL"}, {"global", "ID_LB_TAB_GLOBAL"}};
  tabs.onClickTab = {this, &LBOverviewPopup::OnTabSelected};
  tabs.tabWidth = 280;
  tabs.tabHeight = 60;
  tabs.margin = 8;
  tabs.fontSize = 24;
  root->Add(Bind("Tabs"))->Add(NoxTabsView::Element("TabsView", std::move(tabs)));
  auto cards = root->Add(Bind("ScrollContainer"))
                   ->Add(Element<SimpleScrollViewComponent>("LBCardScroller",
                                                            {.movement = toolkit::ScrollView::Movement::Horizontal,
                                                             .width = 1334,
                                                             .height = 506,
                                                             .softness = {16, 0}}))
                   ->Add(Element<ReactiveViewLayer::GridViewComponent>(
                       "GridView", {.maxPerLine = 2,
                                    .elementWidth = 408,
                                    .elementHeight = 236,
                                    .pivot = toolkit::Pivot::Center,
                                    .arrangement = toolkit::Cells::Arrangement::Vertical}));
  const auto* manager = Hux::Zentro::Hub::Find<Hux::Zentro::LeaderboardS3Manager>();
  // Without the manager, the popup still shows its tabs and an empty grid.
  if (!manager) return top;
  for (const auto& board : manager->Leaderboards()) {
    // Keeps the continent boards on the local tab and the others on the global tab. A board is
    // thus on exactly one of the two.
    if (board->IsContinentLeaderboard() != state->isLocal) continue;
    cards->Add(Element<LBCardView>(board->id(), "UI/SharedComponents/Leaderboards/LBCardWidget",
                                   {.leaderboard = board, .isLocal = state->isLocal}));
  }
  return top;
}

// ---- Card

void LBCardView::ComponentDidMount() {
  const int count = BalanceDataFacade::Instance().global_values().LBEntryCount;
  // The reply arrives in OnPage. Until then fetchComplete is false and the card shows its spinner.
  props->leaderboard->GetPage(1, count, !props->isLocal, {this, &LBCardView::OnPage});
}

static std::string RankText(std::int32_t rank, const std::string& name) {
  return Localizer::SubstitutionHelper("ID_LB_CARD_RANK_PLAYER_TITLE")
      .Param("rank", std::to_string(rank))
      .Param("name", name)
      .Build();
}

void LBCardView::OnPage(const std::string&, const Entries& entries) {
  // Set whatever the reply contains, so that the spinner also stops for an empty page.
  nextState_.fetchComplete = true;
  if (!entries.empty()) nextState_.leader = entries.front();
  // Show the leader now, since the search for the own entry may need another request.
  SetState(nextState_);
  const LeaderboardS3& board = *props->leaderboard;
  // An empty page has no ranks to search, and a player without an alliance has no entry on an
  // alliance board.
  if (entries.empty() || (board.IsAllianceLeaderboard() && !AllianceUtils::IsInAlliance())) return;
  const std::int32_t score = board.GetLocalScore();
  if (score == 0 || SetOwnEntry(entries)) return;  // without a score there is no rank
  constexpr std::int32_t kMaxTies = 100;  // entries to search, because others with the same score may come first
  // Reached if the own entry isn't on the first page. If that page holds 10 entries and the player
  // is 57th, this request asks for entries around the player's score, and OnOwnRank searches them
  // in the same way.
  props->leaderboard->GetPageForScore(score, 0, kMaxTies, !props->isLocal, {this, &LBCardView::OnOwnRank});
}

void LBCardView::OnOwnRank(const std::string&, const Entries& entries) { SetOwnEntry(entries); }

bool LBCardView::SetOwnEntry(const Entries& entries) {
  // On an alliance board the uid of an entry is the alliance's id, so the id to look for depends
  // on the kind of board.
  const std::int64_t ownId =
      props->leaderboard->IsAllianceLeaderboard() ? AllianceUtils::LocalAID() : LocalPlayerUtils::uid();
  const auto* entry = engine::Find(entries, ownId, [](const LeaderboardS3Entry& each) { return each.uid.Value(); });
  // An id of 0 means that there is nobody to look for, so a match with it doesn't count. The
  // result tells OnPage whether the second request can be skipped.
  if (ownId == 0 || !entry) return false;
  // nextState_ still holds the leader from OnPage. A fresh state with just this entry would remove
  // the leader from the card.
  nextState_.localEntry = *entry;
  SetState(nextState_);
  return true;
}

std::string LBCardView::OwnRankText() const {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const bool isOfAlliances = props->leaderboard->IsAllianceLeaderboard();
  // This check has to come before the last line, which dereferences alliance. localEntry is set
  // only after a page with a leader, so an alliance board that gets past both checks has an
  // alliance here.
  if (state->leader && isOfAlliances && !alliance) return "ID_NO_RANK";
  if (!state->localEntry) return "ID_UNRANKED";
  return RankText(state->localEntry->rank,
                  isOfAlliances ? AllianceUtils::GetAllianceTagName(*alliance) : LocalPlayerUtils::Name());
}

ElementPtr LBCardView::Render() {
  const LeaderboardS3& board = *props->leaderboard;
  const auto& leader = state->leader;
  auto card = GetComponentRoot();
  card->Add(Bind("Card", GOP().SetOnClick(this, &LBCardView::OpenBoard)));
  card->Add(Bind("LabelHeader", GOP().SetLabelText(board.title)));
  card->Add(Bind("ButtonInfo", GOP().SetOnClick(this, &LBCardView::ShowInfo)));
  card->Add(Bind("Spinner", GOP().SetActive(!state->fetchComplete)));
  std::string topPlayer;
  // There are three cases: a leader is known, the fetch has ended without one, or it is still
  // running. In the last case the label stays empty beside the spinner.
  if (leader) {
    topPlayer = Localizer::Substitute("ID_LB_CARD_RANK_ONE_TITLE", "name",
                                      PlayerNameUtils::BuildName(leader->tag, leader->name));
  } else if (state->fetchComplete) {
    topPlayer = "ID_NO_RANKINGS";
  }
  card->Add(Bind("LabelTopPlayer", GOP().SetLabelText(topPlayer)));
  card->Add(Bind("Own/LabelPlayerYou", GOP().SetLabelText(state->fetchComplete ? OwnRankText() : "")));
  const bool showsBadge = leader && board.IsAllianceLeaderboard();
  std::string picture;
  // A player who leads is shown by their profile picture, and an alliance by the badge added
  // below. A board without entries falls back to the icon of its statistic, and while loading
  // there is no picture.
  if (leader && !showsBadge) {
    auto& players = UserProfileStore::Instance();
    picture = players.GetPicturePath(players.GetUserPicture(leader->uid.Value()));
  } else if (!leader && state->fetchComplete) {
    const std::string sprite = LeaderboardUtils::SpriteOf(board.stat);
    if (!sprite.empty()) picture = UIUtils::GetUITexturePath(sprite);
  }
  auto icon = card->Add(Bind("IconRef", GOP().SetTexturePath(picture)));
  if (showsBadge) icon->Add(AllianceBadgeView::Element({.aid = leader->uid.Value()}));
  return card;
}

void LBCardView::ShowInfo() {
  AudioClick::Play();
  GenericModal::Open({.title = props->leaderboard->title, .msg = props->leaderboard->description});
}

void LBCardView::OpenBoard() {
  AudioClick::Play();
  // localEntry may still be empty if the own rank hasn't arrived or doesn't exist. The ranking
  // then opens without the player's row at the top.
  LeaderboardView::Open(
      {.leaderboard = props->leaderboard, .isLocal = props->isLocal, .localEntry = state->localEntry});
}
