#include "client/startup/fragments/StartFrag_LaunchGameplay.h"

#include "client/modes/DebugModes.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/startup/ProgressCog.h"
#include "client/startup/fragments/StartFrag_DownloadGameRules.h"
#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"
#include "client/startup/fragments/StartFrag_PrepareGameContext.h"
#include "client/startup/fragments/StartFrag_StartSession.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Movie.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/DeveloperSettings.h"
#include "engine/input/Input.h"

namespace WylApp {

using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;

static void GoTo(std::string_view mode, engine::Value data = {}) {
  GameModeCog::GetInstance()->TransitionTo(mode, std::move(data));
}

// Who works on the game may say where it begins; others get a choice.
static void EnterAsDeveloper() {
  const DeveloperSettings& settings = DeveloperSettings::Instance();
  if (!settings.testWindowName.empty()) {
    GoTo(GameModeCog::MODE_DEBUG_WINDOW,
         WylGameplay::DebugWindowMode::DebugWindowModeData{.windowName = settings.testWindowName});
  } else if (!settings.defaultModeOrScene.empty()) {
    GoTo(settings.defaultModeOrScene);
  } else {
    GoTo(GameModeCog::MODE_MODE_SELECT);
  }
}

void StartFrag_LaunchGameplay::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq
      .AddDependency<StartFrag_ZentroLogin, StartFrag_BundlesMountLocal, StartFrag_BundlesMountRemote,
                     StartFrag_StartSession, StartFrag_DownloadGameRules, StartFrag_DownloadOdrWait,
                     StartFrag_MovieAwaitFinish, StartFrag_PrepareContinentContext, StartFrag_PrepareGameContext>(
          *this);
}

void StartFrag_LaunchGameplay::StartFrag_Enter(StartupSequencer&) { Dispatcher::Dispatch(ProgressDisableRebootSelector()); }

bool StartFrag_LaunchGameplay::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  if (GameModeCog::GetInstance()->IsTransitioning()) return false;  // after a quick restart; it would not listen
  if (ProgressCog::GetInstance()->SwitchingFactions()) {
    Hux::Zentro::Hub::Instance()->Logout();  // whoever hears of that begins the start again, with the other account
    Dispatcher::Dispatch(ProgressSwitchingFactions{.switchingFactions = false});
  } else if (NetZentroFusionCog::GetInstance()->ReleaseMode() && engine::input::Touches().empty()) {
    GoTo(GameModeCog::MODE_REGION);
  } else {
    EnterAsDeveloper();
  }
  return true;
}

}  // namespace WylApp
