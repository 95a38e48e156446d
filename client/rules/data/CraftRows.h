#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

struct Recipe {
  static constexpr int MAX_REQUIREMENTS_PER_RECIPE = 4;

  RedeemerObject result;
  std::vector<RedeemerObject> craftReqs;  // what it uses up

  static void describe(auto& type) {
    type.field("result", &Recipe::result);
    type.field("craftReqs", &Recipe::craftReqs);
  }
};

struct CraftRecipe : Recipe {
  std::string id;
  float duration = 0;  // of one, in seconds
  std::int32_t eventPoints = 0;
  float rushMultiplier = 0;
  std::string requiredBuffId;  // must be active, if there is one
  std::int32_t inventoryMax = 0;

  static void describe(auto& type) {
    Recipe::describe(type);
    type.field("id", &CraftRecipe::id);
    type.field("duration", &CraftRecipe::duration);
    type.field("eventPoints", &CraftRecipe::eventPoints);
    type.field("rushMultiplier", &CraftRecipe::rushMultiplier);
    type.field("requiredBuffId", &CraftRecipe::requiredBuffId);
    type.field("inventoryMax", &CraftRecipe::inventoryMax);
  }
};

// How often a boat comes and what it may order, for a range of commons levels.
struct TradingPostCaravansDifficulty {
  std::string id;
  std::string boatId;
  std::string strongholdLevel;  // first and last
  std::string cooldown;
  std::string required;
  std::string limit;
  std::int32_t weight = 0;
  std::vector<std::string> orders;

  static void describe(auto& type) {
    type.field("id", &TradingPostCaravansDifficulty::id);
    type.field("boatId", &TradingPostCaravansDifficulty::boatId);
    type.field("strongholdLevel", &TradingPostCaravansDifficulty::strongholdLevel);
    type.field("cooldown", &TradingPostCaravansDifficulty::cooldown);
    type.field("required", &TradingPostCaravansDifficulty::required);
    type.field("limit", &TradingPostCaravansDifficulty::limit);
    type.field("weight", &TradingPostCaravansDifficulty::weight);
    type.field("orders", &TradingPostCaravansDifficulty::orders);
  }
};

struct StartingTradingPostCaravans {
  std::string id;
  std::string buildingType;
  std::string gacha;
  std::string clan;
  std::string boxIcon;
  std::string cooldown;
  std::vector<std::string> items;

  static void describe(auto& type) {
    type.field("id", &StartingTradingPostCaravans::id);
    type.field("buildingType", &StartingTradingPostCaravans::buildingType);
    type.field("gacha", &StartingTradingPostCaravans::gacha);
    type.field("clan", &StartingTradingPostCaravans::clan);
    type.field("boxIcon", &StartingTradingPostCaravans::boxIcon);
    type.field("cooldown", &StartingTradingPostCaravans::cooldown);
    type.field("items", &StartingTradingPostCaravans::items);
  }
};

// What a boat pays with, and whose it is.
struct TradingPostCaravansUnlocks {
  std::string id;
  std::string boatId;
  std::string gacha;
  std::string clan;

  TradingPostCaravansUnlocks() = default;
  // Of a boat that has no row of its own.
  TradingPostCaravansUnlocks(std::string id, std::string boatId, const StartingTradingPostCaravans& starting)
      : id(std::move(id)), boatId(std::move(boatId)), gacha(starting.gacha), clan(starting.clan) {}

  static void describe(auto& type) {
    type.field("id", &TradingPostCaravansUnlocks::id);
    type.field("boatId", &TradingPostCaravansUnlocks::boatId);
    type.field("gacha", &TradingPostCaravansUnlocks::gacha);
    type.field("clan", &TradingPostCaravansUnlocks::clan);
  }
};

struct TradingPostOrders {
  std::string id;
  std::string strongholdLevel;  // first and last
  Table<std::string> values;

  static void describe(auto& type) {
    type.field("id", &TradingPostOrders::id);
    type.field("strongholdLevel", &TradingPostOrders::strongholdLevel);
    type.field("values", &TradingPostOrders::values);
  }
};

// The boats that a trading post has at a level.
struct TradingPostBuildingConfig {
  std::string id;
  std::vector<std::string> unlocks;

  static void describe(auto& type) {
    type.field("id", &TradingPostBuildingConfig::id);
    type.field("unlocks", &TradingPostBuildingConfig::unlocks);
  }
};

struct TradeDifficultyFallbacks {
  std::string id;
  std::string difficulty;
  std::string item;
  std::int32_t count = 0;

  static void describe(auto& type) {
    type.field("id", &TradeDifficultyFallbacks::id);
    type.field("difficulty", &TradeDifficultyFallbacks::difficulty);
    type.field("item", &TradeDifficultyFallbacks::item);
    type.field("count", &TradeDifficultyFallbacks::count);
  }
};
