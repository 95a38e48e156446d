/*
 * Provides the settings of the base defense screen.
 */
#include "client/combat/reports/defense/BaseDefenseConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(BaseDefenseConfig, engine::Asset);

const BaseDefenseConfig& BaseDefenseConfig::Instance() { return Settings::Of<BaseDefenseConfig>(); }

int BaseDefenseConfig::ChunkSize(int maxHealth) const {
  // 500 / 20 - 4 gives 21, while 500 / 200 - 4 gives -2.
  return maxHealth > 0 ? GateHealthBarWidth / maxHealth - GateHealthChunkPadding : 0;
}
