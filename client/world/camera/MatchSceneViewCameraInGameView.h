#pragma once

#include <optional>

#include "engine/render/Camera.h"

// Beside a camera that somebody moves about to find a good view of a scene: puts it back where it was when they have
// finished. At other times it can be drawn back along its view.
class MatchSceneViewCameraInGameView : public engine::Component {
 public:
  engine::Ref<engine::Camera> target;  // without one, the camera beside it
  bool enableMatching = false;         // somebody moves it

  void OnZoomChanged(float value);  // so far back: 1 is a long way

  static void describe(auto& type) {
    Fields<&MatchSceneViewCameraInGameView::target, &MatchSceneViewCameraInGameView::enableMatching>(type);
    type.method("OnZoomChanged", &MatchSceneViewCameraInGameView::OnZoomChanged);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  struct Pose {
    engine::Vector3 position;
    engine::Quaternion rotation;
  };
  void RestoreOriginalTransform();

  engine::Vector3 origPosition{0};
  std::optional<Pose> origT;  // while somebody moves it
};
