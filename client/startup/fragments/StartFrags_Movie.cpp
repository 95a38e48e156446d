/*
 * Leads from the login to the end of the intro movie, and opens the tutorial's HUD on the way.
 * StartFrag_MovieStartPlaying steps the HUD coroutine itself and, for players without a faction,
 * fades out, starts the movie and fades in again. StartFrag_MovieAwaitFinish then polls MovieCog,
 * reports the movie's start and end to the backend and brings up the loading screen. Callbacks
 * that may come late write to shared flags instead of the steps.
 */
#include "client/startup/fragments/StartFrags_Movie.h"

#include "client/combat/session/CombatManager.h"
#include "client/modes/ModeHud.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/PlayerDataManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/fragments/StartFrags_Splash.h"
#include "client/startup/MovieCog.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "engine/render/Camera.h"

namespace WylApp {

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;
using Fade = ProgressFadeAction::Type;

// ---- Tutorial HUD

static engine::Routine ShowTutorialHud() {
  using ReactiveViewLayer::ViewContext;
  Hux::WindowManager& windows = *Hux::WindowManager::Instance();
  const Hux::WindowLayer* layer = QueltWindowLayer::Tutorial();
  // A window that already exists, for example from before a restart, is reused instead of being
  // opened twice.
  Hux::WindowInfoPtr info = windows.GetWindow(layer, "NUEWindow");
  if (!info) info = windows.Open(layer, "NUEWindow");
  while (!info->window || info->window->GetState() != Hux::Window::State::Open) {
    // Ready without a window means that loading has failed. Such a window never reaches Open, so
    // leaving the coroutine here lets the startup go on without the HUD.
    const bool hasFailed = info->state == Hux::WindowInfo::State::Ready && !info->window;
    if (hasFailed || info->state == Hux::WindowInfo::State::Destroyed) co_return;  // the log says why
    co_await engine::NextFrame();
  }
  ViewContext::RenderHierarchy(ViewContext::Element<NUEHUD>("NUEHUD"), info->screenObject,
                               WylGameplay::ModeHud::MakeViewContext(engine::Camera::Main()));
  // Keeps the coroutine running for one more frame, so the step cannot end in the same update that
  // renders the HUD.
  co_await engine::NextFrame();
}

// ---- Start of the intro movie

void StartFrag_MovieStartPlaying::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ShowSplashScreens, StartFrag_ZentroLogin, StartFrag_ShowAgeGateTOS,
                            StartFrag_PreloadSessionPrefabs, StartFrag_BundlesMountLocal>(*this);
}

void StartFrag_MovieStartPlaying::StartFrag_Enter(StartupSequencer& cogStartSeq) {
  // Set before the early returns below, so the HUD is opened whatever the state of the tutorial.
  viewInitEnumerator = ShowTutorialHud();
  const auto tutorial = NUEDataManager::Tutorial();
  if (!tutorial) return;
  // There are three cases. Without a faction and with the movie enabled, the movie plays. Without
  // a faction but with the movie disabled, the loading screen appears and timerDelay stays 0. With
  // a faction, the loading screen gets 3 seconds.
  if (!tutorial->chosenFaction && FeatureKillManager::Instance()->IsFeatureActive(FeatureKillManager::INTRO_MOVIE)) {
    return PlayMovie(cogStartSeq.IsRestart());
  }
  Dispatcher::Dispatch(ProgressShowLoadingBarScreen{.isNewUser = tutorial->completed.empty()});
  if (tutorial->chosenFaction) timerDelay = 3;
}

