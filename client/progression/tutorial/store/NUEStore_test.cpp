/*
 * Drives the NUEStore singleton with dispatched actions, manager events, taps and clock ticks, and
 * checks which module and step the player's record then holds. The fixture supplies rules made for
 * these tests, logs a player in and starts the store; its destructor cleans up because the store
 * outlives each fixture. Tests often write a module and step straight into the record and then
 * enter a mode, which makes the store take them up. Positions are compared as text, where a lone
 * space means that no module is running.
 */
#include "client/progression/tutorial/store/NUEStore.h"

#include <gmock/gmock.h>

#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionActions.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/social/chat/ChatActions.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/EntityStore.h"
#include "client/world/map/SelectionStore.h"
#include "client/world/render/VerdanceClock.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;

// A new player on the tutorial island, with a few modules in the rules.
struct NUEStoreTest : PlayerTest {
  // Runs after the constructors of derived fixtures, which can therefore still change progress,
  // loginData and config before Login.
  void SetUp() override {
    loginData.Set("nueData", Hux::JSON::Parse(progress));
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    MenuStore::EnsureInstance();  // receives the HUD's flags from the tutorial
    tutorial.Startup();           // as at the start of each session
    Enter(true);
  }
  // RegionShutdown takes the store's OnUpdate off the time manager, and the action without a
  // continent replaces the one in the store, so that later tests meet neither.
  ~NUEStoreTest() override {
    Dispatcher::Dispatch(RegionShutdown());
    Dispatcher::Dispatch(ContinentContextChanged());
    FeatureBlockerManager::Instance().ClearAllFlags();
  }
  void Enter(bool isIsland) { Dispatcher::Dispatch(ContinentContextChanged{ClientContinentForTest(32, 4, isIsland)}); }
  // The first action sets the mode to Region and pauses a map lesson. Modules begin with the
  // second, when the town counts as ready.
  void EnterTown() {
    Dispatcher::Dispatch(RegionManagerInit());
    Dispatcher::Dispatch(SkyreaverRoostRegistered());
  }
  // Gives the live record, not a copy. Writing to it notifies nobody, so a test must enter a mode
  // or raise OnNUEDataChanged for the store to react.
  static NUEData& Progress() { return *Of<NUEDataManager>().Data(); }
  static std::string At() { return Progress().currentModule + " " + Progress().currentStep; }
  // A TapGO step compares the id with the last part of its continueValue: for Town/Hut/Door, Door
  // goes on and Hut does not. TapAnywhere steps need no id.
  void Tap(std::string clickId = {}) { Dispatcher::Dispatch(NUEContinueClick{std::move(clickId)}); }
  std::size_t CountSaved() { return Calls("/world/zindleCommand/NUE/SetNUEStepComplete").size(); }

