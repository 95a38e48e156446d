/*
 * Shows the ranking of one leaderboard as a scrolling list, with the player's own row in the
 * header. Open replaces a ranking that is already showing, mounting starts the fetch, and OnPage
 * stores the entries as the state from which Render builds the rows. MakeRow turns an entry into
 * row properties for both the list and the header. LBEntryView then draws a row for either a
 * player or an alliance, which differ in their click targets, their pictures and the use of the
 * right-hand side.
 */
#include "client/social/leaderboards/LeaderboardView.h"

#include "client/fx/AudioClick.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/leaderboards/LeaderboardUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "engine/core/Log.h"

using Hux::Zentro::LeaderboardS3;
using Hux::Zentro::LeaderboardS3Entry;
using ReactiveViewLayer::ElementPtr;

void LeaderboardView::Open(const LBCardProperties& props) {
  const auto flags =
      HUDVisibilityFlags::WindowHeaderBar | HUDVisibilityFlags::StaticBackgroundA | HUDVisibilityFlags::WindowHeaderNav;
  ReactPopup::Close<LeaderboardView>();  // it may be open for another ranking
  ReactPopup::Open<LeaderboardView>(props.leaderboard->title, "", flags, HUDCurrencyFlags::Minimal, props);
}

void LeaderboardView::ComponentDidMount() {
  constexpr std::int32_t kEntryCount = 100;
  // Uses the same isLocal as the card that opened the ranking, so both ask for the same kind of
  // ranking.
  props->leaderboard->GetPage(1, kEntryCount, !props->isLocal, {this, &LeaderboardView::OnPage});
}

void LeaderboardView::OnPage(const std::string& error, const LeaderboardS3::Entries& entries) {
  // On an error the state stays empty, and Render keeps returning the bare root.
  if (!error.empty()) return engine::log::Warning("Cannot fetch the ranking {}: {}", props->leaderboard->id(), error);
  SetState(entries);
}

static LBEntryProperties MakeRow(const LeaderboardS3Entry& entry, const LeaderboardS3& board) {
  const bool isAlliance = board.IsAllianceLeaderboard();
  // On an alliance board, tag "ABC" and name "Wolves" become "[ABC] Wolves", and the entry's uid
  // serves as the alliance id too. On a player board the name stays as it is, and aid is the
  // alliance given in the entry.
  return {.rank = entry.rank,
          .score = entry.score,
          .name = isAlliance ? "[" + entry.tag + "] " + entry.name : entry.name,
          .icon = LeaderboardUtils::SpriteOf(board.stat),
          .uid = entry.uid.Value(),
          .aid = isAlliance ? entry.uid.Value() : entry.aid,
          .isAlliance = isAlliance};
}

ElementPtr LeaderboardView::Render() {
  constexpr float kRowHeight = 66, kWidth = 1000, kHeight = 524;
  auto root = GetComponentRoot();
  // Tests whether a page has arrived, not whether it has entries. An empty page still draws the
  // header and a list without rows.
  if (!*state) return root;
  const bool isOfAlliances = props->leaderboard->IsAllianceLeaderboard();
  auto board = root->Add(Prefab("LeaderboardView", "UI/SharedComponents/Leaderboards/LeaderboardWidget"));
  auto header = board->Add(Bind("ContentContainer/Header"));
  header->Add(Bind("LabelL", GOP().SetLabelText(isOfAlliances ? "ID_ALLIANCE" : "ID_PLAYER")));
  // Rows of an alliance board have no right-hand side, so its heading is hidden as well.
  header->Add(Bind("LabelR", GOP().SetActive(!isOfAlliances)));
  // The own entry comes from the card, not from the fetched page, so it also appears when the
  // player is below the last row.
  if (props->localEntry) {
    LBEntryProperties localRow = MakeRow(*props->localEntry, *props->leaderboard);
    // Replaces the name from MakeRow, so the header row shows an alliance without its tag.
    localRow.name = props->localEntry->name;
    // Takes the alliance from the local player's data instead of the one in the entry.
    localRow.aid = AllianceUtils::LocalAID();
    localRow.showRibbon = true;
    header->Add(Bind("PlayerEntryContainer"))->Add(LBEntryView::Element("LBEntryWidget", std::move(localRow)));
  }
  auto rows = board->Add(Bind("ContentContainer/ScrollContainer"))
                  ->Add(Element<ScrollViewComponent>("NavListScroller",
                                                     {.elementSize = kRowHeight, .width = kWidth, .height = kHeight}));
  int index = 0;
  for (const LeaderboardS3Entry& entry : **state) {
    // The index serves as the id because ranks may repeat when scores are tied.
    rows->Add(LBEntryView::Element(std::to_string(index++), MakeRow(entry, *props->leaderboard)));
  }
  return root;
}

