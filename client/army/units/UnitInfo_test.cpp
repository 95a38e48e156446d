/*
 * Tests the figures shown for a unit, the window that shows them, and the purchases made in it.
 * The first group feeds small rule tables to the view data and compares the results and the
 * resulting cards. The second opens the window on a player record set by hand and reads the scene;
 * changes reach the screen only after Settle, so each check of the window follows one. The last
 * logs in to a local backend, so that purchases really change the player's levels.
 */
#include <gmock/gmock.h>

#include "client/army/units/UnitInfoCards.h"
#include "client/army/units/UnitInfoPopup.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/core/data/JSON.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"

namespace {

using Hux::Zentro::Hub;
using testing::ElementsAre;
using DamageType = CombatViewUtils::DamageType;

// ---- Unit stats

struct UnitStatsTest : testing::Test {
  static const EntityConfig& ConfigOf(const char* name) {
    return EntityConfigManager::Instance().GetEntityConfigByName(name);
  }

  const LocalizerForTest localizer;
  // Each entity covers one case: "bow" carries a second weapon and spawns others at birth and
  // death, "hole" has both a spawn list and a blast on death, and "broken" names an attack that
  // the attack table lacks.
  const DataForTest rules{
      {"EntityConfigs.json", R"({
        "bow": {"id": "bow", "Attributes": "Unit.Ground.Secondary", "MaxHealth": 100, "Damage": 10, "AttackRange": 7,
                "Speed": 2.65, "SquadSize": 2, "SpawnOnBirth": "riders", "SpawnOnDeath": "spark", "Children": "knife"},
        "knife": {"id": "knife", "Damage": 3, "AttackConfig": "stab", "AttackRange": 1},
        "spark": {"id": "spark", "Damage": 4, "DeathDamage": "blast"},
        "hole": {"id": "hole", "DeathDamage": "blast", "SpawnConfig": "stones"},
        "stone": {"id": "stone"},
        "burrow": {"id": "burrow", "Attributes": "Building.Cover", "MaxHealth": 50, "Lifespan": 9, "Capacity": 4},
        "broken": {"id": "broken", "Attributes": "Unit", "AttackConfig": "unknown"}})"},
      {"AttackConfigs.json", R"({"stab": {"id": "stab"}, "blast": {"id": "blast", "RadiusAoE": 2}})"},
      {"SpawnConfigs.json", R"({"riders": {"id": "riders", "EntitySequence": "stone", "SpawnCounts": "3"},
                                "stones": {"id": "stones", "EntitySequence": "stone"}})"},
      {"CombatStateConfig.json",
       R"({"default": {"id": "default", "UnitHealthPerLevel": 1, "UnitDamagePerLevel": 1}})"}};
};

TEST_F(UnitStatsTest, StatsGrowWithLevel) {
  // Health and damage grow by 1 per level in these rules, so level 1 adds the base value once
  // more: 100 becomes 200, 10 becomes 20, and the knife's 3 becomes 6. The 4 comes from "spark",
  // which appears when the bow dies.
  const UnitStatsViewData bow("bow", 1);
  EXPECT_EQ(bow.health, 200);
  EXPECT_EQ(bow.damage, 20);
  EXPECT_EQ(bow.deathDamage, 4) << "what a troop leaves behind must do the same damage at every level";
  EXPECT_EQ(bow.spawnDamage, 0) << "units beyond the end of the spawn list must add no damage";
  EXPECT_EQ(bow.secondaryDamage, 6);
  // The attack "unknown" has no row, and the lookup must throw instead of yielding a unit without
  // damage.
  EXPECT_THROW(UnitStatsViewData("broken", 0), std::out_of_range);
}

TEST_F(UnitStatsTest, ShelterHasNoWeapons) {
  // The burrow has no Damage and no spawn list, yet it must count as a spawner, and its Capacity
  // must come through unchanged.
  const UnitStatsViewData burrow("burrow", 0);
  EXPECT_TRUE(burrow.isSpawner);
  EXPECT_EQ(burrow.capacity, 4);
  EXPECT_EQ(burrow.damage, 0);
}

TEST_F(UnitStatsTest, DamageTypeComesFromDeathOnlyWithoutAttackOrSpawns) {
  EXPECT_EQ(UnitStatsViewData::GetDamageType(ConfigOf("hole")), DamageType::None)
      << "the spawned stone must decide, not the blast on death";
  // The spark has neither an attack nor spawns, so its blast with a radius of 2 decides. The bow
  // has no blast of its own and falls back to Direct.
  EXPECT_EQ(UnitStatsViewData::GetDamageType(ConfigOf("spark")), DamageType::AoE);
  EXPECT_EQ(UnitStatsViewData::GetDamageType(ConfigOf("bow")), DamageType::Direct);
}