  std::string progress = R"({"enabled": true, "chosenFaction": true, "version": 2})";
  NUEStore& tutorial = NUEStore::Instance();
  // The record names the running module by id but lists completed ones by refId: 201 is finished
  // when completed holds 1. Modules k and 204 share refId 4, so that entry covers both. The
  // faction of 204 is in lower case and must still match the player's Tehlani. No module leads to
  // j1 or to the chain from m1 to m3; tests write those steps into the record.
  const DataForTest rows{{"NUEModules.json", R"({
        "201": {"id": "201", "refId": "1", "enabled": true, "triggers": ["EnterRegion"], "firstStepId": "a1",
                "requiredMode": "Region", "endingHudVisibility": ["Chat", "Store"]},
        "k": {"id": "k", "refId": "4", "enabled": true, "triggers": ["OnModuleComplete"], "firstStepId": "a1",
              "faction": "Kovant"},
        "bad": {"id": "bad", "refId": "9", "enabled": true, "triggers": ["OnModuleComplete"], "firstStepId": "a1",
                "requiredStatus": ["NumUnlockedTroops|many"]},
        "seen": {"id": "seen", "refId": "3", "enabled": true, "triggers": ["OnModuleComplete"], "firstStepId": "c1",
                 "autoCompleteStatus": ["ItemInInventory|wood"]},
        "210": {"id": "210", "refId": "10", "enabled": true, "triggers": ["WinCombat"], "firstStepId": "c1",
                "requiredMode": "Combat"},
        "215": {"id": "215", "refId": "15", "enabled": true, "firstStepId": "h1", "requiredMode": "World"},
        "2133": {"id": "2133", "refId": "133", "enabled": true, "triggers": ["AllWindowsClosed"], "firstStepId": "w1",
                 "requiredMode": "Region"},
        "2138": {"id": "2138", "refId": "138", "enabled": true, "triggers": ["AllWindowsClosed"], "firstStepId": "w1",
                 "requiredMode": "Region", "repeatable": true},
        "289": {"id": "289", "refId": "89", "enabled": true, "triggers": ["OnChatInput"], "firstStepId": "h1"},
        "253": {"id": "253", "refId": "53", "enabled": true, "firstStepId": "h1", "requiredMode": "World",
                "repeatable": true},
        "204": {"id": "204", "refId": "4", "enabled": true, "preReqIds": ["201"], "faction": "tehlani",
                "triggers": ["OnModuleComplete", "EnterRegion"], "firstStepId": "b0", "requiredMode": "Region",
                "requiredStatus": ["OnNUEIsland"]}})"},
                         {"NUESteps.json", R"({
        "a1": {"id": "a1", "nextStepId": "a2", "continueType": "TapGO", "continueValue": "Town/Hut/Door",
               "hudVisibilityFlags": ["Chat", "Store"], "disabledFeatures": ["ALL_GAME_ELEMENTS"],
               "enabledFeatures": ["HARVEST"]},
        "a2": {"id": "a2", "continueType": "TapAnywhere", "savePoint": true, "exitActionType": "Advance"},
        "b0": {"id": "b0", "nextStepId": "b1", "enterActionType": "FixupResources", "continueType": "TapAnywhere"},
        "b1": {"id": "b1", "nextStepId": "b2", "enterActionType": "Delay", "enterActionValue": "2.5"},
        "b2": {"id": "b2", "continueType": "ExitMode", "continueValue": "Region"},
        "c1": {"id": "c1"},
        "h1": {"id": "h1", "nextStepId": "h2", "continueType": "TapAnywhere"},
        "h2": {"id": "h2", "nextStepId": "h3", "continueType": "WMSelection"},
        "h3": {"id": "h3"},
        "j1": {"id": "j1", "continueType": "AutoJoinCombat"},
        "m1": {"id": "m1", "nextStepId": "m2", "continueType": "WMSelection"},
        "m2": {"id": "m2", "nextStepId": "m3", "continueType": "TapGO", "wantsClickBlocker": true},
        "m3": {"id": "m3", "continueType": "TapGO", "wantsClickBlocker": true},
        "w1": {"id": "w1", "type": "NoWindows", "continueType": "WindowOpened"}})"},
                         {"world_harvesting.json", "{}"},
                         {"audio.json", "{}"}};
};

