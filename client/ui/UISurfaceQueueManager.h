#pragma once

#include "client/kernel/Cog.h"

// Shows one full-screen surface at a time.
class UISurfaceQueueManager : public WylCommon::Cog<UISurfaceQueueManager> {
 public:
  bool IsQueueEmpty() const { return true; }  // whether no surface waits for its turn
};
