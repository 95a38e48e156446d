#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Collects metric events and sends them in batches.
class MetricalsCog : public WylCommon::Cog<MetricalsCog> {};

}  // namespace WylApp
