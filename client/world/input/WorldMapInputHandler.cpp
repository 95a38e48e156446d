/*
 * Turns gestures on the world map into camera movement and into actions for the Dispatcher. The
 * constructor subscribes the handlers; those that concern the camera pass the gesture to the
 * GroundCameraDirector, and those that touch the map cast a ray and dispatch what it hits.
 * RaycastFromScreenPos is the one hit test behind all of them. During a drag, the latest position
 * is shared through dragPosition_, which receivers of DragStart can read whenever they need it.
 */
#include "client/world/input/WorldMapInputHandler.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "engine/physics/Rays.h"
#include "engine/scene/Layers.h"

using ReactiveViewLayer::Dispatcher;

const engine::LayerMask WorldMapInputHandler::EntityLayer = engine::layers::Mask({"World"});
const engine::Plane WorldMapInputHandler::GroundPlane;

WorldMapInputHandler::WorldMapInputHandler(GroundCameraDirector& cameraDirector,
                                           std::shared_ptr<ClientContinentContext> context)
    : cameraDirector(&cameraDirector), context(std::move(context)) {
  using Input = InputEventDispatcher;
  using Self = WorldMapInputHandler;
  Listen(&Input::OnTap, &Self::OnTap);
  Listen(&Input::OnMouseWheel, &Self::OnMouseWheel);
  Listen(&Input::OnTwoPress, &Self::OnTwoPress);
  Listen(&Input::OnTwoRelease, &Self::OnTwoRelease);
  Listen(&Input::OnDragStart, &Self::OnDragStart);
  Listen(&Input::OnDrag, &Self::OnDrag);
  Listen(&Input::OnDragEnd, &Self::OnDragEnd);
  Listen(&Input::OnPress, &Self::OnPress);
  Listen(&Input::OnRelease, &Self::OnRelease);
  Listen(&Input::OnLongPress, &Self::OnLongPress);
}

// ---- Gestures

template <class Action>
void WorldMapInputHandler::DispatchHitAt(Vector2 pos) const {
  // Action must have a hitInfo, which the raycast fills in place. A touch beside the continent
  // dispatches nothing.
  Action action;
  if (RaycastFromScreenPos(pos, /*includeEntities=*/true, action.hitInfo)) Dispatcher::Dispatch(std::move(action));
}

void WorldMapInputHandler::OnTap(Vector2 pos) { DispatchHitAt<WorldTouchTapped>(pos); }
void WorldMapInputHandler::OnLongPress(Vector2 pos) { DispatchHitAt<WorldTouchLongPress>(pos); }

void WorldMapInputHandler::OnPress(Vector2 pos) {
  if (cameraDirector) cameraDirector->OnPressGround(pos);
  DispatchHitAt<WorldTouchPressed>(pos);
}

void WorldMapInputHandler::OnRelease(Vector2 pos) {
  if (cameraDirector) cameraDirector->OnReleaseGround(pos);
  WorldTouchReleased action;
  // Called first because it also fills hitInfo. When it returns false, hitInfo may still hold a
  // hex outside of the continent, or just its defaults.
  const bool isOnMap = RaycastFromScreenPos(pos, /*includeEntities=*/true, action.hitInfo);
  // An object that is dragged instead of the camera must be released even outside of the map.
  if (isOnMap || !IsDragCameraEnabled) Dispatcher::Dispatch(std::move(action));
}

// The director gets the start and end of every drag, even if the drag moves something else.
void WorldMapInputHandler::OnDragStart(Vector2 startPos, Vector2 curPos) {
  if (cameraDirector) cameraDirector->OnDragStartGround(startPos, curPos);
  // Sent before the hit test, so a camera drag may also begin outside of the map.
  if (IsDragCameraEnabled) Dispatcher::Dispatch(CameraDragStart());
  WorldRaycastHit hit;
  // Entities are ignored here: what counts is whether the drag starts over a hex of the continent.
  if (!RaycastFromScreenPos(startPos, /*includeEntities=*/false, hit)) return;
  // The function holds its own reference to the shared position, so it stays valid even after this
  // handler is destroyed. The eid is left empty.
  Dispatcher::Dispatch(DragStart{{}, [position = dragPosition_] { return *position; }, startPos});
}

