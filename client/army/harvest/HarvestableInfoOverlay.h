#pragma once

#include <cstdint>
#include <memory>

#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/HexOverlayProperties.h"

struct WorldHarvestableConfig;

// Shows next to a harvestable which loot to expect, or what the army there has collected so far.
class HarvestableInfoOverlay : public PinnedView<HexOverlayProperties> {
 public:
  static constexpr int kMaxItemsToCenter = 4;
  static constexpr const char* kProtectedWidgetPrefab = "UI/SharedComponents/HUD/ProtectedResourceIndicatorWidget";

  HarvestableInfoOverlay() : PinnedView("HexInfo") {}
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 protected:
  void ComponentWillUpdate(const HexOverlayProperties& newProps) override;

 private:
  bool IsHarvesting() const { return props->entity && props->entity->harvestData; }
  ReactiveViewLayer::ElementPtr Loot() const;
  const char* LootText(const WorldHarvestableConfig& config) const;
  void OncePerSecond();
  void OnProtectedResourceIconClicked();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  std::int32_t numLoot = 0;  // highest amount collected so far
};
