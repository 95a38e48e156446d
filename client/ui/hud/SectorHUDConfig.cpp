/*
 * Registers the button positions as an engine asset and fetches them through Settings.
 */
#include "client/ui/hud/SectorHUDConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(SectorHUDConfig, engine::Asset);

const SectorHUDConfig& SectorHUDConfig::Instance() { return Settings::Of<SectorHUDConfig>(); }
