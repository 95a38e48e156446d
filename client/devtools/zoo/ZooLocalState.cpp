/*
 * Turns touch actions from the dispatcher and raw camera drags into the state of the viewer: which
 * model is pressed, dragged or selected, and whether the camera follows. A press starts a timer,
 * Tick turns the time held into permission to move or rotate, and the drag handlers act on that
 * permission. Dragging a model and dragging the camera exclude each other through
 * isPressedEntityDraggable and isCameraDragging. Changes are announced through Notify, so watchers
 * can read the new state from the getters.
 */
#include "client/devtools/zoo/ZooLocalState.h"

#include <cmath>
#include <utility>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/devtools/zoo/ZooEntity.h"
#include "client/devtools/zoo/ZooMapInputHandler.h"
#include "client/fx/CurveManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/CameraFollowController.h"
#include "client/world/input/InputManager.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

using ReactiveViewLayer::Dispatcher;

static float Now() { return engine::time::Game(); }

// ---- Setup

template <class Change>
void ZooLocalState::ForEachHandler(const Change& change) {
  // The one list of handlers, used both to register and to unregister, so that the two can't drift
  // apart. A new handler for the dispatcher has to be added here. The callbacks take the method as
  // auto, because each method has a different action type.
  change(&ZooLocalState::OnTapped);
  change(&ZooLocalState::OnPressed);
  change(&ZooLocalState::OnReleased);
  change(&ZooLocalState::OnEntityDragStart);
  change(&ZooLocalState::OnEntityDragEnd);
  change(&ZooLocalState::OnEntityDrag);
  change(&ZooLocalState::OnCenterCamera);
  change(&ZooLocalState::OnAnimationChosen);
  change(&ZooLocalState::OnSelectionFadeOutComplete);
}

ZooLocalState::ZooLocalState(GroundCameraDirector& cameraDirector, ZooMapInputHandler& inputHandler)
    : cameraDirector(&cameraDirector), inputHandler(inputHandler) {
  followController = cameraDirector.Owner().Add<CameraFollowController>();
  followController->Init(cameraDirector);
  Listen(&InputEventDispatcher::OnDragStart, &ZooLocalState::OnCameraDragStarted);
  Listen(&InputEventDispatcher::OnDragEnd, &ZooLocalState::OnCameraDragEnded);
  Listen(&InputEventDispatcher::OnDrag, &ZooLocalState::OnCameraDragUpdated);
  ForEachHandler([this](auto method) { Dispatcher::RegisterHandler(this, method); });
}

void ZooLocalState::Dispose() {
  // Runs its body only once, since both ZooMap::OnDestroy and the destructor call it. The
  // registrations hold a pointer to this object, so they have to be gone before it is destroyed.
  if (!std::exchange(isListening_, false)) return;
  StopListening();
  ForEachHandler([this](auto method) { Dispatcher::UnregisterHandler(this, method); });
}

void ZooLocalState::Notify() { engine::NotifyAll("ZooLocalState.watchers", watchers, *this); }

// ---- Touches on models

void ZooLocalState::ColorPlinth(const Model& model, const engine::Color& color) {
  const SceneObject* plinth = model ? model->Find("Plinth") : nullptr;
  auto* renderer = plinth ? plinth->Get<engine::Renderer>() : nullptr;
  if (renderer && renderer->OwnMaterial()) renderer->OwnMaterial()->SetColor("_Color", color);
}

void ZooLocalState::Tick() {
  if (!pressedEntity) return;
  const float secondsPressed = Now() - lastPressedEntityTime;
  // Time alone decides for a finger that rests: from 0.1 s the plinth is red and the model can be
  // moved, from 0.5 s it is green and the model rotates. Moving the finger earlier sets
  // blockRotation, which rules out rotation until the next press. While the camera is being
  // dragged, neither permission is granted.
  if (!blockRotation && secondsPressed >= kMinPressedDurationBeforeRotate && !isPressedEntityRotatable &&
      !isCameraDragging) {
    isPressedEntityRotatable = true;
    RotatePlinth(pressedEntity);
    Notify();
  } else if (secondsPressed >= kMinPressedDurationBeforeDrag && !isPressedEntityDraggable && !isCameraDragging) {
    isPressedEntityDraggable = true;
    DragPlinth(pressedEntity);
    Notify();
  } else if (!isPressedEntityDraggable && !isPressedEntityRotatable) {
    ClearPlinth(pressedEntity);
  }
}

