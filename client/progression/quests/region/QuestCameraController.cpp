/*
 * Moves the home base camera to a quest giver and back, fades the HUD around the visit, and keeps
 * a list of giver models that can be switched on and off together. FocusQuest saves the present
 * view, flies through FlyTo and returns a key; ReleaseFocus takes that key and starts FlyBack,
 * which restores the view after a short wait. The saved view, the current giver and the override
 * flag live in members between the two. The static entry points go through questCamera, so they
 * have no effect before OnCreate has set it.
 */
#include "client/progression/quests/region/QuestCameraController.h"

#include "client/core/runtime/Util.h"
#include "client/fx/CurveManager.h"
#include "client/progression/quests/screens/QuestingUI.h"
#include "client/region/life/VendorZoom.h"
#include "client/region/RegionManager.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/render/SceneHelper.h"

REGISTER_CLASS(QuestCameraController, engine::Component);
REGISTER_CLASS(QuestGiverObject, engine::Component);

using engine::SceneObject;
using engine::Vector3;

static engine::Ref<QuestCameraController> questCamera;

QuestCameraController* QuestCameraController::Instance() { return questCamera.Get(); }
void QuestCameraController::OnCreate() { questCamera = this; }

std::string QuestCameraController::Focus(const std::string& name, SceneObject* model) {
  return questCamera ? questCamera->FocusQuest(name, model) : std::string();
}

void QuestCameraController::Release(std::string_view key, bool returnToPreviousLookAt) {
  if (questCamera) questCamera->ReleaseFocus(key, returnToPreviousLookAt);
}

// Returns null while the home base is not shown.
static RegionManager* ShownRegion() {
  const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  RegionManager* region = RegionManager::Instance();
  return tracker && tracker->AtRegion() && region && region->CameraDirector() ? region : nullptr;
}

// ---- Flying to a giver

namespace {

struct Flight {
  float in, out;  // in seconds
  engine::Curve inCurve, outCurve;
};

Flight FlightForMode(int transitionMode) {
  const CurveManager& curves = CurveManager::Instance();
  switch (transitionMode) {
    // Mode 0 takes zero seconds both ways, so the camera jumps. Mode 5, which the cycle in
    // FocusQuest also reaches, has no case and takes the default flight at the end.
    case 0: return {0, 0, curves.ZoomInToTarget, curves.ZoomOutFromTarget};
    case 1:
    case 2:
    case 3:
      return {curves.ZoomInPopDuration, curves.ZoomOutPopDuration, curves.ZoomInPopToTarget, curves.ZoomOutPopToTarget};
    case 4:
      return {curves.ZoomInCrossfadeCamMotionDuration, curves.ZoomOutCrossfadeCamMotionDuration,
              curves.ZoomInCrossfadeCurve, curves.ZoomOutCrossfadeCurve};
    default: break;
  }
  return {curves.ZoomInDuration, curves.ZoomOutDuration, curves.ZoomInToTarget, curves.ZoomOutFromTarget};
}

}  // namespace

std::string QuestCameraController::FocusQuest(const std::string& questGiver, SceneObject* giver) {
  // Drops a pending flight back, so that going straight from one giver to the next does not swing
  // the camera home in between.
  StopRoutine(m_release);
  m_isFocussed = true;
  if (RegionManager* region = ShownRegion()) {
    constexpr int kTransitionModeCount = 6;
    if (QuestingUI::TransitionModeCycle) {
      QuestingUI::TransitionMode = (QuestingUI::TransitionMode + 1) % kTransitionModeCount;
    }
    region->FadeOutHudElements();
    // Must come before FlyTo, which moves the camera away from the view that is saved here.
    m_prevZoom = region->CameraDirector()->CurrentZoom();
    m_prevLookat = region->CameraDirector()->CurrentLookAtPoint();
    m_useVendorZoomOverrides = false;
    if (giver) FlyTo(*giver);
  }
  // The counter tells apart two visits to the same giver: with m_count at 4, the giver "Smith"
  // gets Focus_Smith_5. A key is also made while the home base is hidden, so callers can release
  // it in the same way.
  m_currentKey = fmt::format("Focus_{}_{}", questGiver, ++m_count);
  return m_currentKey;
}

