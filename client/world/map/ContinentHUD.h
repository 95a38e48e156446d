#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "client/army/harvest/HarvestStore.h"
#include "client/army/rallies/RallyStore.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/radial/RadialMenu.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/ObjectStore.h"
#include "client/world/data/SectorStore.h"
#include "client/world/map/HexOverlayProperties.h"
#include "client/world/map/SelectionStore.h"
#include "client/world/map/strategy/StrategyStore.h"

// The overlays on the continent map, and the menu for the selection. Requires "continentContext", "worldCamera" and
// "uiCamera" in the view context.
class ContinentHUD : public ReactiveViewLayer::View<> {
 public:
  static constexpr float kHexOverlayOffset = -156;  // vertical offset of the panel for the selected hex, in UI units
  static constexpr float kCampIconOffset = 140;     // vertical offset of the portrait over a camp, in UI units

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  // ---- The radial menu for the selection
  static std::vector<MenuItemData> GetMenuItems(const ClientContinentContext& context);
  // Returns the icon in the center of the menu for a hex.
  static RadialIcon GetHexIconData(const ClientContinentContext& context, HexPos hex);
  // Returns the icon in the center of the menu for a marching entity.
  static RadialIcon GetMovingEntityIconData(const WorldShared::EntityData& entity);

 private:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using GetWorldPos = ReactiveViewLayer::PositionUpdater::Provider;

  void UpdateStateFromInventory(std::string_view, std::int32_t) { MarkDirty(); }  // may change the available menu items
  const ClientContinentContext& Continent() const { return **continentContext; }
  void AddHexSelection(ReactiveViewLayer::ViewElement& root) const;
  void AddEntitySelection(ReactiveViewLayer::ViewElement& root) const;
  void AddBaseMove(ReactiveViewLayer::ViewElement& root) const;
  void AddCampIcons(ReactiveViewLayer::ViewElement& group, const WorldShared::SectorData& sector) const;
  // `hexOwner` owns the selected hex; null if the selection shows no hex.
  void AddArmies(ReactiveViewLayer::ViewElement& group, const std::shared_ptr<WorldShared::EntityData>& hexOwner) const;
  void AddBookmarks(ReactiveViewLayer::ViewElement& root) const;
  float PixelSizeAdjustment() const;  // UI units per screen pixel
  ElementPtr CreateArmyEntityOverlay(const std::shared_ptr<WorldShared::EntityData>& army) const;
  ElementPtr CreateRadialMenu(const char* id, std::vector<MenuItemData> items, RadialIcon icon,
                              GetWorldPos getWorldPos) const;
  ElementPtr CreateHexOverlay(const HexOverlayProperties& properties) const;

  template <class Store>
  using FromStore = ReactiveViewLayer::FromStore<Store>;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
  FromStore<SelectionStore> selection{this};
  FromStore<MenuStore> menu{this};
  FromStore<EntityStore> entities{this};
  FromStore<WorldCameraStore> camera{this};
  FromStore<ObjectStore> objects{this};
  FromStore<BaseMoveStore> baseMove{this};
  FromStore<SectorStore> sectors{this};
  FromStore<StrategyStore> strategy{this};
  FromStore<HarvestStore> harvest{this};
  FromStore<RallyStore> rallies{this};  // may change the available menu items
  FromStore<AllianceStore> alliances{this};
};
