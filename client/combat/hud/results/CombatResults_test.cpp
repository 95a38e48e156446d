/*
 * Opens the battle results overlay in a simulated game and checks what it shows, when it closes
 * and how often it reports its end. The fixture's OpenResults puts a battle id into the results,
 * opens the overlay and waits for its widget, while the callback passed along counts in timesSeen.
 * The tests then drive time with RunFrames and input with Tap, and read labels back by their path
 * in the widget. The last two tests open no overlay: they build an alliance badge and a star
 * counter directly.
 */
#include <gmock/gmock.h>

#include "client/combat/hud/CombatResultsWidgetInfo.h"
#include "client/combat/hud/PlayerStarsController.h"
#include "client/combat/hud/results/CombatResultsWidget.h"
#include "client/combat/hud/results/CombatTransitionOverlay.h"
#include "client/fx/CurveManager.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/social/AllianceBadge.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "engine/core/LogForTest.h"

namespace {

struct CombatResultsTest : KitTest {
  // Frames that the tests count as one second, so 90 * kSecond runs 5400 frames.
  static constexpr int kSecond = 60;

  // Results passed in keep their content except for the id, which is overwritten. An id containing
  // "Fake" makes the overlay use its built-in sample results, while other ids make it show the
  // content of `results`.
  CombatTransitionOverlay& OpenResults(std::string id, std::shared_ptr<CombatResultsWidgetInfo> results = {}) {
    if (!results) results = std::make_shared<CombatResultsWidgetInfo>();
    results->battleKnobId = std::move(id);
    const auto initInfo = std::make_shared<Hux::WindowInitInfo>();
    initInfo->data = results;
    CombatTransitionOverlay::Open(initInfo, [this] { ++timesSeen; });
    // The overlay and its widget need not exist as soon as Open returns, so frames run until both
    // can be found.
    EXPECT_TRUE(Until([&] { return Overlay() && Overlay()->Owner().GetInChildren<CombatResultsWidget>(); }));
    return *Overlay();
  }
  // Gives null when the layer is empty and also when its top window is of another type, so a null
  // result means that the overlay is not on top.
  CombatTransitionOverlay* Overlay() {
    const auto top = windows->Peek(QueltWindowLayer::Overlay());
    return top ? dynamic_cast<CombatTransitionOverlay*>(top->window.Get()) : nullptr;
  }
  void Tap() { game.Tap({600, 90}); }
  std::string TextOf(std::string_view path) {
    return Overlay()->Owner().GetInChildren<CombatResultsWidget>()->Owner().Find(path)->Get<toolkit::Label>()->Text();
  }

