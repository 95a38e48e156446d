/*
 * Tests the windows that show the log and its rewards, with a real LogManager that is fed by
 * pushes instead of a login. The tests change the log or open a window, call Settle to let the UI
 * catch up, and then look up scene objects by name. Rows in the popup are named after the id of
 * their entry, so Part("grove") finds the row of that harvest. The last two tests need no window:
 * they check how battle tags become text and how progress maps to the bar.
 */
#include <gmock/gmock.h>

#include "client/combat/reports/log/CombatLogEntryView.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/progression/levelups/LogPopupControllerView.h"
#include "client/progression/levelups/ProgressBasedRewardsView.h"
#include "client/progression/levelups/RewardLogEntryView.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/logs/LogManager.h"
#include "client/store/GachaModal.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/items/RewardIcon.h"
#include "engine/core/LogForTest.h"
#include "toolkit/controls/Button.h"

namespace {

using engine::SceneObject;

struct LogPopupTest : PlayerGoodsTest {
  // The manager is added by hand and never logs in, so its log starts empty.
  LogPopupTest() { log = Hux::Zentro::Hub::Instance()->AddManager<LogManager>(); }

  void Push(const char* message, const char* entry) {
    log->Async(message, engine::Json::Table({{"result", Hux::JSON::Parse(entry)}}));
  }
  SceneObject* Part(const char* name) { return Hux::Util::GetObjectExactMatch(windows->GetUiRoot(), name); }

