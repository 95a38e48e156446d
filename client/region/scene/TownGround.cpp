/*
 * Paints a picture of the used ground, with paths in red, the town square in green and fields in
 * blue, and answers questions about the ground by sampling it. A change in the building store is
 * first reduced to a list of houses, and only a different list leads to a new picture. Painting
 * lays the main paths before the paths to doors, since doors connect to what is already laid. The
 * finished texture goes to the renderer's material, and then the ground cover is refreshed.
 */
#include "client/region/scene/TownGround.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "client/region/BuildingStore.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/scene/GroundCoverManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionGrid.h"
#include "engine/core/Find.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::Rect;
using engine::Vector2;

REGISTER_CLASS(TownGround, engine::Component);

namespace {

constexpr int kTextureSize = 256;
constexpr float kEdge = 0.5f;  // color value at the edge of a painted area

// A distance field: values are half the maximum at the edge of an area, and rise to the maximum at a distance of
// `kReach` inside it. This keeps edges sharp at close range.
class GroundPicture {
 public:
  explicit GroundPicture(const Rect& area) : area_(area) {}

  void DrawPath(Vector2 from, Vector2 to, float width) {
    const Vector2 path = to - from;
    // The lower bound avoids a division by zero when both ends coincide; the path is then a disc
    // around that point.
    const float lengthSquared = std::max(glm::dot(path, path), 1e-6f);
    Draw(&engine::Pixel::r, glm::min(from, to) - width / 2, glm::max(from, to) + width / 2, [&](Vector2 at) {
      // Clamping picks the nearest point of the segment rather than of the endless line, which
      // gives the path round ends.
      const float fraction = engine::Clamp01(glm::dot(at - from, path) / lengthSquared);
      return glm::distance(at, from + path * fraction) - width / 2;
    });
  }
  void DrawTownSquare(Vector2 center, float radius) {
    Draw(&engine::Pixel::g, center - radius, center + radius,
         [&](Vector2 at) { return glm::distance(at, center) - radius; });
  }
  void DrawField(Vector2 center, Vector2 halfSize, float angle) {
    const Vector2 along(std::cos(angle), std::sin(angle)), across(-along.y, along.x);
    // Half the diagonal encloses the rectangle at any angle. For half sizes 4.2 and 3.2 it is
    // about 5.28.
    const float reach = glm::length(halfSize);
    Draw(&engine::Pixel::b, center - reach, center + reach, [&](Vector2 at) {
      const Vector2 local(glm::dot(at - center, along), glm::dot(at - center, across));
      const Vector2 beyond = glm::abs(local) - halfSize;
      // The first term is the distance outside the rectangle, the second the negative distance to
      // the nearest side inside it. At the center of a field with half sizes 4.2 and 3.2, they
      // give 0 - 3.2.
      return glm::length(glm::max(beyond, 0.0f)) + std::min(std::max(beyond.x, beyond.y), 0.0f);
    });
  }
  // Moves the picture out, so nothing may be drawn afterwards.
  engine::Picture Take() { return std::move(picture_); }

 private:
  template <class Distance>
  void Draw(std::uint8_t engine::Pixel::*color, Vector2 from, Vector2 to, const Distance& signedDistance) {
    constexpr float kReach = 5;
    const Vector2 corner(area_.x, area_.y),
        pixel = Vector2(area_.width, area_.height) / static_cast<float>(kTextureSize);
    // The margin of `kReach` includes the fading rim, and clamping keeps indices from 0 to 255
    // when a shape leaves the area.
    const glm::ivec2 first = glm::clamp(glm::ivec2((from - kReach - corner) / pixel), 0, kTextureSize - 1);
    const glm::ivec2 last = glm::clamp(glm::ivec2((to + kReach - corner) / pixel), 0, kTextureSize - 1);
    for (int y = first.y; y <= last.y; ++y) {
      for (int x = first.x; x <= last.x; ++x) {
        // Measured at the pixel's center. A point 2.5 inside gives 0.5 + 2.5 / 10 = 0.75, stored
        // as 191; a point 5 or more outside gives 0.
        const float fraction = 0.5f - signedDistance(corner + (Vector2(x, y) + 0.5f) * pixel) / (2 * kReach);
        std::uint8_t& value = picture_.At(x, y).*color;
        // Keeping the larger value joins overlapping shapes of one color; overwriting would cut
        // the rim of one into the other.
        value = std::max(value, static_cast<std::uint8_t>(engine::Clamp01(fraction) * 255));
      }
    }
  }

