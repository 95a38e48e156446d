#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Queues compressed snapshots of the simulation for the battle logic.
class FrameFables : public WylCommon::Cog<FrameFables> {};

}  // namespace WylApp
