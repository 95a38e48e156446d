#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"

namespace WorldRendering {

// What stands on a hex of ground.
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
// A kind of hexes.
struct HexInfo {
  explicit HexInfo(std::string id) : HexID(std::move(id)) {}

  std::string HexID;  // its letter
  std::string Tag;
  WorldRendering::TerrainInfo TerrainInfo;
  int TopperVariations = 1;
  std::vector<TopperInfo> TopperInfos;
};

// Letters by their places in the alphabet, from 0 on. These throw std::out_of_range for what has none.
struct HexHelper {
  static std::string IntToAlphaNumeric(int number);
  static int AlphaNumericToInt(std::string_view letter);
};

// Hexes of ground that blend with their neighbors, drawn when they are first needed and kept in one texture. A key has
// the letter of the hex, then those of its neighbors clockwise from the north-west; an A there is ground like its own.
class HexAtlas {
 public:
  static constexpr float HEX_WIDTH_RATIO = 0.866025f;  // of a hex that stands on a corner, to its height
  static constexpr int ATLAS_PAGE_SIZE = 2048;
  static constexpr int ATLAS_TILE_SIZE = 64;
  static constexpr int ATLAS_TILES_HEIGHT = 32;
  static constexpr int kMostTiles = 36 * ATLAS_TILES_HEIGHT;

  HexAtlas();
  void RegisterHexInfo(const HexInfo& info);  // the first one for a letter counts
  // Where a key's hex lies: its corner, then its width and height. Once the atlas is full, keys that are new get the
  // hex without neighbors. Throws std::invalid_argument for what is no key.
  engine::Vector4 GetAtlasCoord(const std::string& key);
  engine::RenderTexture& Atlas() { return atlas_; }

 private:
  engine::Texture* DiffuseOf(char hex) const;
  void GenerateAtlasTile(const std::string& key, engine::Vector2 place);

  engine::RenderTexture atlas_{ATLAS_PAGE_SIZE, ATLAS_PAGE_SIZE};
  engine::Material compositor_, placer_;
  std::map<std::string, engine::Vector4> coords_;
  std::map<char, engine::Held<engine::Texture>> diffuse_;
  int tiles_ = 0;
  bool isFull_ = false;
};

}  // namespace WorldRendering
