#include "client/kernel/ReflectionEnforcer.h"

#include "engine/render/SceneSettings.h"

REGISTER_CLASS(ReflectionEnforcer, engine::Component);

void ReflectionEnforcer::OnStart() {
  previousIntensity_ = std::exchange(engine::SceneSettings::Instance().reflectionIntensity, 0.35f);
}

void ReflectionEnforcer::OnDestroy() {
  if (previousIntensity_) engine::SceneSettings::Instance().reflectionIntensity = *previousIntensity_;
}
