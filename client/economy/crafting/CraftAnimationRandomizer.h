#pragma once

#include <vector>

#include "toolkit/motion/Tweens.h"

// Randomizes the timing and placement of a crafting building's animations, so that no two buildings look alike.
class CraftAnimationRandomizer : public engine::Component {
 public:
  std::vector<engine::Ref<toolkit::RotationTween>> RotationTweens;
  std::vector<engine::Ref<toolkit::AlphaTween>> AlphaTweens;
  std::vector<engine::Ref<engine::SceneObject>> SpinGroups;

  static void describe(auto& type) {
    Fields<&CraftAnimationRandomizer::RotationTweens, &CraftAnimationRandomizer::AlphaTweens,
           &CraftAnimationRandomizer::SpinGroups>(type);
  }

 protected:
  void OnStart() override;
};
