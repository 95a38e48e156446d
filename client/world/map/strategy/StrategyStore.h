#pragma once

#include <array>

#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

// The kinds of marks on the map from afar that the player can switch off.
enum class StrategyLayer { Bases, Armies, Elderspires, NPCs, NPCBases, Harvestables, HarvestableRally, Count };

struct StrategyState {
  using Layers = std::array<bool, static_cast<std::size_t>(StrategyLayer::Count)>;

  Layers strategyLayers{true, true, true, true, true, true, true};
  const Layers& GetLayers() const { return strategyLayers; }
  bool IsShown(StrategyLayer layer) const { return strategyLayers[static_cast<std::size_t>(layer)]; }
};

// Which of them are seen. With each visit of the map all are.
class StrategyStore : public ReactiveViewLayer::Store<StrategyStore, StrategyState> {
 public:
  using LayerType = StrategyLayer;

  StrategyStore();
  void ToggleLayer(StrategyLayer layer, bool value);

 private:
  void OnWorldInitialized(const WorldInitialized&) { SetState({}); }
  void OnWorldShutdown(const WorldShutdown&) { SetState({}); }
};
