/*
 * Hooks into the driver so that, before a scripted touch, the interceptors hear about the object
 * under it and the game may get extra frames to react. Registered interceptors share one action
 * for the whole program.
 */
#include "client/devtools/automation/GorvaneInteractionInterceptor.h"

#include "client/devtools/automation/TargetFinder.h"
#include "client/devtools/automation/Targets.h"
#include "engine/app/Driver.h"
#include "engine/app/DriverHooks.h"
#include "engine/core/Entry.h"

namespace Vardel::Gorvane {
namespace {

GorvaneInteractionInterceptor::Interceptor InteractionBeforeInterceptors;

void Prepare(engine::Driver& driver, engine::Vector2 at) {
  engine::SceneObject* object = TargetFinder::ObjectAt(at);
  if (!object) return;
  const auto* delayer = object->GetInParents<AutomationDelayer>();
  // The delay is read before the interceptors run, since they may change or destroy the object.
  const float seconds = delayer ? delayer->_secondsToWaitBeforeInteraction : 0;
  GorvaneInteractionInterceptor::RaiseInterceptBeforeInteraction(*object);
  // Seconds count as 60 frames each, rounded down: 0.5 gives 30 frames, 0.01 gives none.
  driver.RunFrames(static_cast<int>(seconds * 60));
}

const engine::AtStart delayTouches([] { engine::DriverHooks::beforeTouch = Prepare; });

}  // namespace

void GorvaneInteractionInterceptor::RegisterInteractionBeforeInterceptor(const Interceptor& interceptor) {
  // Removing first keeps a repeated registration from being called twice.
  InteractionBeforeInterceptors -= interceptor;
  InteractionBeforeInterceptors += interceptor;
}

void GorvaneInteractionInterceptor::RaiseInterceptBeforeInteraction(engine::SceneObject& object) {
  if (InteractionBeforeInterceptors) InteractionBeforeInterceptors(object);
}

}  // namespace Vardel::Gorvane
