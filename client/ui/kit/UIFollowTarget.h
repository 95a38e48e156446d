#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

// Moves its object to where a target in the world appears on the screen, rounded to whole units, and tells subclasses
// whether the target is visible. Disables itself if it starts without a target.
class UIFollowTarget : public engine::Component {
 public:
  using Camera = engine::Ref<engine::Camera>;
  static inline Camera GameCameraOverride, UICameraOverride;  // defaults for instances that start without cameras

  engine::Ref<engine::SceneObject> target;
  Camera gameCamera;                      // shows the target
  Camera uiCamera;                        // shows this object
  bool disableIfInvisible = true;         // targets outside the screen count as invisible
  bool autoDisableWhenInvisible = false;  // hides the children while the target is invisible
  float posZ = 0;                         // z position of this object
  engine::Vector3 targetWorldOffset{0}, targetLocalOffset{0};

  void SetVisible(bool visible);  // shows or hides the children
  void UpdatePosition();          // updates the position now, rather than at the end of the frame

  static void describe(auto& type) {
    Fields<&UIFollowTarget::target, &UIFollowTarget::gameCamera, &UIFollowTarget::uiCamera,
           &UIFollowTarget::disableIfInvisible, &UIFollowTarget::autoDisableWhenInvisible, &UIFollowTarget::posZ,
           &UIFollowTarget::targetWorldOffset, &UIFollowTarget::targetLocalOffset>(type);
  }

 protected:
  void OnStart() override;
  virtual void OnPositionUpdated(bool /*isVisible*/) {}  // called in each frame

 private:
  void OnLateUpdate() override { UpdatePosition(); }

  bool mIsVisible = false;
};

// Keeps its object over a target in the world, the last position of a destroyed target, or a fixed point.
class UIFollowWorldTarget : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> target;
  engine::Vector3 targetPosition{0};               // used without a target
  engine::Vector3 worldOffset{0}, localOffset{0};  // `localOffset` is in pixels
  engine::Ref<engine::Camera> mainCamera, uiCamera;

  void UpdatePosition();  // updates the position now, rather than at the end of the frame

  static void describe(auto& type) {
    Fields<&UIFollowWorldTarget::target, &UIFollowWorldTarget::targetPosition, &UIFollowWorldTarget::worldOffset,
           &UIFollowWorldTarget::localOffset, &UIFollowWorldTarget::mainCamera, &UIFollowWorldTarget::uiCamera>(type);
  }

 private:
  void OnEnable() override { UpdatePosition(); }  // otherwise misplaced until the first late update, in the next frame
  void OnLateUpdate() override { UpdatePosition(); }
};
