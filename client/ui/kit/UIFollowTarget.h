#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

// Keeps its object over another one of the world, on whole units, and tells whether that can be seen. It switches
// itself off when there is nothing to follow as it starts.
class UIFollowTarget : public engine::Component {
 public:
  using Camera = engine::Ref<engine::Camera>;
  static inline Camera GameCameraOverride, UICameraOverride;  // for those that start without cameras

  engine::Ref<engine::SceneObject> target;
  Camera gameCamera, uiCamera;            // that sees the target, and that sees this object
  bool disableIfInvisible = true;         // what is beyond the edges of the screen cannot be seen
  bool autoDisableWhenInvisible = false;  // its children are there only while the target can be seen
  float posZ = 0;                         // of this object
  engine::Vector3 targetWorldOffset{0}, targetLocalOffset{0};

  void SetVisible(bool visible);  // its children
  void Follow();                  // now, for who cannot wait for the end of the frame

  static void describe(auto& type) {
    Fields<&UIFollowTarget::target, &UIFollowTarget::gameCamera, &UIFollowTarget::uiCamera,
           &UIFollowTarget::disableIfInvisible, &UIFollowTarget::autoDisableWhenInvisible,
           &UIFollowTarget::posZ, &UIFollowTarget::targetWorldOffset, &UIFollowTarget::targetLocalOffset>(type);
  }

 protected:
  void OnStart() override;
  virtual void OnFollowed(bool /*isVisible*/) {}  // in each frame

 private:
  void OnLateUpdate() override { Follow(); }

  bool mIsVisible = false;
};

// Keeps its object over another one of the world, or where that was when it went, or over a point.
class UIFollowWorldTarget : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> target;
  engine::Vector3 targetPosition{0};               // while there is no target
  engine::Vector3 worldOffset{0}, localOffset{0};  // the second in pixels
  float highest = 0;  // share of the screen's height above which it does not rise; 0: it leaves the screen with its target
  engine::Ref<engine::Camera> mainCamera, uiCamera;

  static void describe(auto& type) {
    Fields<&UIFollowWorldTarget::target, &UIFollowWorldTarget::targetPosition,
           &UIFollowWorldTarget::worldOffset, &UIFollowWorldTarget::localOffset, &UIFollowWorldTarget::highest,
           &UIFollowWorldTarget::mainCamera, &UIFollowWorldTarget::uiCamera>(type);
  }

 private:
  void OnLateUpdate() override;
};