TEST_F(UnitStatsTest, CardsShowOnlyRelevantStats) {
  const UnitStatsViewData now("bow", 0), next("bow", 1);
  std::vector<std::string> texts;
  for (const UnitInfoCard& card : ListUnitInfoCards(now, &next)) {
    // Builds lines such as "HEALTH: 100 > 200". The part after the value is dropped for cards that
    // have no next value.
    texts.push_back(std::string(engine::EnumName(card.attribute)) + ": " + card.value +
                    (card.nextValue.empty() ? "" : " > " + card.nextValue));
  }
  // ElementsAre checks the order as well. The second DAMAGE and RANGE belong to the knife. Death
  // damage shows a next value although it stays at 4, while range, speed and squad size show none.
  EXPECT_THAT(texts, ElementsAre("HEALTH: 100 > 200", "DAMAGE: 10 > 20", "DAMAGE: 3 > 6", "DEATH_DAMAGE: 4 > 4",
                                 "RANGE: 7", "RANGE: 1", "SPEED: ID_UPGRADEUNIT_ATTR_SPEED_SLOW", "SQUAD_SIZE: 2"));
  EXPECT_EQ(engine::EnumName(UnitAttribute::MIN_RANGE), "MIN_RANGE");
}

TEST_F(UnitStatsTest, SampleDataFillsMostCards) {
  UnitStatsViewData sample;
  sample.InitFakeData();
  // More than the eight cards that the bow gets above. Without a second set of stats there is
  // nothing to compare with.
  EXPECT_GT(ListUnitInfoCards(sample, nullptr).size(), 8);
}

// ---- The window

struct UnitInfoTest : PlayerGoodsTest {
  UnitInfoTest() {
    Hub::Instance()->AddManager<BaseManager>();
    // The empty record means that the player owns no units, so "bow" starts out locked.
    Hub::Instance()->AddManager<PlayerDataManager>()->Async("updatePlayerData", Hux::JSON::Parse("{}"));
  }
  // Replaces the units in the player's record. An open window shows the change only after Settle.
  static void SetUnits(const char* units) {
    Hub::Find<PlayerDataManager>()->Async("updateUnits", engine::Json::Table({{"unitData", Hux::JSON::Parse(units)}}));
  }
  UnitInfoPopup& Open(int sortMode = -1) {
    UnitInfoPopup::Open("bow", sortMode, 1);
    Settle();
    return *UnitInfoPopup::Instance();
  }
  static bool Shows(engine::SceneObject& window, const char* part) {
    // Checks the whole chain of parents, so a part inside a hidden container counts as hidden even
    // if it is active itself.
    return Hux::Util::GetObjectExactMatch(&window, part)->IsActiveInHierarchy();
  }
  static CTAButton& Button(engine::SceneObject& window, const char* name) {
    return *Hux::Util::FindComponent<CTAButton>(&window, name);
  }

  const LocalizerForTest localizer;
  // The bow has rows for ranks 1 and 2 and for training level 1, so rank 2 with training 1 is its
  // maximum. The units take the local player's faction, and the doubled braces in their table are
  // needed by fmt::format.
  const DataForTest rules{
      {"Items.json", R"({"sc": {"id": "sc", "faction": "All"}, "wood": {"id": "wood", "faction": "All"},
                         "shrd_bow": {"id": "shrd_bow", "faction": "All", "type": 6}})"},
      {"UnitConfigs.json", fmt::format(R"({{"bow": {{"id": "bow", "faction": "{0}", "rating": 2, "uiSorting": 1}},
                                           "axe": {{"id": "axe", "faction": "{0}", "rating": 1, "uiSorting": 2}}}})",
                                       LocalPlayerUtils::Faction())},
      {"UnitRankConfigs.json", R"({
        "bow_lv1": {"id": "bow_lv1", "unitId": "bow", "upgradeCosts": [{"type": "inv", "data": "shrd_bow", "quantity": 10}]},
        "bow_lv2": {"id": "bow_lv2", "unitId": "bow", "upgradeCosts": [{"type": "inv", "data": "shrd_bow", "quantity": 20}]}})"},
      {"UnitTrainingConfigs.json", R"({
        "bow_lv1": {"id": "bow_lv1", "unitId": "bow", "upgradeCosts": [{"type": "inv", "data": "wood", "quantity": 5}]}})"},
      {"EntityConfigs.json", R"({"bow": {"id": "bow", "Attributes": "Unit.Ground", "MaxHealth": 100, "DeployCost": 3},
                                 "axe": {"id": "axe", "Attributes": "Unit.Ground", "DeployCost": 4}})"},
      {"CombatStateConfig.json", R"({"default": {"id": "default", "UnitHealthPerLevel": 1}})"},
      {"escalating_costs.json", "{}"},
      {"rush_costs.json", "{}"}};
};