  Rect area_;
  engine::Picture picture_{kTextureSize, kTextureSize};
};

using House = TownGround::House;

std::vector<House> HousesOf(const BuildingStoreState& town) {
  std::vector<House> houses;
  for (const auto& building : town.buildings) {
    // A building that is being moved is left out, so its path and fields vanish until it is put
    // down.
    const BuildingConfig* config = building == town.ghostedBuilding ? nullptr : building->Config();
    if (!config || !config->CanMove) continue;  // the gate needs no path: it stands on one
    const engine::Vector3 from = RegionViewUtils::MapPositionForRegionPos(building->pos);
    const engine::Vector3 size = RegionViewUtils::MapPositionForRegionPos(RegionGrid::SizeOf(*config));
    houses.push_back({{from.x, from.z, size.x, size.z},
                      config->BuildingClass == BuildingConfig::COMMONS,
                      std::string_view(config->BuildingType).starts_with("HarvesterFood")});
  }
  return houses;
}

using Curve = std::array<Vector2, 9>;

// The tangents are offsets from their own end points, not positions. At i = 4, t is 0.5 and the
// four control points weigh 1/8, 3/8, 3/8 and 1/8.
Curve BezierCurve(Vector2 from, Vector2 fromTangent, Vector2 toTangent, Vector2 to) {
  Curve points;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const float t = static_cast<float>(i) / static_cast<float>(points.size() - 1);
    const float s = 1 - t;
    points[i] = from * (s * s * s) + (from + fromTangent) * (3 * s * s * t) + (to + toTangent) * (3 * s * t * t) +
                to * (t * t * t);
  }
  return points;
}

// Lays paths to the doors of houses, around yards where possible.
class PathPainter {
 public:
  PathPainter(GroundPicture& picture, const std::vector<House>& houses) : picture_(picture), houses_(houses) {}

  void Add(const Curve& curve, float width) {
    for (std::size_t i = 0; i + 1 < curve.size(); ++i) {
      picture_.DrawPath(curve[i], curve[i + 1], width);
      // Midpoints double the places where later paths can join: one curve of 8 segments adds 16
      // junctions.
      junctions_.push_back((curve[i] + curve[i + 1]) * 0.5f);
      junctions_.push_back(curve[i + 1]);
    }
  }

  // Connects the house to the nearest point of the existing paths.
  void ConnectHouse(const House& house) {
    constexpr float kWidth = 2.2f, kYardCost = 15;  // kYardCost: added for each point of the path inside a yard
    const Vector2 door = house.Door() - Vector2(0, 0.5f);
    float lowestCost = std::numeric_limits<float>::max();
    Curve cheapestCurve{};
    for (const Vector2 end : junctions_) {
      const float length = glm::distance(door, end);
      // The cost is never below the straight distance, so this junction can't win and its curve
      // need not be computed.
      if (length >= lowestCost) continue;
      const Vector2 outOfDoor(0, -std::min(length * 0.4f, 4.0f));
      // The path leaves the door southward, by 2 for a length of 5 and at most by 4, then swings
      // toward the junction.
      const Curve curve = BezierCurve(door, outOfDoor, (door + outOfDoor - end) * 0.3f, end);
      const auto isInYard = [&](Vector2 at) {
        return std::ranges::any_of(houses_, [&](const House& it) { return !it.isHall && it.yard.Contains(at); });
      };
      // Two curve points in yards add 30, so a junction less than 30 farther away wins if its
      // curve stays clear.
      const float cost = length + kYardCost * static_cast<float>(std::ranges::count_if(curve, isInYard));
      if (cost < lowestCost) {
        lowestCost = cost;
        cheapestCurve = curve;
      }
    }
    // Adding has to wait until the loop is over, because it appends to the list being iterated.
    // Without any main path there is no junction, and the house gets no path.
    if (!junctions_.empty()) Add(cheapestCurve, kWidth);
  }

 private:
  GroundPicture& picture_;
  const std::vector<House>& houses_;
  std::vector<Vector2> junctions_;
};

}  // namespace

