/*
 * Translates touches on the screen into viewer actions that carry the model and the point that
 * were hit. The camera gestures of the base class run first for each touch except a tap, then the
 * action is dispatched to handlers such as those of ZooLocalState.
 */
#include "client/devtools/zoo/ZooMapInputHandler.h"

#include "client/devtools/zoo/ZooEntity.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/physics/Rays.h"
#include "engine/scene/Layers.h"

// ---- Touches

void ZooMapInputHandler::AddInputListeners() {
  // Removing the listeners first keeps a second call from registering them twice.
  RemoveInputListeners();
  Listen(&InputEventDispatcher::OnTap, &ZooMapInputHandler::OnTap);
  if (cameraDirector) ControlCamera(*cameraDirector);
}

template <class Action>
void ZooMapInputHandler::DispatchHit(Vector2 pos) const {
  Action action;
  // A touch that hits neither a model nor the ground sends no action at all.
  if (CheckRayCollision(pos, action.hitInfo)) ReactiveViewLayer::Dispatcher::Dispatch(std::move(action));
}

void ZooMapInputHandler::OnTap(Vector2 pos) { DispatchHit<ZooTouchTapped>(pos); }

void ZooMapInputHandler::OnPress(Vector2 pos) {
  CameraGestures::OnPress(pos);
  DispatchHit<ZooTouchPressed>(pos);
}

void ZooMapInputHandler::OnRelease(Vector2 pos) {
  CameraGestures::OnRelease(pos);
  DispatchHit<ZooTouchReleased>(pos);
}

void ZooMapInputHandler::OnDragStart(Vector2 startPos, Vector2 curPos) {
  CameraGestures::OnDragStart(startPos, curPos);
  DispatchHit<ZooDragStart>(curPos);
}

void ZooMapInputHandler::OnDrag(Vector2 prevPos, Vector2 curPos) {
  // ZooLocalState clears this flag while a model is dragged or followed. The action is sent
  // regardless, because moving a model depends on it.
  if (IsDragCameraEnabled) CameraGestures::OnDrag(prevPos, curPos);
  DispatchHit<ZooDrag>(curPos);
}

void ZooMapInputHandler::OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  CameraGestures::OnDragEnd(prevPos, endPos);
  DispatchHit<ZooDragEnd>(prevPos);
}

// ---- Hit test

bool ZooMapInputHandler::CheckRayCollision(Vector2 screenPos, ZooRaycastHit& hit) const {
  static const engine::LayerMask ZooLayerMask = engine::layers::Mask({"ZooSelection"});
  static const engine::LayerMask GroundLayerMask = engine::layers::Mask({"Ground"});
  hit = {};
  const engine::Camera* camera = cameraDirector ? cameraDirector->Camera() : nullptr;
  if (!camera) return false;
  const engine::Ray ray = camera->ScreenToRay(screenPos);
  if (const auto rayHit = engine::CastRay(ray, engine::kInfiniteLength, ZooLayerMask)) {
    engine::SceneObject& object = rayHit->collider->Owner();
    // An object on this layer that is not a model blocks the touch; the ground behind it is not
    // tried.
    if (!object.Get<ZooEntity>()) return false;
    hit = {rayHit->point, &object};
    return true;
  }
  const auto ground = engine::CastRay(ray, engine::kInfiniteLength, GroundLayerMask);
  if (!ground) return false;
  hit.pos = ground->point;
  // Touching the ground near a model selects it too. Height is ignored and squares are compared:
  // with a radius of 2, an offset of (1, 1) gives 2 < 4 and hits, while (2, 0) gives 4 and misses.
  // Where circles overlap, the first model in the list wins, not the nearest.
  for (const ZooEntity* model : ZooEntity::All()) {
    const engine::Vector3 offset = model->getWorldPos() - hit.pos;
    if (model->Owner().hideFlags != 0 ||
        offset.x * offset.x + offset.z * offset.z >= model->hitRadius * model->hitRadius)
      continue;
    hit.entity = &model->Owner();
    break;
  }
  // Bare ground counts as a hit without an entity, so that a dragged model can be moved across it.
  return true;
}
