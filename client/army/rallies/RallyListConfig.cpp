/*
 * Registers the rally list's layout settings and fetches them from Settings.
 */
#include "client/army/rallies/RallyListConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(RallyListConfig, engine::Asset);

const RallyListConfig& RallyListConfig::Instance() { return Settings::Of<RallyListConfig>(); }
