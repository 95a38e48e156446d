/*
 * Tests how LocateUtils finds the place where a player can get an item or fulfil a goal. The tests
 * for goals and tags run one lookup for each row of a table, turn the answer into text with
 * Describe and search it for an expected fragment. The fixture logs a user in and supplies the
 * items, buildings, harvestables and commanders that the expectations name. The first test does
 * without the fixture, because it ranks lists that it builds itself.
 */
#include "client/world/finder/LocateUtils.h"

#include <gmock/gmock.h>

#include "client/core/data/StringUtil.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/region/HomeBaseTest.h"
#include "client/world/data/WorldManager.h"

namespace {

using Type = ItemSourceInfo::ItemSourceType;
using testing::HasSubstr;

// Priorities count in their own order: with Craft before Gacha, Craft wins although Gacha is the
// earlier source. If no priority occurs among the sources, the kind decides: Event beats Craft
// from the first place, Challenge beats it from the last. A None source can win if None is a
// priority, and an empty list yields None.
TEST(LocateUtils, ChoosesByPrioritiesFirstAndThenByKind) {
  struct Case {
    std::vector<Type> sources, priorities;
    Type best;
  };
  for (const Case& it : {Case{{Type::Event, Type::Craft}, {Type::Combat, Type::Order, Type::None}, Type::Event},
                         {{Type::Craft, Type::Challenge}, {}, Type::Challenge},
                         {{Type::Gather, Type::Gacha, Type::Craft}, {Type::Craft, Type::Gacha}, Type::Craft},
                         {{Type::Gather, Type::None}, {Type::None}, Type::None},
                         {{}, {Type::Craft}, Type::None}}) {
    LocateUtils::Sources sources;
    for (const Type type : it.sources) sources.emplace_back("", type);
    EXPECT_EQ(LocateUtils::GetBestSourceFromList(sources, it.priorities).sourceType, it.best);
  }
}

struct LocateUtilsTest : HomeBaseTest {
  // The rows below are in place before this body runs, because members are initialized first. The
  // uid 7 reappears in the expected commands.
  LocateUtilsTest() {
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
  }

  // Describes a source by its type, and by its location or its command to the world server.
  static std::string Describe(const ItemSourceInfo& source) {
    std::string text(engine::EnumName(source.sourceType));
    if (!source.item.empty()) text += " of " + source.item;
    if (!source.location) return text;
    // A location that holds a command is described by the command's type and data, joined without
    // a space; another one by its item, such as grove_01.
    const auto* search = source.location->instance.GetIf<WorldManager::Command>();
    return text + " at " + (search ? search->type + search->data : source.location->item);
  }
  // A source hides the location, so a text such as "BuildingConfig mill_01" also shows that no
  // source was found.
  static std::string Describe(const LocateUtils::Found& found) {
    if (found.source) return Describe(*found.source);
    return found.location ? fmt::format("{} {}", engine::EnumName(found.location->itemType), found.location->item)
                          : "nothing";
  }

  // wood is unlocked by a building of level 1, but plank by mill_01, which follows mill_00 of
  // level 0. No building unlocks pearl; it is the reward of wmh_reef. The attribute of relic keeps
  // it from being found.
  const DataForTest rows{{"Items.json", R"({
        "wood": {"id": "wood", "type": 1}, "plank": {"id": "plank", "type": 1}, "pearl": {"id": "pearl", "type": 1},
        "relic": {"id": "relic", "type": 1, "attributes": ["nofind"]}, "sc": {"id": "sc"}
      })"},
                         {"BuildingConfigs.json", R"({
        "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "BuildingClass": "commons", "duration": 60,
                    "UpgradesTo": "hall_02", "Footprint": "3|3", "Faction": "Tehlani"},
        "hall_02": {"id": "hall_02", "Level": 2, "BuildingType": "Hall", "BuildingClass": "commons", "duration": 60,
                    "Footprint": "3|3", "Faction": "Tehlani"},
        "grove_01": {"id": "grove_01", "Level": 1, "BuildingType": "Grove", "BuildingClass": "harvester",
                     "UnlockOptions": "wood", "Footprint": "2|2", "Faction": "Tehlani"},
        "mill_00": {"id": "mill_00", "Level": 0, "BuildOption": 1, "BuildingType": "Mill", "BuildingClass": "crafting",
                    "duration": 30, "UpgradesTo": "mill_01", "Footprint": "2|3", "Faction": "Tehlani"},
        "mill_01": {"id": "mill_01", "Level": 1, "BuildingType": "Mill", "BuildingClass": "crafting",
                    "UnlockOptions": "plank", "Footprint": "2|3", "Faction": "Tehlani"}
      })"},
                         {"WorldHarvestables.json", R"({"wmh_reef": {"id": "wmh_reef", "factionData": {
          "Tehlani": {"type": "Hunt", "reward": {"type": "inv", "data": "pearl", "quantity": 1}},
          "Kovant": {"type": "Mine", "reward": {"type": "inv", "data": "pearl", "quantity": 1}}}}})"},
                         {"Commanders.json", R"({"cmdr_ash": {"id": "cmdr_ash", "faction": "Tehlani"}})"}};
};

