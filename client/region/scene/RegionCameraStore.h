#pragma once

#include "client/ui/view/Store.h"

enum class RegionCameraMode { ZoomedIn, ZoomedOut };

// Action: the camera over the home base looks at one thing, or no longer does.
struct SetRegionCameraMode {
  RegionCameraMode mode = RegionCameraMode::ZoomedIn;
  int instanceId = 0;  // of its scene object
};

struct RegionCameraState {
  RegionCameraMode mode = RegionCameraMode::ZoomedIn;
  int instanceId = 0;
};

// What the camera over the home base looks at, which then shows more detail.
class RegionCameraStore : public ReactiveViewLayer::Store<RegionCameraStore, RegionCameraState> {
 public:
  RegionCameraStore() { RegisterHandler(&RegionCameraStore::HandleSetRegionCameraMode); }

 private:
  void HandleSetRegionCameraMode(const SetRegionCameraMode& action) { SetState({action.mode, action.instanceId}); }
};
