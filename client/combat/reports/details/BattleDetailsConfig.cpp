/*
 * Registers the config as an asset class and fetches its instance through Settings.
 */
#include "client/combat/reports/details/BattleDetailsConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(BattleDetailsConfig, engine::Asset);

const BattleDetailsConfig& BattleDetailsConfig::Instance() { return Settings::Of<BattleDetailsConfig>(); }
