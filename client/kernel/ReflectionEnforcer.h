#pragma once

#include <optional>

#include "engine/scene/Component.h"

// Dims the scene's reflections for as long as this component exists.
class ReflectionEnforcer : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  std::optional<float> previousIntensity_;
};
