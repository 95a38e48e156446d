#pragma once

#include "client/ui/view/ViewComponent.h"

// The clouds between the ground and a camera high above the map. They stay in the center of the view.
class WorldCameraCloudComponent : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;

 private:
  void OnUpdate();

  float height = 0;  // of the clouds above the ground
  bool aboveClouds = false;
};

// Moves clouds along with its object, at a constant height.
class WorldCameraCloudController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> CloudObj;

  static void describe(auto& type) { Fields<&WorldCameraCloudController::CloudObj>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Vector3 m_offset{0};
  float m_height = 0;
};

// Templates can refer to this component. It does nothing: WorldCameraCloudComponent moves the clouds.
class worldCameraCloudsFollower : public engine::Component {};
