#pragma once

#include <functional>
#include <vector>

#include "engine/anim/AnimationClip.h"
#include "engine/core/Math.h"

namespace engine {

// An object's transform relative to its parent.
struct LocalTransform {
  Vector3 position{0}, scale{1};
  Quaternion rotation{1, 0, 0, 0};

  static LocalTransform Of(const SceneObject& object);
  void ApplyTo(SceneObject& object) const;
};

// A clip's curves, bound to the objects that they move. Missing objects and properties are logged.
class ClipTracks {
 public:
  struct Joint {
    Ref<SceneObject> object;
    Vector3 angles;  // initial Euler angles, kept by axes that the clip does not rotate
    struct Track {
      int channel;  // 0 to 8: x, y and z of position, rotation and scale
      const Curve* curve;
    };
    std::vector<Track> curves{};

    LocalTransform At(float time, LocalTransform rest) const;
  };

  ClipTracks(SceneObject& target, const AnimationClip& clip);

  void Apply(float time) const;
  void ApplyToFields(float time) const;  // sets only the fields of components, not the transforms of objects

  std::vector<Joint> joints;

 private:
  struct FieldTrack {
    const Curve* curve;
    std::function<void(float)> set;
  };
  std::vector<FieldTrack> fieldTracks_;
};

}  // namespace engine
