/*
 * Runs the start of the game for a new player: choosing a faction, the cinematics, and the way to
 * the town. OnTransitioningIn loads three scenes behind the loading screen and then shows the
 * choice or replays the first cinematic. From then on Update drives everything: it prepares the
 * town, follows the cinematics by name, and switches to the region mode once the town is ready and
 * the fade to black is over. m_loadedScenes records what was loaded, so that leaving can unload
 * it.
 */
#include "client/modes/NUEChooseFactionMode.h"

#include "client/fx/AudioManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionMode.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/AccountSelectBox.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/startup/faction/FactionSelectManager.h"
#include "client/startup/faction/FactionSelectScreen.h"
#include "client/startup/MovieCog.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/ProgressCog.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/data/WorldManager.h"
#include "client/world/render/VerdanceClock.h"
#include "client/world/sacred-sites/SacredSiteControllerTitleScreen.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"

namespace WylGameplay {

using ReactiveViewLayer::Dispatcher;
using WylApp::CinematicManager;
using WylApp::CinematicStore;

static constexpr float kProgressBeforeScenes = 0.3f, kProgressAfterScenes = 0.9f;

// ---- Entering the mode

NUEChooseFactionMode::Loading NUEChooseFactionMode::LoadScene(std::string_view name) {
  // Recorded even if the scene is missing. PrepareTown uses the list to avoid loading a scene
  // twice, and leaving uses it to unload.
  m_loadedScenes.emplace_back(name);
  return engine::World::Instance().LoadScene(name, engine::World::Mode::Additive);
}

static void SetGameCamera(bool isOn) {
  if (auto* camera = MainGameCamera::Instance()) camera->Camera()->SetEnabled(isOn);
}

// Cinematics have their own lighting, which nightfall must not change.
static void SetAlwaysSunny(bool isSunny) {
  if (auto* clock = VerdanceClock::Instance()) clock->IsAlwaysSunny = isSunny;
}

// Whether to stop waiting for a scene: at a progress of 0.9, although its objects do not exist yet, or if the scene is
// missing.
static bool IsSceneLoaded(const std::shared_ptr<engine::World::Loading>& scene) {
  return !scene || scene->Progress() >= 0.9f;
}

void NUEChooseFactionMode::ProgBarDispatch() {
  constexpr float kSceneCount = 3;
  // Each step is (0.9 - 0.3) / 3 = 0.2, so the three calls report about 0.5, 0.7 and 0.9.
  // kSceneCount must match the number of calls in OnTransitioningIn.
  percentProgress += (kProgressAfterScenes - kProgressBeforeScenes) / kSceneCount;
  Dispatcher::Dispatch(WylApp::ProgressBarUpdateAction{percentProgress});
}

engine::Routine NUEChooseFactionMode::OnTransitioningIn(TransitionStatePtr) {
  // Counted from StartTimer, so loading time is included: after 2 seconds of loading the routine
  // waits about one more, after 5 seconds not at all.
  constexpr float kMinLoadingScreenSeconds = 3;
  WylApp::ProgressCog& progress = *WylApp::ProgressCog::GetInstance();
  progress.StartTimer();
  prepareContinentWorker.Enter();
  worldManager = Hux::Zentro::Hub::Find<WorldManager>();
  percentProgress = kProgressBeforeScenes;
  m_loadedScenes.clear();
  m_goHomeTime.reset();
  // WatchCinematics goes by the name of the last cinematic, and a leftover third one would send
  // the player home at once.
  Dispatcher::Dispatch(WylApp::ResetCinematicData());  // the last cinematic may be from a previous player
  const Loading initialScene = LoadScene(CinematicManager::INITIAL_LOAD_SCENE);
  while (initialScene && !initialScene->IsDone()) co_await engine::NextFrame();
  // Unlike the first scene, which is awaited until it is done, these two only have to reach a
  // progress of 0.9.
  for (const std::string_view name : {RegionMode::GetRegionSceneName(), RegionMode::GetFactionSceneName()}) {
    ProgBarDispatch();
    const Loading scene = LoadScene(name);
    while (!IsSceneLoaded(scene)) co_await engine::NextFrame();
  }
  ProgBarDispatch();
  Dispatcher::Dispatch(WylApp::AccountSelectInitialized());
  co_await engine::NextFrame();
  WylApp::MovieCog::GetInstance()->Stop();
  startAudio();
  while (progress.CheckTimer() <= kMinLoadingScreenSeconds) co_await engine::NextFrame();
  progress.StopTimer();
  Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 4});
  Dispatcher::Dispatch(WylApp::ProgressHideSplashScreensAction());
  SetAlwaysSunny(true);
  SetGameCamera(false);  // the scene has its own camera
  if (auto* camera = MainGameCamera::Instance()) {
    camera->Owner().SetPosition(camera->Owner().Position() + engine::Vector3(0, 300, 0));
  }
  ShowFactionChoice();
}

