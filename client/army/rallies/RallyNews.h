#pragma once

#include <string_view>

class PortalListening;
struct RallyCombatOutcome;
namespace WorldShared {
struct EntityData;
}

// Announces what the player's alliance does on the map, and the results.
struct RallyNews {
  // Listens for messages that do not affect the lists of rallies: sacred sites, achievements of members, battles to
  // watch.
  static void SubscribeAll(PortalListening& messages);

  static void NotifyOfStart(const WorldShared::EntityData& leader);
  static void NotifyOfEnemy(const WorldShared::EntityData& leader, std::string_view targetName);
  static void NotifyOfOutcome(const RallyCombatOutcome& outcome);  // announces victory points won by another member
};