void WorldMapInputHandler::OnDrag(Vector2 prevPos, Vector2 curPos) {
  // The flag only holds back the camera. The position below is stored in both cases, because
  // whatever is dragged instead follows it.
  if (cameraDirector && IsDragCameraEnabled) cameraDirector->OnDragGround(prevPos, curPos);
  *dragPosition_ = curPos;
}

void WorldMapInputHandler::OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  if (cameraDirector) cameraDirector->OnDragEndGround(prevPos, endPos);
  WorldRaycastHit hit;
  if (RaycastFromScreenPos(endPos, /*includeEntities=*/false, hit)) Dispatcher::Dispatch(DragEnd{{}, endPos});
}

void WorldMapInputHandler::OnTwoPress(Vector2, Vector2) {
  if (cameraDirector) cameraDirector->StartZoomDelta();
}
void WorldMapInputHandler::OnTwoRelease(Vector2, Vector2) {
  if (cameraDirector) cameraDirector->StopZoomDelta();
}
void WorldMapInputHandler::OnMouseWheel(float delta, Vector2 pos) {
  // The sign is turned around: a wheel delta of 1 reaches the director as -1.
  if (cameraDirector) cameraDirector->ZoomDelta(-delta, pos, /*instant=*/false, /*zoomToMousePos=*/false);
}

// ---- Hit tests

bool WorldMapInputHandler::RaycastFromScreenPos(Vector2 screenPos, bool includeEntities, WorldRaycastHit& hit) const {
  // Callers may pass a used struct, so results of an earlier test must not survive a miss.
  hit = {};
  const engine::Camera* camera = WorldCameraStore::Instance().Camera();
  if (!camera || !context) return false;
  const engine::Ray ray = camera->ScreenToRay(screenPos);
  // Without includeEntities no ray is cast into the scene, and only the ground plane is tested.
  if (const auto rayHit = includeEntities ? engine::CastRay(ray, engine::kInfiniteLength, EntityLayer) : std::nullopt) {
    hit.worldPos = rayHit->point;
    // The collider may belong to a child of the map object, so the parents are searched too. A
    // collider without such a component falls through to the ground test, which replaces worldPos.
    if (const auto* object = rayHit->collider->Owner().GetInParents<WorldObjectComponent>()) {
      hit.type = object->type;
      hit.id = object->id;
      // Taken from the object's own position, not from the point that was hit: touching the top of
      // a tall model still gives the hex it stands on.
      hit.hexPos = HexGrid::WorldToHex(object->Owner().Position());
      return true;
    }
  }
  const engine::Plane::Intersection ground = GroundPlane.Intersect(ray);
  if (!ground.hit) return false;
  hit.worldPos = ray.At(ground.distance);
  hit.hexPos = HexGrid::WorldToHex(hit.worldPos);
  hit.type = WorldObjectType::Hex;
  // The plane extends beyond the continent, so the hex must be checked. The fields of hit are
  // filled even if this returns false.
  return WorldShared::ContinentUtils::IsValidPos(*context, hit.hexPos);
}

void WorldMapInputHandler::DispatchAutomatedTap(std::string_view hitInfo) {
  using Hux::Dot;
  // The type is given as the number of the enum value, so 3 means Hex. No ray is cast, and the
  // target isn't compared with the map.
  const engine::Json hit = Hux::JSON::Parse(hitInfo);
  const auto number = [&](std::string_view path) { return static_cast<float>(Dot::Double(path, hit)); };
  Dispatcher::Dispatch(
      WorldTouchTapped{{.type = static_cast<WorldObjectType>(Dot::Integer("type", hit)),
                        .id = Dot::String("id", hit),
                        .hexPos = {Dot::Integer("hexPos.q", hit), Dot::Integer("hexPos.r", hit)},
                        .worldPos = {number("worldPos.x"), number("worldPos.y"), number("worldPos.z")}}});
}
