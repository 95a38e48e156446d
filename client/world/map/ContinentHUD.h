#pragma once

#include <memory>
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

// What is said of the things on the continent, over the map, and the menu on what is selected there. The tree needs
// "continentContext", "worldCamera" and "uiCamera".
class ContinentHUD : public ReactiveViewLayer::View<> {
 public:
  static constexpr float kHexOverlayOffset = -156;  // of the panel that describes a hex, in units
  static constexpr float kCampIconOffset = 140;     // of the face over a camp

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  // What can be done with what is selected, and its sign for the middle of the menu.
  static std::vector<MenuItemData> GetMenuItems(const ClientContinentContext& context);
  static RadialIcon GetHexIconData(const ClientContinentContext& context, HexPos hex);
  static RadialIcon GetMovingEntityIconData(const WorldShared::EntityData& entity);

 private:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using GetWorldPos = ReactiveViewLayer::PositionUpdater::Provider;

  void UpdateStateFromInventory(std::string_view, std::int32_t) { MarkDirty(); }  // which changes what he can do
  const ClientContinentContext& Continent() const { return **continentContext; }
  void AddHexSelection(ReactiveViewLayer::ViewElement& root) const;
  void AddEntitySelection(ReactiveViewLayer::ViewElement& root) const;
  void AddBaseMove(ReactiveViewLayer::ViewElement& root) const;
  void AddCampIcons(ReactiveViewLayer::ViewElement& group, const WorldShared::SectorData& sector) const;
  void AddArmies(ReactiveViewLayer::ViewElement& group) const;
  void AddBookmarks(ReactiveViewLayer::ViewElement& root) const;
  float PixelSizeAdjustment() const;  // units of the screen for each of its pixels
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
  FromStore<RallyStore> rallies{this};  // which change what can be done
  FromStore<AllianceStore> alliances{this};
};
