#include "engine/anim/Animated.h"

#include <vector>

#include "engine/core/Time.h"

namespace engine {

REGISTER_CLASS(Animated, Component);

static std::vector<Animated*> animated;

void Animated::OnEnable() { animated.push_back(this); }
void Animated::OnDisable() { std::erase(animated, this); }

void Animated::MoveAll() {
  static std::vector<Animated*> now;  // a copy, since components may disable each other; destroyed ones stay in memory
  now = animated;
  for (Animated* each : now) {
    if (!each->IsAlive() || !each->IsActiveAndEnabled()) continue;
    Guarded([&] { return "updating the animation of " + each->ObjectName(); }, [&] { each->Move(time::FrameTime()); });
  }
}

}  // namespace engine
