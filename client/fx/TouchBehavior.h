#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// Reports where in the scene the pointer is. All components of this class share the events of Instance().
class TouchBehavior : public engine::Component {
 public:
  struct Events {
    Hux::Action<const engine::Vector3&> OnTouch;      // each frame while the pointer is over an object, at this point
    Hux::Action<const engine::Vector3&> NoTouch;      // each frame otherwise; the argument has no meaning
    Hux::Action<const engine::Vector3&> OnTouchMove;  // like OnTouch, but only if the point has changed
  };
  static Events& Instance();

 protected:
  void OnUpdate() override;

 private:
  engine::Vector3 m_previousPosition{0};
};
