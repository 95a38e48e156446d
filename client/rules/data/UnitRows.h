#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/InternedString.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RedeemerObject.h"

struct UnitConfig : BaseItem {
  std::int32_t rating = 0;     // key of its UnitRating
  std::int32_t uiSorting = 0;  // position in lists; 0 or less: not listed
  std::int32_t startsAtLevel = 0;

  std::int32_t Rating() const { return std::max(rating, 1); }
  std::int32_t StartsAtLevel() const { return std::max(startsAtLevel, 1); }

  static void describe(auto& type) {
    BaseItem::describe(type);
    Fields<&UnitConfig::rating, &UnitConfig::uiSorting, &UnitConfig::startsAtLevel>(type);
  }
};

// How many units of a rating an army may hold. The key is the rating's number.
struct UnitRating : BaseItem {
  std::int32_t maxInArmy = 0;
  std::int32_t maxAllArmies = 0;

  static void describe(auto& type) {
    BaseItem::describe(type);
    Fields<&UnitRating::maxInArmy, &UnitRating::maxAllArmies>(type);
  }
};

// What a unit needs for a rank. The key is the unit's id, "_lv" and the rank.
struct UnitRankConfig {
  std::string id;
  std::string unitId;
  std::int32_t requiredUnitTraining = 0;
  std::int32_t requiredBldgLevel = 0;
  std::string requiredBldgType;
  std::vector<RedeemerObject> upgradeCosts;

  static void describe(auto& type) {
    Fields<&UnitRankConfig::id, &UnitRankConfig::unitId, &UnitRankConfig::requiredUnitTraining,
           &UnitRankConfig::requiredBldgLevel, &UnitRankConfig::requiredBldgType, &UnitRankConfig::upgradeCosts>(type);
  }
};

// What a unit needs for a level of training. The key is the unit's id, "_lv" and the level.
struct UnitTrainingConfig {
  std::string id;
  InternedString unitId;
  std::int32_t requiredUnitRank = 0;
  std::int32_t requiredBldgLevel = 0;
  InternedString requiredBldgType;
  std::vector<RedeemerObject> upgradeCosts;

  static void describe(auto& type) {
    Fields<&UnitTrainingConfig::id, &UnitTrainingConfig::unitId, &UnitTrainingConfig::requiredUnitRank,
           &UnitTrainingConfig::requiredBldgLevel, &UnitTrainingConfig::requiredBldgType,
           &UnitTrainingConfig::upgradeCosts>(type);
  }
};