void TownGround::OnStart() {
  BuildingStore::Instance().onChanged += {this, &TownGround::OnBuildings};
  houses_ = HousesOf(*BuildingStore::Instance().GetState());
  Paint();
}

void TownGround::OnDestroy() {
  BuildingStore::Instance().onChanged -= {this, &TownGround::OnBuildings};
  engine::Destroy(texture_);
}

void TownGround::OnBuildings() {
  std::vector<House> houses = HousesOf(*BuildingStore::Instance().GetState());
  // The store also reports changes that don't affect the ground; comparing yards and flags avoids
  // painting for those.
  if (houses == houses_) return;
  houses_ = std::move(houses);
  Paint();
}

void TownGround::Paint() {
  const House* hall = engine::FindIf(houses_, &House::isHall);
  const Vector2 square = hall ? hall->Center() : Vector2(area.x + area.width / 2, area.y + area.height / 2);
  GroundPicture picture(area);
  if (hall) picture.DrawTownSquare(square, 9.3f);

  PathPainter paths(picture, houses_);
  float width = 4.6f, bendFraction = 0.24f;
  for (const Vector2 end : ends) {
    // The bend is at right angles to the way to the square. Its opposite signs at the two ends
    // give the path an S shape, and the sign flips from one path to the next.
    const Vector2 toSquare = square - end, bend = Vector2(-toSquare.y, toSquare.x) * bendFraction;
    paths.Add(BezierCurve(end, toSquare * 0.33f + bend, toSquare * -0.33f - bend, square), width);
    width = 3.4f;
    bendFraction = -bendFraction;
  }
  // Connects houses near the square first, so that paths of more distant houses can join theirs.
  std::vector<House> houses = houses_;
  // Sorts a copy, because `hall` points into `houses_` and its order also matters when the next
  // list is compared.
  std::ranges::sort(houses, {}, [&](const House& house) { return glm::distance(house.Center(), square); });
  for (const House& house : houses) {
    if (!house.isHall) paths.ConnectHouse(house);
    if (!house.hasFields) continue;
    // Farms in the eastern 30% of the area get their fields on the west side, which keeps the
    // fields on the land. With the default area, the switch is at x = 70.
    const float side = house.Center().x > area.x + area.width * 0.7f ? -1 : 1;
    picture.DrawField(house.Center() + Vector2(8.5f * side, 0), {4.2f, 3.2f}, 0.3f);
    picture.DrawField(house.Center() + Vector2(9 * side, 9.5f), {4.6f, 3.4f}, 0.12f);
  }

  engine::Destroy(texture_);
  texture_ = engine::MakeAsset<engine::Texture>(picture.Take());
  texture_->SetWrap(engine::Texture::Wrap::Clamp);
  if (auto* renderer = Owner().Get<engine::Renderer>()) renderer->OwnMaterial()->SetTexture("_MainTex", texture_);
  // Must follow the change of texture, so that cover tested against the ground during the refresh
  // sees the new picture.
  if (auto* covers = GroundCoverManager::Instance()) covers->Refresh();
}

// Fields don't count here, unlike in OverlapsUsedGround. The y of `position` is the z of the
// world.
bool TownGround::IsPath(Vector2 position) const {
  if (!texture_) return false;
  const engine::Color ground =
      texture_->Sample((position.x - area.x) / area.width, (position.y - area.y) / area.height);
  return std::max(ground.r, ground.g) >= kEdge;
}

bool TownGround::OverlapsUsedGround(const GridPatch& patch) const {
  constexpr int kSteps = 4;
  if (!texture_) return false;
  const engine::Vector3 position = patch.Owner().Position();
  const Vector2 from = Vector2(position.x - area.x, position.z - area.y) + patch.offset - patch.size / 2.0f;
  // Visits 25 points, 5 by 5, including the patch's borders. For i = 7 the point lies at 2/4 of
  // the width and 1/4 of the depth. Anything that fits between the points goes unnoticed.
  for (int i = 0; i <= kSteps * kSteps + 2 * kSteps; ++i) {
    const Vector2 point = from + patch.size * Vector2(i % (kSteps + 1), i / (kSteps + 1)) / static_cast<float>(kSteps);
    const engine::Color ground = texture_->Sample(point.x / area.width, point.y / area.height);
    if (std::max({ground.r, ground.g, ground.b}) >= kEdge) return true;
  }
  return false;
}