  int timesSeen = 0;
};

TEST_F(CombatResultsTest, EveryKindOfResultsReportsItsEndOnce) {
  engine::LogForTest log;
  for (const char* id :
       {"initFake0to0", "initFake2to1", "initFake2to3", "InitFakeCampaignFirstAndMastered",
        "InitFakeCampaignMasteredAgain", "InitFakeCampaignWinSingleTower", "a Fake that nobody knows"}) {
    // The counter belongs to the fixture and would otherwise add up over the ids.
    timesSeen = 0;
    OpenResults(id);
    // One tap may only hurry the results along, so up to 30 rounds of a tap and 60 frames are
    // tried, stopping as soon as the overlay has gone.
    for (int seconds = 0; Overlay() && seconds < 30; ++seconds) {
      Tap();
      game.RunFrames(kSecond);
    }
    EXPECT_EQ(Overlay(), nullptr) << id;
    EXPECT_EQ(timesSeen, 1) << id;
  }
  // The unknown id in the list must also get through without logging an error.
  EXPECT_EQ(log.TakeText(engine::log::Level::Error), "");
}

TEST_F(CombatResultsTest, StaysUntilATap) {
  OpenResults("initFake1to0");
  // Far longer than the results need to play, so only the missing tap can be what keeps them open.
  game.RunFrames(90 * kSecond);
  EXPECT_EQ(timesSeen, 0);
  Tap();
  game.RunFrames(5 * kSecond);
  EXPECT_EQ(Overlay(), nullptr);
  EXPECT_EQ(timesSeen, 1);
}

TEST_F(CombatResultsTest, EndsEarlyWhenTheBattleIsLeft) {
  // The event goes through AutoClose, which lets the widget finish without a tap. CloseWindow
  // further down skips the widget and closes at once, yet must report the end as well.
  OpenResults("initFake3to2").GameFlow_Event(WylCommon::GAMEFLOW_CloseCombatUI);
  game.RunFrames(5 * kSecond);
  EXPECT_EQ(Overlay(), nullptr);
  EXPECT_EQ(timesSeen, 1);

  OpenResults("initFake3to2").CloseWindow();
  game.RunFrames(kSecond);
  // The count goes on from the first overlay, so 2 means one report for each.
  EXPECT_EQ(timesSeen, 2);
}

TEST_F(CombatResultsTest, ShowsTheWinnerAndTheReason) {
  // The victory states and flags given to the results, followed by the text expected in each
  // label. An empty text means that the label must show nothing.
  struct Case {
    SimBridge::eVictoryState original, final;
    bool isSuddenDeath, isTotalVictory;
    const char *top, *left, *right, *tie;
  };
  using namespace SimBridge;
  // The last case differs in its two states: a tie at first that ends as a win. It must name a
  // winner on the left and give the draw as the reason, although isSuddenDeath is set as in the
  // plain tie before it.
  for (const Case& given :
       {Case{kVS_PlayerWon, kVS_PlayerWon, true, true, "Sudden death", "Winner", "", ""},
        Case{kVS_None, kVS_None, false, true, "A main tower has fallen", "", "Winner", ""},
        Case{kVS_PlayerWon, kVS_PlayerWon, false, true, "A main tower has fallen", "Winner", "", ""},
        Case{kVS_PlayersTied, kVS_PlayersTied, true, false, "Sudden death", "", "", "Draw"},
        Case{kVS_PlayersTied, kVS_PlayerWon, true, false, "A draw: the defender holds", "Winner", "", ""}}) {
    auto results = std::make_shared<CombatResultsWidgetInfo>();
    results->leftFaction = results->rightFaction = "Tehlani";
    results->victoryStateOriginal = given.original;
    results->victoryState = given.final;
    results->isSuddenDeath = given.isSuddenDeath;
    results->isTotalVictory = given.isTotalVictory;
    auto& overlay = OpenResults("", results);
    game.RunFrames(6 * kSecond);
    EXPECT_EQ(TextOf("TopGroup/TopLabel"), given.top);
    EXPECT_EQ(TextOf("LeftScoreWidget/Result"), given.left);
    EXPECT_EQ(TextOf("RightScoreWidget/Result"), given.right);
    EXPECT_EQ(TextOf("TieGroup/Result"), given.tie);
    // Without this the old overlay would still be open when the next case looks for its own.
    overlay.CloseWindow();
    game.RunFrames(kSecond);
  }
}

TEST_F(CombatResultsTest, TowersAtTheTopOfTheFieldAreOnTheLeft) {
  for (const bool isRotatedView : {false, true}) {
    auto results = std::make_shared<CombatResultsWidgetInfo>();
    results->leftFaction = results->rightFaction = "Tehlani";
    results->isRotatedView = isRotatedView;
    engine::SceneObject& widget = OpenResults("", results).Owner().GetInChildren<CombatResultsWidget>()->Owner();
    for (const std::string group : {"LeftTowerGroup/", "RightTowerGroup/"}) {
      for (const std::string part : {"", "Cross"}) {
        // Joins the path from its parts: "LeftTowerGroup/", "Cross" and "Top" give
        // "LeftTowerGroup/CrossTop".
        const auto x = [&](const char* name) { return widget.Find(group + part + name)->LocalPosition().x; };
        // In the normal view Top must lie left of Bot, and in the rotated view it must not.
        EXPECT_EQ(x("Top") < x("Bot"), !isRotatedView);
      }
    }
    Overlay()->CloseWindow();
    game.RunFrames(kSecond);
  }
}

TEST_F(CombatResultsTest, RewardsThatDoNotFitAreShownAsACount) {
  auto results = std::make_shared<CombatResultsWidgetInfo>();
  results->leftFaction = results->rightFaction = "Tehlani";
  auto& widget = *OpenResults("battle", results).Owner().GetInChildren<CombatResultsWidget>();
  // Eight equal rewards, more than the row can show. The first six stay visible, cards 6 and 7 are
  // hidden, and the count reads 8 - 6 = 2.
  widget.SetRewards(CombatResultsWidget::Rewards(8, {"inv", "sc", 5}));
  game.RunFrames(15 * kSecond);
  std::vector<CostButton*> cards;
  widget.Owner().GetAllInChildren(cards);
  // An assertion that ends the test, because the lines below index up to cards[7].
  ASSERT_EQ(cards.size(), 8u);
  const auto alpha = [](const engine::Component& card) { return card.Owner().Get<toolkit::Widget>()->Alpha(); };
  EXPECT_EQ(alpha(*cards[5]), 1);
  EXPECT_EQ(alpha(*cards[6]), 0);
  EXPECT_EQ(alpha(*cards[7]), 0);
  auto* overflow = widget.Owner().GetInChildren<CostItemOverflow>();
  EXPECT_EQ(alpha(*overflow), 1);
  EXPECT_EQ(overflow->Owner().Find("CountLabel")->Get<toolkit::Label>()->Text(), "+2");
  // The count sits at the mirrored position of the first card, so the visible row stays centered
  // on x = 0.
  EXPECT_EQ(overflow->Owner().LocalPosition().x, -cards[0]->Owner().LocalPosition().x);
}

TEST_F(CombatResultsTest, LateRewardsAreShownOnTheMapWithoutWaitingForATap) {
  // Sets up the manager before the overlay opens, as it is asked about this battle below.
  WorldCombatRewardsManager::Init();
  auto results = std::make_shared<CombatResultsWidgetInfo>();
  results->leftFaction = results->rightFaction = "Tehlani";
  OpenResults("late", results);
  EXPECT_FALSE(WorldCombatRewardsManager::ShouldShowCombatResults("late"));
  game.RunFrames(60 * kSecond);
  EXPECT_TRUE(WorldCombatRewardsManager::ShouldShowCombatResults("late"));
  // The map may show the rewards by now, but the overlay itself still waits for its tap.
  EXPECT_EQ(timesSeen, 0);
}

TEST_F(CombatResultsTest, AllianceBadgeIsBuiltFromItsId) {
  const DataForTest data{{"alliance.json", R"({"Factions": {"Kovant": {
      "IconSprites": ["star", "shield"], "IconColors": ["255|255|255", "0|51|255"],
      "BackgroundSprites": ["disc", "leaf"], "BackgroundColors": ["0|0|0"],
      "FrameSprites": ["ring"], "FrameColors": ["0|0|0"]}}})"}};
  auto& parent = *Create("Parent")->Add<toolkit::Widget>();
  // The scale of 0.5 expected at the end goes with this parent width.
  parent.SetWidth(32);
  const AllianceBadge& badge = *AllianceBadge::Create(parent, 0x510111);
  const auto part = [&](const char* name) { return badge.Owner().Find(name)->Get<toolkit::Sprite>(); };
  EXPECT_EQ(part("IconSprite")->SpriteName(), "shield");
  // The second icon color, "0|51|255", scaled from 0..255 to 0..1: 51 / 255 = 0.2.
  EXPECT_EQ(part("IconSprite")->GetColor(), engine::Color(0, 0.2f, 1, 1));
  EXPECT_EQ(part("BackgroundSprite")->SpriteName(), "leaf");
  EXPECT_EQ(part("FrameSprite")->SpriteName(), "ring") << "an index beyond the list must give its last sprite";
  EXPECT_EQ(badge.Owner().LocalScale().x, 0.5f);
}

