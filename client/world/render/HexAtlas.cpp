/*
 * Renders tiles of ground into one texture when they are first asked for, and remembers the
 * rectangle of each. A lookup goes from the cache to the next free place in the grid, then to the
 * compositor, which mixes the ground with its six neighbors, and the placer, which copies the
 * result into the atlas. Grounds have to be registered first: rendering a tile with an unknown
 * letter throws, and the number of grounds decides how many tiles stay reserved.
 */
#include "client/world/render/HexAtlas.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/gui/DevGui.h"
#include "engine/render/Blit.h"

namespace WorldRendering {

using engine::Vector2;
using engine::Vector4;

static constexpr std::string_view kHexLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";

std::string HexHelper::IntToAlphaNumeric(int number) { return std::string(1, kHexLetters.at(number)); }

int HexHelper::AlphaNumericToInt(std::string_view letter) {
  // Without the check of the size, an empty string would be found at 0 and "BC" at 1.
  const std::size_t index = letter.size() == 1 ? kHexLetters.find(letter) : std::string_view::npos;
  if (index == std::string_view::npos) throw std::out_of_range(fmt::format("{} is not a letter", letter));
  return static_cast<int>(index);
}

HexAtlas::HexAtlas()
    : compositor_(engine::Shader::Find("Quillwave/Hex/HexCompositor")),
      placer_(engine::Shader::Find("Quillwave/Hex/AtlasCompositor")) {
  engine::Material empty(engine::Shader::Find("Blit"));
  empty.SetColor("_Color", {1, 0, 0, 1});
  engine::render::Blit(engine::Texture::White(), &atlas_, &empty);
}

void HexAtlas::RegisterHexInfo(const HexInfo& info) {
  diffuse_.emplace(info.HexID.at(0), info.TerrainInfo.DiffuseTexture);
}

engine::Texture* HexAtlas::DiffuseOf(char hex) const {
  const auto found = diffuse_.find(hex);
  if (found == diffuse_.end()) throw std::invalid_argument(fmt::format("no ground has the letter {}", hex));
  return found->second.Get();
}

Vector4 HexAtlas::GetAtlasCoord(const std::string& key) {
  if (key.size() != 7) throw std::invalid_argument(key + " is not a hex with its six neighbors");
  if (const Vector4* cached = engine::FindByKey(coords_, key)) return *cached;
  const std::string unblendedKey = key.substr(0, 1) + "AAAAAA";
  // The last tiles are reserved: one for each ground, not blended with any neighbor.
  const int tilesForBlends = kMaxTiles - static_cast<int>(diffuse_.size());
  // With 5 grounds, blending stops at 1152 - 5 = 1147 tiles. An unblended key passes even then, so
  // the call below recurses just once.
  if (tiles_ >= tilesForBlends && key != unblendedKey) {
    if (!std::exchange(isFull_, true)) engine::log::Warning("The atlas of hexes is full: further hexes don't blend");
    const Vector4 coord = GetAtlasCoord(unblendedKey);
    coords_[key] = coord;
    return coord;
  }
  // Each column consists of interlocking hexes: each is three quarters of a height above the previous one, and every
  // other one is shifted by half a width.
  constexpr float kHeight = 1.0f / ATLAS_TILES_HEIGHT, kWidth = kHeight * HEX_WIDTH_RATIO;
  // Keeps tiles clear of their neighbors, even with texture filtering.
  constexpr float kMargin = 3.0f / ATLAS_PAGE_SIZE, kInner = 0.90625f;
  // Tile 33 is in column 1, row 1, at 1 width and 0.75 heights. All 36 columns with the shift take
  // 36.5 * 0.866 / 32, about 0.988 of the page.
  const int column = tiles_ / ATLAS_TILES_HEIGHT, row = tiles_ % ATLAS_TILES_HEIGHT;
  const Vector2 offset((static_cast<float>(column) + (row % 2 == 0 ? 0.5f : 0)) * kWidth,
                       static_cast<float>(row) * kHeight * 0.75f);
  // If this throws, neither the count nor the cache has changed, so the next tile takes this
  // place.
  GenerateAtlasTile(key, offset);
  ++tiles_;
  // In height, 3 pixels of margin and 0.90625 * 64 = 58 pixels of content leave 3 more at the
  // other end.
  const Vector4 coord(offset + kMargin, kWidth * kInner, kHeight * kInner);
  coords_[key] = coord;
  return coord;
}

void HexAtlas::DrawDebugAtlas() {
  constexpr float kSize = 512;
  const engine::DevGui::Panel panel("Atlas of hexes", {static_cast<float>(engine::screen::Width()) - kSize,
                                                       static_cast<float>(engine::screen::Height())});
  engine::DevGui::Picture(atlas_, {kSize, kSize});
}

void HexAtlas::GenerateAtlasTile(const std::string& key, Vector2 offset) {
  compositor_.SetTexture("_TexM", DiffuseOf(key[0]));
  for (int i = 0; i < 6; ++i) {
    const char neighbor = key[i + 1];
    compositor_.SetTexture(fmt::format("_Tex{}", i), DiffuseOf(neighbor == 'A' ? key[0] : neighbor));
  }
  // The scales are the reciprocals of a tile's width and height in the atlas.
  placer_.SetVector("_OffsetScale", {offset, ATLAS_TILES_HEIGHT / HEX_WIDTH_RATIO, ATLAS_TILES_HEIGHT});
  auto* tile =
      engine::RenderTexture::GetTemporary(static_cast<int>(ATLAS_TILE_SIZE * HEX_WIDTH_RATIO), ATLAS_TILE_SIZE);
  engine::render::Blit(DiffuseOf(key[0]), tile, &compositor_);
  engine::render::Blit(tile, &atlas_, &placer_);
  engine::RenderTexture::ReleaseTemporary(tile);
}

}  // namespace WorldRendering
