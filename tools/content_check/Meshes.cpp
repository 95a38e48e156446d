#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/render/Mesh.h"
#include "tools/content_check/Checks.h"

namespace {

// The maximum number of triangles in a mesh, by the start of its address. The last entry that matches applies.
struct Limit {
  std::string_view address;
  std::size_t maxTriangles;
};
constexpr Limit kLimits[] = {
    {"", 700},
    {"Battle/", 16'000},
    {"Boats/", 1500},
    {"Bosses/", 1400},
    {"Campaign/", 3000},            // flat, and only one of each is visible at a time
    {"Cinematics/Scenery/", 2400},  // only one or two are visible at a time
    {"Mounts/", 850},
    {"Region/", 2400},
    {"Region/KovantCommons", 3400},
    {"Region/TehlaniCommons", 3400},
    {"Region/KovantAround", 45'000},  // the surroundings of a town, and the meshes in them
    {"Region/KovantWoods", 45'000},
    {"Region/TehlaniAround", 45'000},
    {"Region/TehlaniWoods", 45'000},
    {"Region/Meadow", 45'000},
    {"Region/Ground", 5000},
    {"Region/Shelf", 5000},
    {"Sites/", 1200},
    {"Towers/", 1200},
    {"World/", 400},
    {"World/Clouds", 4000},
    {"World/Kovant/", 1200},
    {"World/Tehlani/", 1200},
};

// Whether a color is suitable as paint: not too dark, and not too saturated. Colors that shine brightly at night are
// exempt.
bool IsPaint(const engine::Color& color) {
  const auto [lowest, highest] = std::minmax({color.r, color.g, color.b});
  return color.a < 0.5f || (highest >= 0.08f && highest - lowest <= 0.86f * highest);
}

void CheckMesh(const std::string& address, Report& report) {
  const auto* mesh = engine::resources::Load<engine::Mesh>(address);
  if (!mesh) return;
  const Limit* limit = nullptr;
  for (const Limit& it : kLimits) {
    if (address.starts_with(it.address)) limit = &it;
  }
  const std::size_t triangles = mesh->Indices().size() / 3;
  if (triangles > limit->maxTriangles) {
    report.Error("meshes/{}: {} triangles, but at most {} are allowed", address, triangles, limit->maxTriangles);
  }
  const auto badColor = std::ranges::find_if_not(mesh->Colors(), IsPaint);
  // The mesh of the clouds stores positions as colors.
  if (badColor != mesh->Colors().end() && address != "World/Clouds") {
    report.Error("meshes/{}: the color {:.2f} {:.2f} {:.2f} is too dark or too saturated", address, badColor->r,
                 badColor->g, badColor->b);
  }
}

}  // namespace

void CheckMeshes(const engine::FileSet& content, Report& report) {
  constexpr std::string_view kFolder = "meshes/", kEnding = ".json";
  for (const std::string& file : content.List()) {
    if (!file.starts_with(kFolder)) continue;
    const std::string address = file.substr(kFolder.size(), file.size() - kFolder.size() - kEnding.size());
    report.Try(file, [&] { CheckMesh(address, report); });
  }
}
