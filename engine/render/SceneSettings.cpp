#include "engine/render/SceneSettings.h"

#include "engine/render/QualitySettings.h"

namespace engine {

// Never destroyed: they hold assets.
SceneSettings& SceneSettings::Instance() {
  static auto& settings = *new SceneSettings;
  return settings;
}

QualitySettings& QualitySettings::Instance() {
  static QualitySettings settings;
  return settings;
}

}  // namespace engine
