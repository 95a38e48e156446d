#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

namespace Vardel::Gorvane {

// Notifies interceptors of each object that a script is about to tap. If one throws, the others are not notified, and
// the step fails.
struct GorvaneInteractionInterceptor {
  using Interceptor = Hux::Action<engine::SceneObject&>;

  static void RegisterInteractionBeforeInterceptor(const Interceptor& interceptor);  // duplicates are ignored
  static void RaiseInterceptBeforeInteraction(engine::SceneObject& object);
};

}  // namespace Vardel::Gorvane
