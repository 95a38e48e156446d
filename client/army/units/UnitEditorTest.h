/*
 * Sets up rule tables and a player's record in which units differ in ownership, shards and sort
 * values, so that tests can tell these cases apart. The tables are a member, so they are built
 * before the constructor's body feeds the managers and sets the item counts.
 */
#pragma once

#include <string>

#include "client/army/units/UnitSlotCard.h"
#include "client/army/units/UnitSlotInfo.h"
#include "client/core/data/JSON.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/items/PlayerGoodsTest.h"

// For tests: a player who has the units ant and bee, and shards of bee, elk and fox.
struct UnitEditorTest : PlayerGoodsTest {
  UnitEditorTest() {
    Hux::Zentro::Hub::Instance()->AddManager<BaseManager>()->Async("baseUpdated",
                                                                   Hux::JSON::Parse(R"({"baseId": "b1"})"));
    Hux::Zentro::Hub::Instance()->AddManager<PlayerDataManager>()->Async("updatePlayerData",
                                                                         Hux::JSON::Parse(R"({"ud": {
        "ant": {"id": "ant", "upgradeLevel": 1, "rank": 1}, "bee": {"id": "bee", "upgradeLevel": 5, "rank": 2}}})"));
    // Measured against the rank costs below, bee is short with 3 of 12 shards, while elk has 12 of
    // 10 and fox 30 of 10.
    SetItemCount("shrd_bee", 3);
    SetItemCount("shrd_elk", 12);
    SetItemCount("shrd_fox", 30);
  }

  // Ant and cat share rating 3, and bee and fox share rating 1, so rating alone doesn't order
  // them, while uiSorting differs for each unit. Bee has rank 2, so the row of its next rank is
  // bee_lv3; units not yet owned start at lv1. Elk and fox have no row in EntityConfigs.
  const DataForTest rules{
      {"Items.json",
       R"({"shrd_bee": {"id": "shrd_bee"}, "shrd_elk": {"id": "shrd_elk"}, "shrd_fox": {"id": "shrd_fox"}})"},
      {"UnitConfigs.json", R"({
        "ant": {"id": "ant", "rating": 3, "uiSorting": 1}, "bee": {"id": "bee", "rating": 1, "uiSorting": 2},
        "cat": {"id": "cat", "rating": 3, "uiSorting": 3}, "dog": {"id": "dog", "rating": 5, "uiSorting": 4},
        "elk": {"id": "elk", "rating": 2, "uiSorting": 5}, "fox": {"id": "fox", "rating": 1, "uiSorting": 6}})"},
      {"UnitRankConfigs.json", R"({
        "bee_lv3": {"id": "bee_lv3", "unitId": "bee", "upgradeCosts": [{"type": "inv", "data": "shrd_bee", "quantity": 12}]},
        "elk_lv1": {"id": "elk_lv1", "unitId": "elk", "upgradeCosts": [{"type": "inv", "data": "shrd_elk", "quantity": 10}]},
        "fox_lv1": {"id": "fox_lv1", "unitId": "fox", "upgradeCosts": [{"type": "inv", "data": "shrd_fox", "quantity": 10}]}})"},
      {"EntityConfigs.json", R"({
        "ant": {"id": "ant", "DeployCost": 4.2, "Attributes": "Unit.Ground"},
        "bee": {"id": "bee", "DeployCost": 3.9, "Attributes": "Unit.Air"},
        "cat": {"id": "cat", "DeployCost": 5, "Attributes": "Unit.Ground"},
        "dog": {"id": "dog", "DeployCost": 1, "Attributes": "Unit.Ground"}})"},
      {"Commanders.json", R"({"ada": {"id": "ada"}, "bo": {"id": "bo"}, "cy": {"id": "cy"}})"},
      {"ave.json", "{}"},
      {"client_config.json", "{}"},
      {"global_values.json", R"({"ArmyPower_PowerMultStrongest": [1, 1, 1, 1, 1, 1, 1, 1]})"}};
};