TEST_F(CombatResultsTest, StarsCountWhenTheyLand) {
  engine::SceneObject* parent = Create("Parent");
  auto* label = Create("Label", parent)->Add<toolkit::Label>();
  auto* counter = Create("Star")->Add<PlayerStarsController>();
  // The index 1 picks the player whose stars are counted, which is why `see` writes to players[1].
  counter->Initialize(*parent, 1);
  WylCombatSim::PlayerInfo players[2];
  // Feeds a new total to the counter and returns the label's text right after the update.
  const auto see = [&](std::uint32_t stars) {
    players[1].NumStars = stars;
    counter->UpdateStars(players);
    return label->Text();
  };
  EXPECT_EQ(see(0), "0");
  counter->ClientScoreIncrease(1);
  counter->ClientScoreIncrease(2);
  // Two stars have been announced but none has landed, so the total of 1 must not show yet.
  EXPECT_EQ(see(1), "0");
  game.RunFrames(kSecond * 3 / 2);
  // After 90 frames the first star has landed and the second is still on its way, so a total of 2
  // shows as 1.
  EXPECT_EQ(see(2), "1");
  game.RunFrames(kSecond);
  EXPECT_EQ(see(2), "2");
  // This star was not announced by ClientScoreIncrease, so there is no landing to wait for and it
  // counts at once.
  EXPECT_EQ(see(3), "3");
  counter->ClientScoreIncrease(1);
  see(4);
  game.RunFrames(kSecond * 3 / 2);
  // Reads the label without another UpdateStars, so it must be right once the star has landed.
  EXPECT_EQ(label->Text(), "4") << "a star that was never seen flying must be counted, too";
}

}  // namespace
