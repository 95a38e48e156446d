#include "client/ui/hud/radial/RadialConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(RadialConfig, engine::Asset);

const RadialConfig& RadialConfig::Instance() {
  static engine::Held<RadialConfig> config;
  if (!config) config = engine::resources::Load<RadialConfig>("Config/ScriptableObjects/RadialConfig");
  if (!config) config = engine::MakeAsset<RadialConfig>();
  return *config;
}
