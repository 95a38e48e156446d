// Developer menu entries that start example tours.
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/WorldManager.h"
#include "client/world/finder/LocateUtils.h"
#include "engine/core/Entry.h"
#include "engine/gui/DevMenu.h"

static void TestGoThereBuilding(std::string_view itemId, std::int32_t count, std::int32_t level) {
  const auto [source, location] = LocateUtils::GetBestSourceForAnyItem(itemId, {}, count, level);
  // The location wins if both were found, and it starts a tour without source, thus without an
  // icon on its arrows. If neither was found, nothing happens.
  if (location) {
    TourManager::Instance().GoThere(*location);
  } else if (source) {
    TourManager::Instance().GoThere(*source);
  }
}
static void TestGoThere(std::string_view itemId) { TestGoThereBuilding(itemId, 1, 1); }

static const engine::AtStart listTours([] {
  using engine::DevMenu;
  DevMenu("Tours/Craft", [] { TestGoThere("tl_resin"); });
  DevMenu("Tours/Gather", [] { TestGoThere("base_wood"); });
  // Asks for a count of 2, while TestGoThere asks for one item at level 1.
  DevMenu("Tours/Build", [] { TestGoThereBuilding("tl_kiln_00", 2, 1); });
  DevMenu("Tours/Upgrade", [] { TestGoThere("tl_commons_02"); });
  DevMenu("Tours/Unit", [] { TestGoThere("tl_unit_reedbow"); });
  DevMenu("Tours/Commander", [] { TestGoThere("cmdr_tl_sahri"); });
  DevMenu("Tours/Chest",
          [] { TourManager::Instance().GoThere(ItemSourceInfo("nothing", ItemSourceInfo::ItemSourceType::Gacha)); });
  DevMenu("Tours/Map", [] {
    const auto home = WorldManager::HomeBaseEntity();
    // Without a home base there is no position to go to, so no tour starts.
    if (!home) return;
    LocationInfo location;
    location.itemType = LocationInfo::ItemType::WorldPos;
    // MakeTour reads the instance of a WorldPos location as a HexPos, so it must hold one.
    location.instance = home->pos.next;
    TourManager::Instance().GoThere(location);
  });
});
