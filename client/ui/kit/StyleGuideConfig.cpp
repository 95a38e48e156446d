#include "client/ui/kit/StyleGuideConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(StyleGuideConfig, engine::Asset);

const StyleGuideConfig* StyleGuideConfig::Instance() {
  static engine::Held<StyleGuideConfig> config;
  if (!config) config = engine::resources::Load<StyleGuideConfig>("Config/ScriptableObjects/StyleGuideConfig");
  return config.Get();
}
