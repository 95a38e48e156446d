#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Collects what is known when a battle runs apart.
class CombatDesyncDetection : public WylCommon::Cog<CombatDesyncDetection> {};

}  // namespace WylApp
