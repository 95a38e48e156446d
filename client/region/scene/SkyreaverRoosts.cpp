/*
 * Maps resting places in the home base to the player's armies and tells whether a place counts as
 * occupied or free at home. IsHome builds on GetArmy, and both accept a place beyond the player's
 * own slots only while its rental is active.
 */
#include "client/region/scene/SkyreaverRoosts.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/world/data/ClientContinentContext.h"

using Entity = std::shared_ptr<WorldShared::EntityData>;

constexpr std::int32_t kFirstRentedRoost = 3, kSecondRentedRoost = 4;

static bool IsRented(std::int32_t place) {
  return (place == kFirstRentedRoost && ClientCommanderUtils::HasActiveRentalSlot1()) ||
         (place == kSecondRentedRoost && ClientCommanderUtils::HasActiveRentalSlot2());
}

Entity SkyreaverRoosts::GetArmy(const ClientContinentContext& context, std::int32_t place) {
  const std::int32_t all = ClientCommanderUtils::GetMaxMarches();
  const std::int32_t own = all - ClientCommanderUtils::GetNumRentedSlots();
  if (place >= own && !IsRented(place)) return nullptr;
  // Own armies are expected first in the list, then rented ones. With 4 marches, 2 of them rented,
  // places 3 and 4 give indices 2 and 3. With 3 marches and only the second slot rented, place 4
  // gives index 2.
  std::int32_t left = place < own ? place : place == kFirstRentedRoost ? own : all - 1;
  for (const Entity& army : context.GetEntitiesOfType(WorldShared::EntityType::Army)) {
    if (left-- == 0) return army;
  }
  return nullptr;
}

bool SkyreaverRoosts::IsHome(const ClientContinentContext& context, std::int32_t place) {
  const Entity army = GetArmy(context, place), home = context.GetHomeBaseEntity();
  if (army) return home && WorldShared::MovementUtils::IsAtPos(*army, home->pos.next);
  return place < ClientCommanderUtils::GetMaxMarches() - ClientCommanderUtils::GetNumRentedSlots() || IsRented(place);
}
