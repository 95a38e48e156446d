#pragma once

class GroundCameraDirector;
namespace engine {
class DirectionalLight;
class SceneObject;
}  // namespace engine

namespace WylGameplay {

// Light and camera of the maps, both of the continent and of alliances' islands: it is always day there, and they have
// their own camera.
struct MapScene {
  // Creates the light and the fog below `root`, and returns the sun.
  static engine::DirectionalLight* InitLighting(engine::SceneObject& root, const char* settings);
  static void SwitchToMapCamera();
  static void ReleaseCamera(bool isMainCameraNext);
  static void ZoomToGround(GroundCameraDirector& director);  // moves the camera down to the point it looks at
};

}  // namespace WylGameplay
