// Tutorial actions that play cinematics. Players always see their own faction's cinematic, even if the action names the
// other faction.

#include "client/core/runtime/Coroutines.h"
#include "client/progression/tutorial/actions/StepPositions.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/celebrations/ChallengerUnlockCelebrationController.h"
#include "client/region/life/VendorZoom.h"
#include "client/region/RegionManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/NUEMigratingCinematics.h"
#include "client/startup/cinematics/WorldIntroData.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/SelectionActions.h"
#include "client/world/sacred-sites/SacredSiteControllerTitleScreen.h"
#include "engine/gui/DevMenu.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using engine::Vector3;
using WylApp::CinematicManager;
using Cinematic = const std::string CinematicManager::*;
using Celebration = Wyl::UI::Region::Components::ChallengerUnlockCelebrationController;

// Plays a cinematic with the data from `makeData`. Does nothing if it is already playing, because a step may start
// again.
template <class MakeData>
static void Play(Cinematic cinematic, const MakeData& makeData) {
  // Takes the data as a function so that it is built just when the cinematic really starts.
  // Otherwise a repeated step would create another marker object that no cinematic takes over.
  CinematicManager& cinematics = CinematicManager::Instance();
  // The cinematic is a pointer to a string member of the manager, so its name is read here, at the
  // moment of playing, and compared with the one still unfinished.
  if (cinematics.unfinishedCinematic != cinematics.*cinematic) cinematics.Play(cinematics.*cinematic, makeData());
}
// For cinematics that need no data: they get an empty value.
static void Play(Cinematic cinematic) {
  Play(cinematic, [] { return engine::Value(); });
}

// The member pointer is a template argument, so each cinematic gets its own plain function that
// can stand in the table without a capture.
template <Cinematic cinematic>
static void PlayCinematic(const StepCall&) {
  Play(cinematic);
}

// ---- Cinematics on the map

static Vector3 HomePosition(const NUEStore& store) {
  // Falls back to the origin if the home base is not known, so callers get a usable position in
  // any case and the cinematic still plays.
  const auto home = StepPositions::FromHome(store, {});
  return home ? HexGrid::HexToWorld(*home) : Vector3(0);
}

// Creates an object that marks where a cinematic plays. The cinematic destroys it when it ends.
static SceneObject* CreateMarker(const char* name, const Vector3& position) {
  auto* marker = SceneObject::Create(name);
  marker->SetPosition(position);
  return marker;
}

// The lambda may capture the call by reference, because Play runs it before returning and does not
// keep it.
template <Cinematic cinematic>
static void PlayAtHome(const StepCall& call) {
  Play(cinematic, [&] {
    return WylApp::WorldIntroData{CreateMarker("WorldIntro", HomePosition(call.store)),
                                  WorldCameraStore::Instance().OriginalCameraRoot()};
  });
}

// For the parts of the migration that play at the sacred site. The data carries two positions: the
// marker stands at the site, and the home base is passed beside it.
template <Cinematic cinematic>
static void PlayAtSite(const StepCall& call) {
  Play(cinematic, [&] {
    const auto site = call.store.GetState()->cachedSSController;
    const Vector3 home = HomePosition(call.store);
    // Without a cached site controller the marker goes to the home base, and both positions are
    // then the same.
    return WylApp::NUEMigratingCineData{CreateMarker("NUEMigrating", site ? site->Owner().Position() : home), home,
                                        WorldCameraStore::Instance().OriginalCameraRoot()};
  });
}

// Counterpart of PlayAtSite for the last part: marker and home share one position, and no site is
// looked up.
static void PlayArrival(const StepCall& call) {
  // Clears the selection on the map, because the base already has its destination.
  ReactiveViewLayer::Dispatcher::Dispatch(ClearSelectionAction{});
  // Play may skip a cinematic that is still unfinished, but the selection has been cleared by
  // then, so a repeated step clears it again.
  Play(&CinematicManager::NUE_MIGRATING_CINE_03, [&] {
    const Vector3 home = HomePosition(call.store);
    return WylApp::NUEMigratingCineData{CreateMarker("NUEMigrating", home), home,
                                        WorldCameraStore::Instance().OriginalCameraRoot()};
  });
}

