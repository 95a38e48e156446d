#pragma once

#include "client/ui/view/Store.h"

struct HarvestState {
  bool IsCollecting = false;
};

// Whether the player is collecting what was harvested.
class HarvestStore : public ReactiveViewLayer::Store<HarvestStore, HarvestState> {};
