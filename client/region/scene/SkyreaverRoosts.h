#pragma once

#include <cstdint>
#include <memory>

class ClientContinentContext;
namespace WorldShared {
struct EntityData;
}

// Where the flying mounts of the player's armies rest in the home base. Places count from 0; the last two are for rented
// armies.
struct SkyreaverRoosts {
  static std::shared_ptr<WorldShared::EntityData> GetArmy(const ClientContinentContext& context, std::int32_t place);
  // The army there is at home, or there is room for one.
  static bool IsHome(const ClientContinentContext& context, std::int32_t place);
};
