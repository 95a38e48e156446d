#pragma once

#include <optional>

#include "engine/scene/Component.h"

// Dims the reflections of a scene for as long as it is there.
class ReflectionEnforcer : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  std::optional<float> before_;
};