TEST_F(NUEStoreTest, ModuleRunsStepByStepAndNextOneFollows) {
  Dispatcher::Dispatch(RegionManagerInit());
  EXPECT_EQ(At(), " ") << "the tutorial must not begin before the town is ready";
  Dispatcher::Dispatch(SkyreaverRoostRegistered());
  EXPECT_EQ(At(), "201 a1");
  EXPECT_EQ(static_cast<int>(MenuStore::Instance().GetState()->NUEVisibilityFlags), 8 | 2048);
  EXPECT_TRUE(FeatureBlockerManager::Instance().IsElementEnabled(GameElement::HARVEST));
  EXPECT_FALSE(FeatureBlockerManager::Instance().IsElementEnabled(GameElement::QUESTS));
  Tap("Hut");
  EXPECT_EQ(At(), "201 a1");
  Tap("Door");
  EXPECT_EQ(At(), "201 a2");
  TakeCalls();
  // Ends 201, and OnModuleComplete then looks for a successor: k is for Kovant, the status of bad
  // has no number, seen is completed at once by its autoCompleteStatus, and 204 has its
  // prerequisite, mode and island.
  Tap();
  EXPECT_EQ(At(), "204 b0") << "a broken module and one of the other faction must not begin";
  EXPECT_THAT(Progress().completed, ElementsAre("1", "3"));
  EXPECT_TRUE(
      Until(world, [&] { return CountSaved() > 1 && !Calls("/world/zindleCommand/NUE/NUEFixupResources").empty(); }));
  // Until stops as soon as the expected calls are there. A few more frames give a surplus call
  // time to show up before the exact counts.
  world.RunFrames(5);
  EXPECT_EQ(CountSaved(), 2) << "only the save point and the skipped module may be saved";
  EXPECT_EQ(Calls("/world/zindleCommand/NUE/NUEFixupResources").size(), 1u) << "the first step must begin only once";

  const auto tick = [] { NoxTimeManager::Instance().OnUpdate(); };
  Tap();
  tick();
  EXPECT_EQ(At(), "204 b1");
  // b1 waits 2.5 seconds. The tick above came too early to end it; 60 seconds later the next one
  // does.
  Hux::Time::SetNow(Hux::Time::Now() + 60);
  tick();
  EXPECT_EQ(At(), "204 b2");
  // b2 waits for the end of Region. HandleModeShutDown advances it before setting the mode to
  // None, and since b2 has no next step, the module ends.
  Dispatcher::Dispatch(RegionShutdown());
  EXPECT_EQ(At(), " ");
  EXPECT_EQ(tutorial.GetState()->gameMode, "None");
}

TEST_F(NUEStoreTest, HudIsHiddenBeforeFirstStep) {
  const auto allowed = [] { return MenuStore::Instance().GetState()->NUEVisibilityFlags; };
  const auto takeRecord = [] { Of<NUEDataManager>().OnNUEDataChanged(Of<NUEDataManager>().Data()); };
  // Sets the opposite of what is expected, so that an earlier None cannot satisfy the check.
  Dispatcher::Dispatch(SetNUEVisibilityFlags{HUDVisibilityFlags::Default});
  takeRecord();
  EXPECT_EQ(allowed(), HUDVisibilityFlags::None);
  Dispatcher::Dispatch(SetNUEVisibilityFlags{HUDVisibilityFlags::Default});
  // No mode has been entered yet, so gameMode is empty and prepareHud updates the HUD even though
  // the tutorial is on.
  Dispatcher::Dispatch(RegionInitialized());
  EXPECT_EQ(allowed(), HUDVisibilityFlags::None)
      << "what the record allows may have been decided before the rules came";
  EnterTown();
  EXPECT_EQ(allowed(), HUDVisibilityFlags::Chat | HUDVisibilityFlags::Store);
}

TEST_F(NUEStoreTest, HudIsHiddenWhileFactionChoiceIsPending) {
  Progress().chosenFaction = false;
  Of<NUEDataManager>().OnNUEDataChanged(Of<NUEDataManager>().Data());
  EXPECT_EQ(MenuStore::Instance().GetState()->NUEVisibilityFlags, HUDVisibilityFlags::None);
}

TEST_F(NUEStoreTest, NoNightFallsOnTheMap) {
  auto* clock = engine::SceneObject::Create("Clock")->Add<VerdanceClock>();
  Progress().completed = {"1", "3", "4", "24"};
  Dispatcher::Dispatch(WorldReady());
  EXPECT_TRUE(clock->IsAlwaysSunny);
  EnterTown();
  EXPECT_FALSE(clock->IsAlwaysSunny);
}

