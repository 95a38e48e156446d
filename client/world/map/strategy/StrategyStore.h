#pragma once

#include <array>
#include <cstddef>

#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

// The kinds of marks on the strategy map that the player can hide.
enum class StrategyLayer { Bases, Armies, Elderspires, NPCs, NPCBases, Harvestables, HarvestableRally, Count };

struct StrategyState {
  using Layers = std::array<bool, static_cast<std::size_t>(StrategyLayer::Count)>;

  Layers strategyLayers{true, true, true, true, true, true, true};
  const Layers& GetLayers() const { return strategyLayers; }
  bool IsShown(StrategyLayer layer) const { return strategyLayers[static_cast<std::size_t>(layer)]; }
};

// The visible kinds of marks. All of them are visible again whenever the map is opened.
class StrategyStore : public ReactiveViewLayer::Store<StrategyStore, StrategyState> {
 public:
  using LayerType = StrategyLayer;

  StrategyStore();
  void ToggleLayer(StrategyLayer layer, bool value);
  void ToggleLayer(StrategyLayer layer) { ToggleLayer(layer, !GetState()->IsShown(layer)); }

 private:
  void OnWorldInitialized(const WorldInitialized&) { SetState({}); }
  void OnWorldShutdown(const WorldShutdown&) { SetState({}); }
};
