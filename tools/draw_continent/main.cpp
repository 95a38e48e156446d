// draw_continent HEXES PICTURE: paints the map that players see when they zoom out all the way. HEXES is a text file
// with a letter for each hex; content/text/standins/c1/continent.json explains the letters. Hexes are positioned as in
// OverviewTerrainView::ViewPosition.

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <exception>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/world/render/MeadowPaths.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Text.h"
#include "engine/render/Picture.h"

namespace {

using engine::Vector2;
using Paint = engine::Vector3;  // red, green and blue, from 0 to 1

// The land is stretched to fill this square, whatever its number of hexes.
constexpr int kSize = 2048;  // width and height, in pixels

const Paint kDeep(0.13f, 0.42f, 0.52f), kWater(0.2f, 0.53f, 0.6f), kShallow(0.36f, 0.68f, 0.68f),
    kSurf(0.86f, 0.95f, 0.92f), kSand(0.85f, 0.76f, 0.54f), kGrass(0.43f, 0.61f, 0.3f), kMeadow(0.56f, 0.66f, 0.32f),
    kForest(0.24f, 0.47f, 0.26f), kRock(0.56f, 0.55f, 0.54f), kSnow(0.93f, 0.95f, 0.96f), kShade(0.08f, 0.17f, 0.16f);

// ---- Random numbers that are the same in every build

float RandomFraction(int x, int y, int salt) {
  // Unsigned numbers wrap around by definition, which keeps the result the same everywhere. The
  // salt separates uses: the same salt at the same place gives the same number, so changing one
  // alters the map.
  std::uint32_t hash = static_cast<std::uint32_t>(x) * 0x8DA6B343u ^ static_cast<std::uint32_t>(y) * 0xD8163841u ^
                       static_cast<std::uint32_t>(salt) * 0xCB1AB31Fu;
  hash = (hash ^ hash >> 13) * 0x5BD1E995u;
  // Keeps 16 bits, so the result ranges from 0 to 1 and may be exactly 1.
  return static_cast<float>((hash ^ hash >> 15) & 0xFFFF) / 0xFFFF;
}

// Blends the random numbers at the four corners of a cell, so the result is smooth and stays from
// 0 to 1. At (2.5, 3), for example, it is the mean of the numbers for (2, 3) and (3, 3).
float Noise(Vector2 position, int salt) {
  // Rounds down before the conversion to int, which alone would round negative positions toward
  // zero and join two cells.
  const Vector2 cell = glm::floor(position);
  const Vector2 part = glm::smoothstep(Vector2(0), Vector2(1), position - cell);
  const int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y);
  return glm::mix(glm::mix(RandomFraction(x, y, salt), RandomFraction(x + 1, y, salt), part.x),
                  glm::mix(RandomFraction(x, y + 1, salt), RandomFraction(x + 1, y + 1, salt), part.x), part.y);
}

// ---- The land

// The hexes of the continent. Positions are in hexes, from the southwestern one.
class Land {
 public:
  explicit Land(std::string_view drawing) {
    for (const std::string_view line : engine::Split(drawing, '\n')) {
      std::string row(line);
      std::erase(row, ' ');
      // Inserts at the front, so the last line of the file becomes row 0, the southernmost. Spaces
      // and blank lines have no meaning.
      if (!row.empty()) rows_.insert(rows_.begin(), std::move(row));
    }
    // Width reads the first row, so there must be one.
    if (rows_.empty()) throw std::runtime_error("the file has no hexes");
  }

  // The southernmost row sets the width. Other rows may differ, since At checks the length of
  // each.
  int Width() const { return static_cast<int>(rows_.front().size()); }
  int Height() const { return static_cast<int>(rows_.size()); }
  // Returns "." for places outside the drawing, so the continent is surrounded by sea and callers
  // need not check the bounds.
  char At(int q, int r) const {
    if (r < 0 || r >= Height() || q < 0) return '.';
    const std::string& row = rows_[r];
    return static_cast<std::size_t>(q) < row.size() ? row[q] : '.';
  }
  static Vector2 CenterOf(int q, int r) {
    // Shifts odd rows by half a hex against even ones: hex (3, 0) is at x = 2.75 and (3, 1) at x =
    // 3.25. The bit test also works for negative rows.
    return {static_cast<float>(q) + (r & 1 ? 0.25f : -0.25f), static_cast<float>(r)};
  }

