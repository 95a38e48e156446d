#pragma once

#include <string_view>

class PortalListening;
struct RallyCombatOutcome;
namespace WorldShared {
struct EntityData;
}

// The player hears what his alliance does on the map, and what becomes of it.
struct RallyNews {
  // To what changes nothing in the lists of rallies: contests for sacred sites, what members achieve, battles to watch.
  static void HearAll(PortalListening& messages);

  static void TellOfStart(const WorldShared::EntityData& leader);
  static void TellOfEnemy(const WorldShared::EntityData& leader, std::string_view targetName);
  static void TellOfOutcome(const RallyCombatOutcome& outcome);  // where a mate has won something for a site
};
