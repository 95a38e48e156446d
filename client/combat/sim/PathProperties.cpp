/*
 * Converts between lists of path flags, bit fields and colors. A component's flags become a bit
 * field, which can be shown as a color, while painted colors are turned into bit fields by a
 * separate table. The two color conversions are not inverses: a painted color also yields the air
 * flag, and only the lowest flag determines the color shown.
 */
#include "client/combat/sim/PathProperties.h"

#include <array>

REGISTER_CLASS(PathProperties, engine::Component);

std::int32_t PathProperties::ToBitField(const std::vector<SimBridge::ePathFlags>& flags) {
  std::uint32_t field = 0;
  // Flags 0 and 3 give 1 | 8 = 9; a repeated flag changes nothing. The remainder keeps the shift
  // below the width of the type.
  for (const SimBridge::ePathFlags flag : flags) field |= 1u << (static_cast<unsigned>(flag) % 32);
  return static_cast<std::int32_t>(field);
}

engine::Color PathProperties::PathFlagToColor(std::int32_t flagField) {
  constexpr std::array<engine::Color, SimBridge::kGF_NUM> kColors = {{{1, 0, 0, 1},
                                                                      {0, 0.5f, 0, 1},
                                                                      {0, 1, 1, 1},
                                                                      {0, 0, 1, 1},
                                                                      {0, 0, 0, 1},
                                                                      {1, 235 / 255.0f, 4 / 255.0f, 1},
                                                                      {0.5f, 0.5f, 0.5f, 1},
                                                                      {0.5f, 0.25f, 0, 1},
                                                                      {0, 1, 0, 1}}};
  for (std::size_t i = 0; i < kColors.size(); ++i) {
    // The shift binds tighter than the `&`, so this tests bit i. For a field of 6, bit 1 is the
    // first one set and the second color is returned.
    if (flagField >> i & 1) return kColors[i];
  }
  // The two bits just above the named flags are shown in orange if no named flag is set; a field
  // of 0 is white.
  constexpr std::int32_t kUnnamedFields = 3 << SimBridge::kGF_NUM;
  return flagField & kUnnamedFields ? engine::Color{1, 0.5f, 0, 1} : engine::Color{1, 1, 1, 1};
}

std::int32_t PathFlagUtils::ColorToPathFlag(const engine::Color& color) {
  using namespace SimBridge;
  struct MapColor {
    engine::Color color;
    ePathFlags flag;
  };
  constexpr MapColor kMapColors[] = {{{0, 1, 0, 1}, kGF_Ground},        {{0, 1, 1, 1}, kGF_Air},
                                     {{0, 0, 1, 1}, kGF_Water},         {{0, 0, 0, 1}, kGF_Chasm},
                                     {{1, 0, 0, 1}, kGF_Block},         {{0.5f, 0.5f, 0.5f, 1}, kGF_Structure},
                                     {{0.5f, 0.25f, 0, 1}, kGF_Buffer}, {{0, 0.25f, 0, 1}, kGF_Lane}};
  for (const MapColor& mapColor : kMapColors) {
    if (mapColor.color == color) return 1 << kGF_Air | 1 << mapColor.flag;  // flying units can go anywhere
  }
  return 0;
}