// The movie starts in the callback of the fade, while the screen is black, which hides the removal
// of the splash and loading screens. The callback must not capture this, as it may run after the
// step is gone.
void StartFrag_MovieStartPlaying::PlayMovie(bool force) {
  *flagAwaitingMovieStartCallbackResponse = true;
  timerDelay = 0.2f;
  Dispatcher::Dispatch(ProgressHideSplashLogo());
  Dispatcher::Dispatch(
      ProgressFadeAction{Fade::OutAndStick, [force, isAwaited = flagAwaitingMovieStartCallbackResponse] {
                           *isAwaited = false;
                           MovieCog::GetInstance()->StartIntro(force);
                           Dispatcher::Dispatch(ProgressHideSplashScreensAction());
                           Dispatcher::Dispatch(ProgressHideLoadingBarScreen{.fadeDuration = 0.1f});
                           Dispatcher::Dispatch(ProgressFadeAction{Fade::In});
                         }});
}

bool StartFrag_MovieStartPlaying::StartFrag_UpdateUntilDone(StartupSequencer&, float dt) {
  // Step comes first in the condition, so the HUD coroutine advances during the fade too. The
  // timer does not count until both are over: the 0.2 seconds from PlayMovie begin after the
  // callback, and with frames of 0.1 seconds they run out in the second update that counts.
  if (viewInitEnumerator.Step() || *flagAwaitingMovieStartCallbackResponse) return false;
  // Local combats cut the delay short, but not the wait for the HUD or the fade.
  if (CombatManager::HasLocalCombats()) return true;
  timerDelay -= dt;
  return timerDelay <= 0;
}

// ---- End of the intro movie

void StartFrag_MovieAwaitFinish::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_MovieStartPlaying>(*this);
}

void StartFrag_MovieAwaitFinish::StartFrag_Enter(StartupSequencer&) {
  Dispatcher::Dispatch(CinematicStarted{std::string(CinematicManager::INITIAL_INTRO_MOVIE)});
}

bool StartFrag_MovieAwaitFinish::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  const auto tutorial = NUEDataManager::Tutorial();
  const bool isReleased = NetZentroFusionCog::GetInstance()->ReleaseMode();
  // Outside release mode, a missing tutorial or one with completed parts ends the step at once,
  // even if the movie is playing.
  if (!isReleased && (!tutorial || !tutorial->completed.empty())) return true;
  if (m_fadeComplete) return true;
  if (MovieCog::GetInstance()->IsPlaying()) {
    m_wasPlaying = true;
    ReportStart();
    return false;
  }
  if (!tutorial || tutorial->chosenFaction) return true;
  // The end takes two updates. This one requests the loading screen, and the next returns true
  // because of m_fadeComplete, so the request is out before StartFrag_Exit calls Hold on the
  // movie.
  m_fadeComplete = true;
  Dispatcher::Dispatch(ProgressShowLoadingBarScreen{.isNewUser = true});
  return false;
}

// Reports the start of the movie to the backend. Called every frame, and tries again until the backend has confirmed.
void StartFrag_MovieAwaitFinish::ReportStart() {
  auto* player = Hub::Find<PlayerDataManager>();
  // The flag is cleared before the request is sent, so there is one request at a time. If it
  // fails, the callback sets the flag again and the next update sends another, provided that the
  // movie is still playing.
  if (!player || !*m_sendNUEEvent) return;
  *m_sendNUEEvent = false;
  player->IncrementNUEMovieStat("intro_movie_start", [mustSend = m_sendNUEEvent](bool isSent) { *mustSend = !isSent; });
}

void StartFrag_MovieAwaitFinish::StartFrag_Exit(StartupSequencer&) {
  // m_wasPlaying keeps players who saw no movie out of the statistics. This report has no
  // callback, so it is not repeated if it fails.
  if (auto* player = Hub::Find<PlayerDataManager>(); player && m_wasPlaying) {
    player->IncrementNUEMovieStat(CinematicStore::ShouldSkip() ? "intro_movie_abort" : "intro_movie_ended", {});
  }
  MovieCog::GetInstance()->Hold();
  Dispatcher::Dispatch(CinematicEnded{std::string(CinematicManager::INITIAL_INTRO_MOVIE)});
}

}  // namespace WylApp
