#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

struct Recipe {
  static constexpr int MAX_REQUIREMENTS_PER_RECIPE = 4;

  RedeemerObject result;
  std::vector<RedeemerObject> craftReqs;  // goods that crafting uses up

  static void describe(auto& type) { Fields<&Recipe::result, &Recipe::craftReqs>(type); }
};

struct CraftRecipe : Recipe {
  std::string id;
  float duration = 0;  // seconds to craft one
  std::int32_t eventPoints = 0;
  float rushMultiplier = 0;
  std::string requiredBuffId;  // buff that must be active; empty: none
  std::int32_t inventoryMax = 0;

  static void describe(auto& type) {
    Recipe::describe(type);
    Fields<&CraftRecipe::id, &CraftRecipe::duration, &CraftRecipe::eventPoints, &CraftRecipe::rushMultiplier,
           &CraftRecipe::requiredBuffId, &CraftRecipe::inventoryMax>(type);
  }
};

// How often a boat comes and what it may order, for a range of commons levels.
struct TradingPostCaravansDifficulty {
  std::string id;
  std::string boatId;
  std::string strongholdLevel;  // first and last level: "1>3"
  std::string cooldown;
  std::string required;
  std::string limit;
  std::int32_t weight = 0;
  std::vector<std::string> orders;

  static void describe(auto& type) {
    Fields<&TradingPostCaravansDifficulty::id, &TradingPostCaravansDifficulty::boatId,
           &TradingPostCaravansDifficulty::strongholdLevel, &TradingPostCaravansDifficulty::cooldown,
           &TradingPostCaravansDifficulty::required, &TradingPostCaravansDifficulty::limit,
           &TradingPostCaravansDifficulty::weight, &TradingPostCaravansDifficulty::orders>(type);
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
    Fields<&StartingTradingPostCaravans::id, &StartingTradingPostCaravans::buildingType,
           &StartingTradingPostCaravans::gacha, &StartingTradingPostCaravans::clan,
           &StartingTradingPostCaravans::boxIcon, &StartingTradingPostCaravans::cooldown,
           &StartingTradingPostCaravans::items>(type);
  }
};

// The gacha chest that a boat pays with, and the boat's clan.
struct TradingPostCaravansUnlocks {
  std::string id;
  std::string boatId;
  std::string gacha;
  std::string clan;

  TradingPostCaravansUnlocks() = default;
  // For a boat with scripted orders: copies gacha and clan from `starting`, the row with the script.
  TradingPostCaravansUnlocks(std::string id, std::string boatId, const StartingTradingPostCaravans& starting)
      : id(std::move(id)), boatId(std::move(boatId)), gacha(starting.gacha), clan(starting.clan) {}

  static void describe(auto& type) {
    Fields<&TradingPostCaravansUnlocks::id, &TradingPostCaravansUnlocks::boatId, &TradingPostCaravansUnlocks::gacha,
           &TradingPostCaravansUnlocks::clan>(type);
  }
};

struct TradingPostOrders {
  std::string id;
  std::string strongholdLevel;  // first and last level: "1>3"
  Table<std::string> values;

  static void describe(auto& type) {
    Fields<&TradingPostOrders::id, &TradingPostOrders::strongholdLevel, &TradingPostOrders::values>(type);
  }
};

// The boats that a trading post has at a level.
struct TradingPostBuildingConfig {
  std::string id;
  std::vector<std::string> unlocks;

  static void describe(auto& type) {
    Fields<&TradingPostBuildingConfig::id, &TradingPostBuildingConfig::unlocks>(type);
  }
};

struct TradeDifficultyFallbacks {
  std::string id;
  std::string difficulty;
  std::string item;
  std::int32_t count = 0;

  static void describe(auto& type) {
    Fields<&TradeDifficultyFallbacks::id, &TradeDifficultyFallbacks::difficulty, &TradeDifficultyFallbacks::item,
           &TradeDifficultyFallbacks::count>(type);
  }
};
