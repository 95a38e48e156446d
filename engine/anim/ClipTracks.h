#pragma once

#include <functional>
#include <vector>

#include "engine/anim/AnimationClip.h"
#include "engine/core/Math.h"

namespace engine {

// Where an object is below its parent.
struct Placement {
  Vector3 position{0}, scale{1};
  Quaternion rotation{1, 0, 0, 0};

  static Placement Of(const SceneObject& object);
  void Give(SceneObject& object) const;
};

// A clip's curves with the objects that they move. What is not there is named in the log.
class ClipTracks {
 public:
  struct Joint {
    Ref<SceneObject> object;
    Vector3 angles;  // before any clip, as a rotation does not tell them
    struct Track {
      int place;  // among the numbers of position, rotation and scale
      const Curve* curve;
    };
    std::vector<Track> curves{};

    Placement At(float time, Placement rest) const;
  };

  ClipTracks(SceneObject& player, const AnimationClip& clip);

  void Show(float time) const;         // all of it
  void ShowNumbers(float time) const;  // only what is no placement

  std::vector<Joint> joints;

 private:
  struct Number {
    const Curve* curve;
    std::function<void(float)> set;
  };
  std::vector<Number> numbers_;
};

}  // namespace engine
