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
  RegionPos ghostPos;  // position of an existing building; a moveable cursor follows the one being placed
  bool moveable = false;
};

// The frame around a building's cells while the player places a building: green or red around that one, gray around the
// others that can be moved.
class GriddedCursorView : public ReactiveViewLayer::View<GriddedCursorProps> {
 public:
  int m_buffer = 0;  // cells by which the outer frame is larger on each side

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