void ZooLocalState::OnPressed(const ZooTouchPressed& action) {
  // The permissions belong to one press, so they are reset even if an earlier pressed model is
  // still recorded.
  isPressedEntityRotatable = isPressedEntityDraggable = blockRotation = false;
  if (pressedEntity) return;
  pressedEntity = action.hitInfo.entity;
  lastPressedEntityTime = Now();
  // A model that is already selected can be dragged at once, without the wait of 0.1 s.
  isPressedEntityDraggable = pressedEntity == selectedEntity;
  Notify();
}

void ZooLocalState::OnReleased(const ZooTouchReleased&) {
  if (!pressedEntity) return;
  ClearPlinth(pressedEntity);
  // The permissions keep their values until the next press, so OnEntityDragEnd can still tell a
  // rotation from a move if it comes after the release.
  pressedEntity = nullptr;
  Notify();
}

void ZooLocalState::OnTapped(const ZooTouchTapped& action) {
  // A tap on bare ground carries no entity and leaves the selection as it is.
  if (action.hitInfo.entity) SelectEntity(action.hitInfo.entity);
}

void ZooLocalState::OnEntityDragStart(const ZooDragStart&) {
  if (isCameraDragging || !pressedEntity || !isPressedEntityDraggable) return;
  // Has to come before draggedEntity is set, because ClearSelection resets that field too.
  ClearSelection();
  firstTouchPos = true;
  draggedEntity = pressedEntity;
  UpdateDragCamera();
  Notify();
}

void ZooLocalState::OnEntityDrag(const ZooDrag& action) {
  const Vector3& position = action.hitInfo.pos;
  // Set before the early return, so that movement counts even if no model is being dragged.
  blockRotation = true;
  auto* model = draggedEntity ? draggedEntity->Get<ZooEntity>() : nullptr;
  if (!model || position == previousTouchPos) return;
  if (!isPressedEntityRotatable) {
    if (MoveTheCameraToShowDragPos(position)) CenterCameraOnPos(position, 1, {}, {});
    model->setWorldPos(position);
  } else if (!std::exchange(firstTouchPos, false)) {
    // The first step of a rotation only records the position. After that, each pixel of horizontal
    // movement on the screen turns the model by one degree: from x = 300 to x = 280 gives +20, the
    // way back gives -20. Both positions are projected with the present camera, so a camera that
    // moved in between adds no rotation.
    const engine::Camera& camera = *cameraDirector->Camera();
    model->applyRotationYDeg(camera.WorldToScreen(previousTouchPos).x - camera.WorldToScreen(position).x);
  }
  previousTouchPos = position;
  Notify();
}

void ZooLocalState::OnEntityDragEnd(const ZooDragEnd& action) {
  if (!draggedEntity) return;
  auto* model = draggedEntity->Get<ZooEntity>();
  // After a rotation the model keeps its place; the touched point then only served to measure the
  // angle.
  if (!isPressedEntityRotatable && model) model->setWorldPos(action.hitInfo.pos);
  ClearPlinth(draggedEntity);
  // UpdateDragCamera reads draggedEntity, so the field has to be cleared first.
  draggedEntity = nullptr;
  UpdateDragCamera();
  Notify();
}

// ---- Selection

void ZooLocalState::SelectEntity(const Model& entity) {
  // Copied before ClearSelection resets the field. It makes a tap on the selected model a toggle:
  // the selection is cleared and not set again. A switch from one model to another calls Notify
  // four times, twice while clearing and twice while selecting, so watchers also see the state in
  // between with nothing selected.
  const Model before = selectedEntity;
  StopFollowing();
  ClearSelection();
  if (before == entity) return;
  selectedEntity = entity;
  if (selectedEntity) {
    ChangeActiveMenu(ZooMenuType::Entity);
    FollowEntity(selectedEntity);
  }
  Notify();
}

void ZooLocalState::ClearSelection() {
  selectedEntity = nullptr;
  ChangeActiveMenu(ZooMenuType::None);
  draggedEntity = nullptr;
  wantsSelectionFadeOut = false;
  Notify();
}

void ZooLocalState::ChangeActiveMenu(ZooMenuType type) {
  if (type == activeMenuType) return;
  activeMenuType = type;
  // Closing the menu counts as a change too, so this is the time of the last switch in either
  // direction. Asking for the type that is already active leaves it alone.
  lastMenuOpenTime = Now();
  Notify();
}

void ZooLocalState::OnSelectionFadeOutComplete(const ZooSelectionFadeOutComplete&) { ClearSelection(); }