TEST_F(UnitInfoTest, WindowFollowsPlayersRecord) {
  engine::SceneObject& window = Open().Owner();
  EXPECT_TRUE(Shows(window, "UpgradeContainer")) << "a locked unit must offer to be unlocked";
  EXPECT_FALSE(Shows(window, "TrainingContainer"));
  EXPECT_FALSE(Shows(window, "TroopLevelContainer"));

  // At rank 1 there is still a row for rank 2 and one for training level 1, so both sections
  // appear.
  SetUnits(R"({"bow": {"id": "bow", "rank": 1}})");
  Settle();
  EXPECT_TRUE(Shows(window, "UpgradeContainer"));
  EXPECT_TRUE(Shows(window, "TrainingContainer"));
  EXPECT_EQ(TextOf(window, "TroopLevelLabel"), "1");
  EXPECT_EQ(TextOf(window, "LevelUpLabel"), "Level up");
  EXPECT_EQ(TextOf(window, "NextLevelLabel"), "2");

  // Neither rank 3 nor training level 2 has a row, so both sections give way to the note about the
  // maximum.
  SetUnits(R"({"bow": {"id": "bow", "rank": 2, "trainingLevel": 1}})");
  Settle();
  EXPECT_FALSE(Shows(window, "UpgradeContainer"));
  EXPECT_FALSE(Shows(window, "TrainingContainer"));
  EXPECT_TRUE(Shows(window, "MaxRankInfo"));
  EXPECT_FALSE(Shows(window, "NextLevelContainer"));
}

TEST_F(UnitInfoTest, ArrowsStepThroughSortedList) {
  engine::SceneObject& window = Open(0).Owner();
  // The bow costs 3 energy and the axe 4. The first step reaches the axe, and the second wraps
  // round from the end of the list to the bow.
  for (const char* energy : {"4", "3"}) {
    ReactiveViewLayer::Dispatcher::Dispatch(TitleNavRightButtonTapped());
    Settle();
    EXPECT_EQ(TextOf(window, "TroopEnergyLabel"), energy);
  }
}

TEST_F(UnitInfoTest, MissingGoodsOpenDeficitPopup) {
  SetUnits(R"({"bow": {"id": "bow", "rank": 1}})");
  // Enough for the training but not for the next rank, which takes 20 shards. The popup must
  // therefore come from the missing shards.
  SetItemCount("wood", 5);
  UnitInfoPopup& popup = Open();
  Button(popup.Owner(), "UpgradeRankButton").TriggerOnClick();
  Settle();
  EXPECT_TRUE(CraftDeficitPopup::IsOpen()) << "missing shards must open the deficit popup";
}

// Nobody is logged in, so each command is refused.
TEST_F(UnitInfoTest, RefusedUpgradeChangesNothing) {
  SetUnits(R"({"bow": {"id": "bow", "rank": 1}})");
  // Exactly the price of training level 1, so the click goes straight to the command and not to
  // the deficit popup. The last check below confirms that path.
  SetItemCount("wood", 5);
  UnitInfoPopup& popup = Open();
  int upgrades = 0;
  popup.OnUpgradeSuccess += [&upgrades] { ++upgrades; };
  Button(popup.Owner(), "UpgradeTrainingButton").TriggerOnClick();
  Settle();
  EXPECT_EQ(upgrades, 0);
  EXPECT_EQ(TextOf(popup.Owner(), "TroopLevelLabel"), "1");
  EXPECT_FALSE(CraftDeficitPopup::IsOpen());
}

using UnlockUnitTest = LocalBackendTest;

TEST_F(UnlockUnitTest, DoubleTapBuysOneLevel) {
  const std::string unit = "tl_unit_rootback";
  // Two levels at 10 of the given item each. The second row matters: without it, a second tap
  // would have nothing to buy and the test would pass even without the pause.
  const auto twoLevels = [&](const std::string& cost) {
    const auto row = [&](int level) {
      return fmt::format(R"("{0}_lv{1}": {{"id": "{0}_lv{1}", "unitId": "{0}",
                            "upgradeCosts": [{{"type": "inv", "data": "{2}", "quantity": 10}}]}})",
                         unit, level, cost);
    };
    return "{" + row(1) + "," + row(2) + "}";
  };
  // The tables are set before the login, so that the session starts with them.
  backend.SetFile("rules", "UnitRankConfigs.json", twoLevels("shrd_" + unit));
  backend.SetFile("rules", "UnitTrainingConfigs.json", twoLevels("base_wood"));
  LogInWithRules();
  UnitInfoPopup::Open(unit);
  Settle();
  const auto tap = [&](const char* button) {
    Hux::Util::FindComponent<CTAButton>(&UnitInfoPopup::Instance()->Owner(), button)->TriggerOnClick();
  };
  tap("UpgradeRankButton");
  tap("UpgradeRankButton");
  // The first tap unlocks the unit, and the second falls into the pause. After 40 frames the pause
  // is over and the next tap counts.
  EXPECT_EQ(LocalUnitUtils::GetUnitRank(unit), 1);
  game.RunFrames(40);
  tap("UpgradeRankButton");
  EXPECT_EQ(LocalUnitUtils::GetUnitRank(unit), 2);
  tap("UpgradeTrainingButton");  // after the last rank, it takes the place of the other button
  // The pause from the rank purchase also covers the training button, so a hasty tap on the button
  // that has just moved there buys nothing.
  EXPECT_EQ(LocalUnitUtils::GetUnitTrainingLevel(unit), 0);
  game.RunFrames(40);
  tap("UpgradeTrainingButton");
  tap("UpgradeTrainingButton");
  EXPECT_EQ(LocalUnitUtils::GetUnitTrainingLevel(unit), 1);
}

}  // namespace
