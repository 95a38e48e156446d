#include "engine/anim/Animated.h"

#include <vector>

#include "engine/core/Time.h"

namespace engine {

REGISTER_CLASS(Animated, Component);

static std::vector<Animated*> animated;

void Animated::OnEnable() { animated.push_back(this); }
void Animated::OnDisable() { std::erase(animated, this); }

void Animated::AdvanceAll() {
  // A copy of the list, because components may disable each other. Destroyed ones stay in memory until the frame ends.
  static std::vector<Animated*> components;
  components = animated;
  for (Animated* component : components) {
    if (!component->IsAlive() || !component->IsActiveAndEnabled()) continue;
    Guarded([&] { return "updating the animation of " + component->ObjectName(); },
            [&] { component->Advance(time::FrameTime()); });
  }
}

}  // namespace engine
