/*
 * Chooses where the player lands when the startup is over and starts the transition to that mode.
 * UpdateUntilDone tries the candidates in a fixed order: a pending change of faction, a tapped
 * notification, the tutorial, then the battle in progress or the region for release mode, and the
 * developer settings otherwise. The first that applies wins and ends the fragment. The helpers
 * above it return early in the same way, so the order of their tests is the order of precedence.
 */
#include "client/startup/fragments/StartFrag_LaunchGameplay.h"

#include "client/combat/session/CombatManager.h"
#include "client/modes/DebugModes.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/odr/ODRManager.h"
#include "client/sdk/services/NotificationsManager.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/commands/TutorialCommands.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/ZindleManager.h"
#include "client/startup/DeviceNotifCog.h"
#include "client/startup/fragments/StartFrag_DownloadGameRules.h"
#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"
#include "client/startup/fragments/StartFrag_PrepareGameContext.h"
#include "client/startup/fragments/StartFrag_StartSession.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Movie.h"
#include "client/startup/ProgressCog.h"
#include "client/startup/StartupSequencer.h"
#include "client/startup/TestEvent.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/core/Log.h"

namespace WylApp {

using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;

static void GoTo(std::string_view mode, engine::Value data = {}) {
  GameModeCog::GetInstance()->TransitionTo(mode, std::move(data));
}

// Returns the mode in which the current module of the tutorial takes place, or the base if it names none. If the player
// left during a battle, restarts the module that leads to that battle.
static std::string_view ModeToResume(const NUEData& tutorial) {
  const RulesFacade& rules = RulesFacade::Instance();
  // A copy, so that the error message at the end names this module even if a command sent below
  // changes the tutorial.
  const std::string module = tutorial.currentModule;
  const NUEModulesConfig* config = rules.GetNUEModuleConfig(module);
  // Only at the start of a module, which is when no step is recorded or the first one is. A player
  // who returns in the middle does not trigger the command.
  if (config && !config->minResources.empty() &&
      (tutorial.currentStep.empty() || tutorial.currentStep == config->firstStepId)) {
    ZindleManager::TryCommand(std::make_shared<Zindle::NUE::NUEVerifyMinResources>(module));
  }
  // A battle cannot be entered directly from here. If the current module needs combat and its
  // first prerequisite takes place in the region, that prerequisite is started and the region is
  // returned.
  if (config && config->requiredMode == GameModeCog::MODE_COMBAT && !config->preReqIds.empty()) {
    const std::string requiredModule = config->preReqIds.front();
    ZindleManager::TryCommand(std::make_shared<Zindle::NUE::StartNUEModule>(requiredModule));
    // From here on the prerequisite decides the mode. If it has no config, the mode is empty and
    // the function ends with the error and the region.
    config = rules.GetNUEModuleConfig(requiredModule);
  }
  const std::string mode = config ? config->requiredMode : "";
  // The configs have their own name for the choice of a faction, so it is translated before the
  // comparison with the mode constants.
  if (mode == "AccountSelect") return GameModeCog::MODE_NUE_CHOOSE_FACTION;
  for (const auto known : {GameModeCog::MODE_WORLD, GameModeCog::MODE_REGION, GameModeCog::MODE_CAMPAIGN}) {
    // Returns known and not mode, because a view of the local string would dangle after the
    // return.
    if (mode == known) return known;
  }
  // Also reached by a combat module without prerequisites, as combat is not among the modes
  // compared above.
  engine::log::Error("Error - Current NUE module has no game mode entry point: {}", module);
  return GameModeCog::MODE_REGION;
}

// Takes the player back to the battle that they left. Returns false if there is none.
static bool JoinActiveCombat() {
  auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  const std::int64_t uid = LocalPlayerUtils::uid();
  // The null test comes before the count, and the count has to be exactly 1 before the battle is
  // fetched and dereferenced below. With two or more battles the player is not sent to one of
  // them.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_JOIN_ON_APP_START) || !combats ||
      combats->GetNumCombatsByUid(uid) != 1) {
    return false;
  }
  combats->JoinCombat(combats->GetCombatByUid(uid)->BattleKnobId, /*observer=*/false, /*positionHash=*/0);
  // UpdateUntilDone does not get here while a transition is running, so true means that joining
  // has started one. On false the callers go to the region, and the player is not left without a
  // mode.
  return GameModeCog::IsTransitioning();
}

static void EnterTutorial(NUEData& tutorial) {
  // Without a completed module the choice of a faction comes first, even if a current module is
  // recorded.
  if (tutorial.completed.empty()) return GoTo(GameModeCog::MODE_NUE_CHOOSE_FACTION);
  Dispatcher::Dispatch(ProgressBarAppLoadStateAction{.IsAppLoading = false});
  // Has to run before currentModule is read, since it receives the tutorial by reference and may
  // change it.
  NUEUtils::FixupModules(tutorial, /*onStartup=*/true);
  if (!tutorial.currentModule.empty()) return GoTo(ModeToResume(tutorial));
  if (tutorial.forceRelocated) return GoTo(GameModeCog::MODE_WORLD);
  // Only these players may return to a battle. For the others the command below is sent, and both
  // paths end in the region unless a battle was joined.
  if (NUEUtils::IsNUEIslandComplete() || NUEUtils::IsNUEOnRails(tutorial)) {
    if (JoinActiveCombat()) return;
  } else {
    ZindleManager::TryCommand(std::make_shared<Zindle::Army::StopAllArmies>(/*onlyCombats=*/1));
  }
  GoTo(GameModeCog::MODE_REGION);
}

