#pragma once

class GroundCameraDirector;
namespace engine {
class DirectionalLight;
class SceneObject;
}  // namespace engine

namespace WylGameplay {

// Light and camera of the continent's map and of the maps of alliances' islands. These maps are always in daylight, and
// have their own camera.
struct MapScene {
  // Creates the light and the fog below `root`, and returns the sun.
  static engine::DirectionalLight* InitLighting(engine::SceneObject& root, const char* settings);
  static void SwitchToMapCamera();
  static void ReleaseCamera(bool isMainCameraNext);
  static void ZoomToGround(GroundCameraDirector& director);  // moves the camera down to the point it looks at
};

}  // namespace WylGameplay
