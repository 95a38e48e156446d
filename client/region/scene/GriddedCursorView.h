#pragma once

#include <array>
#include <optional>
#include <string>

#include "client/rules/data/RegionPos.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Renderer.h"

struct BuildingConfig;

struct GriddedCursorProps : ReactiveViewLayer::GameObjectProperties {
  std::string buildingConfigId;
  RegionPos ghostPos;  // position of an existing building; a moveable cursor follows the building being placed
  bool moveable = false;
};

// The frame around a building's cells while the player places a building. It is green or red for the building being
// placed, and gray for others that can be moved.
class GriddedCursorView : public ReactiveViewLayer::View<GriddedCursorProps> {
 public:
  int m_buffer = 0;  // margin of the outer frame on each side, in cells

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }  // its object comes from a template
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { FollowBuilding(); }

 private:
  using Renderer = engine::Ref<engine::Renderer>;

  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;
  void SetFootprintView(const BuildingConfig& config);
  void SetEncroachedView(bool isEncroached);
  void FollowBuilding();
  void FollowGhost();
  void PlaceAt(const BuildingConfig& config, RegionPos pos);

  Renderer innerRenderer, outerRenderer;
  std::array<Renderer, 4> arrowArray;
  std::optional<RegionPos> shownPos;
};
