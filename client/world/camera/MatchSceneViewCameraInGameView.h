#pragma once

#include <optional>

#include "engine/render/Camera.h"

// Lets developers move a camera by hand to find a good view of a scene, and puts it back afterwards. At other times,
// the camera can be moved backwards along its view.
class MatchSceneViewCameraInGameView : public engine::Component {
 public:
  engine::Ref<engine::Camera> target;  // null: the camera on the same object
  bool enableMatching = false;         // true while the camera is moved by hand
  bool isStarted = false;              // true once Init has taken the camera

  void Init();
  void UpdateCompletion() { CheckStateChanged(); }  // follows `enableMatching`; OnUpdate calls it in each frame
  void CheckStateChanged();         // captures or restores the pose, whichever `enableMatching` asks for
  void CaptureOrigTransform();      // keeps the first pose that it has captured
  void RestoreOriginalTransform();  // does nothing if no pose was captured
  void OnZoomChanged(float value);  // moves the camera back from its original position; 1 is far away

  static void describe(auto& type) {
    Fields<&MatchSceneViewCameraInGameView::target, &MatchSceneViewCameraInGameView::enableMatching>(type);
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
  bool isMatching = false;    // the value of `enableMatching` that was followed last
};
