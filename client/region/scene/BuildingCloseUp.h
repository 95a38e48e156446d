#pragma once

struct BuildingData;

// Moves the town's camera close to a building while its window is open, and back afterwards. Does nothing if the window
// opens outside the home base.
struct BuildingCloseUp {
  static void Begin(const BuildingData& building);
  // Distances are in units of the world.
  static void Begin(const BuildingData& building, float zoomMountY, float zoomMountZ, float zoomLookAtY,
                    float horizontalOffset = 0, float verticalOffset = 0);
  static void End();
};
