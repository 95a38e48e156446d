#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"

namespace WorldRendering {

// Objects on a hex of ground.
struct TopperInfo {
  std::vector<engine::Held<engine::Mesh>> Meshes;
  engine::Held<engine::Material> Material;
  int MinCount = 1, MaxCount = 1;
  float ScaleMin = 1, ScaleMax = 1;
  engine::Color ColorTintMin, ColorTintMax;
  bool CastShadows = true, Random = false;
};
struct TerrainInfo {
  std::string ID;
  engine::Held<engine::Texture> DiffuseTexture;
  int LUTID = 0;
};
// A type of hex.
struct HexInfo {
  explicit HexInfo(std::string id) : HexID(std::move(id)) {}

  std::string HexID;  // the letter for this type in keys
  std::string Tag;
  WorldRendering::TerrainInfo TerrainInfo;
  int TopperVariations = 1;
  std::vector<TopperInfo> TopperInfos;
};

// Converts between letters and their position in the alphabet, starting at 0. Throws std::out_of_range for anything
// else.
struct HexHelper {
  static std::string IntToAlphaNumeric(int number);
  static int AlphaNumericToInt(std::string_view letter);
};

// Hexes of ground that blend with their neighbors, rendered on first use and kept in one texture. A key consists of the
// letter of the hex and those of its neighbors, clockwise from the northwest; A stands for a neighbor with the same
// ground.
class HexAtlas {
 public:
  static constexpr float HEX_WIDTH_RATIO = 0.866025f;  // width / height of a hex that stands on a corner
  static constexpr int ATLAS_PAGE_SIZE = 2048;
  static constexpr int ATLAS_TILE_SIZE = 64;
  static constexpr int ATLAS_TILES_HEIGHT = 32;
  static constexpr int kMaxTiles = 36 * ATLAS_TILES_HEIGHT;

  HexAtlas();
  void RegisterHexInfo(const HexInfo& info);  // ignores further infos for the same letter
  // Returns the hex's rectangle in the atlas: its corner, then width and height. Once the atlas is full, hexes with new
  // keys don't blend with their neighbors. Throws std::invalid_argument for an invalid key.
  engine::Vector4 GetAtlasCoord(const std::string& key);
  engine::RenderTexture& Atlas() { return atlas_; }
  // Shows the atlas in the upper right corner of the screen. Call it while the developers' tools are drawn.
  void DrawDebugAtlas();

 private:
  engine::Texture* DiffuseOf(char hex) const;
  void GenerateAtlasTile(const std::string& key, engine::Vector2 offset);

  engine::RenderTexture atlas_{ATLAS_PAGE_SIZE, ATLAS_PAGE_SIZE};
  engine::Material compositor_, placer_;
  std::map<std::string, engine::Vector4> coords_;
  std::map<char, engine::Held<engine::Texture>> diffuse_;
  int tiles_ = 0;
  bool isFull_ = false;
};

}  // namespace WorldRendering
