/*
 * Draws the border of an area with one model for each hex of its outer ring. Pieces works out
 * hexes, models and angles without creating elements; Render makes an AreaOutlineHex of each
 * piece, which places the model on the map.
 */
#include "client/world/map/AreaOutline.h"

#include "client/rules/world/HexUtils.h"
#include "client/world/data/HexGrid.h"

static constexpr float kFirstCornerAngle = -30, kAnglePerSide = 60;
static constexpr float kOutlineModelAngle = -90;

// GetRing starts at a corner and follows one side after the other, so the index of a hex tells its side or corner.
std::vector<AreaOutlineHexProperties> AreaOutline::Pieces(HexPos centerHex, int radius) {
  std::vector<HexPos> ring;
  WorldShared::HexUtils::GetRing(centerHex, radius, ring);
  // A radius of 3 gives a ring of 18 hexes and sides of 3. At least 1, because a ring of fewer
  // than six hexes would otherwise cause a division by zero below.
  const std::size_t sideLength = std::max<std::size_t>(ring.size() / 6, 1);
  std::vector<AreaOutlineHexProperties> pieces(ring.size());
  for (std::size_t i = 0; i < ring.size(); ++i) {
    const bool isCorner = i % sideLength == 0;
    // Rounds up, so a corner shares the angle of the side before it. With sides of 3, index 0
    // gives 0 and -30 degrees, 1 to 3 give 1 and 30 degrees, and 4 gives 2 and 90 degrees.
    const std::size_t sidesBegun = (i + sideLength - 1) / sideLength;
    pieces[i].hexPos = ring[i];
    pieces[i].hexType = isCorner ? AreaOutlineHexType::ThirdOutline : AreaOutlineHexType::HalfOutline;
    pieces[i].angle = kFirstCornerAngle + kAnglePerSide * static_cast<float>(sidesBegun);
  }
  return pieces;
}

ReactiveViewLayer::ElementPtr AreaOutline::Render() {
  auto root = GetComponentRoot();
  for (const AreaOutlineHexProperties& piece : Pieces(props->centerHex, props->radius)) {
    root->Add(Element<AreaOutlineHex>(piece.hexPos.ToString(), piece));
  }
  return root;
}

const char* AreaOutlineHexProperties::Model() const {
  return hexType == AreaOutlineHexType::ThirdOutline ? "RadiusIndicator3Side" : "RadiusIndicator2Side";
}

engine::Quaternion AreaOutlineHexProperties::Rotation() const {
  return engine::FromEuler({0, kOutlineModelAngle + angle, 0});
}

ReactiveViewLayer::ElementPtr AreaOutlineHex::Render() {
  auto root = GetComponentRoot();
  root->Add(Prefab("SacredSiteHex", props->Model(),
                   GOP().SetGlobalPosition(HexGrid::HexToWorld(props->hexPos)).SetLocalRotation(props->Rotation())));
  return root;
}
