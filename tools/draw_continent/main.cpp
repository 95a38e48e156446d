// draw_continent HEXES PICTURE: paints the map that players see from highest above, from the drawing of its hexes, in
// which the letters mean what content/text/standins/c1/continent.json says. A hex lies where
// OverviewTerrainView::ViewPosition has it.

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

#include "engine/core/NewFile.h"
#include "engine/core/Text.h"
#include "engine/render/Picture.h"

namespace {

using engine::Vector2;
using Paint = engine::Vector3;  // red, green and blue, from 0 to 1

constexpr int kSize = 2048;  // in pixels, both ways

const Paint kDeep(0.13f, 0.42f, 0.52f), kWater(0.2f, 0.53f, 0.6f), kShallow(0.36f, 0.68f, 0.68f),
    kSurf(0.86f, 0.95f, 0.92f), kSand(0.85f, 0.76f, 0.54f), kGrass(0.43f, 0.61f, 0.3f), kMeadow(0.56f, 0.66f, 0.32f),
    kForest(0.24f, 0.47f, 0.26f), kRock(0.56f, 0.55f, 0.54f), kSnow(0.93f, 0.95f, 0.96f), kShade(0.08f, 0.17f, 0.16f);

// ---- Chance that is the same in every build

float Chance(int x, int y, int what) {
  std::uint32_t hash = static_cast<std::uint32_t>(x) * 0x8DA6B343u ^ static_cast<std::uint32_t>(y) * 0xD8163841u ^
                       static_cast<std::uint32_t>(what) * 0xCB1AB31Fu;
  hash = (hash ^ hash >> 13) * 0x5BD1E995u;
  return static_cast<float>((hash ^ hash >> 15) & 0xFFFF) / 0xFFFF;
}

float Noise(Vector2 at, int what) {
  const Vector2 cell = glm::floor(at), part = glm::smoothstep(Vector2(0), Vector2(1), at - cell);
  const int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y);
  return glm::mix(glm::mix(Chance(x, y, what), Chance(x + 1, y, what), part.x),
                  glm::mix(Chance(x, y + 1, what), Chance(x + 1, y + 1, what), part.x), part.y);
}

// ---- What there is. Places count in hexes, from the south-western one.

class Land {
 public:
  explicit Land(std::string_view drawing) {
    while (!drawing.empty()) {
      std::string row(engine::TakeUntil('\n', drawing));
      std::erase(row, ' ');
      if (!row.empty()) rows_.insert(rows_.begin(), std::move(row));
    }
    if (rows_.empty()) throw std::runtime_error("there are no hexes");
  }

  int Width() const { return static_cast<int>(rows_.front().size()); }
  int Height() const { return static_cast<int>(rows_.size()); }
  char At(int q, int r) const {
    if (r < 0 || r >= Height() || q < 0) return '.';
    const std::string& row = rows_[static_cast<std::size_t>(r)];
    return static_cast<std::size_t>(q) < row.size() ? row[static_cast<std::size_t>(q)] : '.';
  }
  static Vector2 Middle(int q, int r) {
    return {static_cast<float>(q) + (r & 1 ? 0.25f : -0.25f), static_cast<float>(r)};
  }

  // How much of what lies within `reach` fits, from 0 to 1.
  float Share(Vector2 at, float reach, bool (*fits)(char)) const {
    float all = 0, fitting = 0;
    const int range = static_cast<int>(reach) + 1, q = static_cast<int>(std::lround(at.x)),
              r = static_cast<int>(std::lround(at.y));
    for (int y = r - range; y <= r + range; ++y) {
      for (int x = q - range; x <= q + range; ++x) {
        const Vector2 way = Middle(x, y) - at;
        const float near = 1 - glm::dot(way, way) / (reach * reach);
        if (near <= 0) continue;
        all += near * near;
        if (fits(At(x, y))) fitting += near * near;
      }
    }
    return all > 0 ? fitting / all : 0;
  }

