/*
 * Checks which mode the startup ends in when a developer setting, a notification, an unfinished
 * battle, a faction switch or tutorial progress has a say. Each test logs in, prepares the state
 * that should steer the choice and compares the name of the current state of GameModeCog.
 * LaunchAndGetMode drives the fragment for this, except in the test of a notification that arrives
 * during play, which ticks DeviceNotifCog instead. Managers and cogs are shared singletons, so the
 * state must be in place before the launch.
 */
#include "client/startup/fragments/StartFrag_LaunchGameplay.h"

#include "client/combat/session/CombatManager.h"
#include "client/kernel/CogManager.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/startup/DeviceNotifCog.h"
#include "client/startup/ProgressCog.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/core/LogForTest.h"

namespace {

using WylGameplay::GameModeCog;

// Only checks which mode is launched: entering it would need the scenes of town and map.
struct LaunchTest : LocalBackendTest {
  // Polls a new fragment without its StartFrag_Init or StartFrag_Enter, and runs one game frame
  // between two polls so that pending work can advance. The name is read only after the fragment
  // reports that it is done.
  std::string LaunchAndGetMode() {
    const auto& modes = *GameModeCog::GetInstance();
    WylApp::StartFrag_LaunchGameplay launch;
    while (!launch.StartFrag_UpdateUntilDone(*WylApp::StartupSequencer::GetInstance(), 0)) game.RunFrames(1);
    return modes.GetCurrentStateName();
  }
};

struct DeveloperStart {
  bool isDeveloper;
  const char* destination;
  const char* mode;
};
struct DeveloperLaunchTest : LaunchTest, testing::WithParamInterface<DeveloperStart> {
  // The settings are a singleton that outlives the test, so a destination left in them would steer
  // the launches of later tests.
  ~DeveloperLaunchTest() override { DeveloperSettings::Instance() = {}; }
};

TEST_P(DeveloperLaunchTest, OnlyDevelopersCanChooseTheFirstMode) {
  LogIn();
  cog().SetReleaseMode(!GetParam().isDeveloper);
  DeveloperSettings::Instance().defaultModeOrScene = GetParam().destination;
  EXPECT_EQ(LaunchAndGetMode(), GetParam().mode);
}
// The second and the last row ask for the same destination and differ only in isDeveloper: Zoo
// leads a developer to t_to_zoo, but in release mode the setting is ignored and the player lands
// in t_to_region.
INSTANTIATE_TEST_SUITE_P(Destinations, DeveloperLaunchTest,
                         testing::Values(DeveloperStart{true, "", "t_to_mode_select"},
                                         DeveloperStart{true, "Zoo", "t_to_zoo"},
                                         DeveloperStart{true, "LettersPopup", "t_to_debug_window"},
                                         DeveloperStart{false, "Zoo", "t_to_region"}));

TEST_F(LaunchTest, NotificationIsFollowedOnce) {
  LogIn();
  const auto& notifications = *WylApp::DeviceNotifCog::GetInstance();
  // This is a reference to the info that the launch reads too, so the edits below reach it without
  // being passed on.
  WylApp::StartupRuntimeInfo& info = WylApp::StartupSequencer::GetInstance()->SharedStartupRuntimeInfo();
  info.entryMode = "Moon";
  // Examining only tells that a notification is pending, so even the unknown mode Moon counts.
  // Whether it can be followed is decided by ProcessNotifs.
  EXPECT_TRUE(notifications.ForStartup_ExaminePendingNotifs(info));
  EXPECT_FALSE(notifications.ProcessNotifs(info)) << "an unknown entry mode must not redirect the start";
  info.entryMode = "World";
  info.worldHex = "12";
  EXPECT_EQ(LaunchAndGetMode(), "t_to_world");
  // The launch has used up the notification. If it were still pending, the next startup would be
  // redirected again.
  EXPECT_FALSE(notifications.ForStartup_ExaminePendingNotifs(info));
}

TEST_F(LaunchTest, NotificationOpenedWhilePlayingChangesTheMode) {
  LogIn();
  WylCommon::CogManager cogs(*WylCommon::IApparatus::Live());
  auto& notifications = *WylApp::DeviceNotifCog::GetInstance();
  notifications.notifInfo.emplace().entryMode = "World";
  // No launch fragment takes part here: a single tick of the cog must pick up notifInfo and change
  // the mode.
  notifications.Cog_UpdateTickMain(cogs, 0);
  EXPECT_EQ(GameModeCog::GetInstance()->GetCurrentStateName(), "t_to_world");
}

TEST_F(LaunchTest, PlayerReturnsToTheBattleTheyLeft) {
  LogIn();
  // Release mode keeps DeveloperSettings out of the choice, so that only the battle can decide.
  cog().SetReleaseMode(true);
  auto battle = std::make_shared<CombatInstanceData>();
  battle->BattleKnobId = "0f8fad5b-d9cb-469f-a165-70867728950e";
  battle->Players.emplace_back().Uid = LocalPlayerUtils::uid();
  hub().GetManager<CombatManager>()->AddCombat(battle);
  EXPECT_EQ(LaunchAndGetMode(), "t_to_combat");
}

TEST_F(LaunchTest, SwitchingFactionsSignsInAgain) {
  LogIn();
  hub().GetManager<PlayerDataManager>()->SwitchFaction("Kovant", "NUE", "", [](const std::string&, const auto*) {
    ReactiveViewLayer::Dispatcher::Dispatch(WylApp::ProgressSwitchingFactions{.switchingFactions = true});
  });
  // The switch takes precedence over entering a gameplay mode. The flag must be cleared by the
  // launch, or the one after the new sign-in would find it still set.
  EXPECT_EQ(LaunchAndGetMode(), "t_to_startup");
  EXPECT_FALSE(WylApp::ProgressCog::GetInstance()->SwitchingFactions());
}

struct TutorialStop {
  std::vector<std::string> completed;
  bool forceRelocated;
  const char* currentModule;
  const char* mode;
};
struct TutorialLaunchTest : LaunchTest, testing::WithParamInterface<TutorialStop> {};

TEST_P(TutorialLaunchTest, TutorialResumesWhereItStopped) {
  LogIn();
  const engine::LogForTest log;
  NUEData& tutorial = *hub().GetManager<NUEDataManager>()->Data();
  tutorial.enabled = true;
  tutorial.completed = GetParam().completed;
  tutorial.forceRelocated = GetParam().forceRelocated;
  tutorial.currentModule = GetParam().currentModule;
  EXPECT_EQ(LaunchAndGetMode(), GetParam().mode);
}
// The middle rows differ only in forceRelocated, which moves the player from t_to_region to
// t_to_world once arrival is completed. The last row keeps the flag but names an unknown module,
// and falls back to t_to_region.
INSTANTIATE_TEST_SUITE_P(Stops, TutorialLaunchTest,
                         testing::Values(TutorialStop{{}, false, "", "t_to_nue_choose_faction"},
                                         TutorialStop{{"arrival"}, false, "", "t_to_region"},
                                         TutorialStop{{"arrival"}, true, "", "t_to_world"},
                                         TutorialStop{{"arrival"}, true, "nobody knows this one", "t_to_region"}));

}  // namespace
