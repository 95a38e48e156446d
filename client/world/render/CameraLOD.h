#pragma once

#include <string>
#include <vector>

#include "client/region/scene/RegionCameraStore.h"
#include "engine/scene/SceneObject.h"

// What is drawn of a model changes with the distance of the camera, by one of these on it.

// On the map: its renderers go to another layer for each mode of the camera, which sees only some.
class SetLayerByWorldCameraMode : public engine::Component {
 public:
  std::string localLayer = "World", stratLayer = "World", overviewLayer = "World";

  static void describe(auto& type) {
    using Self = SetLayerByWorldCameraMode;
    Fields<&Self::localLayer, &Self::stratLayer, &Self::overviewLayer>(type);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnCameraModeChanged();
  void SetToLayer(int layer);

  std::vector<engine::Ref<engine::SceneObject>> renderers_;
};

// In the town: it is shown in detail while the camera looks at it alone.
class NearFarLOD : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> NearLOD, FarLOD;

  static void describe(auto& type) { Fields<&NearFarLOD::NearLOD, &NearFarLOD::FarLOD>(type); }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void UpdateLOD(RegionCameraMode newMode);
  void UpdateState();

  RegionCameraMode mode_ = RegionCameraMode::ZoomedIn;
};

// In the town: `target` pops up when the camera comes near, or with `greater` when it goes away, and shrinks when it is
// over.
class ZoomLevelVisibility : public engine::Component {
 public:
  float threshold = 0.9f;  // of the zoom
  bool greater = false;
  engine::Ref<engine::SceneObject> target;
  float cooldown = 0;                    // seconds that it stays
  float cooldownXOffsetFactor = 0.001f;  // seconds for each unit towards x, so that neighbours follow each other
  float scaleChangeFactor = 0.8f;        // what a frame leaves of what it is too large
  float ScaleUpFactor = 3;               // how much too large it begins

  void Show(float zoom, float time);

  static void describe(auto& type) {
    using Self = ZoomLevelVisibility;
    Fields<&Self::threshold, &Self::greater, &Self::target, &Self::cooldown, &Self::cooldownXOffsetFactor,
           &Self::scaleChangeFactor, &Self::ScaleUpFactor>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  bool wasVisible_ = false;
  float spinupTime_ = 0, expireTime_ = 0;
  float scaleMult_ = 0;  // how much too large it is, or, while it goes, how large it is still
  engine::Vector3 origScale_{1};
};
