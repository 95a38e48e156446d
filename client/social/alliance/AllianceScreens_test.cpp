/*
 * Tests the alliance screens from data up to taps. AllianceScreensTest answers requests with fixed
 * replies and checks the lookups of AllianceStore, the sorting of members and the conversion of
 * AllianceDetails into a request. The tests on LocalBackendTest open real popups, find widgets by
 * name and tap them, letting the UI settle in between. They cover the price on the confirm button,
 * the pause after a badge is confirmed, and the prompt for players who cannot join yet.
 */
#include <gmock/gmock.h>

#include "client/core/runtime/Util.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/social/alliance/AllianceCreateOrJoinView.h"
#include "client/social/alliance/AllianceDetails.h"
#include "client/social/alliance/AllianceMemberListPopup.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/social/alliance/EditAllianceDetailsView.h"
#include "client/social/AllianceBadge.h"
#include "client/ui/kit/ReactPopup.h"
#include "engine/core/NotifyAll.h"

namespace {

using engine::Json;
using Hux::Zentro::Alliance;
using Hux::Zentro::AlliancesManager;
using testing::ElementsAre;

// Rank and pcs order these members differently, so a sort that ignores the requested statistic
// fails one of the two expectations. The uid of the alliance is a string here, and the tests look
// it up as the number kAid.
constexpr const char* kMarsh = R"({"alliance": {"uid": "20000000001", "tag": "MARSH", "name": "Friends", "pubType": "c",
    "data": {"badge": 17, "elderspires": ["tree"]}},
  "members": [{"uid": 7, "name": "Ana", "rank": "recruit", "stats": {"pcs": 30}},
              {"uid": 8, "name": "Bo", "rank": "leader", "stats": {"pcs": 4}},
              {"uid": 9, "name": "Cy", "rank": "recruit", "stats": {"pcs": 400}}]})";

struct AllianceScreensTest : Hux::Zentro::FixedRepliesTest {
  AllianceScreensTest() {
    config.GameComponents = {Hux::Zentro::CreateManager<AlliancesManager>};
    // Gives the ranks their numbers, leader 4 and recruit 1. Must be set before Login().
    loginData = Json::Table({{"alliance", Hux::JSON::Parse(R"({"config": {"ranks": {
        "leader": {"value": 4}, "recruit": {"value": 1}}}})")}});
    Login();
  }
  static constexpr std::int64_t kAid = 20'000'000'001;
};

TEST_F(AllianceScreensTest, AnUnknownAllianceIsFetchedOnceAndThenShown) {
  AllianceStore& store = AllianceStore::Instance();
  int renders = 0;
  const Hux::Action<> count = [&] { ++renders; };
  store.onChanged += count;
  // The reply must be in place before the first lookup, since the lookup itself sends the request.
  Reply("/alliances/details", Hux::JSON::Parse(kMarsh));
  // This lookup misses and sends the request. The badge lookup below misses too, but finds the id
  // already pending, which is why a single call is counted at the end.
  EXPECT_EQ(store.GetAllianceName(kAid), "");
  EXPECT_EQ(store.GetAlliancBadge(kAid), 0);
  // The render comes from the Notify() in the reply handler of QueryAlliance, after which both
  // lookups find the alliance.
  ASSERT_TRUE(Until(world, [&] { return renders > 0; }));
  store.onChanged -= count;
  EXPECT_EQ(store.GetAllianceName(kAid), "[MARSH] Friends[-]");
  EXPECT_EQ(store.GetAlliancBadge(kAid), 17);
  EXPECT_EQ(Calls("/alliances/details").size(), 1u);
}

TEST_F(AllianceScreensTest, MembersAreSortedByRankOrStatistic) {
  AlliancesManager::Instance()->DB.SetAlliance(Hux::JSON::Parse(kMarsh)["alliance"],
                                               Hux::JSON::Parse(kMarsh)["members"]);
  const auto names = [&](const char* stat) {
    std::vector<std::string> sorted;
    const auto alliance = AlliancesManager::Instance()->DB.GetAlliance(kAid);
    for (const auto& [score, member] : AllianceMemberListPopup::GetSortedList(*alliance, stat)) {
      sorted.push_back(member->name);
    }
    return sorted;
  };
  // Bo leads with rank value 4. Ana and Cy tie at 1, and Ana stays ahead although Cy has more pcs.
  EXPECT_THAT(names("rank"), ElementsAre("Bo", "Ana", "Cy"));
  // Highest first: 400, 30, 4.
  EXPECT_THAT(names("pcs"), ElementsAre("Cy", "Ana", "Bo"));
}

