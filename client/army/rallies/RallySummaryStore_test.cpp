/*
 * Drives the store and the summary popup against a local backend. Entities go into the continent's
 * caches, battles are announced through CombatManager, and the end of a rally arrives as a
 * serialized message at PortalManager. The tests then read the store's state or find widgets in
 * the popup by their path. Because handling and animations take time, they let frames pass with
 * Settle, RunFrames or Until before they check a result.
 */
#include "client/army/rallies/RallySummaryStore.h"

#include <gmock/gmock.h>

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/data/JSON.h"
#include "client/modes/combat/CombatRallySummaryMode.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Class.h"
#include "engine/core/Time.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::GroupState;
using WorldShared::ParticipantState;

// Sets up a player who is logged in, with the feature active and a continent in place, and offers
// helpers that put groups on the map, join battles and end the rally.
struct RallySummaryTest : LocalBackendTest {
  RallySummaryTest() {
    LogIn();
    // The store ignores joined battles while this feature is inactive.
    hub().GetManager<FeatureKillManager>()->OnData(
        engine::Json::Table({{"features", engine::Json::Table({{"CombatRallySummaryMode", engine::Json::Table()}})}}),
        [](bool) {});
    hub().GetManager<WorldManager>()->SetPrimaryContinentContext(context);
    // Gives the store the continent in which it looks up both sides; the WorldInitialized after it
    // then resets the state, so a test starts without a rally.
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Dispatcher::Dispatch(WorldInitialized());
  }
  ~RallySummaryTest() override {
    // The reset comes first and releases the observed sector; only then is the context taken away.
    Dispatcher::Dispatch(WorldInitialized());
    Dispatcher::Dispatch(ContinentContextChanged{});
  }