  float ToRiver(Vector2 at) const {
    float least = 9;
    const int q = static_cast<int>(std::lround(at.x)), r = static_cast<int>(std::lround(at.y));
    for (int y = r - 2; y <= r + 2; ++y) {
      for (int x = q - 2; x <= q + 2; ++x) {
        if (At(x, y) != '~') continue;
        const int east = y & 1 ? x + 1 : x;  // of the two neighbors in the next row
        const std::pair<int, int> around[] = {{x + 1, y},        {x - 1, y},    {east, y + 1},
                                              {east - 1, y + 1}, {east, y - 1}, {east - 1, y - 1}};
        for (const auto& [nextX, nextY] : around) {
          const char next = At(nextX, nextY);
          if (next != '~' && next != '.') continue;
          const Vector2 from = Middle(x, y), way = Middle(nextX, nextY) - from;
          const float share = std::clamp(glm::dot(at - from, way) / glm::dot(way, way), 0.f, 1.f);
          least = std::min(least, glm::distance(at, from + way * share));
        }
      }
    }
    return least;
  }

 private:
  std::vector<std::string> rows_;  // the southern one first
};

// ---- How it looks

class Painting {
 public:
  explicit Painting(const Land& land) : land_(land), picture_(kSize, kSize) {
    for (int y = 0; y < kSize; ++y) {
      for (int x = 0; x < kSize; ++x) Put(x, y, Ground(PlaceOf(x, y)), 1);
    }
    for (int r = land_.Height() - 1; r >= 0; --r) {  // what stands further south is in front
      for (int q = 0; q < land_.Width(); ++q) Stand(q, r);
    }
  }
  const engine::Picture& Picture() const { return picture_; }

 private:
  void Put(int x, int y, const Paint& paint, float cover) {
    engine::Pixel& pixel = picture_.At(x, y);
    const engine::Color before = pixel.ToColor();
    const Paint mixed = glm::mix(Paint(before.r, before.g, before.b), paint, cover);
    pixel = engine::Pixel(engine::Color{mixed.x, mixed.y, mixed.z, 1});
  }
  Vector2 PlaceOf(int x, int y) const {
    return {(static_cast<float>(x) + 0.5f) / kSize * static_cast<float>(land_.Width()),
            (static_cast<float>(y) + 0.5f) / kSize * static_cast<float>(land_.Height())};
  }

  // From `low` on it is the one color, from `high` on the other.
  static Paint Blend(const Paint& from, const Paint& to, float value, float low, float high) {
    return glm::mix(from, to, glm::smoothstep(low, high, value));
  }

  Paint Ground(Vector2 at) const {
    const Vector2 wave(Noise(at * 0.9f, 1) - 0.5f, Noise(at * 0.9f, 2) - 0.5f);
    const Vector2 bent = at + wave * 0.7f;
    const float wide = land_.Share(bent, 3.4f, [](char what) { return what != '.'; });
    const float land = land_.Share(bent, 1.5f, [](char what) { return what != '.'; });
    Paint color = Blend(kDeep, kWater, wide, 0.12f, 0.14f);
    color = Blend(color, kShallow, wide, 0.3f, 0.32f);
    if (land < 0.38f) return color;
    const float river = land_.ToRiver(at + wave * 0.5f);
    color = Blend(color, kSurf, land, 0.4f, 0.42f);
    color = Blend(color, kSand, land, 0.45f, 0.47f);
    color = Blend(color, Blend(kSand, Meadow(at, bent), river, 0.36f, 0.39f), land, 0.56f, 0.58f);
    return Blend(kShallow, color, river, 0.27f, 0.3f);
  }

  // Facets of paint, darker below trees and grey around mountains.
  Paint Meadow(Vector2 at, Vector2 bent) const {
    const Vector2 facet = at * 1.3f + Vector2(at.y * 0.4f, at.x * 0.2f), cell = glm::floor(facet), part = facet - cell;
    const int half = part.x + part.y > 1 ? 11 : 12;
    const float tone = Chance(static_cast<int>(cell.x), static_cast<int>(cell.y), half) - 0.5f;
    Paint color = glm::mix(kGrass, kMeadow, std::clamp(Noise(at * 0.16f, 3) * 1.4f - 0.3f + tone * 0.25f, 0.f, 1.f));
    color = Blend(color, kForest, land_.Share(bent, 1.2f, [](char what) { return what == 'j'; }), 0.3f, 0.5f);
    color = Blend(color, kRock, land_.Share(bent, 1.2f, [](char what) { return what == 'm'; }), 0.3f, 0.5f);
    return color * (1 + tone * 0.07f);
  }