// Shows the choice of a faction. Players who have already chosen, but quit before the end of the first lesson, see the
// first cinematic again instead.
void NUEChooseFactionMode::ShowFactionChoice() {
  // For a player who already exists, the town counts as ready from the start and PrepareTown does
  // nothing. For a new player this is false until PrepareTown has finished.
  m_isTownReady = WylApp::FactionSelectScreen::UserHasBeenCreated();
  if (!m_isTownReady) return Dispatcher::Dispatch(WylApp::ProgressShowFactionSelectScreen());
  const auto* factionSelect = WylApp::FactionSelectManager::Instance();
  if (factionSelect && factionSelect->Scrims) factionSelect->Scrims->SetActive(false);
  PlayIntroCinematic(LocalPlayerUtils::Faction());
  const auto tutorial = NUEDataManager::Tutorial();
  if (tutorial && tutorial->currentStep.empty()) Dispatcher::Dispatch(WylApp::SelectedFaction());
}

void NUEChooseFactionMode::PlayIntroCinematic(const std::string& faction) {
  CinematicManager& cinematics = CinematicManager::Instance();
  cinematics.Play(cinematics.FACTION_SELECT_CINE_01);
  // Only this faction's cinematic needs the sacred site to be put into its initial state.
  if (!PlayerFaction::IsTehlani(faction)) return;
  auto* site = engine::World::Instance().FindComponent<SacredSiteControllerTitleScreen>();
  if (site) site->SetState(SacredSiteControllerBase::VisualState::Init);
}

void NUEChooseFactionMode::startAudio() {
  const auto& sounds = BalanceDataFacade::Instance().Section(&BalanceData::audio);
  // The same music for everyone, because a new player has no faction yet.
  const std::string* music = sounds.WorldMusic.Find(PlayerFaction::Tehlani);
  m_audioMusic = std::make_unique<AudioMusic>(music ? *music : std::string());
  m_audioMusic->start();
  AudioManager::GetInstance()->TransitionIn(sounds.WorldMix);
}

// ---- Town and cinematics

NUEChooseFactionMode::Result NUEChooseFactionMode::Update(float dt) {
  PrepareTown();
  WatchCinematics();
  // Both conditions are needed. If the fade ends at 10.8 seconds but the town is ready only at 13,
  // the player goes home at 13.
  if (m_isTownReady && m_goHomeTime && engine::time::Game() >= *m_goHomeTime) {
    m_goHomeTime.reset();
    if (!LocalPlayerUtils::HasBase()) {  // the base could not be fetched
      WylApp::NoxCriticalError::ShowError();
      return Result::Continue;
    }
    // HomeBase() can be dereferenced because HasBase() was checked above. No further transition is
    // requested, as GoHome has already started the fade to black.
    GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION,
                                             RegionModeInitData{.currentBaseId = LocalPlayerUtils::HomeBase()->baseId},
                                             TransitionType::None);
  }
  return GameMode::Update(dt);
}

// Prepares the town and the continent once the player has chosen a faction. Map data that arrived earlier does not
// belong to this player.
void NUEChooseFactionMode::PrepareTown() {
  // Tested in each frame. Once m_isTownReady is set, the worker is not updated again.
  if (m_isTownReady || worldManager->MapId.empty() || !WylApp::FactionSelectScreen::UserHasBeenCreated()) return;
  const std::string_view scene = RegionMode::GetFactionSceneName();
  // The scene loaded on entering was picked before the choice and may belong to the other faction.
  // LoadScene records the name, so this happens once and not in each frame.
  if (!engine::Contains(m_loadedScenes, scene)) LoadScene(scene);
  m_isTownReady = prepareContinentWorker.UpdateUntilDone();
}

