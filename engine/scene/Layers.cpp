/*
 * Translates between the names of layers and their numbers. The position of a name in one fixed
 * table is its number, and Mask turns several names into bits by looking up each with Find.
 */
#include "engine/scene/Layers.h"

#include <array>

namespace engine::layers {
namespace {

// Keep the numbers, because graphics settings contain masks of them: layers 11 and 13 cast shadows, and 1, 11, 12, 13
// and 20 are seen in reflections.
constexpr std::array<std::string_view, 32> kNames = {
    "Default",          // 0
    "TransparentFX",    // 1
    "",                 // 2
    "",                 // 3
    "",                 // 4
    "UI",               // 5
    "GUI",              // 6
    "GUIDisabled",      // 7
    "GUI3D",            // 8
    "Ground",           // 9
    "DynamicDecals",    // 10
    "Environment",      // 11
    "LODObjects",       // 12
    "PropsPrimary",     // 13
    "DepthOccluders",   // 14
    "HighDetailOnly",   // 15
    "SANDbox",          // 16
    "CloudTransition",  // 17
    "ZooSelection",     // 18
    "",                 // 19
    "World",            // 20
    "GUI_Rear",         // 21
};

}  // namespace

int Find(std::string_view name) {
  for (std::size_t layer = 0; layer < kNames.size(); ++layer) {
    // Unused layers have an empty name, also those after 21 that the table does not list. Without
    // this check, an empty name would find layer 2.
    if (!name.empty() && kNames[layer] == name) return static_cast<int>(layer);
  }
  return -1;
}

std::string_view Name(int layer) { return layer >= 0 && layer < 32 ? kNames[layer] : ""; }

// For example, "Default" and "UI" give 1 << 0 | 1 << 5, which is 33. No known name gives 0.
std::uint32_t Mask(std::initializer_list<std::string_view> names) {
  std::uint32_t mask = 0;
  for (const std::string_view name : names) {
    if (const int layer = Find(name); layer >= 0) mask |= 1u << layer;
  }
  return mask;
}

}  // namespace engine::layers
