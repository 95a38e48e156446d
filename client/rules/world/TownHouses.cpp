/*
 * Packs the kinds of buildings in a town into the bits of one number, and reads them back. With
 * and Has rely on Bit for the position of a class, while Of takes the stored number or makes one
 * up from the base's level and `uid`.
 */
#include "client/rules/world/TownHouses.h"

#include <algorithm>
#include <array>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"

namespace WorldShared {

// The classes of buildings, one for each bit. Append new ones at the end, because stored numbers depend on the order.
static constexpr std::array kShown = {
    BuildingConfig::HARVESTER, BuildingConfig::HOSPITAL,   BuildingConfig::STORAGE,
    BuildingConfig::CRAFTING,  BuildingConfig::TRAINING,   BuildingConfig::TECH,
    BuildingConfig::HOUSING,   BuildingConfig::TECH_ORDER, BuildingConfig::BUFF_ACTIVATOR};

// The index in `kShown` is the bit: HARVESTER gives 1, STORAGE gives 4. An unlisted class gives 0,
// so With changes nothing and Has returns false.
static std::int32_t Bit(std::string_view buildingClass) {
  const auto index = std::ranges::find(kShown, buildingClass) - kShown.begin();
  return index < std::ssize(kShown) ? 1 << index : 0;
}

std::int32_t TownHouses::With(std::int32_t town, std::string_view buildingClass) { return town | Bit(buildingClass); }
bool TownHouses::Has(std::int32_t town, std::string_view buildingClass) { return (town & Bit(buildingClass)) != 0; }

std::int32_t TownHouses::Of(const ContinentContext& context, EntityData& base) {
  // A stored 0 counts as not sent.
  if (const auto town = EntityAttributeUtils::GetValueAsInt(context, base, kAttribute)) return town;
  constexpr int kPerLevel = 2;
  const int others = static_cast<int>(kShown.size()) - 1;
  const int count = std::min(kPerLevel * (EntityUtils::GetCommonsLevel(context, base) - 1), others);
  std::int32_t town = 1;  // every town has a harvester
  // Takes `count` neighbouring classes in a circle of the 8 after the harvester, starting at a
  // place given by `uid`. With level 3 and uid 10, count is 4 and the shifts are 2 to 5, so the
  // town is 1 + 8 + 16 + 32 + 64 = 121. As count is at most 8, no class is picked twice.
  for (int i = 0; i < count; ++i) town |= 2 << (base.uid + i) % others;
  return town;
}

}  // namespace WorldShared