TEST_F(NUEStoreTest, NoModuleStartsWhileBlockedOrBusy) {
  // The town is not reported ready, so no module starts by itself and the results of
  // HandleGameAction show whether the call started one.
  Dispatcher::Dispatch(RegionManagerInit());
  Dispatcher::Dispatch(BlockNUE{true});
  EXPECT_FALSE(tutorial.HandleGameAction("EnterRegion"));
  Dispatcher::Dispatch(BlockNUE{false});
  EXPECT_TRUE(tutorial.HandleGameAction("EnterRegion"));
  EXPECT_FALSE(tutorial.HandleGameAction("EnterRegion"));
  tutorial.SetModuleComplete();
  EXPECT_EQ(At(), "204 b0");
}

// On the island IsMereHint is false, because the island is not complete, and the hint survives the
// shutdown. Elsewhere it is true; 2133 is not repeatable, so EndHint records refId 133 before it
// cancels the module. The single entry at the end shows that the island pass recorded nothing.
TEST_F(NUEStoreTest, IgnoredHintEndsWhenPlayerLeavesTown) {
  for (const bool isIsland : {true, false}) {
    Enter(isIsland);
    Progress().currentModule = "2133";
    Progress().currentStep = "w1";
    EnterTown();
    EXPECT_TRUE(Hux::WindowManager::Config.AllowBackButtonPress()) << "the hint needs none of the open windows";
    Dispatcher::Dispatch(RegionShutdown());
    EXPECT_EQ(At(), isIsland ? "2133 w1" : " ");
  }
  EXPECT_THAT(Progress().completed, ElementsAre("133")) << "buttons must be hidden only on the first visit";
}

TEST_F(NUEStoreTest, GuidedTourReplacesHint) {
  Enter(/*isIsland=*/false);
  Progress().currentModule = "2133";
  Progress().currentStep = "w1";
  EnterTown();
  struct EndlessTour : BTBehavior {
    Status Update() override { return Status::Running; }
  };
  const auto tick = [] { NoxTimeManager::Instance().OnUpdate(); };
  TourManager::Instance().StartTour(std::make_unique<EndlessTour>());
  tick();
  EXPECT_EQ(At(), " ") << "there must be only one arrow";
  TourManager::Instance().CancelActiveTour();
  tick();
  // With no module running, AllWindowsClosed is raised half a second late, and 60 seconds outlast
  // that. The interrupted 2133 is not repeatable and counts as complete, which leaves 2138 for the
  // same trigger.
  Hux::Time::SetNow(Hux::Time::Now() + 60);
  tick();
  EXPECT_EQ(At(), "2138 w1");
}

TEST_F(NUEStoreTest, PlayerMustChooseNameDuringHint) {
  Enter(/*isIsland=*/false);
  Progress().currentModule = "2133";
  Progress().currentStep = "w1";
  EnterTown();
  // A running module normally keeps others from starting. 289 may replace 2133 because that is a
  // mere hint here: a NoWindows step waiting for WindowOpened, in its own mode and off the island.
  Dispatcher::Dispatch(SocialActivity::OnChatInput());
  EXPECT_EQ(At(), "289 h1");
}

TEST_F(NUEStoreTest, UnknownStepRestartsModuleAndUnknownModuleStops) {
  Progress().currentModule = "204";
  Progress().currentStep = "gone";
  EnterTown();
  EXPECT_EQ(At(), "204 b0");
  Dispatcher::Dispatch(RegionShutdown());
  Progress().currentModule = "lost";
  EXPECT_FALSE(tutorial.GetState()->WithMode("Region").NUEIsValid()) << "a module without rules must not be valid";
  Progress().completed = {"1", "3", "4"};
  EnterTown();
  EXPECT_EQ(At(), " ");
}

