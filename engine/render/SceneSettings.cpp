/*
 * Creates each of the two settings objects on first use; later calls return the same one.
 */
#include "engine/render/SceneSettings.h"

#include "engine/core/NeverDestroyed.h"
#include "engine/render/QualitySettings.h"

namespace engine {

SceneSettings& SceneSettings::Instance() {
  static NeverDestroyed<SceneSettings> settings;
  return *settings;
}

QualitySettings& QualitySettings::Instance() {
  static QualitySettings settings;
  return settings;
}

}  // namespace engine
