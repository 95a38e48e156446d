#pragma once

#include <optional>

#include "engine/render/Camera.h"

// Lets developers move a camera by hand to find a good view of a scene, and restores its pose afterwards. While the
// camera is not moved by hand, OnZoomChanged can move it away from the scene.
class MatchSceneViewCameraInGameView : public engine::Component {
 public:
  engine::Ref<engine::Camera> target;  // null: the camera on the same object
  bool _enableMatching = false;        // whether to let the camera be moved by hand
  bool enableMatching = false;         // true while the camera is moved by hand
  bool isStarted = false;              // true after Init

  void Init();
  void UpdateCompletion() { CheckStateChanged(); }  // applies `_enableMatching`; called in each frame
  void CheckStateChanged();                         // captures or restores the pose if `_enableMatching` has changed
  void CaptureOrigTransform();                      // captures the pose once; later calls do nothing
  void RestoreOriginalTransform();                  // does nothing if no pose was captured
  void OnZoomChanged(float value);  // moves the camera back from its original position; 0: not at all, 1: far away

  static void describe(auto& type) {
    Fields<&MatchSceneViewCameraInGameView::target, &MatchSceneViewCameraInGameView::_enableMatching>(type);
    type.method("OnZoomChanged", &MatchSceneViewCameraInGameView::OnZoomChanged);
  }

 protected:
  void OnStart() override { Init(); }
  void OnUpdate() override { UpdateCompletion(); }
  void OnDisable() override;

 private:
  struct Pose {
    engine::Vector3 position;
    engine::Quaternion rotation;
  };

  engine::Vector3 origPosition{0};
  std::optional<Pose> origT;  // the pose to return to
};
