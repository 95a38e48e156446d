#pragma once

#include "client/ui/view/ViewComponent.h"

// The clouds between the ground and a camera that is high above the map. They stay before what it looks at.
class WorldCameraCloudComponent : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;

 private:
  void OnUpdate();

  float height = 0;  // of the mesh of its template
  bool aboveClouds = false;
};

// Keeps clouds beside its object, at their own height.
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