TEST_F(AllianceScreensTest, EditingAnAllianceKeepsItsJoinPolicy) {
  const Alliance marsh(Hux::JSON::Parse(kMarsh)["alliance"]);
  AllianceDetails details(marsh);
  details.badgeId = AllianceBadge::SetIcon(details.badgeId, 3);
  const auto request = details.ToAllianceCreateData();
  // 19 is 16 + 3: the new icon replaces the 1 in the old id 17, and the other 16 is kept. The
  // alliance has no numFreeEdits, which is sent as 0.
  EXPECT_EQ(request.data, Json::Table({{"badge", 19}, {"numFreeEdits", 0}}));
  EXPECT_EQ(request.pubType, "c");
}

using EditAllianceTest = LocalBackendTest;

TEST_F(EditAllianceTest, RenamingShowsItsPriceOnceAnotherOfficerHasUsedTheFreeOne) {
  LogInWithRules();
  auto& alliances = *AlliancesManager::Instance();
  // Plays the part of another officer: replaces the local alliance in the DB, then raises the
  // event that makes the open form render again.
  const auto update = [&](int freeEdits, const char* name) {
    Json marsh = Hux::JSON::Parse(kMarsh)["alliance"];
    marsh.Set("data", Json::Table({{"numFreeEdits", freeEdits}}));
    marsh.Set("name", name);
    alliances.DB.currentAlliance = std::make_shared<Alliance>(marsh);
    engine::NotifyAll("the test", alliances.OnLocalUserAllianceUpdated, alliances.DB.currentAlliance);
  };
  update(1, "Friends");
  // Opens after the first update, because the controller renders an empty root without a local
  // alliance, and remembers "Friends" as the name at opening.
  ReactPopup::Open<EditAllianceControllerView>("", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal);
  Settle();
  engine::SceneObject& form = windows->Peek(Layer("Popup"))->window->Owner();
  const auto showsPrice = [&] {
    Settle();
    return Hux::Util::FindComponentUnder<toolkit::Widget>(
               Hux::Util::GetObjectExactMatch(&form, "ConfirmButtonContainer"), "TwoLinesWithIcon")
        ->IsRendering();
  };
  auto* name = Hux::Util::FindComponentUnder<toolkit::TextInput>(&form, "AllianceNameField");
  name->SetValue("Old friends");
  // Raised by hand, because the form copies its text fields only in its onChange handler.
  name->onChange();
  EXPECT_FALSE(showsPrice());
  update(0, "Good friends");
  // No free edit is left, and "Old friends" differs from both the name at opening and the current
  // one.
  EXPECT_TRUE(showsPrice());
  update(0, "Old friends");
  EXPECT_FALSE(showsPrice()) << "the alliance already has this name";
}

TEST_F(EditAllianceTest, DoubleTapThatConfirmsABadgeDoesNotFoundTheAlliance) {
  LogInWithRules();
  int founded = 0;
  EditAllianceDetailsProps props;
  props.onConfirm = [&](const AllianceDetails&) { ++founded; };
  ReactPopup::Open<EditAllianceDetailsView>("", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, props);
  Settle();
  const auto tap = [&](const char* name) {
    // Looks up the topmost popup at each tap, because "ConfirmButton" exists in the badge editor
    // as well as in the form below it.
    engine::SceneObject& window = windows->Peek(Layer("Popup"))->window->Owner();
    Hux::Util::FindComponent<CTAButton>(&window, name)->TriggerOnClick();
    Settle();
  };
  tap("SwapButton");
  tap("ConfirmButton");
  // The tap before has closed the badge editor, so this one hits the form's own button while the
  // pause is active, and is dropped.
  tap("ConfirmButton");
  EXPECT_EQ(founded, 0);
  // Outlasts the pause, so that the next tap counts.
  game.RunFrames(40);
  tap("ConfirmButton");
  EXPECT_EQ(founded, 1);
}

using AlliancePromptTest = LocalBackendTest;

TEST_F(AlliancePromptTest, NewPlayersReadWhyTheyCannotJoinAnAllianceYet) {
  LogInWithRules();
  const auto shows = [&](bool isOnIsland, const char* text) {
    // Closes the previous prompt, so that its label cannot be mistaken for that of the next one.
    windows->CloseAll(Layer("Modal"));
    Settle();
    AllianceCreateOrJoinView::Open(isOnIsland);
    return Until([&] {
      const auto prompt = windows->Peek(Layer("Modal"));
      const auto* label = prompt && prompt->window
                              ? Hux::Util::FindComponentUnder<toolkit::Label>(&prompt->window->Owner(), "Text")
                              : nullptr;
      return label && label->Text() == text;
    });
  };
  EXPECT_TRUE(shows(/*isOnIsland=*/true, "Alliances are waiting on the continent."));
  EXPECT_TRUE(shows(/*isOnIsland=*/false, "Upgrade your Rootheart to level 2, and alliances will take you."));
}

}  // namespace