TEST_F(LocateUtilsTest, FindsTheBestSourceForGoals) {
  struct Case {
    const char *id, *type;
    std::int32_t count, level;
    const char* expected;
  };
  // The type can change the answer for one id: pearl leads to a harvest, but with Combat to a
  // fight. Hall at level 2 leads to hall_01, the building to upgrade, while level 9 is beyond the
  // rows and finds nothing.
  for (const Case& it : {
           Case{"wood", "", 1, 1, "Gather of wood at grove_01"},
           {"pearl", "", 1, 1, R"(WorldHarvest of pearl at FindItemCommand{"uid":7,"type":0,"itemId":"pearl")"},
           {"plank", "", 1, 1, "Craft of plank at mill_01"},
           {"relic", "", 1, 1, "nothing"},
           {"pearl", "Combat", 1, 1, R"(Combat of pearl at FindItemCommand{"uid":7,"type":1,"itemId":"pearl")"},
           {"wmh_reef", "", 1, 1, "WorldHarvest of wmh_reef at FindHarvestableCommand"},
           {"Hunt", "", 1, 1, "WorldHarvest of Hunt at FindHarvestableTypeCommand"},
           {"mill_01", "", 1, 1, "BuildingConfig mill_01"},
           {"Hall", "", 1, 2, "BuildingConfig hall_01"},  // already built
           {"Hall", "", 1, 9, "nothing"},
           {"cmdr_ash", "", 1, 1, "Commander of cmdr_ash at cmdr_ash"},
           {"SacredSite", "Tags", 1, 1, "SacredSite SacredSite"},
           {"win.pvp.cp", "Tags", 1, 1, "SacredSite pvp"},
           {"ssxp.pvp.ss", "Tags", 1, 1, "SacredSite ssxp"},
           {"KillKovant", "Kill", 1, 1, "nothing"},
           {"kill", "npc", 1, 1, R"(Combat at FindObjectCommand)"},
           {"combat_any", "Kill", 1, 1, R"("level":1)"},
           {"combat_Lvl12", "Kill", 1, 12, R"("level":12)"},
       }) {
    EXPECT_THAT(Describe(LocateUtils::GetBestSourceForAnyItem(it.id, it.type, it.count, it.level)),
                HasSubstr(it.expected))
        << it.id << " " << it.type;
  }
}

TEST_F(LocateUtilsTest, FindsSourcesForTheTagsOfObjectives) {
  struct Case {
    const char *tags, *expected;
  };
  // Tags can carry values: lv4 means level 4, and vs_cmdr_vs_ash means cmdr_ash. The unreadable
  // level in lvx becomes -1 and still replaces the 12 before it.
  for (const Case& it : {
           Case{"rally.pve.vs_cmdr_vs_ash", R"(FindOutpostCommanderCommand{"uid":7,"commanderId":"cmdr_ash"})"},
           {"group.pve.lv4", R"(FindOutpostOfLevelCommand{"uid":7,"level":4})"},
           {"combat.lv12", R"("level":12)"},
           {"combat.lv12.lvx", R"("level":-1)"},  // the last level counts
           {"wmh.any.rally", R"(FindHarvestableTypeCommand{"uid":7,"harvestableType":"","isRally":true})"},
           {"wmh.Hunt", R"("harvestableType":"Hunt")"},
           {"lootSteal.wmh_reef", R"("itemId":"wmh_reef","faction":)"},
           {"lootSteal.sc", "none"},
           {"upgrade.building.commons", "FindBuilding"},
           {"upgrade.commander.cmdr_ash.unit", "Commander of cmdr_ash"},
           {"upgrade.unit", "Unit"},
           {"cul", "Upgrade at hall_02"},
           {"spend.hc", "OpenUI of itemStore"},
           {"uar", "none"},  // without an alliance
       }) {
    const auto source = LocateUtils::GetBestSourceForTags(Hux::StringUtil::Split(it.tags, '.'));
    EXPECT_THAT(source ? Describe(*source) : "none", HasSubstr(it.expected)) << it.tags;
  }
}

// Finding a source doesn't mean that the item is unlocked: the search for goals names mill_01 for
// plank, which is still locked here.
TEST_F(LocateUtilsTest, ItemsAreUnlockedByTheBuildingsThatMakeThem) {
  EXPECT_TRUE(LocateUtils::IsItemUnlocked("wood"));
  EXPECT_FALSE(LocateUtils::IsItemUnlocked("plank"));  // the mill is still to be built
  EXPECT_FALSE(LocateUtils::IsItemUnlocked("pearl"));
  EXPECT_FALSE(LocateUtils::IsItemUnlocked("nobody"));
}

}  // namespace
