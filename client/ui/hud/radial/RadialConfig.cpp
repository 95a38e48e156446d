/*
 * Registers the radial settings as an asset and gives access to them.
 */
#include "client/ui/hud/radial/RadialConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(RadialConfig, engine::Asset);

const RadialConfig& RadialConfig::Instance() { return Settings::Of<RadialConfig>(); }
