#pragma once

#include "client/core/runtime/Action.h"
#include "client/devtools/zoo/ZooActions.h"
#include "client/world/input/InputListening.h"
#include "engine/anim/Curve.h"

class CameraFollowController;
class GroundCameraDirector;
class ZooMapInputHandler;

// Handles touches in the viewer. A tap selects a model, which the camera then follows. Holding a model briefly lets the
// player move it, holding it longer lets them rotate it. The color of the plinth shows which of the two applies.
class ZooLocalState : public InputListening {
 public:
  using SceneObject = engine::SceneObject;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  using Model = engine::Ref<SceneObject>;

  ZooLocalState(GroundCameraDirector& cameraDirector, ZooMapInputHandler& inputHandler);  // both must outlive it
  virtual ~ZooLocalState() { ZooLocalState::Dispose(); }
  ZooLocalState(const ZooLocalState&) = delete;

  Hux::Action<ZooLocalState&> watchers;  // notified after every change
  void Notify();

  static constexpr float kMinPressedDurationBeforeDrag = 0.1f, kMinPressedDurationBeforeRotate = 0.5f;

  void Tick();             // must be called each frame
  virtual void Dispose();  // stops listening

  SceneObject* SelectedEntity() const { return selectedEntity.Get(); }
  SceneObject* PressedEntity() const { return pressedEntity.Get(); }
  SceneObject* DraggedEntity() const { return draggedEntity.Get(); }
  bool IsDraggingEntity() const { return draggedEntity != nullptr; }
  bool IsPressedEntityDraggable() const { return isPressedEntityDraggable; }
  bool IsPressedEntityRotatable() const { return isPressedEntityRotatable; }
  float LastPressedEntityTime() const { return lastPressedEntityTime; }
  ZooMenuType ActiveMenuType() const { return activeMenuType; }
  float LastMenuOpenTime() const { return lastMenuOpenTime; }
  bool WantsSelectionFadeOut() const { return wantsSelectionFadeOut; }  // whether the player has moved the camera away

 private:
  template <class Change>
  void ForEachHandler(const Change& change);

  void OnTapped(const ZooTouchTapped& action);
  void OnPressed(const ZooTouchPressed& action);
  void OnReleased(const ZooTouchReleased& action);
  void OnEntityDragStart(const ZooDragStart& action);
  void OnEntityDrag(const ZooDrag& action);
  void OnEntityDragEnd(const ZooDragEnd& action);
  void OnCenterCamera(const CenterCameraOnZooEntity& action);
  void OnAnimationChosen(const ZooAnimationMenuItemTapped& action);
  void OnSelectionFadeOutComplete(const ZooSelectionFadeOutComplete& action);

  void OnCameraDragStarted(Vector2 startPos, Vector2 curPos);
  void OnCameraDragUpdated(Vector2 prevPos, Vector2 curPos);
  void OnCameraDragEnded(Vector2 prevPos, Vector2 endPos);

  static void ClearPlinth(const Model& model) { ColorPlinth(model, {1, 1, 1, 1}); }
  static void DragPlinth(const Model& model) { ColorPlinth(model, {1, 0, 0, 1}); }
  static void RotatePlinth(const Model& model) { ColorPlinth(model, {0, 1, 0, 1}); }
  static void ColorPlinth(const Model& model, const engine::Color& color);

  void SelectEntity(const Model& entity);
  void ClearSelection();
  void ChangeActiveMenu(ZooMenuType type);
  void FollowEntity(const Model& entity);
  void StopFollowing();
  bool IsFollowing() const;
  void UpdateDragCamera();
  void CenterCameraOnPos(const Vector3& position, float duration, const engine::Curve& motionCurve,
                         const engine::Curve& zoomCurve);
  bool MoveTheCameraToShowDragPos(const Vector3& dragPos) const;

  ZooMenuType activeMenuType = ZooMenuType::None;
  bool wantsSelectionFadeOut = false;
  float lastMenuOpenTime = 0;
  bool blockRotation = false;  // true once the finger has moved
  bool firstTouchPos = true;   // true before the first rotation step, which has no previous position to compare with
  Model pressedEntity, draggedEntity, selectedEntity;
  bool isPressedEntityDraggable = false, isPressedEntityRotatable = false;
  float lastPressedEntityTime = 0;
  const engine::Ref<GroundCameraDirector> cameraDirector;
  ZooMapInputHandler& inputHandler;
  bool isListening_ = true;  // false after Dispose
  engine::Ref<CameraFollowController> followController;
  bool isCameraDragging = false;
  Vector2 cameraDragStartPos{0};
  Vector3 previousTouchPos{0};
};
