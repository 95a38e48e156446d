#pragma once

#include <span>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"

namespace engine {

// Watches spheres for code that adapts the level of detail: whether a camera sees them, and how far away they are.
// Reports only changes, each time the camera draws.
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
  Ref<SceneObject> reference;  // distances are measured from here to the near side of a sphere; null: from the camera
  std::vector<float> bands;    // the distance at which each band ends; one more band follows the last
  Action<const Change&> onChanged;

  // Replaces the watched spheres. The new ones start out invisible and in the first band.
  void SetSpheres(std::vector<Sphere> spheres);
  std::span<Sphere> Spheres() { return spheres_; }  // for moving them

  static void UpdateGroupsOf(const Camera& camera);  // a camera calls this before it draws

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