  LogManager* log;
  // Only "wood" has a row among the items, so the rewards in these tests use it.
  const DataForTest rules{{"Commanders.json", "{}"},
                          {"WorldHarvestables.json", "{}"},
                          {"Items.json", R"({"wood": {"id": "wood"}})"},
                          {"global_values.json", "{}"},
                          {"client_config.json", "{}"}};
};

TEST_F(LogPopupTest, LatestIsOnTopAndClaimableRewardsHaveAButton) {
  Push("log-add", R"({"_id": "grove", "type": "harvest", "rewards": [{"t": "inv", "n": "wood", "q": 3}]})");
  Push("log-add", R"({"_id": "gift", "type": "reward"})");
  LogPopupControllerView::Open();
  Settle();
  // Looks the button up on each call, so the result doesn't depend on an object from before the
  // last change.
  const auto canClaimAll = [&] { return Part("ClaimAllButton")->Get<toolkit::Button>()->IsEnabled(); };
  EXPECT_FALSE(canClaimAll()) << "gifts must not enable the button that claims all";
  EXPECT_TRUE(Part("grove"));
  // The popup has no row for a gift, although the log holds the entry.
  EXPECT_FALSE(Part("gift"));

  // A missing "expireAt" would read as 0, a time long past, so the entry gets a date far in the
  // future.
  Push("log-add", R"({"_id": "step", "type": "progress", "expireAt": "2999-01-01T00:00:00Z"})");
  Settle();
  EXPECT_TRUE(canClaimAll());
  EXPECT_TRUE(Hux::Util::GetObjectExactMatch(Part("step"), "ClaimButton")->IsActive());
  // The later entry must be higher on the screen, which here means a greater y.
  EXPECT_GT(Part("step")->Position().y, Part("grove")->Position().y);

  // The same id makes this a replacement. The row must stay, with its button hidden and its label
  // changed.
  Push("log-claimed", R"({"_id": "step", "type": "progress", "rewardData": {"claimed": true}})");
  Settle();
  EXPECT_FALSE(canClaimAll());
  EXPECT_FALSE(Hux::Util::GetObjectExactMatch(Part("step"), "ClaimButton")->IsActive());
  EXPECT_EQ(TextOf(*Part("step"), "TopLabel"), Hux::Localizer::GetString("ID_LOG_CLAIMED"));

  windows->CloseAll();
  Settle();
  // An Action without listeners converts to false.
  EXPECT_FALSE(log->OnLogChanged) << "a closed popup must stop listening to the log";
  EXPECT_FALSE(WorldManager::PrimaryContinentContext()->caches().entityLookup.onChanged);
}

// Builds the gift directly, without the manager, and changes its fields between renderings to go
// through the states of a row.
TEST_F(LogPopupTest, GiftShowsItsReasonAndTheTimeLeft) {
  const auto gift = std::make_shared<RewardLogData>(Hux::JSON::Parse(R"({"_id": "gift", "type": "reward",
      "rewards": [{"t": "inv", "n": "wood", "q": 3}], "rewardData": {"rewardSource": "allianceLevelUp", "level": 4}})"));
  // Renders the row under a new parent each time and returns its label, with " !" added if the
  // claim button is shown.
  const auto textsOfRow = [&](double secondsLeft) {
    // Set relative to the current time just before rendering, so slow earlier steps don't use up
    // the seconds.
    gift->expireAt = Hux::Time::NowMS() + static_cast<std::int64_t>(secondsLeft * 1000);
    SocialActivity::MessageViewProperties row;
    row.message = std::make_shared<SocialActivity::Message>(gift, true);
    using ReactiveViewLayer::ViewContext;
    auto* parent = Create("Chat");
    ViewContext::RenderHierarchy(
        ViewContext::Element<RewardLogEntryView>("Gift", row, ViewContext::Flags::LoadPrefabSync), parent, {});
    EXPECT_EQ(TextOf(*parent, "Title"), "Alliance level 4");
    EXPECT_EQ(Hux::Util::FindAllComponents<RewardIcon>(parent).size(), 1);
    const bool canClaim = Hux::Util::GetObjectExactMatch(parent, "ClaimButton")->IsActive();
    return TextOf(*parent, "TopLabel") + (canClaim ? " !" : "");
  };
  // 100 seconds are 1 minute and 40 seconds. The pattern leaves the seconds open, as one may pass
  // before the label is made.
  EXPECT_THAT(textsOfRow(100), testing::MatchesRegex("1m .*left !"));
  EXPECT_EQ(textsOfRow(9), "Missed") << "a gift with only seconds left must not be claimable";
  gift->bClaimed = true;
  // With 100 seconds left the gift could still be claimed, so this label comes from bClaimed
  // alone.
  EXPECT_EQ(textsOfRow(100), "Collected");
}

TEST_F(LogPopupTest, ClaimedRewardsCanBeShownAndClosed) {
  // Hides the fixture's `log`: in this test the name means the captured log text, not the
  // LogManager.
  engine::LogForTest log;
  GachaModal::ShowRewards({{.type = "inv", .data = "wood", .quantity = 5}}, "Yours", "");
  Settle();
  EXPECT_TRUE(Part("GachaModal"));
  windows->CloseAll();
  Settle();
  // Errors while the window opens or closes might only show up as logged exceptions, so the log is
  // checked at the end.
  EXPECT_EQ(log.TakeText(engine::log::Level::Exception), "");
}

TEST_F(LogPopupTest, RewardsThatComeWhileOthersAreShownAreShownToo) {
  std::string closed;
  for (const std::string name : {"First", "Second"}) {
    // Takes `name` by value, because the callback runs after the loop variable is gone.
    GachaModal::ShowRewards({{.type = "inv", .data = "wood", .quantity = 5}}, name, "",
                            [&closed, name] { closed += name + " "; });
    Settle();
  }
  for (int i = 0; i < 2; ++i) {
    windows->CloseTop(Layer("Modal"));
    Settle();
  }
  // The second window lies on top of the first, so closing from the top ends "Second" before
  // "First".
  EXPECT_EQ(closed, "Second First ");
}

TEST_F(LogPopupTest, RewardsCanBeCollectedOnceTheDialogAboveThemCloses) {
  AddWindow("Modal", "Details");
  GachaModal::ShowRewards({{.type = "inv", .data = "wood", .quantity = 5}}, "Yours", "");
  Settle();
  const SceneObject& collect = *Part("CollectButtonContainer");
  // Covers the rewards before they have all been shown, so the collect button must wait until this
  // dialog is closed.
  Open("Modal", "Details");
  Settle();
  ASSERT_FALSE(collect.IsActive()) << "rewards must not be collectable before all were seen";
  windows->CloseTop(Layer("Modal"));
  // The button may take some frames to appear after the dialog closes, hence the wait.
  EXPECT_TRUE(Until([&] { return collect.IsActive(); }));
}

TEST_F(LogPopupTest, TagsDescribeTheBattle) {
  const auto text = [](const char* id) { return Hux::Localizer::GetString(id); };
  const struct {
    const char* combat;
    std::string text;
  } cases[] = {
      {R"("tags": "npc,attacking")", text("ID_LOG_PATROL")},
      {R"("tags": "rally,npc")", text("ID_LOG_RALLY_OUTPOST")},
      {R"("tags": "attacking", "nid": "n1")", text("ID_LOG_TRIAL")},
      {R"("tags": "rally,base,defending")", text("ID_LOG_RALLY") + text("ID_LOG_BASE") + " " + text("ID_LOG_DEFENSE")},
      {R"("tags": "harvest,attacking")", text("ID_LOG_RESOURCE") + " " + text("ID_LOG_ATTACK")}};
  for (const auto& each : cases) {
    // In the format string a doubled brace stands for a single one, so the tags "npc,attacking"
    // give {"combatData": {"tags": "npc,attacking"}}.
    const auto data = Hux::JSON::Parse(fmt::format(R"({{"combatData": {{{}}}}})", each.combat));
    EXPECT_EQ(CombatLogEntryView::GetCombatTypeFromTags(CombatLogData(data)), each.text) << each.combat;
  }
  // Without tags there is no "attacking", so the player counts as the defender.
  const CombatLogData lost(Hux::JSON::Parse(R"({"combatData": {"combatWon": true}})"));
  EXPECT_EQ(lost.result, 1);
  EXPECT_FALSE(lost.WasVictorious()) << "an attacker's victory must be a defeat for the player who defended";
}

TEST(ProgressBasedRewards, EachMilestoneHasAnEqualPartOfTheBar) {
  std::vector<WorldShared::RewardData> milestones(3);
  // The steps between the requirements are 100, 200 and 300, yet each must take up a third of the
  // bar.
  for (std::size_t i = 0; i < 3; ++i) milestones[i].requirement = std::array{100, 300, 600}[i];
  // The positions are percentages of the whole bar, while the method counts 100 for each
  // milestone, hence the factor 3. A progress of 200 is halfway from 100 to 300, so it has one and
  // a half parts: 150, or 50 percent of 300.
  for (const auto& [progress, position] : {std::pair(0, 0.0f), {50, 16.6667f}, {200, 50.0f}, {600, 100.0f}}) {
    EXPECT_NEAR(ProgressBasedRewardsView::GetProgressPosition(milestones, progress), position * 3, 0.01f) << progress;
  }
  // Without milestones there is no part to measure against, and the position is 0.
  EXPECT_EQ(ProgressBasedRewardsView::GetProgressPosition({}, 5), 0);
}

}  // namespace