void QuestCameraController::FlyTo(SceneObject& giver) {
  // Offsets from the giver, for models without a "LookatPoint" or "MountPoint".
  const Vector3 kLookAtOffset(-1.76f, 2.69f, 1.65f), kMountOffset(4.09f, 5.5f, 6.97f);
  m_currentGiver = &giver;
  auto* zoom = giver.Get<VendorZoom>();
  if (zoom && zoom->Day && zoom->Night) {
    m_useVendorZoomOverrides = true;
    SceneHelper::SetTodOverride(zoom->Day, zoom->Night, /*crossFadeDuration=*/0);
  }
  SceneObject* lookAt = Hux::Util::GetObjectBreadthFirstExactMatch(&giver, "LookatPoint");
  SceneObject* mount = Hux::Util::GetObjectBreadthFirstExactMatch(&giver, "MountPoint");
  GroundCameraDirector& camera = *ShownRegion()->CameraDirector();
  const Flight flight = FlightForMode(QuestingUI::TransitionMode);
  if (lookAt && mount) {
    camera.MoveToGuides(mount, lookAt, flight.in, flight.out, flight.inCurve, flight.outCurve);
  } else {
    // A missing guide is replaced by a fixed offset that does not turn with the model. For a giver
    // at (10, 0, 5) with neither, the camera goes to (14.09, 5.5, 11.97) and looks at (8.24, 2.69,
    // 6.65). The timing of the way back is handed over here too, as ReturnToRig gets none later.
    camera.MoveToGuides(mount ? mount->Position() : giver.Position() + kMountOffset,
                        lookAt ? lookAt->Position() : giver.Position() + kLookAtOffset, flight.in, flight.out,
                        flight.inCurve, flight.outCurve);
  }
  if (zoom) zoom->ShowStateZoomedIn();
}

// ---- Flying back

// Flies back in the next frame, unless there is a new focus by then.
void QuestCameraController::ReleaseFocus(std::string_view key, bool returnToPreviousLookAt) {
  // A screen that closes late holds an old key: after Focus_A_1 and Focus_B_2, releasing the first
  // changes nothing. A second release with the right key ends at the flag.
  if (!m_isFocussed || key != m_currentKey) return;
  m_returnToPreviousLookAt = returnToPreviousLookAt;
  m_isFocussed = false;
  StopRoutine(m_release);
  m_release = StartRoutine(FlyBack());
}

engine::Routine QuestCameraController::FlyBack() {
  constexpr float kHudDelaySeconds = 0.33f;
  // FocusQuest can still cancel the return during this wait. After it, the routine runs to its end
  // without another pause.
  co_await engine::EndOfFrame();
  auto* zoom = m_currentGiver ? m_currentGiver->Get<VendorZoom>() : nullptr;
  if (zoom) zoom->ShowStateZoomedOut();
  m_currentGiver = {};
  RegionManager* region = ShownRegion();
  // The giver has been let go by now even if the home base is hidden; the HUD and the camera need
  // it to be shown.
  if (!region) co_return;
  region->FadeInHudElements(kHudDelaySeconds);
  if (std::exchange(m_useVendorZoomOverrides, false)) SceneHelper::ExitTodOverride(/*crossFadeDuration=*/0);
  if (m_returnToPreviousLookAt) {
    region->CameraDirector()->ReturnToRig(m_prevZoom, m_prevLookat);
  } else {
    region->CameraDirector()->ReturnToRig(m_prevZoom);
  }
}

// ---- Leading to quest items

void QuestCameraController::PanCameraToItem(const std::string& item, const std::string& type, std::int32_t count,
                                            std::int32_t level) {
  StopRoutine(m_goThere);
  m_goThere = StartRoutine(GoThere(item, type, count, level));
}

// Takes the strings by value because the routine outlives the call that started it: references
// could dangle after the first wait.
engine::Routine QuestCameraController::GoThere(std::string item, std::string type, std::int32_t count,
                                               std::int32_t level) {
  co_await engine::NextFrame();
  co_await engine::EndOfFrame();
  HomeMapController::RegionFindItem(item, type, /*needDelay=*/false, count, level);
}

// ---- Models of quest givers

void QuestGiverObject::OnStart() {
  if (questCamera) questCamera->AddGiver(Owner());
}

void QuestCameraController::RegionShutdown() {
  if (questCamera) questCamera->questGiverObjects.clear();
}

void QuestCameraController::DisableAllGiverObjectsExceptSelected(const SceneObject* selectedGiver) {
  for (const Object& giver : questGiverObjects) {
    // A model may have been destroyed since it was added, which leaves an empty reference in the
    // list. If selectedGiver is null, all remaining models are switched off.
    if (giver && giver.Get() != selectedGiver) giver->SetActive(false);
  }
}

void QuestCameraController::EnableAllGiverObjects() {
  for (const Object& giver : questGiverObjects) {
    if (giver) giver->SetActive(true);
  }
}
