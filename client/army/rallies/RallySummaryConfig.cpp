/*
 * Registers the settings class and serves its instance from the shared Settings lookup.
 */
#include "client/army/rallies/RallySummaryConfig.h"

#include "client/assets/Settings.h"

REGISTER_CLASS(RallySummaryConfig, engine::Asset);

const RallySummaryConfig& RallySummaryConfig::Instance() { return Settings::Of<RallySummaryConfig>(); }
