#pragma once

#include <memory>
#include <string_view>

#include "client/world/data/ClientContinentContext.h"
#include "client/world/input/InputListening.h"
#include "client/world/input/WorldTouchActions.h"
#include "engine/core/Object.h"
#include "engine/scene/LayerMask.h"

class GroundCameraDirector;

// Moves the map's camera with the player's gestures, and dispatches what they touch on the map. Active as long as it
// exists.
class WorldMapInputHandler : public InputListening {
 public:
  using Vector2 = engine::Vector2;

  static const engine::LayerMask EntityLayer;  // the layer of objects that can be touched
  static const engine::Plane GroundPlane;

  WorldMapInputHandler(GroundCameraDirector& cameraDirector, std::shared_ptr<ClientContinentContext> context);

  bool IsDragCameraEnabled = true;  // false while drags move something else

  // Finds what is at a point of the screen: an entity or object if `includeEntities` and there is one, otherwise a hex
  // of the continent. Returns false if there is neither.
  bool RaycastFromScreenPos(Vector2 screenPos, bool includeEntities, WorldRaycastHit& hit) const;
  Vector2 GetDragPos() const { return *dragPosition_; }  // position of the current or last drag

  // For automated play: taps on a target that is described as JSON.
  static void DispatchAutomatedTap(std::string_view hitInfo);

 private:
  void OnTap(Vector2 pos);
  void OnMouseWheel(float delta, Vector2 pos);
  void OnTwoPress(Vector2 p1, Vector2 p2);
  void OnTwoRelease(Vector2 p1, Vector2 p2);
  void OnDragStart(Vector2 startPos, Vector2 curPos);
  void OnDrag(Vector2 prevPos, Vector2 curPos);
  void OnDragEnd(Vector2 prevPos, Vector2 endPos);
  void OnPress(Vector2 pos);
  void OnRelease(Vector2 pos);
  void OnLongPress(Vector2 pos);
  template <class Action>
  void DispatchHitAt(Vector2 pos) const;

  const engine::Ref<GroundCameraDirector> cameraDirector;
  const std::shared_ptr<ClientContinentContext> context;
  const std::shared_ptr<Vector2> dragPosition_ = std::make_shared<Vector2>(0);  // shared with receivers of DragStart
};