// Plays the last cinematic when the second one is over or the player taps, and then takes the player home, unless a
// tutorial does so. Missing cinematics are skipped.
void NUEChooseFactionMode::WatchCinematics() {
  // Once m_goHomeTime is set, nothing more is started. An active tutorial also stops this method,
  // since it decides itself when to go on.
  if (m_goHomeTime || CinematicStore::IsPlaying() || NUEStore::Instance().GetState()->NUEActive()) return;
  CinematicManager& cinematics = CinematicManager::Instance();
  const std::string cinematic = CinematicStore::CinematicName();
  if (cinematic == cinematics.FACTION_SELECT_CINE_03) return GoHome();
  if (cinematic != cinematics.FACTION_SELECT_CINE_01 && cinematic != cinematics.FACTION_SELECT_CINE_02) return;
  if (cinematics.unfinishedCinematic == cinematics.FACTION_SELECT_CINE_03)
    return;  // the last cinematic is still loading
  // Repeated in each frame until the tracks are found, after which the tap listener stays
  // subscribed.
  if (!m_cinematicTracks) {
    m_cinematicTracks = engine::World::Instance().FindComponent<WylApp::CinematicTracks>();
    StopListening();  // an earlier search that found nothing has already subscribed
    Listen(&InputEventDispatcher::OnTap, &NUEChooseFactionMode::OnTap);
  }
  // Reached when the tracks are over, were stopped by OnTap, or do not exist. While the last
  // cinematic loads, the check of unfinishedCinematic keeps it from being started again; once it
  // has ended, its name leads to GoHome.
  if (!m_cinematicTracks || !m_cinematicTracks->IsPlaying()) cinematics.Play(cinematics.FACTION_SELECT_CINE_03);
}

void NUEChooseFactionMode::OnTap(engine::Vector2) {
  // Only stops the tracks. The next Update notices this and plays the last cinematic.
  if (m_cinematicTracks) m_cinematicTracks->Stop();
}

void NUEChooseFactionMode::GoHome() {
  constexpr float kFadeSeconds = 0.8f;
  if (auto* overlay = TransitionOverlay::Instance()) {
    overlay->TransitionFadeOut(kFadeSeconds, engine::Color(0, 0, 0, 1), /*disableInput=*/true);
  }
  // Update leaves the mode at this time: a fade that begins at 20 seconds ends at 20.8. The delay
  // is the same without an overlay.
  m_goHomeTime = engine::time::Game() + kFadeSeconds;
}

// ---- Leaving the mode

void NUEChooseFactionMode::Unregister(TransitionStatePtr) {
  // Done first, so that taps during the transition no longer reach OnTap.
  StopListening();
  const std::string otherScene(RegionMode::GetOtherFactionSceneName());
  // Both faction scenes are loaded if the player chose the other faction than the one loaded at
  // first. Erasing the name keeps OnTransitioningOut from unloading the scene a second time.
  if (std::erase(m_loadedScenes, otherScene)) UnloadScenes({otherScene});
}

void NUEChooseFactionMode::UnloadScenes(const std::vector<std::string>& scenes) {
  for (const std::string& scene : scenes) engine::World::Instance().UnloadScene(scene);
}

engine::Routine NUEChooseFactionMode::OnTransitioningOut(TransitionStatePtr state) {
  const std::string& to = state->ToModeName;
  prepareContinentWorker.Exit();
  SetAlwaysSunny(false);
  engine::World& world = engine::World::Instance();
  const CinematicManager& cinematics = CinematicManager::Instance();
  for (const std::string& cinematic : {cinematics.FACTION_SELECT_CINE_02, cinematics.FACTION_SELECT_CINE_03}) {
    if (world.IsLoaded(cinematic)) world.UnloadScene(cinematic);  // they stay loaded after their end
  }
  // The world and region modes keep the region and faction scenes, so only the initial scene goes.
  // For other targets, the branch below unloads everything in m_loadedScenes and turns the game
  // camera back on.
  if (to == GameModeCog::MODE_WORLD || to == GameModeCog::MODE_REGION) {
    const auto unloading = world.UnloadScene(CinematicManager::INITIAL_LOAD_SCENE);
    if (unloading && !unloading->IsDone()) co_await engine::NextFrame();
  } else {
    CinematicManager::Instance().StopCurrentCinematic();
    // The names stay in the list until the next OnTransitioningIn clears it.
    UnloadScenes(m_loadedScenes);
    SetGameCamera(true);
    Dispatcher::Dispatch(WylApp::ProgressHideFactionSelectScreen());
    if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionUnSquint(0.5f);
  }
  stopAudio(to);
}

void NUEChooseFactionMode::stopAudio(std::string_view targetMode) {
  // Null if the mode is left before startAudio has run.
  if (!m_audioMusic) return;
  // Only the startup mode gets a fade; for other targets the music stops at once.
  if (targetMode == GameModeCog::MODE_STARTUP) {
    AudioManager::GetInstance()->TransitionOut(m_audioMusic->AudioID());
  } else {
    m_audioMusic->stop();
  }
  m_audioMusic = nullptr;
}

}  // namespace WylGameplay
