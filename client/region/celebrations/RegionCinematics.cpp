/*
 * Runs the cinematics that play in the town, with the timeline moving the rig of the ground
 * camera. OnStart binds the rig and the figures to tracks by name, Begin takes the camera away
 * from the player, and ReturnCamera gives it back. The flag hasCamera records who has the camera,
 * so Finish, Skip and OnDestroy may each ask for its return. Derived classes add their own figures
 * and light, and put what a skip must settle into OnSkipped.
 */
#include "client/region/celebrations/RegionCinematics.h"

#include <set>

#include "client/fx/VFXBobController.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/SceneHelper.h"
#include "engine/core/SetIfChanged.h"
#include "engine/scene/World.h"

namespace Wyl::Region::Cinematics {

REGISTER_CLASS(RegionCinematic, WylApp::CinematicController);
REGISTER_CLASS(ChallengerCinematic, RegionCinematic);
REGISTER_CLASS(ChallengerUnlockCinematic_01, ChallengerCinematic);
REGISTER_CLASS(ChallengerUnlockCinematic_02, RegionCinematic);
REGISTER_CLASS(KovantChallengerUnlockCinematic_01, ChallengerCinematic);
REGISTER_CLASS(RegionPanCinematic_01, RegionCinematic);

using WylApp::CinematicManager;

static constexpr const char *kCameraTrack = "Camera", *kPanTrack = "Animation Track";

static void UnSquint() {
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionUnSquint(0.5f);
}

// ---- Camera control

void RegionCinematic::OnStart() {
  CinematicController::OnStart();
  groundCamera = RegionManager::ActiveCameraDirector();
  // Without a ground camera or tracks there is nothing to bind.
  if (!groundCamera || !Tracks()) return;
  CinematicManager::Instance().InitTimeline(*Tracks(), groundCamera->CameraRigTransform());
  Tracks()->Bind(kCameraTrack, groundCamera->CameraRigTransform());
}

// Disables the ground camera because it would otherwise move the same rig as the timeline. The
// flag tells ReturnCamera that there is something to undo.
void RegionCinematic::Begin() {
  hasCamera = true;
  groundCamera->Disable();
}

// SetIfChanged reports whether the flag was still set, so just the first call after Begin gets
// past this check. Later calls, such as the one in OnDestroy, do nothing.
void RegionCinematic::ReturnCamera(float zoom) {
  if (!engine::SetIfChanged(hasCamera, /*value=*/false) || !groundCamera) return;
  // The timeline must let go of the rig before the ground camera is enabled, or both would drive
  // it.
  if (WylApp::CinematicTracks* tracks = Tracks()) {
    tracks->Stop();
    for (const char* track : {kCameraTrack, kPanTrack}) tracks->Bind(track, nullptr);
  }
  groundCamera->Enable();
  groundCamera->ReturnToRig(zoom);
}

void RegionCinematic::Skip() {
  constexpr float kSecondsUntilBlack = 0.7f;
  if (auto* overlay = TransitionOverlay::Instance()) {
    overlay->TransitionInOut(0.8f, 1.2f, 0.5f, engine::Color(0, 0, 0, 1), /*disableInput=*/true);
  }
  // OnSkipped comes after the return of the camera and before End, while the cinematic still
  // exists.
  After(kSecondsUntilBlack, [this] {
    ReturnCamera();
    OnSkipped();
    End();
  });
}

// Catches a cinematic that is destroyed before Finish or Skip could return the camera.
void RegionCinematic::OnDestroy() {
  ReturnCamera();
  CinematicController::OnDestroy();
}

// ---- Cinematics about the herald

void ChallengerCinematic::Finish() {
  // Clearing the flag by hand turns ReturnCamera in OnDestroy into a no-op, so the ground camera
  // is not enabled again here.
  hasCamera = false;
  End();
}

// Returns the ID of the tutorial step whose exit action is the last cinematic about the herald, or an empty string.
static std::string LastStep(const NUEData& progress) {
  // Guards against steps that form a circle. With a, b, c, where c exits with the last cinematic,
  // the result is "c". With a, b and back to a, the second insert of a fails and the result is
  // empty.
  std::set<std::string> visited;
  std::string id = progress.currentStep;
  while (const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(id)) {
    if (step->exitActionType == CinematicManager::Instance().CHALLENGER_UNLOCK_CINE_06) return id;
    if (!visited.insert(id).second) break;
    id = step->nextStepId;
  }
  return {};
}

// Skipping one cinematic skips the rest of the series: the step of the last one is marked
// complete, but its module stays open. This happens before NUEContinueClick, so that the tutorial
// continues from the new state. Without tutorial progress there is nothing to advance.
void ChallengerCinematic::OnSkipped() {
  const NUEDataManager::Record progress = NUEDataManager::Tutorial();
  if (!progress) return;
  if (const std::string step = LastStep(*progress); !step.empty()) {
    NUEUtils::SetStepComplete(*progress, progress->currentModule, step, /*setModuleComplete=*/false);
  }
  NotifyEnded(sceneName);
  ReactiveViewLayer::Dispatcher::Dispatch(NUEContinueClick());
}

static void WidenView(const engine::Ref<GroundCameraDirector>& camera) {
  constexpr float kFieldOfView = 60;
  if (camera && camera->Camera()) camera->Camera()->fieldOfView = kFieldOfView;
}

void ChallengerUnlockCinematic_01::OnStart() {
  // Must come first, because it sets the groundCamera that WidenView changes.
  RegionCinematic::OnStart();
  WidenView(groundCamera);
  const Celebration* celebration = Celebration::Find();
  if (!celebration || !Tracks()) return;
  Tracks()->Bind("Warrior", celebration->hunterPrefab.Get());
  Tracks()->Bind("Gatherer", celebration->gathererPrefab.Get());
  Tracks()->Bind("Hunter", celebration->warriorPrefab.Get());
}

// Checks the figures and reports the first problem it finds. The errors are just logged; the
// cinematic plays on.
void ChallengerUnlockCinematic_01::Begin() {
  RegionCinematic::Begin();
  const Celebration* celebration = Celebration::Find();
  if (!celebration || !celebration->warriorPrefab || !celebration->gathererPrefab || !celebration->hunterPrefab) {
    return engine::log::Error("Figures are missing for {}", sceneName);
  }
  for (const auto& figure : {celebration->warriorPrefab, celebration->gathererPrefab, celebration->hunterPrefab}) {
    if (!figure->GetInChildren<engine::Animator>(engine::Inactive::Included)) {
      return engine::log::Error("The figure {} for {} has no animator", figure->Name(), sceneName);
    }
  }
}

void ChallengerUnlockCinematic_02::OnStart() {
  RegionCinematic::OnStart();
  const Celebration* celebration = Celebration::Find();
  if (!celebration || !Tracks()) return;
  Tracks()->Bind("Warrior", celebration->warriorPrefab.Get());
  Tracks()->Bind("Gatherer", celebration->gathererPrefab.Get());
  Tracks()->Bind("Hunter", celebration->hunterPrefab.Get());
}

// Unlike ChallengerCinematic, this one gives the camera back to the player when it ends.
void ChallengerUnlockCinematic_02::Finish() {
  UnSquint();
  ReturnCamera();
  End();
}

void KovantChallengerUnlockCinematic_01::OnStart() {
  RegionCinematic::OnStart();
  WidenView(groundCamera);
  const Celebration* celebration = Celebration::Find();
  if (!celebration || !Tracks()) return;
  // The pairs refer to the parts without copying them. Track names match the object names in
  // FindKovantParts except "Building Dish", which drives the skin of the building. A part that was
  // not found binds null.
  const std::pair<const char*, const Celebration::Part&> parts[] = {
      {"Engineer", celebration->engineerPrefab},    {"Holo_Surround", celebration->holoSurround},
      {"Holo_Mining", celebration->holoMining},     {"Holo_Research", celebration->holoResearch},
      {"Holo_Military", celebration->holoMilitary}, {"GlowRing (3)", celebration->glowRing3},
      {"GlowRing (7)", celebration->glowRing7},     {"GlowRing (4)", celebration->glowRing4},
      {"GlowRing (8)", celebration->glowRing8},     {"Building Dish", celebration->challengeBuildingSkin}};
  for (const auto& [track, part] : parts) Tracks()->Bind(track, part.Get());
}

// The class serves several scenes, told apart by sceneName: 03 needs the research hologram and 05
// the military one, which may still be inactive.
void KovantChallengerUnlockCinematic_01::Begin() {
  RegionCinematic::Begin();
  const Celebration* celebration = Celebration::Find();
  const CinematicManager& cinematics = CinematicManager::Instance();
  if (!celebration) return;
  if (sceneName == cinematics.CHALLENGER_UNLOCK_CINE_03 && celebration->holoResearch)
    celebration->holoResearch->SetActive(true);
  if (sceneName == cinematics.CHALLENGER_UNLOCK_CINE_05 && celebration->holoMilitary)
    celebration->holoMilitary->SetActive(true);
}

// ---- Pan over the town

void RegionPanCinematic_01::OnStart() {
  RegionCinematic::OnStart();
  // The ID of the giver depends on the player's side. Without a giver, vendorZoom stays null and
  // the steps that use it are left out.
  const engine::SceneObject* giver = RegionGameObjectStore::Instance().Get(BySide("Base1", "Base1_Kovant"));
  vendorZoom = giver ? giver->GetInChildren<VendorZoom>(engine::Inactive::Included) : nullptr;
  if (vendorZoom) vendorZoom->ShowStateZoomedIn();
  if (todOverride) {
    SceneHelper::SetTodOverride(todOverride, todOverride, 0);
    // Remembers that the light must be restored, which OnSkipped or OnDestroy does.
    hasChangedLight = true;
  }
  const engine::SceneObject* shakyCam = engine::World::Instance().Find("ShakyCamAnimator");
  if (auto* bob = shakyCam ? shakyCam->Get<VFXBobController>() : nullptr) bob->SetEnabled(false);
}

void RegionPanCinematic_01::Begin() {
  constexpr float kTownLightEndSeconds = 11, kGiverLightStartSeconds = 12;  // seconds after the start
  RegionCinematic::Begin();
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionFadeIn(0.5f);
  // The town's light ends at 11 seconds and the giver's light starts at 12. Without vendorZoom
  // neither step runs, and an override from OnStart lasts until the cinematic is skipped or
  // destroyed.
  After(kTownLightEndSeconds, [this] {
    if (vendorZoom) SceneHelper::ExitTodOverride(0);
  });
  After(kGiverLightStartSeconds, [this] {
    if (!vendorZoom) return;
    SceneHelper::SetTodOverride(vendorZoom->Day, vendorZoom->Night, 2);
    hasChangedLight = true;
  });
}

void RegionPanCinematic_01::OnSkipped() {
  // Clears the flag as well, so that OnDestroy does not end the override a second time.
  if (engine::SetIfChanged(hasChangedLight, /*value=*/false)) SceneHelper::ExitTodOverride(0);
}

void RegionPanCinematic_01::OnDestroy() {
  if (hasChangedLight) SceneHelper::ExitTodOverride(1);
  RegionCinematic::OnDestroy();
}

void RegionPanCinematic_01::Finish() {
  UnSquint();
  ReturnCamera();
  // The greeting starts after the camera is back with the player, and End comes last.
  if (vendorZoom) vendorZoom->PlayGreetingAnim();
  End();
}

}  // namespace Wyl::Region::Cinematics
