#pragma once

#include <string>
#include <vector>

#include "client/region/scene/RegionCameraStore.h"
#include "engine/scene/SceneObject.h"

// Components that show more or less of a model, depending on the camera's distance.

// On the map: moves the renderers to a different layer for each mode of the camera, which renders only some layers.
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

// In the town: shows the detailed model while the camera is zoomed in on this object.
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

// In the town: `target` pops up when the camera zooms in, or with `greater` when it zooms out, and shrinks away when
// the camera zooms back.
class ZoomLevelVisibility : public engine::Component {
 public:
  float threshold = 0.9f;  // zoom at which the visibility changes
  bool greater = false;
  engine::Ref<engine::SceneObject> target;
  float cooldown = 0;                    // seconds before `target` shrinks away
  float cooldownXOffsetFactor = 0.001f;  // additional seconds per unit of x, so that neighbors follow one another
  float scaleChangeFactor = 0.8f;        // the excess size is multiplied by this in each frame
  float ScaleUpFactor = 3;               // initial excess size, relative to the final size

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
  float scaleMult_ = 0;  // excess size while `target` pops up; remaining size while it shrinks away
  engine::Vector3 origScale_{1};
};
