#pragma once

#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"

enum class AreaOutlineHexType { HalfOutline, ThirdOutline };  // along a side of the area, and at its corners

struct AreaOutlineHexProperties : ReactiveViewLayer::GameObjectProperties {
  HexPos hexPos;
  AreaOutlineHexType hexType = AreaOutlineHexType::HalfOutline;
  float angle = 0;  // rotation about the vertical axis, in degrees

  const char* Model() const;  // name of its template
  engine::Quaternion Rotation() const;
};

// A piece of the border around an area.
struct AreaOutlineHex : ReactiveViewLayer::View<AreaOutlineHexProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};

struct AreaOutlineProperties : ReactiveViewLayer::GameObjectProperties {
  HexPos centerHex;
  int radius = 0;  // in hexes
};

// The border around all hexes within the radius.
struct AreaOutline : ReactiveViewLayer::View<AreaOutlineProperties> {
  static std::vector<AreaOutlineHexProperties> Pieces(HexPos centerHex, int radius);
  ReactiveViewLayer::ElementPtr Render() override;
};
