#pragma once

#include "client/ui/view/Store.h"

enum class RegionCameraMode { ZoomedIn, ZoomedOut };

// Action: the camera over the home base zooms in on an object, or out again.
struct SetRegionCameraMode {
  RegionCameraMode mode = RegionCameraMode::ZoomedIn;
  int instanceId = 0;  // of the object in focus
};

struct RegionCameraState {
  RegionCameraMode mode = RegionCameraMode::ZoomedIn;
  int instanceId = 0;
};

// Tracks which object the camera over the home base has zoomed in on. That object then shows more detail.
class RegionCameraStore : public ReactiveViewLayer::Store<RegionCameraStore, RegionCameraState> {
 public:
  RegionCameraStore() { RegisterHandler(&RegionCameraStore::HandleSetRegionCameraMode); }

 private:
  void HandleSetRegionCameraMode(const SetRegionCameraMode& action) { SetState({action.mode, action.instanceId}); }
};
