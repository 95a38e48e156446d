#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HexMaps.h"
#include "client/world/render/TerrainPrefabLookup.h"
#include "client/world/render/WorldGenData.h"
#include "client/world/render/WorldMapHexConfig.h"

// A template at a cell, and how it is turned there.
struct TerrainPiece {
  int prefab = TerrainPrefabLookup::INVALID;
  float rotation = 0;  // in degrees about the vertical axis
  float height = 1;    // factor on the template's height
  bool operator==(const TerrainPiece&) const = default;
};

// The parts of a continent's terrain that never change. Created and destroyed on the main thread; the worker may read
// everything except the templates themselves.
class TerrainTables {
 public:
  static constexpr int kMaxTopperVariants = 8;

  TerrainTables(std::shared_ptr<const WorldShared::HexTypeMap> hexTypeMap, int continentWidth, int continentHeight,
                const WorldRulesFacade& rules);

  bool IsOnContinent(HexPos hex) const {
    return hex.q >= 0 && hex.r >= 0 && hex.q < continentWidth_ && hex.r < continentHeight_;
  }
  TerrainPiece GroundAt(HexPos hex) const;  // empty where the ground plane below is visible

  // ---- Objects on a cell of the continent
  WorldShared::eHexType TypeAt(HexPos hex) const {
    return static_cast<WorldShared::eHexType>(hexTypeMap_->GetAt(hex.q, hex.r));
  }
  bool HasTopper(WorldShared::eHexType type) const { return !ToppersOf(type).prefabs.empty(); }
  TerrainPiece TopperAt(HexPos hex, WorldShared::eHexType type) const;  // always the same for a given cell

  const TerrainPrefabLookup& Prefabs() const { return prefabs_; }
  int GroundPrefab() const { return groundPrefab_; }

 private:
  struct Toppers {
    std::vector<int> prefabs;  // variants to choose from
    bool rotate = false;
  };
  const Toppers& ToppersOf(WorldShared::eHexType type) const;
  int Load(const std::string& path);

  const std::shared_ptr<const WorldShared::HexTypeMap> hexTypeMap_;
  const int continentWidth_, continentHeight_;
  const WorldGenData worldGen_;
  const engine::Held<const WorldMapHexConfig> hexConfig_;
  TerrainPrefabLookup prefabs_;
  std::vector<int> worldGenPrefabs_;  // indexed like the paths of `worldGen_`
  std::array<Toppers, static_cast<std::size_t>(WorldShared::eHexType::Count)> toppers_;
  int voidPrefab_ = TerrainPrefabLookup::INVALID;
  int groundPrefab_ = TerrainPrefabLookup::INVALID;
};
