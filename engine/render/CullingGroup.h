#pragma once

#include <span>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"

namespace engine {

// Watches balls for whoever shows more or less of something: whether a camera sees them, and how far away they are. It
// tells of changes only, while that camera draws.
class CullingGroup {
 public:
  struct Sphere {
    Vector3 position{0};
    float radius = 0;
  };
  struct Change {
    int index = 0;  // of the sphere
    bool isVisible = false, wasVisible = false;
    int band = 0, lastBand = 0;
  };

  CullingGroup();
  ~CullingGroup();
  CullingGroup(const CullingGroup&) = delete;
  CullingGroup& operator=(const CullingGroup&) = delete;

  bool enabled = true;
  Ref<Camera> camera;
  Ref<SceneObject> reference;  // from which distances count, to the near side of a sphere; null: the camera's place
  std::vector<float> bands;    // where each ends; one more lies beyond the last
  Action<const Change&> onChanged;

  // From here on others are watched. They begin out of sight, in the first band.
  void SetSpheres(std::vector<Sphere> spheres);
  std::span<Sphere> Spheres() { return spheres_; }  // to be moved

  static void TellOf(const Camera& camera);  // for the camera, before it draws

 private:
  struct State {
    bool isVisible = false;
    int band = 0;
  };
  void Update(const Camera& seeing);

  std::vector<Sphere> spheres_;
  std::vector<State> states_;
};

}  // namespace engine