  // Returns the fraction of hexes within `reach` for which `fits` is true. Nearer ones count more.
  float Fraction(Vector2 position, float reach, bool (*fits)(char)) const {
    float totalWeight = 0, fittingWeight = 0;
    // The extra hex makes up for rounding the position and for the shift of the rows, which
    // together are at most 0.75.
    const int range = static_cast<int>(reach) + 1;
    const int q = static_cast<int>(std::lround(position.x));
    const int r = static_cast<int>(std::lround(position.y));
    for (int y = r - range; y <= r + range; ++y) {
      for (int x = q - range; x <= q + range; ++x) {
        const Vector2 offset = CenterOf(x, y) - position;
        // Falls from 1 at the position to 0 at `reach`, and is squared below for a softer edge.
        // With a reach of 2, a hex at distance 1 has 1 - 1/4 = 0.75, so it counts 0.5625.
        const float weight = 1 - glm::dot(offset, offset) / (reach * reach);
        if (weight <= 0) continue;
        totalWeight += weight * weight;
        if (fits(At(x, y))) fittingWeight += weight * weight;
      }
    }
    return totalWeight > 0 ? fittingWeight / totalWeight : 0;
  }

  float DistanceToRiver(Vector2 position) const {
    // Returned if no river is near. It is far above the distances that callers compare with.
    float nearest = 9;
    const int q = static_cast<int>(std::lround(position.x));
    const int r = static_cast<int>(std::lround(position.y));
    // Two hexes in each direction are enough: a line that is missed is at least 1.25 away, and
    // callers ask for 1.2 at most.
    for (int y = r - 2; y <= r + 2; ++y) {
      for (int x = q - 2; x <= q + 2; ++x) {
        if (At(x, y) != '~') continue;
        // For (3, 1), centered at x = 3.25, the neighbors in row 2 are 3 and 4, centered at 2.75
        // and 3.75. For (3, 2), those in row 3 are 2 and 3.
        const int east = y & 1 ? x + 1 : x;  // the eastern one of the two neighbors in each adjacent row
        const std::pair<int, int> around[] = {{x + 1, y},        {x - 1, y},    {east, y + 1},
                                              {east - 1, y + 1}, {east, y - 1}, {east - 1, y - 1}};
        for (const auto& [nextX, nextY] : around) {
          const char next = At(nextX, nextY);
          // A river is a set of lines between the centers of adjacent hexes. Lines to the sea are
          // included, so that it reaches the coast.
          if (next != '~' && next != '.') continue;
          const Vector2 from = CenterOf(x, y);
          const Vector2 line = CenterOf(nextX, nextY) - from;
          // Projects the position onto the line; 0 is its start and 1 its end. Clamping keeps the
          // nearest point between the two centers.
          const float fraction = engine::Clamp01(glm::dot(position - from, line) / glm::dot(line, line));
          nearest = std::min(nearest, glm::distance(position, from + line * fraction));
        }
      }
    }
    return nearest;
  }

 private:
  std::vector<std::string> rows_;  // from south to north
};

// ---- Painting

class Painting {
 public:
  // Paints the opaque ground everywhere first, then the objects over it. The land is only
  // referenced, so it must outlive the painting.
  explicit Painting(const Land& land) : land_(land), picture_(kSize, kSize) {
    for (int y = 0; y < kSize; ++y) {
      for (int x = 0; x < kSize; ++x) BlendPixel(x, y, Ground(PositionOf(x, y)), 1);
    }
    // Draws from north to south, because objects further south are in front.
    for (int row = land_.Height() * 10 / 3; row >= 0; --row) DrawRow(row);
  }
  const engine::Picture& Picture() const { return picture_; }

