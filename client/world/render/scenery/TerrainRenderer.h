#pragma once

#include <cstddef>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/world/render/scenery/QuadTree.h"
#include "engine/render/Mesh.h"

// Flat ground of square cells. A cell's letter selects its type in `TerrainTypes`: A is the first. Where types meet,
// they blend, and the clutter (such as grass) of each type stands in its part of the cell. Other cells vary between the
// textures of their type.
class TerrainRenderer : public engine::Component {
 public:
  static constexpr float CELL_SIZE = 5;
  static constexpr int ATLAS_TOTAL_SIZE = 2048;  // pixels of the atlas
  static constexpr int ATLAS_ITEM_SIZE = 128;    // pixels of each tile in the atlas
  static constexpr int ATLAS_COUNT = ATLAS_TOTAL_SIZE / ATLAS_ITEM_SIZE;
  static constexpr int ATLAS_ITEM_BUFFER = 6;  // pixels around each tile that repeat its edge

  enum class DistributionType { Everywhere, Center, Edge };  // Center: away from other types; Edge: where types meet
  struct ClutterInfo {
    engine::Held<engine::Mesh> Mesh;
    float Divergence = 0;  // maximum rotation of the copies, in degrees
    float MinSize = 1, MaxSize = 1;
    int Density = 1;         // copies on a quarter of a cell
    bool ScaleEdges = true;  // where types meet, copies are smaller towards the middle of the cell
    DistributionType Distribution = DistributionType::Everywhere;
    static void describe(auto& type) {
      using Self = ClutterInfo;
      Fields<&Self::Mesh, &Self::Divergence, &Self::MinSize, &Self::MaxSize, &Self::Density, &Self::ScaleEdges,
             &Self::Distribution>(type);
    }
  };
  struct TerrainType {
    engine::Color color;
    std::vector<engine::Held<engine::Texture>> Textures;  // used instead of the color; may be empty
    std::vector<ClutterInfo> clutter;
    static void describe(auto& type) {
      Fields<&TerrainType::color, &TerrainType::Textures, &TerrainType::clutter>(type);
    }
  };
  std::vector<TerrainType> TerrainTypes;
  std::vector<std::string> rows;                // from south to north; each row has one letter per cell
  int NumWidthCells = 10, NumHeightCells = 10;  // size of the ground if `rows` is not set; a new size makes all cells A
  engine::Held<engine::Material> ClutterMaterial;
  int RandomSeed = 123456;  // seed for placing the initial clutter

  void RebuildAll();  // applies changes of the fields above
  char GetCell(int x, int y) const { return At(x, y); }
  void SetCellTexture(int x, int y, char letter);
  void SetCellTexture(int x, int y, int index) {  // `index`: 0 for A; does nothing if there is no such letter
    if (index >= 0 && index < 26) SetCellTexture(x, y, static_cast<char>('A' + index));
  }
  const TerrainType& GetTerrainType(char letter) const { return TypeOf(letter); }
  std::string GetKey(int x, int y) const;  // returns the letters of four cells: north, northeast, this one, east
  int TotalIndecies() const { return atlasIndex_; }  // number of tiles in use

  // ---- Editing
  void AddTerrainType();
  void DeleteTerrainType();  // deletes the last type, unless it is the only one; its cells become A
  void AddTerrainVariation(int terrainType);
  void DeleteTerrainVariation(int terrainType);  // deletes the last texture, unless it is the only one
  void AddClutterType(int terrainType);
  void DeleteClutterType(int terrainType);

  static void describe(auto& type) {
    using Self = TerrainRenderer;
    Fields<&Self::TerrainTypes, &Self::rows, &Self::NumWidthCells, &Self::NumHeightCells, &Self::ClutterMaterial,
           &Self::RandomSeed>(type);
  }

 protected:
  void OnStart() override { Create(); }
  void OnLateUpdate() override;

 private:
  char At(int x, int y) const;
  const TerrainType& TypeOf(char letter) const { return TerrainTypes.at(letter - 'A'); }
  TerrainType& TypeAt(int index) { return TerrainTypes.at(index); }
  void Create();
  void PrepareTypes();
  void MakeClutterMaterials();
  void Rebuild();
  int VariationOf(const std::string& key, int x, int y) const;
  engine::Vector2 GetAtlas(const std::string& key, int variation);  // returns the tile's lower left corner, as UV
  void GenerateAtlas(const std::string& key, int variation, int x, int y);
  engine::Mesh* FindOrCreateClutter(const std::string& key);

  bool isDirty_ = true;
  int madeWidth_ = 0, madeHeight_ = 0;  // size of the rows that Create has made; 0: the rows come from elsewhere
  engine::Held<engine::Texture> textureAtlas_;
  engine::Held<engine::Mesh> mesh_;
  std::map<std::pair<std::string, int>, engine::Vector2> atlasLookup_;  // by key and variation
  int atlasIndex_ = 0;
  std::map<std::string, engine::Held<engine::Mesh>> clutterCache_;
  std::vector<std::unique_ptr<ClutterRendererUtils::QuadTreeLeaf>> cells_;
  std::unique_ptr<ClutterRendererUtils::QuadTree> clutterQuadTree_;
  std::vector<engine::Held<engine::Material>> m_clutterMaterials;  // copies of ClutterMaterial, in drawing order
};
