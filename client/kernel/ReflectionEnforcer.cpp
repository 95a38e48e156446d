#include "client/kernel/ReflectionEnforcer.h"

#include "engine/render/SceneSettings.h"

REGISTER_CLASS(ReflectionEnforcer, engine::Component);

void ReflectionEnforcer::OnStart() {
  before_ = std::exchange(engine::SceneSettings::Instance().reflectionIntensity, 0.35f);
}

void ReflectionEnforcer::OnDestroy() {
  if (before_) engine::SceneSettings::Instance().reflectionIntensity = *before_;
}
