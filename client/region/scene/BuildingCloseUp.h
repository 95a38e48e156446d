#pragma once

struct BuildingData;

// For the windows of buildings: the camera of the town shows one from near, and comes back. They may also open where
// there is no town; then nothing happens.
struct BuildingCloseUp {
  static void Begin(const BuildingData& building);
  // Distances are in units of the world.
  static void Begin(const BuildingData& building, float zoomMountY, float zoomMountZ, float zoomLookAtY,
                    float horizontalOffset = 0, float verticalOffset = 0);
  static void End();
};