static void OpenTestWindow(const std::string& name) {
  GoTo(GameModeCog::MODE_DEBUG_WINDOW, WylGameplay::DebugWindowMode::DebugWindowModeData{.windowName = name});
}

static void SendTestEvent(const std::string& name) {
  const AnyTestEvent* event = AnyTestEvent::Find(name);
  if (!event) return engine::log::Error("Can't find test event type: {}", name);
  event->dispatch();
}

// Enters the window, test event or mode named in the developer settings; by default, the menu of modes.
static void EnterAsDeveloper() {
  // Makes loading wait for on-demand content if there is any: windows in it can be opened only after its tables of
  // contents are loaded.
  if (auto* content = Hux::Zentro::ODRManager::Instance()) {
    content->SetODREnabled(content->SelectedOdrManifest() != nullptr);
  }
  const DeveloperSettings& settings = DeveloperSettings::Instance();
  // The window has precedence over the event, and both over defaultModeOrScene, which is read only
  // if they are empty.
  if (!settings.testWindowName.empty()) return OpenTestWindow(settings.testWindowName);
  if (!settings.testEvent.empty()) return SendTestEvent(settings.testEvent);
  const std::string& destination = settings.defaultModeOrScene;
  if (destination.empty()) return GoTo(GameModeCog::MODE_MODE_SELECT);
  // The rest after the prefix is the name of the event: "event:Foo" sends "Foo".
  if (constexpr std::string_view kEvent = "event:"; destination.starts_with(kEvent))
    return SendTestEvent(destination.substr(kEvent.size()));
  // A name that is not a registered mode is taken for the name of a window.
  if (GameModeCog::GetInstance()->getMode(destination)) return GoTo(destination);
  OpenTestWindow(destination);
}

void StartFrag_LaunchGameplay::StartFrag_Init(StartupSequencer& cogStartSeq) {
  // The rules, the session and the content have to be in place first, because the choice of a mode
  // reads them and the mode is entered right away.
  cogStartSeq
      .AddDependency<StartFrag_ZentroLogin, StartFrag_BundlesMountLocal, StartFrag_BundlesMountRemote,
                     StartFrag_StartSession, StartFrag_DownloadGameRules, StartFrag_DownloadOdrWait,
                     StartFrag_MovieAwaitFinish, StartFrag_PrepareContinentContext, StartFrag_PrepareGameContext>(
          *this);
}

void StartFrag_LaunchGameplay::StartFrag_Enter(StartupSequencer&) {
  Dispatcher::Dispatch(ProgressDisableRebootSelector());
}

// Registers for notifications. If the player opened the game by tapping one, goes where it leads and returns true.
static bool FollowNotification(StartupRuntimeInfo& info) {
  if (auto* notifications = Hux::Zentro::Hub::Find<Hux::Zentro::NotificationsManager>()) {
    notifications->RegisterForNotifications();
  }
  const auto* routes = DeviceNotifCog::GetInstance();
  // The second call runs only if the first finds something pending. If it then leads nowhere, the
  // result is false and the caller goes on with the usual choice.
  return routes->ForStartup_ExaminePendingNotifs(info) && routes->ProcessNotifs(info);
}

bool StartFrag_LaunchGameplay::StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float) {
  if (GameModeCog::IsTransitioning()) return false;  // a second transition would be ignored
  const auto* players = Hux::Zentro::Hub::Find<PlayerDataManager>();
  // Tries again with the next update, so that no mode is entered while the faction is still
  // changing.
  if (players && players->IsSwitchingFaction()) return false;
  if (ProgressCog::GetInstance()->SwitchingFactions()) {
    // Cleared before the startup mode is entered, or the next run would take this branch again.
    Dispatcher::Dispatch(ProgressSwitchingFactions{.switchingFactions = false});
    GoTo(GameModeCog::MODE_STARTUP);  // signs the player out, and in again to the other account
  } else if (FollowNotification(cogStartSeq.SharedStartupRuntimeInfo())) {
    return true;
  } else if (const auto tutorial = NUEDataManager::Tutorial()) {
    // Comes before the test for release mode, so an unfinished tutorial also takes precedence over
    // the developer settings.
    EnterTutorial(*tutorial);
  } else if (NetZentroFusionCog::GetInstance()->ReleaseMode()) {
    if (!JoinActiveCombat()) GoTo(GameModeCog::MODE_REGION);
  } else {
    EnterAsDeveloper();
  }
  return true;
}

}  // namespace WylApp