// Plays the movie. Sends MovieFinished even if there is no movie, because steps wait for it.
static void PlayNUEMigrateMovie(const StepCall&) {
  CinematicManager& cinematics = CinematicManager::Instance();
  const std::string& movie = cinematics.NUE_MIGRATE_TRANSITION_MOVIE;
  // A movie that is already current is not started a second time, thanks to the short circuit. If
  // it runs or Play accepts it, no message is sent from here.
  if (cinematics.currentCinematic == movie || cinematics.Play(movie)) return;
  // Sent in the next frame, so the step that called this can finish before the message arrives.
  // The lambda holds its own copy of the name, because it runs after this function has returned.
  Hux::Coroutines::NextFrame([movie] { ReactiveViewLayer::Dispatcher::Dispatch(WylApp::MovieFinished{movie}); });
}

// ---- Faction selection

static void PlayMissiles(const StepCall&) {
  // The site is optional: without one no missiles fire, but the cinematic still plays. The Kovant
  // row for the same cinematic skips this search.
  auto* site = engine::World::Instance().FindComponent<SacredSiteControllerTitleScreen>();
  if (site) site->TriggerMissilesToFire();
  Play(&CinematicManager::FACTION_SELECT_CINE_03);
}

// ---- The herald

static void Show(const engine::Ref<SceneObject>& part, bool isShown) {
  // Parts of the herald may be unset, so callers can pass them without checking.
  if (part) part->SetActive(isShown);
}

static void Unlock(const engine::Ref<SceneObject>& part) {
  // Searches inactive children too, because the part or its animator may be hidden at this moment.
  // A part without an animator is left as it is.
  if (auto* animator = part ? part->GetInChildren<engine::Animator>(engine::Inactive::Included) : nullptr) {
    animator->SetBool("Unlocked", /*value=*/true);
  }
}

static void PlayHeraldTehlani(const StepCall&) {
  // If the herald is not found, the preparation is skipped and the cinematic plays anyway. The
  // other herald functions follow the same pattern.
  if (const auto* herald = Celebration::Find()) {
    for (const auto& figure : {herald->warriorPrefab, herald->gathererPrefab, herald->hunterPrefab}) {
      Show(figure, /*isShown=*/true);  // hidden for players who have already visited the herald
      // The zoom component may sit on an inactive child, so inactive ones are included. A figure
      // without it is just shown.
      if (auto* zoom = figure ? figure->GetInChildren<VendorZoom>(engine::Inactive::Included) : nullptr) {
        zoom->ShowStateZoomedIn();
      }
    }
  }
  Play(&CinematicManager::CHALLENGER_UNLOCK_CINE_01);
}

// Prepares the holograms instead of the three figures, then plays the same cinematic as
// PlayHeraldTehlani.
static void PlayHeraldKovant(const StepCall&) {
  if (auto* herald = Celebration::Find()) {
    Unlock(herald->holoSurround);
    // Must come before holoMining is shown, since switching everything off afterwards would hide
    // it again.
    herald->DisableAllHolograms();
    Show(herald->holoMiningCard, /*isShown=*/false);
    Show(herald->holoMining, /*isShown=*/true);
    // UnloadChallengesCinematicKovant assigns the controller again, so the two actions belong
    // together.
    herald->RemoveEngineerAnimController();
  }
  Play(&CinematicManager::CHALLENGER_UNLOCK_CINE_01);
}

// Hides one part of the herald before the cinematic starts. The part is a member pointer, applied
// to whichever herald is found at that time: holoMining goes before part 04, holoResearch before
// part 06.
template <Cinematic cinematic, Celebration::Part Celebration::*part>
static void PlayWithout(const StepCall&) {
  if (const auto* herald = Celebration::Find()) Show(herald->*part, /*isShown=*/false);
  Play(cinematic);
}

