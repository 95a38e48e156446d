#include "client/combat/reports/details/BattleDetailsConfig.h"

#include "engine/assets/Resources.h"

REGISTER_CLASS(BattleDetailsConfig, engine::Asset);

const BattleDetailsConfig& BattleDetailsConfig::Instance() {
  static engine::Held<BattleDetailsConfig> config;
  if (!config) config = engine::resources::Load<BattleDetailsConfig>("Config/ScriptableObjects/BattleDetailsConfig");
  if (!config) config = engine::MakeAsset<BattleDetailsConfig>();
  return *config;
}
