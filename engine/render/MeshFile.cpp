// Reads meshes from text files, each a list of simple shapes:
//
//   [ { "shape": "Cube", "pos": [0, 0.5, 0], "color": [0.8, 0.7, 0.5] },
//     { "shape": "Prism", "sides": 4, "top": 0, "pos": [0, 1.3, 0], "scale": [1.6, 0.6, 1.6], "color": [0.6, 0.2, 0.1]
//     } ]
//
// A shape can also be another mesh file, whose colors are multiplied by the `color` given here:
//
//   { "mesh": "Models/Fir", "scale": [2, 2, 2] }

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/assets/Resources.h"
#include "engine/core/FieldType.h"
#include "engine/render/Shapes.h"

namespace engine {
namespace {

constexpr int kRoundSides = 24;
constexpr std::size_t kMaxVertices = 200'000;
constexpr float kMaxSignThickness = 1;  // thinner meshes are signs, whose layers keep the order of the file
constexpr float kClothAlpha = 3;  // marks cloth in vertex colors: their alpha is this plus the distance from the hem

struct ShapeEntry {
  std::string shape, mesh;  // exactly one of them is set
  Vector3 pos{0}, rot{0}, scale{1};
  Color color;
  int sides = 6;
  float top = 1;  // size of the upper end of a prism or cylinder, relative to the lower end
  std::vector<Vector3> points;
  std::vector<std::vector<int>> faces;
  std::vector<Vector3> hem;  // ends of the line at which cloth is fastened, while the rest flutters; empty: no cloth
  bool open = false;         // leaves out the underside

  static void describe(auto& type) {
    Fields<&ShapeEntry::shape, &ShapeEntry::pos, &ShapeEntry::rot, &ShapeEntry::scale, &ShapeEntry::color,
           &ShapeEntry::sides, &ShapeEntry::top, &ShapeEntry::mesh, &ShapeEntry::points, &ShapeEntry::faces,
           &ShapeEntry::hem, &ShapeEntry::open>(type);
  }

  void Make(Mesh& target, Catalog& catalog) const {
    if (mesh.empty()) {
      MakeShape(target);
    } else {
      const Mesh::Piece piece{catalog.LoadReferenced<Mesh>(mesh), 0};
      target.Combine({&piece, 1});
    }
    std::vector<Color> colors(target.Colors().begin(), target.Colors().end());
    colors.resize(target.Vertices().size());
    for (Color& vertexColor : colors)
      vertexColor = {vertexColor.r * color.r, vertexColor.g * color.g, vertexColor.b * color.b,
                     vertexColor.a * color.a};
    if (!hem.empty()) MarkCloth(colors, target.Vertices());
    target.SetColors(colors);
    if (open) DropUnderside(target);
  }

 private:
  void MarkCloth(std::vector<Color>& colors, std::span<const Vector3> vertices) const {
    if (hem.size() != 2 || hem[0] == hem[1]) throw std::runtime_error("a hem needs two different points");
    const Vector3 hemDirection = glm::normalize(hem[1] - hem[0]);
    for (std::size_t i = 0; i < colors.size(); ++i) {
      colors[i].a = kClothAlpha + glm::length(glm::cross(vertices[i] - hem[0], hemDirection));
    }
  }

  static void DropUnderside(Mesh& mesh) {
    std::vector<std::uint32_t> keptIndices;
    const auto indices = mesh.Triangles();
    for (std::size_t i = 0; i < indices.size(); i += 3) {
      if (mesh.Normals()[indices[i]].y > -0.99f) keptIndices.insert(keptIndices.end(), &indices[i], &indices[i] + 3);
    }
    mesh.SetTriangles(keptIndices);
  }

  void MakeShape(Mesh& mesh) const {
    if (shape == "Faces") return shapes::MakeFaces(mesh, points, faces);
    if (shape == "Plane") return shapes::MakePlane(mesh);
    if (shape == "Cube") return shapes::MakeCube(mesh);
    if (shape == "Sphere") return shapes::MakeSphere(mesh);
    if (shape == "Cylinder") return shapes::MakePrism(mesh, kRoundSides, top, /*isRound=*/true);
    if (shape == "Prism") return shapes::MakePrism(mesh, std::clamp(sides, 3, 100), top);
    throw std::runtime_error("unknown shape " + shape);
  }
};

// Moves the highest triangles to the front of the list. Seen from above, roofs are then drawn before what they hide,
// which saves time. Triangles at or below ground level keep the order of the file.
void DrawHighestFirst(Mesh& mesh) {
  struct Triangle {
    float height;
    std::array<std::uint32_t, 3> indices;
  };
  const auto indices = mesh.Triangles();
  std::vector<Triangle> triangles;
  triangles.reserve(indices.size() / 3);
  for (std::size_t i = 0; i < indices.size(); i += 3) {
    const auto y = [&](std::size_t corner) { return mesh.Vertices()[indices[i + corner]].y; };
    triangles.push_back({std::max(0.f, std::min({y(0), y(1), y(2)})), {indices[i], indices[i + 1], indices[i + 2]}});
  }
  std::ranges::stable_sort(triangles, std::greater(), &Triangle::height);
  std::vector<std::uint32_t> sorted;
  sorted.reserve(indices.size());
  for (const Triangle& it : triangles) sorted.insert(sorted.end(), it.indices.begin(), it.indices.end());
  mesh.SetTriangles(sorted);
}

std::unique_ptr<Mesh> ReadMesh(const AssetFile& file) {
  std::vector<ShapeEntry> entries;
  if (!FieldTypeOf<std::vector<ShapeEntry>>()->Read(&entries, file.AsJson(), nullptr)) {
    throw std::runtime_error("expected a list of shapes");
  }
  std::vector<Mesh> parts(entries.size());
  std::vector<Mesh::Piece> pieces;
  std::size_t vertices = 0;
  for (std::size_t i = 0; i < entries.size(); ++i) {
    const ShapeEntry& entry = entries[i];
    entry.Make(parts[i], *file.catalog);
    vertices += parts[i].Vertices().size();
    if (vertices > kMaxVertices) throw std::runtime_error(fmt::format("it has more than {} vertices", kMaxVertices));
    pieces.push_back({&parts[i], 0, Compose(entry.pos, FromEuler(entry.rot), entry.scale)});
  }
  auto mesh = std::make_unique<Mesh>();
  mesh->Combine(pieces);
  const Vector3 size = mesh->GetBounds().size;
  if (std::min({size.x, size.y, size.z}) > kMaxSignThickness) DrawHighestFirst(*mesh);
  return mesh;
}

const bool areMeshesLoaded = resources::AddLoader<Mesh>("meshes", ReadMesh);

}  // namespace
}  // namespace engine