 private:
  void BlendPixel(int x, int y, const Paint& paint, float opacity) {
    engine::Pixel& pixel = picture_.At(x, y);
    const engine::Color before = pixel.ToColor();
    const Paint mixed = glm::mix(Paint(before.r, before.g, before.b), paint, opacity);
    pixel = engine::Pixel(engine::Color{mixed.x, mixed.y, mixed.z, 1});
  }
  // Uses the middle of the pixel. On a land 64 hexes wide, a hex has 32 pixels, and pixel 0 lies
  // at x = 0.5 / 32. Row 0 of the picture is the southern edge.
  Vector2 PositionOf(int x, int y) const {
    return {(static_cast<float>(x) + 0.5f) / kSize * static_cast<float>(land_.Width()),
            (static_cast<float>(y) + 0.5f) / kSize * static_cast<float>(land_.Height())};
  }

  // Returns a color that changes from `from` to `to` while `value` rises from `low` to `high`.
  static Paint Blend(const Paint& from, const Paint& to, float value, float low, float high) {
    return glm::mix(from, to, glm::smoothstep(low, high, value));
  }

  // Bends the river by up to 0.6 hexes in wide curves, and by up to 0.25 in small ones. Ground and
  // DrawRow both use this, so trees keep away from the river as painted, not from its straight
  // lines.
  float DistanceToRiver(Vector2 position) const {
    const Vector2 largeWarp(Noise(position * 0.37f, 14) - 0.5f, Noise(position * 0.37f, 15) - 0.5f);
    return land_.DistanceToRiver(position + largeWarp * 1.2f +
                                 Vector2(Noise(position * 0.9f, 1) - 0.5f, Noise(position * 0.9f, 2) - 0.5f) * 0.5f);
  }

  Paint Ground(Vector2 position) const {
    const Vector2 warp(Noise(position * 0.9f, 1) - 0.5f, Noise(position * 0.9f, 2) - 0.5f);
    const Vector2 warped = position + warp * 0.7f;
    // The wide reach tells how far out at sea a place is, and the narrow one below where the coast
    // runs. The position is shifted by up to 0.35 hexes, which hides the outlines of the hexes.
    const float landAround = land_.Fraction(warped, 3.4f, [](char hex) { return hex != '.'; });
    const float landHere = land_.Fraction(warped, 1.5f, [](char hex) { return hex != '.'; });
    // The ranges of the blends are narrow, so the depths of the sea appear as bands with slightly
    // soft edges.
    Paint color = Blend(kDeep, kWater, landAround, 0.12f, 0.14f);
    color = Blend(color, kShallow, landAround, 0.3f, 0.32f);
    // The sea ends here, so rivers and meadows need not be computed for it. Waves are at full
    // strength within 0.03 hexes and gone at 0.05.
    if (landHere < 0.38f) return Blend(glm::mix(color, kShallow, 0.55f), color, DistanceToWave(position), 0.03f, 0.05f);
    const float riverDistance = DistanceToRiver(position);
    // From here on, each layer covers the one before as landHere rises: surf from 0.42, sand from
    // 0.47 and meadow from 0.58.
    color = Blend(color, kSurf, landHere, 0.4f, 0.42f);
    color = Blend(color, kSand, landHere, 0.45f, 0.47f);
    // The inner blend leaves a strip of sand along rivers, up to a distance of about 0.36.
    color = Blend(color, Blend(kSand, Meadow(position, warped), riverDistance, 0.36f, 0.39f), landHere, 0.56f, 0.58f);
    // Comes last, so that the river also cuts through sand and surf where it meets the sea.
    return Blend(kShallow, color, riverDistance, 0.27f, 0.3f);
  }

