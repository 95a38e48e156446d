#pragma once

#include <string_view>

#include "client/world/camera/GroundCameraDirector.h"

// Runs the scene of the home base while its mode shows it, with the camera over the town.
class RegionManager : public engine::Component {
 public:
  static RegionManager* Instance() { return instance_.Get(); }  // null elsewhere

  engine::Held<GroundCameraConfig> CameraConfig;
  engine::Ref<engine::SceneObject> CamMount;  // carries the camera; without it the camera itself moves

  bool StateReady = false;  // the base is there as its player last left it
  GroundCameraDirector* CameraDirector() const { return cameraDirector_.Get(); }

  // `fromMode` is the one that the player has left.
  void RefreshMapPre(std::string_view fromMode);   // the base is about to be seen
  void RefreshMapPost(std::string_view fromMode);  // its camera has arrived
  void RegionShutdown();

  static void describe(auto& type) {
    type.field("CameraConfig", &RegionManager::CameraConfig);
    type.field("CamMount", &RegionManager::CamMount);
  }

 protected:
  void OnCreate() override;

 private:
  static inline engine::Ref<RegionManager> instance_;
  engine::Ref<GroundCameraDirector> cameraDirector_;
};
