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

// On each cube that shows a cell: what it stands for.
struct DebugStringData : engine::Component {
  std::string data;
  static void describe(auto& type) { Fields<&DebugStringData::data>(type); }
};

namespace WYL::Combat::Config {

// The cells of a battlefield, row by row from the south. Each has the bits of SimBridge::ePathFlags.
struct MapData {
  std::int32_t GridWidth = 0, GridHeight = 0;
  float OffsetX = 0, OffsetZ = 0;  // of the middle of the first cell
  float Precision = 0;             // the edge of a cell
  std::vector<std::int32_t> GridData = {};
};

struct GridGenerationUtil {
  using Rows = std::vector<std::string>;

  static MapData GetGridMapDataFromSim(const WylCombatSim::SimContextKnob& simKnob);
  static std::int32_t LibrarySimSetMapData(const MapData& map);  // to try ways on it, without a battle

  // ---- Made of the surfaces below an object: of each cell, what PathProperties say of the uppermost one that has them.
  // Empty, and a log line, for a field that is larger than battles may be.
  static MapData GenerateGrid(float precision, const engine::SceneObject& meshCollection);
  static void CalcMinDims(float& width, float& height, const engine::SceneObject& meshCollection);
  static engine::SceneObject* GetClosestHitPathObj(std::span<const engine::RayHit> hits);  // null: none has them
  static void CreateBufferNodes(MapData& map);  // who walks keeps away from what he cannot walk on

  // ---- Seen over the ground, a cube for each cell
  static void CreateVisualizationCubes(const MapData& map);
  static void DestroyVisualizationCubes();

  // ---- As text
  static constexpr int CHAR_OFFSET = 65;
  static Rows GridToStringArray(const MapData& map);  // a letter for each cell, the north first
  static MapData StringArrayToGrid(const Rows& rows);
  static Rows GridToHexStringArray(const MapData& map, int digits);  // as files of maps have it, the south first
  static MapData HexStringArrayToGrid(const Rows& rows, int digits);
  static std::string GridToString(const MapData& map);
};

}  // namespace WYL::Combat::Config
