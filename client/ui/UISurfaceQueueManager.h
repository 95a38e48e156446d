#pragma once

#include "client/kernel/Cog.h"

// Shows one full-screen surface at a time.
class UISurfaceQueueManager : public WylCommon::Cog<UISurfaceQueueManager> {};
