/*
 * Finds scene objects by name, builds flat meshes, and reports the locale and memory use. Exact
 * names are searched by a recursive walk here, while parts of names are left to Hux::Util. The
 * mesh builders collect corners, texture coordinates and triangle indices first, then hand them to
 * a newly made mesh asset. Both memory reports obey the CollectOnReport setting, but they sweep at
 * different moments, which decides what their numbers mean.
 */
#include "client/core/runtime/Misc.h"

#include <array>
#include <cmath>
#include <numbers>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Version.h"
#include "engine/assets/Asset.h"
#include "engine/core/Screen.h"
#include "engine/platform/Platform.h"
#include "engine/render/Mesh.h"

using engine::Vector2;
using engine::Vector3;

engine::SceneObject* Misc::GetObject(const Object& obj, std::string_view name, bool bExactMatch) {
  if (!bExactMatch && name.empty()) return obj.Get();  // every name contains the empty text
  // An exact search for an empty name gets this far and matches only an object whose own name is
  // empty.
  return bExactMatch ? GetObjectExactMatch(obj, name) : Hux::Util::GetObjectContainingName(obj, name);
}

engine::SceneObject* Misc::GetObjectExactMatch(const Object& obj, std::string_view name) {
  if (!obj) return nullptr;
  if (obj->Name() == name) return obj.Get();
  // The whole subtree of a child is searched before its next sibling, so a deep match under the
  // first child wins over a direct child further on.
  for (const auto& child : obj->Children()) {
    if (SceneObject* found = GetObjectExactMatch(child.get(), name)) return found;
  }
  return nullptr;
}

engine::Mesh* Misc::MakeQuadMesh(float xmin, float ymin, float xmax, float ymax) {
  auto* mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetVertices(
      std::array{Vector3(xmin, ymin, 0), Vector3(xmin, ymax, 0), Vector3(xmax, ymax, 0), Vector3(xmax, ymin, 0)});
  mesh->SetUv(std::array{Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)});
  // Both triangles run clockwise, with x to the right and y up, and share the diagonal between
  // corners 1 and 3. Reversing the order would turn the quad away from a viewer at -z.
  mesh->SetTriangles(std::array{0u, 1u, 3u, 1u, 2u, 3u});
  return mesh;
}

engine::Mesh* Misc::MakeCircleMesh(float radius, int segs) {
  // The middle vertex is added after the rim, so its index equals the number of rim vertices: with
  // 4 segments the rim is 0 to 3 and the middle is 4.
  const auto center = static_cast<std::uint32_t>(segs);
  std::vector<Vector3> vertices;
  std::vector<Vector2> uv;
  std::vector<std::uint32_t> indices;
  for (std::uint32_t i = 0; i < center; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(segs);
    const Vector2 rim = Vector2(std::cos(angle), std::sin(angle)) * radius;
    vertices.emplace_back(rim, 0);
    uv.push_back(rim + 0.5f);  // a radius of 0.5 shows the whole picture
    // The remainder closes the ring: with 4 segments the last triangle is 0, 3, 4. Naming the next
    // rim vertex before the current one gives the same clockwise winding as the quad.
    indices.insert(indices.end(), {(i + 1) % center, i, center});
  }
  vertices.emplace_back(0);
  uv.emplace_back(0.5f);
  auto* mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetVertices(vertices);
  mesh->SetUv(uv);
  mesh->SetTriangles(indices);
  return mesh;
}

bool Misc::IsRetina() { return engine::screen::Density() > 300; }

std::string_view Misc::GetLocaleSuffix() {
  using Hux::Country;
  switch (Hux::Version::GetCountry()) {
    case Country::Argentina:
    case Country::Bolivia:
    case Country::Chile:
    case Country::Colombia:
    case Country::CostaRica:
    case Country::DominicanRepublic:
    case Country::Ecuador:
    case Country::ElSalvador:
    case Country::Guatemala:
    case Country::Honduras:
    case Country::Mexico:
    case Country::Nicaragua:
    case Country::Panama:
    case Country::Paraguay:
    case Country::Peru:
    case Country::Uruguay:
    case Country::Venezuela: return "SP_LATAM";
    case Country::Brazil: return "BRZ";
    case Country::China: return "SIM_CHN";
    case Country::Taiwan: return "TRAD_CHN";
    case Country::France: return "FR";
    case Country::Germany: return "GER";
    case Country::HongKong: return "HK";
    case Country::Indonesia: return "IDN";
    case Country::Italy: return "ITY";
    case Country::Japan: return "JAP";
    case Country::Korea: return "KOR";
    case Country::Portugal: return "POR";
    case Country::Russia: return "RUS";
    case Country::Spain: return "SP_SPAIN";
    case Country::Thailand: return "THA";
    // Canada, Sweden, Turkey, USA and Unknown end up here.
    default: return "ENG";
  }
}

void Misc::ReportHeap(std::string_view desc) {
  const engine::platform::Memory memory = engine::platform::GetMemory();
  Hux::Debug::Log("{0} : Heap {1:N0} Used Heap {2:N0} TotalAlloc {2:N0} TotalReserv {1:N0} TotalUnreserv {3:N0}", desc,
                  memory.used, memory.allocated, memory.used - memory.allocated);
  // Sweeping after the log line means that the numbers show the state before the sweep.
  if (DebugSettings::CollectOnReport) engine::SweepUnusedAssets();
}

void Misc::ReportTotalUsed(std::string_view desc, bool collect) {
  const bool collects = collect || DebugSettings::CollectOnReport;
  // The sweep has to come before memory is read, so that the logged total leaves out what was
  // freed.
  if (collects) engine::SweepUnusedAssets();
  Hux::Debug::Log("{0} : TotalUsed {1:N0} Collect {2}", desc, engine::platform::GetMemory().allocated, collects);
}
