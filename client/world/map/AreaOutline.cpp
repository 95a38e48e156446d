#include "client/world/map/AreaOutline.h"

#include "client/rules/world/HexUtils.h"
#include "client/world/data/HexGrid.h"

static constexpr float kFirstCornerAngle = -30, kAnglePerSide = 60;
static constexpr float kOutlineModelAngle = -90;

// The ring starts at a corner, and follows one side after the other.
ReactiveViewLayer::ElementPtr AreaOutline::Render() {
  auto root = GetComponentRoot();
  std::vector<HexPos> ring;
  WorldShared::HexUtils::GetRing(props->centerHex, props->radius, ring);
  const std::size_t sideLength = std::max<std::size_t>(ring.size() / 6, 1);
  for (std::size_t i = 0; i < ring.size(); ++i) {
    const bool isCorner = i % sideLength == 0;
    const std::size_t sidesBegun = (i + sideLength - 1) / sideLength;
    root->Add(Element<AreaOutlineHex>(
        ring[i].ToString(), {.hexPos = ring[i],
                             .hexType = isCorner ? AreaOutlineHexType::ThirdOutline : AreaOutlineHexType::HalfOutline,
                             .angle = kFirstCornerAngle + kAnglePerSide * static_cast<float>(sidesBegun)}));
  }
  return root;
}

ReactiveViewLayer::ElementPtr AreaOutlineHex::Render() {
  auto root = GetComponentRoot();
  const bool isCorner = props->hexType == AreaOutlineHexType::ThirdOutline;
  root->Add(Prefab("SacredSiteHex", isCorner ? "RadiusIndicator3Side" : "RadiusIndicator2Side",
                   GOP()
                       .SetGlobalPosition(HexGrid::HexToWorld(props->hexPos))
                       .SetLocalRotation(engine::FromEuler({0, kOutlineModelAngle + props->angle, 0}))));
  return root;
}