  // Returns the distance to a wave, in hexes; 1: none nearby. Waves are short, and scattered over the sea.
  static float DistanceToWave(Vector2 position) {
    // Each cell holds at most one wave. With its shift of up to 0.3 and half length of up to 0.6,
    // a wave stays within 0.9 of the center, and the cell reaches to 1.15, so borders do not cut
    // it off.
    const Vector2 cell = glm::floor(position / Vector2(2.3f, 1.3f));
    const Vector2 center = (cell + 0.5f) * Vector2(2.3f, 1.3f);
    const int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y);
    if (RandomFraction(x, y, 70) < 0.55f) return 1;
    const Vector2 offset =
        position - center - Vector2(RandomFraction(x, y, 71) - 0.5f, RandomFraction(x, y, 72) - 0.5f) * 0.6f;
    const float half = 0.25f + 0.35f * RandomFraction(x, y, 73);
    const float along = std::abs(offset.x) / half;
    // The cosine bends the wave, and the last term makes it thinner toward its ends.
    return along > 1 ? 1.f : std::abs(offset.y - 0.07f * std::cos(offset.x * 9)) + 0.03f * along;
  }

  // Returns the distance to the nearest path, in hexes.
  static float DistanceToPath(Vector2 position) {
    constexpr float kHex = 17.3205f;
    // Converts to the units of MeadowPaths, where a hex is 17.3205 wide and rows are 15 apart.
    // Adding 0.25 puts the center of hex (0, 0) at 0. In the result, one row therefore counts as
    // 0.87 hexes.
    return MeadowPaths::Distance({(position.x + 0.25f) * kHex, position.y * 15}) / kHex;
  }

  // Returns the color of the ground: facets, which are darker below trees and gray around mountains.
  Paint Meadow(Vector2 position, Vector2 warped) const {
    // Slants the grid, so that the facets do not line up with the picture.
    const Vector2 facet = position * 1.3f + Vector2(position.y * 0.4f, position.x * 0.2f);
    const Vector2 cell = glm::floor(facet);
    const Vector2 part = facet - cell;
    // The diagonal splits each cell into two triangles, and each gets its own salt and so its own
    // tone, from -0.5 to 0.5.
    const int half = part.x + part.y > 1 ? 11 : 12;
    const float tone = RandomFraction(static_cast<int>(cell.x), static_cast<int>(cell.y), half) - 0.5f;
    Paint color = glm::mix(kGrass, kMeadow, engine::Clamp01(Noise(position * 0.16f, 3) * 1.4f - 0.3f + tone * 0.25f));
    // Low hills, whose northwestern slopes lie in the sun.
    const auto height = [](Vector2 point) { return Noise(point * 0.31f, 31) + 0.45f * Noise(point * 0.83f, 32); };
    // Points southeast, as y grows to the north. If the land rises in this direction, the slope
    // faces northwest and is painted lighter.
    const Vector2 east(0.4f, -0.4f);
    const float slope = std::clamp((height(position + east) - height(position - east)) * 1.1f, -1.f, 1.f);
    color = slope > 0 ? glm::mix(color, Paint(0.7f, 0.74f, 0.36f), slope * 0.6f)
                      : glm::mix(color, Paint(0.27f, 0.48f, 0.29f), -slope * 0.7f);
    const float pathDistance = DistanceToPath(position);
    color = Blend(color, kForest, land_.Fraction(warped, 1.2f, [](char hex) { return hex == 'j'; }), 0.3f, 0.5f);
    // Paths are drawn over the forest floor, so that they end below the trees, not before them.
    color = Blend(glm::mix(color, kSand * 0.94f, 0.85f), color, pathDistance, 0.07f, 0.11f);
    // Comes after the paths, so rock hides them.
    color = Blend(color, kRock, land_.Fraction(warped, 1.2f, [](char hex) { return hex == 'm'; }), 0.3f, 0.5f);
    // Makes the whole facet up to 3.5% lighter or darker.
    return color * (1 + tone * 0.07f);
  }

  // Draws the mountains, trees and fields of one row. Trees are closer together in the middle of a forest, and
  // scattered at its edge. Mountains are highest in the middle of a range.
  void DrawRow(int row) {
    constexpr float kStep = 0.3f;
    for (int column = 0; static_cast<float>(column) * kStep < static_cast<float>(land_.Width()); ++column) {
      const auto random = [&](int salt) { return RandomFraction(column, row, salt); };
      // Places at most one object in each step of the grid, moved at random by up to one step so
      // that no grid shows.
      const Vector2 position =
          Vector2(static_cast<float>(column) + random(20), static_cast<float>(row) + random(21)) * kStep;
      // Shifts the place by up to 0.8 hexes in each direction before looking up the land, which
      // makes the edges of forests and ranges irregular.
      const Vector2 warped = position + Vector2(Noise(position * 0.8f, 1), Noise(position * 0.8f, 2)) * 1.6f - 0.8f;
      const float rock = land_.Fraction(warped, 1.7f, [](char hex) { return hex == 'm'; });
      // The chance of a mountain rises from 16% at the edge of a range to 23% in its middle.
      if (rock > 0.3f && random(22) < 0.13f + 0.1f * rock) {
        const float size = (0.25f + rock * 0.75f) * (0.6f + random(7) * 0.65f);
        DrawMountain(position + Vector2(0, -0.4f), size, size * (1.05f + random(8) * 0.5f), row * 977 + column);
        continue;
      }
      // Rock nearby counts against trees, so forests thin out toward mountains.
      const float wood = land_.Fraction(warped, 1.5f, [](char hex) { return hex == 'j'; }) - 0.5f * rock;
      const float clearing = Noise(position * 0.42f, 9);
      // Keeps trees and fields off rivers and the shore. Mountains were handled above and are
      // exempt.
      if (DistanceToRiver(position) < 0.5f ||
          land_.Fraction(position, 1.2f, [](char hex) { return hex != '.'; }) < 0.75f)
        continue;
      // Usually needs a wood of 0.24, but up to 0.74 where the noise makes a clearing. The second
      // part thins the edge: at 0.3, 64% of the places get a tree, and from about 0.58 all do.
      if (wood < 0.24f + 0.5f * glm::smoothstep(0.62f, 0.9f, clearing) || random(23) > 0.25f + 1.3f * wood) {
        const bool isOpen = wood < 0.02f && rock < 0.02f;
        // True from 0.45 to 1.05 hexes from a path, so fields lie beside it without covering it.
        const bool isByPath = std::abs(DistanceToPath(position) - 0.75f) < 0.3f;
        if (isOpen && isByPath && random(28) > 0.97f && DistanceToRiver(position) > 1.2f) {
          DrawFields(position, row * 977 + column);
        } else if (wood < 0.2f && random(24) > 0.985f) {
          DrawTree(position, 0.13f, random(25));  // a single tree
        }
        continue;
      }
      const float size = 0.14f + 0.1f * wood + 0.05f * random(26);
      // The slow noise picks whole areas for firs, where about 65% of the trees are firs.
      if (Noise(position * 0.3f, 12) > 0.55f && random(27) > 0.35f) {
        DrawFir(position, size * 1.25f, random(25));
      } else {
        DrawTree(position, size, random(25) * 0.6f + Noise(position * 0.5f, 13) * 0.5f);
      }
    }
  }

  // Draws fields of grain, vegetables and plowed earth between hedges, like a patchwork quilt.
  void DrawFields(Vector2 position, int seed) {
    const Paint crops[] = {
        {0.8f, 0.71f, 0.36f}, {0.47f, 0.65f, 0.3f}, {0.6f, 0.53f, 0.33f}, {0.7f, 0.73f, 0.37f}, {0.56f, 0.7f, 0.33f}};
    // The seed stands in for a position, so the same place always gets the same fields.
    const float lean = RandomFraction(seed, 0, 80) * 0.6f - 0.3f;
    const float height = 0.27f + 0.06f * RandomFraction(seed, 1, 80);
    const int rows = 2 + seed % 2;
    const Vector2 fieldSize(0.85f + 0.35f * RandomFraction(seed, 2, 80), height * static_cast<float>(rows));
    const auto paintPlot = [&](Vector2 from, Vector2 size, const Paint& paint, float opacity) {
      PaintShape(position - 1.2f, position + 1.2f, paint, opacity, [=](Vector2 point) {
        // Turns the point into the slanted axes of the fields, with the origin at their center.
        // There, a plot is a plain rectangle, and the depth is the distance to its nearest side.
        const Vector2 offset = point - position,
                      straight(offset.x - lean * offset.y, offset.y + lean * offset.x * 0.4f);
        const Vector2 inside = glm::min(straight - from, from + size - straight);
        return std::min(inside.x, inside.y);
      });
    };
    // The hedge is one dark shape below all plots, 0.03 larger on each side. It shows through the
    // gaps of 0.028 between them.
    paintPlot(fieldSize * -0.5f - 0.03f, fieldSize + 0.06f, kForest, 0.6f);
    for (int i = 0; i < rows; ++i) {
      const float cut = fieldSize.x * (0.3f + 0.4f * RandomFraction(seed, i, 81));
      const Vector2 corner = fieldSize * -0.5f + Vector2(0.014f, height * static_cast<float>(i) + 0.014f);
      // Moves on by two crops per row, so that plots side by side or in adjacent rows differ. A
      // seed of 0 gives crops 0 and 1, then 2 and 3.
      const std::size_t crop = static_cast<std::size_t>(seed + i * 2);
      paintPlot(corner, {cut - 0.028f, height - 0.028f}, crops[crop % 5], 1);
      paintPlot(corner + Vector2(cut, 0), {fieldSize.x - cut - 0.028f, height - 0.028f}, crops[(crop + 1) % 5], 1);
    }
  }

  void DrawFir(Vector2 position, float size, float tone) {
    const Paint leaves = glm::mix(Paint(0.13f, 0.34f, 0.23f), Paint(0.22f, 0.45f, 0.27f), tone);
    const auto paintHalf = [&](float left, float right, const Paint& paint, float opacity) {
      PaintShape(position + Vector2(left, 0) * size, position + Vector2(right, 2.1f) * size, paint, opacity,
                 [=](Vector2 point) {
                   // The width shrinks from 1 at the foot to 0 at a height of 2, and is negative
                   // above, which puts points beyond the tip outside.
                   const float height = (point.y - position.y) / size, width = (2 - height) / 2;
                   return std::min({point.x - position.x - left * width * size,
                                    position.x + right * width * size - point.x, height * size});
                 });
    };
    paintHalf(-0.7f, 1.1f, kShade, 0.35f);
    // Reaches slightly past the middle, under the dark half, so that no ground shows through the
    // seam.
    paintHalf(-0.75f, 0.05f, leaves * 1.2f, 1);
    paintHalf(0, 0.75f, leaves * 0.9f, 1);
  }

  void DrawTree(Vector2 position, float size, float tone) {
    const Paint leaves = glm::mix(Paint(0.17f, 0.4f, 0.23f), Paint(0.34f, 0.57f, 0.29f), tone);
    const auto paintDisc = [&](Vector2 center, float radius, const Paint& paint, float opacity) {
      PaintShape(center - radius, center + radius, paint, opacity,
                 [=](Vector2 point) { return radius - glm::distance(point, center); });
    };
    // The shadow falls to the southeast and the highlight below lies to the northwest, matching
    // the sunlit slopes of the hills.
    paintDisc(position + Vector2(0.07f, -0.07f), size, kShade, 0.45f);
    paintDisc(position, size, leaves, 1);
    paintDisc(position + Vector2(-0.3f, 0.3f) * size, size * 0.55f, leaves * 1.18f, 1);
  }

  // Draws a mountain: a crooked ridge between a light and a dark side, and snow above a ragged line.
  void DrawMountain(Vector2 foot, float halfWidth, float height, int seed) {
    const float lean = RandomFraction(seed, 1, 50) * 0.5f - 0.25f;
    const float rough = 0.16f + 0.1f * RandomFraction(seed, 2, 50);
    // Returns a ragged offset from -0.5 to 0.5, with four sections over the height of the
    // mountain. `down` is 0 at the peak and 1 at the foot, and must not be negative. At 0.6, it is
    // 40% of the way from number 2 to number 3.
    const auto jaggedEdge = [=](float down, int salt) {
      const float position = down * 4;
      const int step = static_cast<int>(position);
      return std::lerp(RandomFraction(seed, step, salt), RandomFraction(seed, step + 1, salt),
                       position - static_cast<float>(step)) -
             0.5f;
    };
    // The share of the height under snow: none up to a height of 0.75, and at most 0.42, from 1.45
    // on.
    const float snow = std::clamp((height - 0.75f) * 0.6f, 0.f, 0.42f);
    const Vector2 low = foot - Vector2(halfWidth * 1.3f, 0.2f * halfWidth),
                  top = foot + Vector2(halfWidth * 1.6f, height);
    PaintShape(low, top, kShade, 0.3f, [=](Vector2 point) {
      const float down = (foot.y + height - point.y) / height;
      return std::min(halfWidth * down * 1.45f - std::abs(point.x - foot.x - halfWidth * 0.25f), (1 - down) * height);
    });
    // Paints one side from the peak down to `fraction` of the height; 1 means all of it.
    const auto paintSide = [&](bool isLight, const Paint& paint, float fraction) {
      PaintShape(low, top, paint, 1, [=](Vector2 point) {
        const float down = (foot.y + height - point.y) / height;
        if (down < 0) return -1.f;
        // Both sides use the same salt for the ridge, so they meet along it. The factor down * 3
        // removes the roughness at the peak, where the sides have no width.
        const float centerX =
            foot.x + halfWidth * (lean * down + jaggedEdge(down, 60) * rough * 2 * std::min(1.f, down * 3));
        const float edge = halfWidth * (down + jaggedEdge(down, isLight ? 61 : 62) * rough * std::min(1.f, down * 3));
        const float inside = isLight ? std::min(centerX - point.x, point.x - foot.x + edge)
                                     : std::min(point.x - centerX, foot.x + edge - point.x);
        // The snow line jumps at steps of 1/9 hex, by up to 15% of the fraction. The foot varies
        // by up to 6% of the height.
        const float end =
            fraction < 1 ? fraction + 0.3f * (RandomFraction(seed, static_cast<int>(point.x * 9), 63) - 0.5f) * fraction
                         : 1 + 0.12f * jaggedEdge(std::abs(point.x - foot.x) / halfWidth, 64);
        // The extra 0.01 lets the sides overlap a little, so that nothing shows through between
        // them.
        return std::min(inside + 0.01f, (end - down) * height);
      });
    };
    const float tone = 0.92f + 0.14f * RandomFraction(seed, 3, 50);
    paintSide(/*isLight=*/true, Paint(0.67f, 0.65f, 0.61f) * tone, 1);
    paintSide(/*isLight=*/false, Paint(0.45f, 0.45f, 0.48f) * tone, 1);
    if (snow <= 0) return;
    paintSide(/*isLight=*/true, kSnow, snow);
    // Snow reaches less far down on the dark side.
    paintSide(/*isLight=*/false, kSnow * 0.84f, snow * 0.8f);
  }

  // Paints a shape. `depth` returns how far inside the shape a point is.
  void PaintShape(Vector2 low, Vector2 high, const Paint& paint, float maxOpacity,
                  const std::function<float(Vector2)>& depth) {
    const float scale = kSize / static_cast<float>(land_.Width());
    // Clamps to the picture, so shapes that cross its border are cut off there.
    const auto pixel = [&](float coordinate) { return std::clamp(static_cast<int>(coordinate * scale), 0, kSize - 1); };
    // The margin of 0.05 hexes leaves room for the soft edge outside the shape.
    for (int y = pixel(low.y - 0.05f); y <= pixel(high.y + 0.05f); ++y) {
      for (int x = pixel(low.x - 0.05f); x <= pixel(high.x + 0.05f); ++x) {
        // Turns the depth into pixels for an edge one pixel wide: half a pixel outside gives 0,
        // the edge itself 0.5, and half a pixel inside the full opacity.
        const float opacity = engine::Clamp01(depth(PositionOf(x, y)) * scale + 0.5f) * maxOpacity;
        if (opacity > 0) BlendPixel(x, y, paint, opacity);
      }
    }
  }

  const Land& land_;
  engine::Picture picture_;
};

}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) {
    std::fputs("draw_continent HEXES PICTURE\n", stderr);
    return 2;
  }
  try {
    const engine::Bytes drawing = engine::ReadFile(argv[1]);
    const Land land(engine::AsText(drawing));
    // The temporary Painting lives until the end of this statement, so the reference to its
    // picture stays valid while it is encoded.
    engine::WriteFile(argv[2], engine::EncodePng(Painting(land).Picture()));
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s: %s\n", argv[1], error.what());
    return 1;
  }
  return 0;
}
