#include "engine/anim/Animated.h"

#include <vector>

#include "engine/core/Time.h"

namespace engine {

REGISTER_CLASS(Animated, Component);

static std::vector<Animated*> animated;

void Animated::OnEnable() { animated.push_back(this); }
void Animated::OnDisable() { std::erase(animated, this); }

void Animated::MoveAll() {
  static std::vector<Animated*>
      copies;  // a copy, since components may disable each other; destroyed ones stay in memory
  copies = animated;
  for (Animated* component : copies) {
    if (!component->IsAlive() || !component->IsActiveAndEnabled()) continue;
    Guarded([&] { return "updating the animation of " + component->ObjectName(); },
            [&] { component->Move(time::FrameTime()); });
  }
}

}  // namespace engine
