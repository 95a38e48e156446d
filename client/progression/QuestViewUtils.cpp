/*
 * Turns what a quest names into a place in the world: the position of its giver, or a tour to an
 * attackable target that holds the wanted item.
 */
#include "client/progression/QuestViewUtils.h"

#include "client/progression/tours/TourManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/FindCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/world/data/WorldManager.h"
#include "client/world/finder/LocateUtils.h"

std::optional<engine::Vector3> QuestViewUtils::GetGiverPosition(std::string_view giverId) {
  // The giver's ID may be an unlock ID that belongs to a locator row. In that case the row's own
  // ID is looked up, otherwise the ID as given.
  const RegionLocatorConfig* own = RulesFacade::Instance().GetRegionLocatorConfigFromUnlockId(giverId);
  return LocalBuildingUtils::GetLocatorPosition(own ? std::string_view(own->id) : giverId);
}

void QuestViewUtils::StartTourToAttackableWithResource(std::string_view itemId, WorldShared::EntityFaction faction) {
  // The command holds its own copy of the item ID, so it does not depend on the caller's text.
  const WorldShared::FindAttackableCommand nearest{.uid = LocalPlayerUtils::uid(),
                                                   .harvestableId = std::string(itemId),
                                                   .combatPower = LocateUtils::GuessPower(),
                                                   .aid = AllianceUtils::LocalAID(),
                                                   .faction = faction};
  TourManager::Instance().GoThere(
      LocateUtils::SourceOnMap({}, LocateUtils::SourceType::Combat, WorldManager::Command(nearest)));
}
