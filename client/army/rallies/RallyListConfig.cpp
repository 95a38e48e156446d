#include "client/army/rallies/RallyListConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(RallyListConfig, engine::Asset);

const RallyListConfig& RallyListConfig::Instance() {
  static engine::Held<RallyListConfig> config;
  if (!config) config = engine::resources::Load<RallyListConfig>("Config/ScriptableObjects/RallyListConfig");
  if (!config) config = engine::MakeAsset<RallyListConfig>();
  return *config;
}
