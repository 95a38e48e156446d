#pragma once

#include <cstdint>
#include <string_view>

namespace WorldShared {
class ContinentContext;
struct EntityData;

// Which classes of buildings stand in a town, as a number with a bit for each: so much others see of it on the map.
struct TownHouses {
  static constexpr std::string_view kAttribute = "town";  // of a base, which has it

  static std::int32_t With(std::int32_t town, std::string_view buildingClass);  // the same for one that is never shown
  static bool Has(std::int32_t town, std::string_view buildingClass);

  // Of whom the backend has not told it, what most have at his level, each in an order of his own.
  static std::int32_t Of(const ContinentContext& context, EntityData& base);
};

}  // namespace WorldShared