// ---- A row

ElementPtr LBEntryView::Element(std::string id, Properties props) {
  return ViewContext::Element<LBEntryView>(std::move(id), "UI/SharedComponents/Leaderboards/LBEntryWidget",
                                           std::move(props), Flags::PooledUI);
}

engine::Color LBEntryView::RankColor(std::int32_t rank) {
  constexpr engine::Color kFirst(1, 0.757f, 0.027f, 1), kSecond(0.62f, 0.62f, 0.62f, 1),
      kThird(0.757f, 0.31f, 0.082f, 1), kDefault(0, 0, 0, 0);
  // Ranks above 3 get the third color too, so the caller must hide the background for them, as
  // Render does. Rank 0 gives a transparent color.
  return rank < 1 ? kDefault : rank == 1 ? kFirst : rank == 2 ? kSecond : kThird;
}

ElementPtr LBEntryView::Render() {
  // Copies for the click handlers, which capture these values instead of the view and its props.
  const std::int64_t uid = props->uid, aid = props->aid;
  auto root = GetComponentRoot();
  root->Add(Bind("Rank/RankLabel", GOP().SetLabelText(std::to_string(props->rank))));
  root->Add(Bind("Rank/Bg", GOP().SetIsRendering(props->rank <= 3).SetWidgetColor(RankColor(props->rank))));
  root->Add(Bind("RibbonBg", GOP().SetIsRendering(props->showRibbon)));
  root->Add(Bind("ScoreContainer/Label", GOP().SetLabelText(std::to_string(props->score))));
  root->Add(Bind("ScoreContainer/Icon", GOP().SetActive(!props->icon.empty()).SetSpriteName(props->icon)));

  const auto showAlliance = [aid] {
    AudioClick::Play();
    // A player without an alliance has aid 0. The click is still heard, but it opens nothing.
    if (aid != 0) PromptUtils::ShowAllianceInfoPopup(aid);
  };
  const auto showPlayer = [uid] {
    AudioClick::Play();
    PromptUtils::ShowPlayerContextMenu(uid);
  };
  auto left = GOP();
  // The right-hand side belongs to a player's alliance. In an alliance's row it is inactive, and
  // the left-hand side opens the alliance instead.
  auto right = GOP().SetActive(!props->isAlliance).SetOnClick(showAlliance);
  if (props->isAlliance) {
    left.SetOnClick(showAlliance);
  } else {
    left.SetOnClick(showPlayer);
  }
  auto& players = UserProfileStore::Instance();
  const std::string picture = props->isAlliance ? "" : players.GetPicturePath(players.GetUserPicture(uid));
  auto leftSide = root->Add(Bind("ContainerL", std::move(left)));
  auto rightSide = root->Add(Bind("ContainerR", std::move(right)));
  leftSide->Add(Bind("LabelL", GOP().SetLabelText(props->name)));
  auto leftIcon = leftSide->Add(Bind("IconL", GOP().SetTexturePath(picture)));
  rightSide->Add(
      Bind("LabelR", GOP().SetLabelText(props->isAlliance ? "" : AllianceStore::Instance().GetAllianceName(aid))));
  auto rightIcon = rightSide->Add(Bind("IconR"));
  // The badge goes on the left in an alliance's row, where no picture is set, and on the right in
  // a player's row, beside the alliance name.
  if (aid != 0) (props->isAlliance ? leftIcon : rightIcon)->Add(AllianceBadgeView::Element({.aid = aid}));
  return root;
}
