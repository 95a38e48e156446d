#pragma once

#include <cstdint>
#include <string_view>

namespace WorldShared {
class ContinentContext;
struct EntityData;

// The classes of buildings in a town, as a number with a bit for each. This is all that other players see of it on the
// map.
struct TownHouses {
  static constexpr std::string_view kAttribute = "town";  // attribute of the base that stores the number

  static std::int32_t With(std::int32_t town, std::string_view buildingClass);  // unchanged if the class is not shown
  static bool Has(std::int32_t town, std::string_view buildingClass);

  // Returns the classes in the town of a base. If the backend has not sent them, assumes a typical selection for the
  // base's level, which varies by player.
  static std::int32_t Of(const ContinentContext& context, EntityData& base);
};

}  // namespace WorldShared