TEST_F(NUEStoreTest, PushKeepsLocalStep) {
  EnterTown();
  Tap("Door");
  // The push names the running module but no step. Since a1 is not a save point, the local step
  // can be ahead of the server's and must not be lost.
  Of<NUEDataManager>().Async("dataUpdated",
                             Hux::JSON::Parse(R"({"enabled": true, "chosenFaction": true, "currentModule": "201"})"));
  EXPECT_EQ(At(), "201 a2");
  EXPECT_EQ(tutorial.GetState()->nueData, Of<NUEDataManager>().Data());
}

TEST_F(NUEStoreTest, PlayerIsLedToTargetAgainIfArmyReturnsEmpty) {
  const auto notifyEntitiesChanged = [] { EntityStore::Instance().onLocalEntitiesChanged(); };
  for (const auto& [module, step] : {std::pair{"215", "h3"}, std::pair{"253", "j1"}}) {
    const std::string waiting = fmt::format("{} {}", module, step);
    Progress().currentModule = module;
    Progress().currentStep = step;
    // Set directly instead of with WorldReady, whose RepairHarvest would restart the module at
    // once because no army is out.
    tutorial.SetState(tutorial.GetState()->WithMode(NUEDataManager::Current(), "World"));
    notifyEntitiesChanged();
    EXPECT_EQ(At(), waiting) << "the player must not be sent back before the army has left";
    tutorial.context->caches().AddOrUpdate(
        EntityForTest(WorldShared::EntityType::Army, "army", {4, 4}, LocalPlayerUtils::uid()));
    // Lets the store note the army in hasArmyOut_. Without this call its later absence would not
    // count as a recall, because the store reacts to the change from an army out to none.
    notifyEntitiesChanged();
    EXPECT_EQ(At(), waiting);
    tutorial.SetState(tutorial.GetState()->WithDelay(5));
    Enter(true);  // now without the army
    notifyEntitiesChanged();
    // h2 is the WMSelection step in the chain of both modules. For 253 it has to be found from the
    // module's first step, as no step leads to j1.
    EXPECT_EQ(At(), fmt::format("{} h2", module));
    EXPECT_EQ(tutorial.GetState()->nueDelay, 0) << "the tutorial must not go on before the player selects the target";
  }
}

TEST_F(NUEStoreTest, PlayerCanGatherBeforeTheLastBattle) {
  using ReactiveViewLayer::ViewStateTracker;
  engine::SceneObject::Create("Views")->Add<ViewStateTracker>()->Push(ViewStateTracker::GameMode::World);
  const SelectionStore& selection = SelectionStore::Instance();
  Enter(true);
  Dispatcher::Dispatch(WorldInitialized());
  tutorial.context->caches().AddOrUpdate(ObjectForTest(WorldShared::ObjectType::Harvestable, "pool", {12, 12}));
  Progress().currentModule = "253";
  Progress().currentStep = "m1";
  tutorial.SetState(tutorial.GetState()->WithMode(NUEDataManager::Current(), "World"));
  const auto tap = [&](HexPos hex) {
    Dispatcher::Dispatch(WorldTouchTapped{{WorldObjectType::Hex, {}, hex, {}}});
    return selection.GetState()->SelectedHexPos;
  };
  // While a WMSelection step runs, a tap on this bare hex selects nothing, but the hex with
  // something to harvest stays selectable.
  EXPECT_EQ(tap({7, 7}), HexPos::Invalid);
  EXPECT_EQ(tap({12, 12}), HexPos(12, 12));
  Dispatcher::Dispatch(WorldShutdown());
}

TEST_F(NUEStoreTest, LessonOnTheMapPausesAtHome) {
  Progress().currentModule = "253";
  Progress().currentStep = "m1";
  EnterTown();
  EXPECT_EQ(At(), "201 a1");
  // Makes room, since ResumeMapLesson does not replace an active module that cannot be overridden.
  // It then restores m1, but RepairHarvest finds no army and restarts 253 at its firstStepId, h1.
  tutorial.CancelCurrentModule();
  Dispatcher::Dispatch(WorldReady());
  EXPECT_EQ(At(), "253 h1") << "without an army out, the lesson must begin again";
}