void ZooLocalState::OnAnimationChosen(const ZooAnimationMenuItemTapped& action) {
  if (!selectedEntity) return;
  std::vector<IEntityInfoListener*> listeners;
  for (const auto& child : selectedEntity->Children()) {
    child->GetAllInChildren(listeners);
    for (auto* listener : listeners) {
      // The old animation state is reset before the new info is applied, and looping is set last,
      // on the animation that results.
      listener->ResetCurrentAnimationState();
      listener->UpdateFromEntityInfo(action.info);
      listener->PostResetIdle();
      listener->SetLooping(true);
    }
  }
  if (auto* model = selectedEntity->Get<ZooEntity>()) model->LetAnimationsRun();
}

// ---- The camera

bool ZooLocalState::IsFollowing() const { return followController && followController->IsFollowing(); }

void ZooLocalState::FollowEntity(const Model& entity) {
  if (!entity) return engine::log::Error("Can't follow a null");
  if (followController) {
    // The callback keeps the last known position, so the camera has a valid target even after the
    // model is destroyed.
    followController->SetFollowTarget([entity, last = entity->Position()]() mutable {
      if (entity) last = entity->Position();
      return last;
    });
  }
  UpdateDragCamera();
}

void ZooLocalState::StopFollowing() {
  if (followController) followController->SetFollowTarget({});
  UpdateDragCamera();
}

// The flag is a stored copy, so this has to run after the dragged model or the follow target
// changes.
void ZooLocalState::UpdateDragCamera() { inputHandler.IsDragCameraEnabled = !IsDraggingEntity() && !IsFollowing(); }

void ZooLocalState::OnCameraDragStarted(Vector2 startPos, Vector2) {
  if (isPressedEntityDraggable) return;
  isCameraDragging = true;
  cameraDragStartPos = startPos;
  // Following turns off camera dragging in the input handler. Ending it here turns dragging on
  // again, so that the player can pull the camera away from a followed model.
  if (IsFollowing()) StopFollowing();
  Notify();
}

void ZooLocalState::OnCameraDragUpdated(Vector2, Vector2 curPos) {
  constexpr float kFadeOutDistance = 120;  // pixels
  // Measures the straight distance from the start, not the length of the path. From (100, 100) to
  // (190, 180) it is about 120.4, just enough. This only asks for the fade-out; the selection
  // stays until ZooSelectionFadeOutComplete arrives.
  if (isPressedEntityDraggable || glm::distance(cameraDragStartPos, curPos) <= kFadeOutDistance) return;
  wantsSelectionFadeOut = true;
  Notify();
}

void ZooLocalState::OnCameraDragEnded(Vector2, Vector2) { isCameraDragging = false; }

void ZooLocalState::OnCenterCamera(const CenterCameraOnZooEntity& action) {
  const auto* model = action.entity ? action.entity->Get<ZooEntity>() : nullptr;
  if (!model) return;
  const engine::Curve& curve = CurveManager::Instance().ZoomInToTarget;
  CenterCameraOnPos(model->getWorldPos(), 1.5f, curve, curve);
}

void ZooLocalState::CenterCameraOnPos(const Vector3& position, float duration, const engine::Curve& motionCurve,
                                      const engine::Curve& zoomCurve) {
  // Following ends even if the position is already central and no move is started.
  if (IsFollowing()) StopFollowing();
  const Vector3 point = cameraDirector->Camera()->WorldToScreen(position);
  const auto width = static_cast<float>(engine::screen::Width());
  const auto height = static_cast<float>(engine::screen::Height());
  const bool isCentral =
      point.x >= 0.15f * width && point.x <= 0.85f * width && point.y >= 0.1f * height && point.y <= 0.85f * height;
  if (!isCentral) cameraDirector->MoveTo(position, cameraDirector->CurrentZoom(), duration, motionCurve, zoomCurve);
}

// Whether the position is so far from the middle of the view that the camera has to follow. The limits are four points,
// each a fifth of the screen away from its edges.
bool ZooLocalState::MoveTheCameraToShowDragPos(const Vector3& dragPos) const {
  const SceneObject& rig = *cameraDirector->CameraRigTransform();
  const auto angleTo = [&](const Vector3& point) {
    return glm::degrees(
        std::acos(glm::clamp(glm::dot(rig.Forward(), glm::normalize(point - rig.Position())), -1.f, 1.f)));
  };
  const float angle = angleTo(dragPos);
  for (const float x : {0.2f, 0.8f}) {
    for (const float y : {0.2f, 0.8f}) {
      // One match is enough, so the smallest of the four angles is the limit. With corners at 18,
      // 18, 22 and 22 degrees, a position at 20 degrees makes the camera move.
      if (angle >= angleTo(cameraDirector->Camera()->ViewportToWorld({x, y, 0.5f}))) return true;
    }
  }
  return false;
}
