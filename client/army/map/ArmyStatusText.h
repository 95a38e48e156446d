#pragma once

#include <string>

class ClientContinentContext;
namespace WorldShared {
struct EntityData;
}

// Status texts for armies on the map, also used in windows.
struct ArmyStatusText {
  static std::string Moving(const ClientContinentContext& context, const WorldShared::EntityData& army);
  static std::string Harvesting(const ClientContinentContext& context, const WorldShared::EntityData& army);
};
