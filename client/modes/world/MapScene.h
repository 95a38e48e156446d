#pragma once

class GroundCameraDirector;
namespace engine {
class SceneObject;
}

namespace WylGameplay {

// What the continent and the islands of alliances have in common: both lie in daylight, below a camera of their own.
struct MapScene {
  // The light and the fog, which are below `root`.
  static void Light(engine::SceneObject& root, const char* settings);
  static void TakeCamera();  // the map is seen from here on
  static void GiveBackCamera(bool isMainCameraNext);
  static void Dive(GroundCameraDirector& director);  // down to where it looks
};

}  // namespace WylGameplay