  void Stand(int q, int r) {
    const char what = land_.At(q, r);
    const Vector2 middle = Land::Middle(q, r);
    if (what == 'm') {
      const float size = 0.55f + Chance(q, r, 5) * Chance(q, r, 7) * 0.75f;
      Mountain(middle + Vector2(Chance(q, r, 6) * 0.6f - 0.3f, -0.45f), size, size * (1.3f + Chance(q, r, 8) * 0.4f));
    }
    constexpr int kTrees = 6;
    for (int i = 0; what == 'j' && i < kTrees; ++i) {
      const float angle = (static_cast<float>(i) + Chance(q, r, 20 + i) * 0.7f) * 6.283f / kTrees;
      const Vector2 way(std::cos(angle), std::sin(angle));
      Tree(middle + way * (i % 2 ? 0.42f : 0.2f), 0.17f + Chance(q, r, 30 + i) * 0.07f, Chance(q, r, 40 + i));
    }
  }

  void Tree(Vector2 at, float size, float tone) {
    const Paint leaves = glm::mix(Paint(0.17f, 0.4f, 0.23f), Paint(0.34f, 0.57f, 0.29f), tone);
    const auto disc = [&](Vector2 middle, float radius, const Paint& paint, float cover) {
      Shape(middle - radius, middle + radius, paint, cover,
            [=](Vector2 place) { return radius - glm::distance(place, middle); });
    };
    disc(at + Vector2(0.07f, -0.07f), size, kShade, 0.45f);
    disc(at, size, leaves, 1);
    disc(at + Vector2(-0.3f, 0.3f) * size, size * 0.55f, leaves * 1.18f, 1);
  }

  void Mountain(Vector2 foot, float half, float high) {
    const Vector2 top = foot + Vector2(0, high);
    // Between two lines from the top to the ground
    const auto side = [&](float left, float right, float low, const Paint& paint, float cover = 1) {
      Shape(
          foot + Vector2(std::min(left, 0.f), 0), top + Vector2(std::max(right, 0.f), 0), paint, cover,
          [=](Vector2 place) {
            const float down = top.y - place.y, share = down / high;
            return std::min({place.x - top.x - left * share, top.x + right * share - place.x, down, low * high - down});
          });
    };
    side(-half, half + 0.25f, 1, kShade, 0.35f);
    side(-half, 0.12f, 1, Paint(0.68f, 0.67f, 0.65f));
    side(-0.12f, half, 1, Paint(0.46f, 0.46f, 0.49f));
    side(-half, 0.12f, 0.36f, kSnow);
    side(-0.12f, half, 0.3f, kSnow * 0.86f);
  }

  // `depth` says how far within the shape a place is.
  void Shape(Vector2 low, Vector2 high, const Paint& paint, float most, const std::function<float(Vector2)>& depth) {
    const float scale = kSize / static_cast<float>(land_.Width());
    const auto pixel = [&](float place) { return std::clamp(static_cast<int>(place * scale), 0, kSize - 1); };
    for (int y = pixel(low.y - 0.05f); y <= pixel(high.y + 0.05f); ++y) {
      for (int x = pixel(low.x - 0.05f); x <= pixel(high.x + 0.05f); ++x) {
        const float cover = std::clamp(depth(PlaceOf(x, y)) * scale + 0.5f, 0.f, 1.f) * most;
        if (cover > 0) Put(x, y, paint, cover);
      }
    }
  }

  const Land& land_;
  engine::Picture picture_;
};

}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) return std::fputs("draw_continent HEXES PICTURE\n", stderr), 2;
  try {
    const engine::Bytes drawing = engine::ReadFile(argv[1]);
    const Land land(engine::AsText(drawing));
    engine::WriteFile(argv[2], engine::EncodePng(Painting(land).Picture()));
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "%s: %s\n", argv[1], fault.what());
    return 1;
  }
  return 0;
}
