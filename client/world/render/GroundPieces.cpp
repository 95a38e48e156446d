// Pieces of ground that templates describe.

#include <map>

#include "client/world/render/HexAtlas.h"
#include "client/world/render/JarvisMarchAlgorithm.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using engine::Color;
using engine::Vector2;
using engine::Vector3;

// A flat piece with any outline, such as a pond.
struct GroundShape : engine::Component {
  // Read once in OnCreate, so later changes do not reach the mesh.
  std::vector<Vector3> outline;

  void OnCreate() override {
    std::vector<Vector3> vertices;
    for (const auto& [a, b, c] : Rendering::JarvisMarchAlgorithm::TriangulateConcavePolygon(outline)) {
      // Triangles that face down are turned over by swapping two corners. For a = (0, 0, 0), b =
      // (1, 0, 0) and c = (0, 0, 1), y of the cross product is -1, so the order becomes a, c, b.
      const bool isSeenFromAbove = glm::cross(b - a, c - a).y > 0;
      vertices.insert(vertices.end(), {a, isSeenFromAbove ? b : c, isSeenFromAbove ? c : b});
    }
    std::vector<std::uint32_t> order(vertices.size());
    // No vertices are shared between triangles, so the indices simply count up.
    for (std::uint32_t i = 0; i < order.size(); ++i) order[i] = i;
    auto* mesh = engine::MakeAsset<engine::Mesh>();
    mesh->SetVertices(vertices);
    mesh->SetTriangles(order);
    mesh->RecalculateNormals();
    Owner().GetOrAdd<engine::MeshFilter>().mesh = mesh;
  }
  static void describe(auto& type) { Fields<&GroundShape::outline>(type); }
};
REGISTER_CLASS(GroundShape, engine::Component);

// Hexes whose grounds blend into one another. Each row is a string with one letter per hex, from north to south; every
// other row begins half a hex further east.
struct HexPatch : engine::Component {
  // At returns 'A' for places outside the rows, so that letter plays a part at the rim of a patch
  // even if no row contains it.
  std::map<std::string, Color> grounds;  // by their letters
  std::vector<std::string> rows;
  float radius = 1;  // from the middle of a hex to its corners

  void OnCreate() override {
    // The grounds are registered before any hex is added, because AddHex asks the atlas for tiles
    // by these letters. One pixel is enough for a plain color.
    for (const auto& [letter, color] : grounds) {
      auto* ground = engine::MakeAsset<engine::Texture>(1, 1);
      ground->SetPixel(0, 0, color);
      ground->Apply();
      WorldRendering::HexInfo info(letter);
      info.TerrainInfo.DiffuseTexture = ground;
      atlas_.RegisterHexInfo(info);
    }
    for (int row = 0; row < static_cast<int>(rows.size()); ++row) {
      for (int column = 0; column < static_cast<int>(rows[row].size()); ++column) AddHex(row, column);
    }
    auto* mesh = engine::MakeAsset<engine::Mesh>();
    mesh->SetVertices(vertices_);
    mesh->SetUv(uv_);
    mesh->SetTriangles(triangles_);
    mesh->RecalculateNormals();
    Owner().GetOrAdd<engine::MeshFilter>().mesh = mesh;
    if (auto* renderer = Owner().Get<engine::Renderer>())
      renderer->OwnMaterial()->SetTexture("_MainTex", &atlas_.Atlas());
  }
  static void describe(auto& type) { Fields<&HexPatch::grounds, &HexPatch::rows, &HexPatch::radius>(type); }

 private:
  // Accepts any position, so AddHex can ask for neighbors without checking for the rim, and rows
  // may differ in length.
  char At(int row, int column) const {
    if (row < 0 || row >= static_cast<int>(rows.size())) return 'A';
    const std::string& letters = rows[row];
    return column < 0 || column >= static_cast<int>(letters.size()) ? 'A' : letters[column];
  }

  void AddHex(int row, int column) {
    const int rowShift = row % 2;  // 1 if this row is shifted east
    // The hex's own letter comes first, then its neighbors clockwise from the northwest. The shift
    // picks the right columns in the adjacent rows: for row 1, column 2 the northern neighbors are
    // columns 2 and 3, but for row 2, column 2 they are 1 and 2.
    const std::string key{At(row, column),     At(row - 1, column - 1 + rowShift), At(row - 1, column + rowShift),
                          At(row, column + 1), At(row + 1, column + rowShift),     At(row + 1, column - 1 + rowShift),
                          At(row, column - 1)};
    const engine::Vector4 tile = atlas_.GetAtlasCoord(key);
    const float width = 2 * radius * WorldRendering::HexAtlas::HEX_WIDTH_RATIO;
    // Rows are 1.5 radii apart because the pointed tops reach between the hexes of the row before,
    // and z falls so that the first row is the northernmost. With radius 2, row 1 starts half a
    // width further east at z = -3.
    const Vector3 center((static_cast<float>(column) + 0.5f * static_cast<float>(rowShift)) * width, 0,
                         -1.5f * radius * static_cast<float>(row));
    const auto first = static_cast<std::uint32_t>(vertices_.size());
    // Corners run clockwise from the northern one, as fractions of the hex's width and height.
    // Adding 0.5 moves them into 0 to 1, which is then scaled by the tile's size (z, w) and moved
    // to its origin (x, y).
    for (const Vector2 corner :
         {Vector2(0, 0.5f), {0.5f, 0.25f}, {0.5f, -0.25f}, {0, -0.5f}, {-0.5f, -0.25f}, {-0.5f, 0.25f}}) {
      vertices_.push_back(center + Vector3(corner.x * width, 0, corner.y * 2 * radius));
      uv_.push_back(Vector2(tile) + (corner + 0.5f) * Vector2(tile.z, tile.w));
    }
    // A fan from the northern corner covers the hex with four triangles, from (0, 1, 2) to (0, 4,
    // 5), all facing up.
    for (std::uint32_t i = 2; i < 6; ++i) triangles_.insert(triangles_.end(), {first, first + i - 1, first + i});
  }

  WorldRendering::HexAtlas atlas_;
  // Filled by AddHex with six vertices per hex. Neighbors do not share corners, since each hex
  // takes its texture coordinates from the tile for its own key.
  std::vector<Vector3> vertices_;
  std::vector<Vector2> uv_;
  std::vector<std::uint32_t> triangles_;
};
REGISTER_CLASS(HexPatch, engine::Component);
