/*
 * Resets the layers when the world starts or shuts down, and switches one by setting a changed
 * copy.
 */
#include "client/world/map/strategy/StrategyStore.h"

StrategyStore::StrategyStore() {
  RegisterHandler(&StrategyStore::OnWorldInitialized);
  RegisterHandler(&StrategyStore::OnWorldShutdown);
}

void StrategyStore::ToggleLayer(StrategyLayer layer, bool value) {
  StrategyState next = *GetState();
  next.strategyLayers[static_cast<std::size_t>(layer)] = value;
  SetState(next);
}
