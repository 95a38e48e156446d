#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Runs the fragments of the start on the main and the background thread.
class StartupSequencer : public WylCommon::Cog<StartupSequencer> {};

}  // namespace WylApp