// Removes the scene of an earlier cinematic before starting the next: part 03 unloads 02, and part
// 05 unloads 04.
template <Cinematic cinematic, Cinematic previous>
static void PlayAfter(const StepCall&) {
  engine::World& world = engine::World::Instance();
  const std::string& name = CinematicManager::Instance().*previous;
  // The name of a cinematic is also that of its scene. The check covers a step that runs again, or
  // one whose predecessor never loaded.
  if (world.IsLoaded(name)) world.UnloadScene(name);
  Play(cinematic);
}

// Common end of both unload actions: resets the field of view, stops the cinematic and returns
// control to the director of the home base.
static void GiveBackRegionCamera() {
  constexpr float kFieldOfView = 32;
  const auto* camera = MainGameCamera::Instance();
  if (camera && camera->Camera()) camera->Camera()->fieldOfView = kFieldOfView;
  CinematicManager::Instance().StopCurrentCinematic();
  auto* director = RegionManager::ActiveCameraDirector();
  // Checked after the cinematic has been stopped, so that it ends even if no director is active.
  if (!director) return;
  director->Enable();
  director->ReturnToRig(/*targetZoom=*/-1);
}

static void UnloadChallengesCinematicTehlani(const StepCall&) {
  if (const auto* herald = Celebration::Find()) {
    for (const auto& figure : {herald->warriorPrefab, herald->gathererPrefab, herald->hunterPrefab}) {
      // Destroys the figures that PlayHeraldTehlani made visible, where the Kovant action below
      // just switches parts on and off.
      engine::Destroy(figure);
    }
  }
  GiveBackRegionCamera();
}

static void UnloadChallengesCinematicKovant(const StepCall&) {
  // Reverses PlayHeraldKovant: the mining card comes back, the holograms go off and the engineer
  // gets the animation controller again. The building skin is unlocked in addition.
  if (auto* herald = Celebration::Find()) {
    herald->DisableAllHolograms();
    Show(herald->holoMiningCard, /*isShown=*/true);
    herald->AssignEngineerAnimController();
    Unlock(herald->challengeBuildingSkin);
  }
  GiveBackRegionCamera();
}

// For working on the cinematics in which the player leaves the tutorial island: each call plays the next one.
static const engine::DevMenu nextMigrationCinematic("Cinematics/Next part of leaving the island", [] {
  // Static, so the count survives from one use of the menu entry to the next.
  static int playedCount = 0;
  // Static as well, so the string outlives the call even if the StepCall merely refers to it.
  static const std::string noValue;
  constexpr void (*kCinematics[])(const StepCall&) = {
      PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_00>, PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_01>,
      PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_02>, PlayNUEMigrateMovie, PlayArrival};
  // Wraps around after the last entry: with five entries, a count of 4 plays the arrival and a
  // count of 5 gives 5 % 5 = 0, the first part again.
  const auto playNext = kCinematics[static_cast<std::size_t>(playedCount) % std::size(kCinematics)];
  ++playedCount;
  playNext({NUEStore::Instance(), noValue, {}});
});

