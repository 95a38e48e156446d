#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// Describes the cell that a debug cube stands for.
struct DebugStringData : engine::Component {
  std::string data;
  static void describe(auto& type) { Fields<&DebugStringData::data>(type); }
};

namespace WYL::Combat::Config {

// The cells of a battlefield, row by row from the south. Each has the bits of SimBridge::ePathFlags.
struct MapData {
  std::int32_t GridWidth = 0, GridHeight = 0;
  float OffsetX = 0, OffsetZ = 0;  // center of the first cell
  float Precision = 0;             // edge length of a cell
  std::vector<std::int32_t> GridData = {};
};

struct GridGenerationUtil {
  using Rows = std::vector<std::string>;

  static MapData GetGridMapDataFromSim(const WylCombatSim::SimContextKnob& simKnob);
  static std::int32_t LibrarySimSetMapData(const MapData& map);  // sets a grid without a battle, to test path finding

  // ---- Grids from surfaces
  // Creates a grid from the surfaces below an object. Each cell gets the flags of the topmost surface that has
  // PathProperties. If the field is too large or the cells are too small, logs an error and returns an empty grid.
  static MapData GenerateGrid(float precision, const engine::SceneObject& meshCollection);
  static void CalcMinDims(float& width, float& height, const engine::SceneObject& meshCollection);
  static engine::SceneObject* GetClosestHitPathObj(std::span<const engine::RayHit> hits);  // null: no PathProperties
  static void CreateBufferNodes(MapData& map);  // keeps walking units away from the edges of the ground

  // ---- Visualization
  static void CreateVisualizationCubes(const MapData& map);  // puts a cube above each cell
  static void DestroyVisualizationCubes();

  // ---- Conversion to and from strings
  static constexpr int CHAR_OFFSET = 65;
  static Rows GridToStringArray(const MapData& map);  // one character per cell, the northernmost row first
  static MapData StringArrayToGrid(const Rows& rows);
  static Rows GridToHexStringArray(const MapData& map, int digits);  // the format of map files: southernmost row first
  static MapData HexStringArrayToGrid(const Rows& rows, int digits);
  static std::string GridToString(const MapData& map);
};

}  // namespace WYL::Combat::Config