TEST_F(NUEStoreTest, PausedLessonDoesNotReturnInNextSessionOrOnceItIsComplete) {
  // 215 is paused at whatever step it has, here h3, while 253 is paused only at a WMSelection
  // step. The cancel removes 201, which starts in the town.
  const auto pause = [&] {
    Progress().currentModule = "215";
    Progress().currentStep = "h3";
    EnterTown();
    tutorial.CancelCurrentModule();
  };
  pause();
  tutorial.Startup();
  Dispatcher::Dispatch(WorldReady());
  EXPECT_EQ(At(), " ") << "another player may have logged in";
  pause();
  Progress().completed = {"15"};
  Dispatcher::Dispatch(WorldReady());
  EXPECT_EQ(At(), " ");
}

TEST_F(NUEStoreTest, PlayerIsLedBackToLostButton) {
  const auto mayClose = [] { return Hux::WindowManager::Config.AllowBackButtonPress(); };
  Progress().currentModule = "253";
  Progress().currentStep = "m3";
  tutorial.SetState(tutorial.GetState()->WithMode(NUEDataManager::Current(), "World"));
  EXPECT_FALSE(mayClose()) << "the back key must not close what the tutorial needs";
  // m2 waits for a button as well, so the way back leads past it to m1, where the player selects
  // on the map again.
  NUETapBlocker::RecoverLostButton();
  EXPECT_EQ(At(), "253 m1");
  EXPECT_FALSE(mayClose()) << "this must not depend on whether the step lets the player move freely";
}

struct LateVictoryTest : NUEStoreTest {
  LateVictoryTest() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<CombatManager>);
    loginData.Set("combats", engine::Json::List());
  }
};

TEST_F(LateVictoryTest, CountsWhereverThePlayerIs) {
  EnterTown();
  CombatOutcomeEvent outcome;
  outcome.outcome = CombatOutcome::Defeat;
  Of<CombatManager>().CombatOutcome(outcome);
  EXPECT_THAT(Progress().completed, testing::IsEmpty());
  outcome.outcome = CombatOutcome::Victory;
  // 210 requires Combat mode and the player is in Region, so this records refId 10 without running
  // the module.
  Of<CombatManager>().CombatOutcome(outcome);
  EXPECT_THAT(Progress().completed, ElementsAre("10"));
  EXPECT_EQ(At(), "201 a1") << "a victory elsewhere must not move the town's tutorial";
}

TEST_F(LateVictoryTest, EndsModuleOfLastBattleAtAnyStep) {
  // With 210 already complete, the victory counts for 253. Its step h1 waits for a tap, which must
  // not matter.
  Progress().completed = {"10"};
  Progress().currentModule = "253";
  Progress().currentStep = "h1";
  CombatOutcomeEvent outcome;
  outcome.outcome = CombatOutcome::Victory;
  Of<CombatManager>().CombatOutcome(outcome);
  EXPECT_EQ(At(), " ");
}

struct NoTutorialTest : NUEStoreTest {
  NoTutorialTest() { progress = R"({"enabled": false, "completed": []})"; }
};

TEST_F(NoTutorialTest, EverythingIsAllowed) {
  EnterTown();
  EXPECT_EQ(At(), " ");
  EXPECT_EQ(MenuStore::Instance().GetState()->NUECurrencyFlags, HUDCurrencyFlags::All);
  EXPECT_EQ(MenuStore::Instance().GetState()->NUEVisibilityFlags, HUDVisibilityFlags::Default);
  EXPECT_TRUE(Hux::WindowManager::Config.AllowBackButtonPress());
  EXPECT_FALSE(NUEUtils::IsNUEOnRails());
  EXPECT_TRUE(NUEUtils::WantsEventsHUDButton() && NUEUtils::CanAskForHelp() && NUEUtils::CanCollectGacha());
}

}  // namespace