// Two rows whose names differ just in the faction play the same member of CinematicManager. Where
// their functions differ, as for factionSelect_03 and challengerUnlock_01, 04 and 06, the
// difference lies in what is prepared in the scene beforehand. A change to one row of a pair
// usually concerns the other too.
StepTable CinematicActions() {
  static const StepAction actions[] = {
      {"cine_tl_factionSelect_02", 0, 0, PlayCinematic<&CinematicManager::FACTION_SELECT_CINE_02>},
      {"cine_kovant_factionSelect_02", 0, 0, PlayCinematic<&CinematicManager::FACTION_SELECT_CINE_02>},
      {"cine_tl_factionSelect_03", 0, 0, PlayMissiles},
      {"cine_kovant_factionSelect_03", 0, 0, PlayCinematic<&CinematicManager::FACTION_SELECT_CINE_03>},
      {"cine_tl_regionPan_01", 0, 0, PlayCinematic<&CinematicManager::REGION_PAN_CINE_01>},
      {"cine_kovant_regionPan_01", 0, 0, PlayCinematic<&CinematicManager::REGION_PAN_CINE_01>},

      {"cine_tl_worldPan_01", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_01>},
      {"cine_kovant_worldPan_01", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_01>},
      {"cine_tl_worldPan_02", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_02>},
      {"cine_kovant_worldPan_02", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_02>},
      {"cine_tl_worldPan_03", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_03>},
      {"cine_kovant_worldPan_03", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_03>},
      {"cine_tl_worldPan_04", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_04>},
      {"cine_kovant_worldPan_04", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_04>},
      {"cine_tl_worldPan_05", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_05>},
      {"cine_kovant_worldPan_05", 0, 0, PlayAtHome<&CinematicManager::WORLD_PAN_CINE_05>},

      {"cine_tl_nueMigrating_00", 0, 0, PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_00>},
      {"cine_kovant_nueMigrating_00", 0, 0, PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_00>},
      {"cine_tl_nueMigrating_01", 0, 0, PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_01>},
      {"cine_kovant_nueMigrating_01", 0, 0, PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_01>},
      {"cine_tl_nueMigrating_02", 0, 0, PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_02>},
      {"cine_kovant_nueMigrating_02", 0, 0, PlayAtSite<&CinematicManager::NUE_MIGRATING_CINE_02>},
      {"cine_tl_nueMigrating_03", 0, 0, PlayArrival},
      {"cine_kovant_nueMigrating_03", 0, 0, PlayArrival},
      {"PlayNUEMigrateMovie", 0, 0, PlayNUEMigrateMovie},

      {"cine_tl_challengerUnlock_01", 0, 0, PlayHeraldTehlani},
      {"cine_kovant_challengerUnlock_01", 0, 0, PlayHeraldKovant},
      {"cine_tl_challengerUnlock_02", 0, 0, PlayCinematic<&CinematicManager::CHALLENGER_UNLOCK_CINE_02>},
      {"cine_kovant_challengerUnlock_02", 0, 0, PlayCinematic<&CinematicManager::CHALLENGER_UNLOCK_CINE_02>},
      {"cine_tl_challengerUnlock_03", 0, 0,
       PlayAfter<&CinematicManager::CHALLENGER_UNLOCK_CINE_03, &CinematicManager::CHALLENGER_UNLOCK_CINE_02>},
      {"cine_kovant_challengerUnlock_03", 0, 0,
       PlayAfter<&CinematicManager::CHALLENGER_UNLOCK_CINE_03, &CinematicManager::CHALLENGER_UNLOCK_CINE_02>},
      {"cine_tl_challengerUnlock_04", 0, 0, PlayCinematic<&CinematicManager::CHALLENGER_UNLOCK_CINE_04>},
      {"cine_kovant_challengerUnlock_04", 0, 0,
       PlayWithout<&CinematicManager::CHALLENGER_UNLOCK_CINE_04, &Celebration::holoMining>},
      {"cine_tl_challengerUnlock_05", 0, 0,
       PlayAfter<&CinematicManager::CHALLENGER_UNLOCK_CINE_05, &CinematicManager::CHALLENGER_UNLOCK_CINE_04>},
      {"cine_kovant_challengerUnlock_05", 0, 0,
       PlayAfter<&CinematicManager::CHALLENGER_UNLOCK_CINE_05, &CinematicManager::CHALLENGER_UNLOCK_CINE_04>},
      {"cine_tl_challengerUnlock_06", 0, 0, PlayCinematic<&CinematicManager::CHALLENGER_UNLOCK_CINE_06>},
      {"cine_kovant_challengerUnlock_06", 0, 0,
       PlayWithout<&CinematicManager::CHALLENGER_UNLOCK_CINE_06, &Celebration::holoResearch>},

      {"StopCurrentCinematic", 0, 0, [](const StepCall&) { CinematicManager::Instance().StopCurrentCinematic(); }},
      {"UnloadChallengesCinematicTehlani", 0, 0, UnloadChallengesCinematicTehlani},
      {"UnloadChallengesCinematicKovant", 0, 0, UnloadChallengesCinematicKovant},
  };
  return actions;
}
