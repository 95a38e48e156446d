#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Times the steps of the start.
class StartupMetrics : public WylCommon::Cog<StartupMetrics> {};

}  // namespace WylApp
