#pragma once

#include <string>

class ClientContinentContext;
namespace WorldShared {
struct EntityData;
}

// What the map and the windows say of an army that is out.
struct ArmyStatusText {
  static std::string Moving(const ClientContinentContext& context, const WorldShared::EntityData& army);
  static std::string Harvesting(const ClientContinentContext& context, const WorldShared::EntityData& army);
};