  // Puts a fighting army on the map whose group has room for `size` participants. It always gets
  // the same two, "one" still fighting and "two" defeated. AddOrUpdate makes the store look again,
  // so a call after Join plays an entity that appears late.
  std::shared_ptr<EntityData> Group(const char* eid, const char* opponent, int size) {
    const auto entity = EntityForTest(EntityType::Army, eid, {3, 3}, 7, ++time_);
    entity->groupData.emplace(GroupState::Fighting, 0, size);
    entity->groupData->opponentId = opponent;
    entity->groupData->participants = {{"one", 7, 0, ParticipantState::Fighting},
                                       {"two", 8, 0, ParticipantState::Defeated}};
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  // Announces a battle with a single player in it. Any id other than the local player's makes the
  // local player a mere onlooker.
  static void Join(const char* matchmaker, std::int64_t fighter) {
    const auto battle = std::make_shared<CombatInstanceData>();
    battle->WorldData.emplace().matchmakerEntity = matchmaker;
    battle->Players.emplace_back().Uid = fighter;
    hub().GetManager<CombatManager>()->OnJoinedCombat(battle);
  }
  // Writes both sides as text into the message and sends the whole as bytes, so that reading them
  // back is tested too. The tests wait for the effect instead of expecting it on return.
  void EndRally(const EntityData& attacker, const EntityData& defender, const char* winner) {
    WorldShared::RallyEndedMessage message;
    message.winnerEid = winner;
    message.attackerEntityBlob = engine::WriteRecord(attacker).ToText();
    message.defenderEntityBlob = engine::WriteRecord(defender).ToText();
    const std::string text = engine::WriteRecord(message).ToText();
    hub().GetManager<PortalManager>()->HandleMessage(std::make_shared<Hux::Zentro::ProdderMessage>(
        Hux::Zentro::ProdderMessage::Properties{{"messageType", "rallyEnded"}},
        std::vector<engine::Bytes>{{text.begin(), text.end()}}));
  }
  // Called anew for each check, because the handlers replace the state rather than change it.
  static std::shared_ptr<const RallySummaryState> State() { return RallySummaryStore::Instance().GetState(); }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();

 private:
  // Counts up with each call of Group, so no two groups of a test get the same value.
  std::int64_t time_ = 0;
};

// Joins while only "camp" is on the map, so the opponent has to be filled in later, and then
// follows the same rally through further battles to its end.
TEST_F(RallySummaryTest, FollowsBothSidesToTheEnd) {
  Group("camp", "mates", 5);
  Join("camp", LocalPlayerUtils::uid());
  ASSERT_TRUE(State()->Entity);
  EXPECT_FALSE(State()->OpponentGroup);
  const auto mates = Group("mates", "camp", 5);
  EXPECT_EQ(State()->OpponentGroup, mates) << "an opponent that appears after the join must be picked up";

  Join("camp", LocalPlayerUtils::uid());
  EXPECT_TRUE(State()->ShouldShowSummaryOnJoin) << "each of the player's own battles must open the summary";
  // Player 99 is not the local player and no transition has set DidAutoJoin, so the rally goes on
  // without opening the summary.
  Join("camp", 99);
  EXPECT_TRUE(State()->Entity);
  EXPECT_FALSE(State()->ShouldShowSummaryOnJoin) << "other players' battles must not open the summary";

  const auto setHealthBack = [](EntityData& side, const char* reason) {
    auto& participant = side.groupData->participants.back();
    participant.healthBackId = reason;
    participant.preHealthBackHealth = 0.25f;
  };
  // Both groups have a participant "two", so the record of the defender replaces that of the
  // attacker in HealthBackData. Both start from 0.25, which makes the check below hold either way.
  setHealthBack(*State()->Entity, "NONE");
  setHealthBack(*mates, "VICTORY");
  EndRally(*State()->Entity, *mates, "mates");
  ASSERT_TRUE(Until([] { return State()->HasOutcome(); }));
  EXPECT_EQ(State()->Entity->eid, "camp") << "the sides must not swap, whoever attacked";
  EXPECT_EQ(State()->OpponentGroup->eid, "mates");
  EXPECT_EQ(State()->HealthBackData.at("two").healthFrom, 0.25f);
  EXPECT_EQ(State()->HealthBackIdAttacker, "") << "a health-back reason missing from the rules must be dropped";
  EXPECT_EQ(State()->HealthBackIdDefender, "VICTORY");
}

// Participant "two" is defeated from the start, so the first one decides: Ready keeps the mode at
// Participants, Exhausted leaves no defender and gives Base. The first pass starts a new rally and
// the second joins it again, which covers both places where OnJoinedCombat picks the mode.
TEST_F(RallySummaryTest, BaseIsNextOnceItsDefendersAreDone) {
  const auto base = Group("camp", "mates", 5);
  base->type = EntityType::Base;
  for (const auto& [first, mode] : {std::pair(ParticipantState::Ready, RallySummaryMode::Participants),
                                    {ParticipantState::Exhausted, RallySummaryMode::Base}}) {
    base->groupData->participants[0].state = first;
    Join("camp", LocalPlayerUtils::uid());
    EXPECT_EQ(State()->Mode, mode);
  }
}

// Covers three moments at which the limit of one army can become known: at the join, when the
// matchmaker appears after the join, and when the opponent appears last.
TEST_F(RallySummaryTest, BattleOfASingleArmyIsNotARally) {
  Group("camp", "mates", 1);
  Join("camp", LocalPlayerUtils::uid());
  EXPECT_TRUE(State()->MatchmakerEID.empty());
  Join("late", LocalPlayerUtils::uid());  // after a start, the map may still be loading
  Group("late", "mates", 1);
  EXPECT_TRUE(State()->MatchmakerEID.empty());
  // This group has room for five and its opponent is unknown, so the rally is tracked until
  // "raider" shows up.
  Group("base", "raider", 5);
  Join("base", LocalPlayerUtils::uid());
  EXPECT_FALSE(State()->MatchmakerEID.empty());
  Group("raider", "base", 1);  // becomes known after the base that it attacks
  EXPECT_TRUE(State()->MatchmakerEID.empty());
}

// Shows "mates", the opponent, on the left and "camp", the matchmaker, on the right, first during
// the rally and then after its end.
TEST_F(RallySummaryTest, SummaryShowsRemainingArmiesAndThenTheOutcome) {
  // A fixed time step keeps the animations independent of how fast the test runs.
  const engine::time::FixedStep step{0.1f};
  const auto camp = Group("camp", "mates", 5);
  const auto mates = Group("mates", "camp", 3);
  // Leaves "camp" with its one fighting participant, so that the two sides differ: "mates" has 1
  // of 2 standing, "camp" 1 of 1.
  camp->groupData->participants.pop_back();
  context->caches().AddOrUpdate(EntityForTest(EntityType::Army, "one", {3, 3}, 7));
  Join("camp", LocalPlayerUtils::uid());
  CombatRallySummaryPopup::Open();
  Settle();
  const engine::SceneObject* view = windows->Peek(QueltWindowLayer::Popup())->screenObject->Find("ControllerView");
  ASSERT_TRUE(view);
  const auto standingText = [&](const char* side) {
    return view->Find("Header/Anchor/Header" + std::string(side) + "Container/Label2")->Get<toolkit::Label>()->Text();
  };
  EXPECT_EQ(standingText("Left"), "1/2");
  EXPECT_EQ(standingText("Right"), "1/1");
  // Slots count from 0. With room for 3 on the left, slot 2 is the last open one and slot 3 is
  // locked; with room for 5 on the right, slot 3 is open.
  const auto isLocked = [&](const char* side, const char* slot) {
    const std::string panel = "Layout/" + std::string(side) + "Container/" + side + "Details/ParticipantsContent/";
    return view->Find(panel + "GroupView/Grid/StatusView" + slot + "/LockIcon")->Get<toolkit::Widget>()->IsRendering();
  };
  EXPECT_FALSE(isLocked("Left", "2"));
  EXPECT_TRUE(isLocked("Left", "3"));
  EXPECT_FALSE(isLocked("Right", "3"));
  const auto& continueLabel = *view->Find("Layout/TapToContinueLabel")->Get<toolkit::Widget>();
  EXPECT_FALSE(continueLabel.Owner().IsActive());
  auto& healed = mates->groupData->participants[0];
  healed.healthBackId = "VICTORY";
  healed.preHealthBackHealth = 0.25f;
  healed.buildingHealthData = {{1000, 250, 1000, 100}};
  // Here the opponent is the attacker, so OnRallyEnded has to match the sides by id for "mates" to
  // stay on the left.
  EndRally(*mates, *camp, "mates");
  ASSERT_TRUE(Until([] { return State()->HasOutcome(); }));
  const auto& health =
      *view->Find("Layout/LeftContainer/LeftDetails/ParticipantsContent/GroupView/Grid/StatusView0/Health")
           ->Get<toolkit::ProgressBar>();
  // The bar has to show the health before the refund, 0.25, and then rise to 0.75. Waiting for the
  // values in this order proves that it starts from the old one.
  EXPECT_TRUE(Until([&] { return health.Value() == 0.25f; }));
  EXPECT_TRUE(Until([&] { return health.Value() == 0.75f; })) << "a victory must cost at most a quarter of the health";
  EXPECT_TRUE(Until([&] { return continueLabel.Owner().IsActive() && continueLabel.Alpha() == 1; }));
}

// Gives the base battle ids that the player does not get into. Each must lead to an attempt to
// join, after which the flags set by OnTransitionStart have to be undone again.
TEST_F(RallySummaryTest, PlayerGoesOnWaitingWhileOthersFightWithoutABattle) {
  using WylGameplay::GameModeCog;
  const auto outpost = Group("camp", "mates", 5);
  outpost->type = EntityType::Base;
  Join("camp", LocalPlayerUtils::uid());
  auto init = std::make_shared<WylGameplay::CombatModeInit>();
  init->combatData = std::make_shared<CombatInstanceData>();
  const auto lastBattle = std::make_shared<WylGameplay::CombatLordContext>(init);
  const auto goTo = [&](std::string_view mode, engine::Value data) {
    GameModeCog::GetInstance()->TransitionTo(mode, std::move(data), WylGameplay::TransitionType::None);
    return Until([] { return !GameModeCog::IsTransitioning(); });
  };
  ASSERT_TRUE(goTo(GameModeCog::MODE_COMBAT_RALLY_SUMMARY, WylGameplay::CombatRallySummaryInit{lastBattle}));
  // Counts the attempts, since the state could be back to waiting before a check ever sees it
  // changed.
  struct Ear {
    int attempts = 0;
    void On(const RallySummaryToCombatTransitionStart&) { ++attempts; }
  } ear;
  Dispatcher::RegisterHandler(&ear, &Ear::On);
  const auto goesOnWaiting = [&](const char* fight) {
    outpost->combatId = fight;
    const int attempts = ear.attempts;
    // The new attempt has to come first: the second condition already holds while the player
    // waits, so alone it would prove nothing.
    return Until([&] { return ear.attempts > attempts; }) &&
           Until([] { return State()->ShowNextRoundTimer && !State()->DidAutoJoin; });
  };
  EXPECT_TRUE(goesOnWaiting("first"));
  // The slow reply keeps the fetch of "second" under way while the summary tries to join the same
  // battle.
  backend.AddFault({.route = "/combat/fetchCombat", .delayMS = 1000});
  hub().GetManager<CombatManager>()->GetCombat("second", /*fetch=*/true);  // for the list of battles
  EXPECT_TRUE(goesOnWaiting("second"));
  // The ear is a local variable, so it must be unregistered before it goes out of scope.
  Dispatcher::UnregisterHandler(&ear, &Ear::On);
  // The summary mode was given lastBattle, so it is left before that battle is disposed.
  EXPECT_TRUE(goTo(GameModeCog::MODE_STARTUP, {}));
  Settle();
  lastBattle->Dispose();
}

TEST_F(RallySummaryTest, AnotherBattleCanReplaceAFinishedRally) {
  const engine::time::FixedStep step{0.1f};
  const auto camp = Group("camp", "mates", 5);
  const auto mates = Group("mates", "camp", 3);
  Join("camp", LocalPlayerUtils::uid());
  CombatRallySummaryPopup::Open();
  Settle();
  const engine::SceneObject* view = windows->Peek(QueltWindowLayer::Popup())->screenObject->Find("ControllerView");
  const auto& banner = *view->Find("Header/Anchor/HeaderLeftContainer/LeftWinnerGroup");
  EndRally(*mates, *camp, "mates");
  // The banner grows beyond its normal size and then settles at 1. Waiting for both places the
  // next steps right after its animation.
  ASSERT_TRUE(Until([&] { return banner.LocalScale().x > 1; }));
  ASSERT_TRUE(Until([&] { return banner.LocalScale().x == 1; }));
  // Four steps of 0.1 make 0.4 seconds, less than the default SecondsBeforeClaims of 1.
  game.RunFrames(4);
  hub().GetManager<LogManager>()->Async("log-add", Hux::JSON::Parse(R"({"result": {"type": "progress"}})"));
  Join("", LocalPlayerUtils::uid());  // another battle begins before the rewards are claimed
  // The empty matchmaker has reset the store in spite of the outcome, so the open popup must end
  // up without content.
  game.RunFrames(30);
  EXPECT_EQ(view->ChildCount(), 0);
}

// Player 99 fights and the local player only watches. The summary is opened from the battle's own
// window, and its play button must close it again.
TEST_F(RallySummaryTest, ObserverCanReturnFromTheSummaryToTheBattle) {
  Group("camp", "mates", 5);
  Group("mates", "camp", 5);
  Join("camp", 99);
  CombatStateWindow::Create(nullptr);
  Settle();
  CombatStateWindow::Instance()->OnRallySummaryButtonClicked();
  Settle();
  auto* button = windows->Peek(QueltWindowLayer::Popup())
                     ->screenObject->Find("ControllerView/Layout/PlayButtonContainer")
                     ->GetInChildren<CTAButton>();
  ASSERT_TRUE(button);
  button->TriggerOnClick();
  Settle();
  EXPECT_FALSE(CombatRallySummaryPopup::IsShowing());
}

TEST_F(RallySummaryTest, ThePopupStaysUntilThePlayerClosesIt) {
  Group("camp", "mates", 5);
  Group("mates", "camp", 5);
  Join("camp", LocalPlayerUtils::uid());
  CombatRallySummaryPopup::Open();
  Settle();
  EXPECT_TRUE(CombatRallySummaryPopup::IsShowing());
  // A general request to close popups must not end the summary, while closing the top window
  // directly does. Both IsShowing and the window layer are asked, because the two have to agree.
  NoxPopup::CloseAllPopups();
  Settle();
  EXPECT_TRUE(CombatRallySummaryPopup::IsShowing());
  EXPECT_TRUE(windows->Peek(QueltWindowLayer::Popup()));
  windows->CloseTop(QueltWindowLayer::Popup());
  Settle();
  EXPECT_FALSE(CombatRallySummaryPopup::IsShowing());
  EXPECT_FALSE(windows->Peek(QueltWindowLayer::Popup()));
}

}  // namespace
