#include "client/combat/reports/defense/BaseDefenseConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(BaseDefenseConfig, engine::Asset);

const BaseDefenseConfig& BaseDefenseConfig::Instance() {
  static engine::Held<BaseDefenseConfig> config;
  if (!config) config = engine::resources::Load<BaseDefenseConfig>("Config/ScriptableObjects/BaseDefenseConfig");
  if (!config) config = engine::MakeAsset<BaseDefenseConfig>();
  return *config;
}

int BaseDefenseConfig::ChunkSize(int maxHealth) const {
  return maxHealth > 0 ? GateHealthBarWidth / maxHealth - GateHealthChunkPadding : 0;
}
