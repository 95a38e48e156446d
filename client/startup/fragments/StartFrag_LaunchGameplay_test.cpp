#include "client/startup/fragments/StartFrag_LaunchGameplay.h"

#include "client/modes/GameModeCog.h"
#include "client/progression/NUEDataManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/SessionTest.h"
#include "client/startup/ProgressCog.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/DeveloperSettings.h"

namespace {

using WylGameplay::GameModeCog;

TEST_F(SessionTest, TheStartLeadsToWhereThePlayerLeftOff) {
  LogIn();
  GameModeCog& modes = *GameModeCog::GetInstance();
  const auto launched = [&] {
    WylApp::StartFrag_LaunchGameplay launch;
    while (!launch.StartFrag_UpdateUntilDone(*WylApp::StartupSequencer::GetInstance(), 0)) game.Frames(1);
    return modes.GetCurrentStateName();
  };
  std::string& wanted = DeveloperSettings::Instance().defaultModeOrScene;
  EXPECT_EQ(launched(), "t_to_mode_select");
  wanted = "Zoo";
  EXPECT_EQ(launched(), "t_to_zoo");
  cog().SetReleaseMode(true);
  EXPECT_EQ(launched(), "t_to_region");
  wanted.clear();

  engine::log::ToConsole(false);
  NUEData& tutorial = *hub().GetManager<NUEDataManager>()->Data();
  tutorial.enabled = true;
  EXPECT_EQ(launched(), "t_to_nue_choose_faction");
  tutorial.completed = {"arrival"};
  EXPECT_EQ(launched(), "t_to_region");
  tutorial.forceRelocated = true;
  EXPECT_EQ(launched(), "t_to_world");
  tutorial.currentModule = "nobody knows this one";
  EXPECT_EQ(launched(), "t_to_region");
  engine::log::ToConsole(true);

  hub().GetManager<PlayerDataManager>()->SwitchFaction("Kovant", "NUE", "", [](const std::string&, const auto*) {
    ReactiveViewLayer::Dispatcher::Dispatch(WylApp::ProgressSwitchingFactions{.switchingFactions = true});
  });
  EXPECT_EQ(launched(), "t_to_startup");
  EXPECT_FALSE(WylApp::ProgressCog::GetInstance()->SwitchingFactions());
}

}  // namespace
