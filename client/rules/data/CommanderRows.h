#pragma once

#include <algorithm>
#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/core/data/InternedString.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

struct CommanderConfig : DisplayableGood {
  struct TalentInfo {
    std::string talentId;
    std::int32_t unlockLevel = 0;  // of the commander

    std::string Name() const;

    static void describe(auto& type) {
      type.field("talentId", &TalentInfo::talentId);
      type.field("unlockLevel", &TalentInfo::unlockLevel);
    }
  };

  std::string id;
  InternedString faction;
  bool visible = false;
  std::string classId;
  std::int32_t rarity = 0;
  std::string combatLayout;
  std::string worldPrefab;
  std::string travelPrefab;
  std::string sound;  // when the army is selected on the map
  std::string fullSpriteName;
  std::string radialSpriteName;
  std::string portraitFull;
  std::string portraitTag;
  std::int32_t startsAtLevel = 0;
  std::vector<TalentInfo> talents;
  std::vector<std::string> tags;

  std::string_view GetId() const override { return id; }
  std::int32_t StartsAtLevel() const { return std::max(startsAtLevel, 1); }
  std::string GetDisplayClass() const;
  std::string GetRarityString() const;

  static void describe(auto& type) {
    DisplayableGood::describe(type);
    type.field("id", &CommanderConfig::id);
    type.field("faction", &CommanderConfig::faction);
    type.field("visible", &CommanderConfig::visible);
    type.field("classId", &CommanderConfig::classId);
    type.field("rarity", &CommanderConfig::rarity);
    type.field("combatLayout", &CommanderConfig::combatLayout);
    type.field("worldPrefab", &CommanderConfig::worldPrefab);
    type.field("travelPrefab", &CommanderConfig::travelPrefab);
    type.field("sound", &CommanderConfig::sound);
    type.field("fullSpriteName", &CommanderConfig::fullSpriteName);
    type.field("radialSpriteName", &CommanderConfig::radialSpriteName);
    type.field("portraitFull", &CommanderConfig::portraitFull);
    type.field("portraitTag", &CommanderConfig::portraitTag);
    type.field("startsAtLevel", &CommanderConfig::startsAtLevel);
    type.field("talents", &CommanderConfig::talents);
    type.field("tags", &CommanderConfig::tags);
  }
};

struct CommanderClassConfig {
  // Values of `validActions`.
  static constexpr std::string_view CMDR_ACTION_Attack = "Attack";
  static constexpr std::string_view CMDR_ACTION_Reinforce = "Reinforce";
  static constexpr std::string_view CMDR_ACTION_Encamp = "Encamp";

  std::string id;
  std::string icon;
  std::string faction;
  std::vector<std::string> displayStats;
  std::vector<std::string> validActions;

  static void describe(auto& type) {
    type.field("id", &CommanderClassConfig::id);
    type.field("icon", &CommanderClassConfig::icon);
    type.field("faction", &CommanderClassConfig::faction);
    type.field("displayStats", &CommanderClassConfig::displayStats);
    type.field("validActions", &CommanderClassConfig::validActions);
  }
};

// What all commanders of a class and rarity can do at a level.
struct CommanderLevelConfig {
  std::string id;
  std::int32_t level = 0;
  std::int32_t rarity = 0;
  std::string classId;
  Table<float> stats;

  static void describe(auto& type) {
    type.field("id", &CommanderLevelConfig::id);
    type.field("level", &CommanderLevelConfig::level);
    type.field("rarity", &CommanderLevelConfig::rarity);
    type.field("classId", &CommanderLevelConfig::classId);
    type.field("stats", &CommanderLevelConfig::stats);
  }
};

// What it takes to raise a commander from the rank `level` to the next.
struct CommanderRankConfig {
  std::string id;
  std::int32_t level = 0;
  std::int32_t requiredCmdrTraining = 0;
  std::string commanderId;
  std::int32_t requiredBldgLevel = 0;
  std::string requiredBldgType;
  std::vector<RedeemerObject> costData;

  static void describe(auto& type) {
    type.field("id", &CommanderRankConfig::id);
    type.field("level", &CommanderRankConfig::level);
    type.field("requiredCmdrTraining", &CommanderRankConfig::requiredCmdrTraining);
    type.field("commanderId", &CommanderRankConfig::commanderId);
    type.field("requiredBldgLevel", &CommanderRankConfig::requiredBldgLevel);
    type.field("requiredBldgType", &CommanderRankConfig::requiredBldgType);
    type.field("costData", &CommanderRankConfig::costData);
  }
};

// What it takes to train a commander from `level` to the next.
struct CommanderTrainingConfig {
  std::string id;
  std::int32_t level = 0;
  std::int32_t requiredCmdrRank = 0;
  std::string commanderId;
  std::int32_t requiredBldgLevel = 0;
  std::string requiredBldgType;
  std::vector<RedeemerObject> costData;

  static void describe(auto& type) {
    type.field("id", &CommanderTrainingConfig::id);
    type.field("level", &CommanderTrainingConfig::level);
    type.field("requiredCmdrRank", &CommanderTrainingConfig::requiredCmdrRank);
    type.field("commanderId", &CommanderTrainingConfig::commanderId);
    type.field("requiredBldgLevel", &CommanderTrainingConfig::requiredBldgLevel);
    type.field("requiredBldgType", &CommanderTrainingConfig::requiredBldgType);
    type.field("costData", &CommanderTrainingConfig::costData);
  }
};

// A talent at one rank, and what it takes to reach the next.
struct CommanderTalentConfig {
  struct BuffInfo {
    InternedString buffId;
    std::int32_t amount = 0;

    static void describe(auto& type) {
      type.field("buffId", &BuffInfo::buffId);
      type.field("amount", &BuffInfo::amount);
    }
  };

  std::string id;
  InternedString talentId;
  std::int32_t rank = 0;
  std::int32_t reqCmdrLvl = 0;
  std::int32_t reqCmdrRank = 0;
  std::int32_t reqCmdrTraining = 0;
  InternedString spriteName;
  bool global = false;  // for the player as a whole, not only for the commander's army
  std::vector<BuffInfo> buffs;
  std::vector<RedeemerObject> costs;

  std::string Name() const;
  std::string Description() const;
  // The table of a talent's ranks has a line of Headers and one of FormatValue for each rank. `amountCache` begins
  // empty and goes from rank to rank, so that amounts which stay the same can be shown as such.
  std::vector<std::string> Headers() const;
  using AmountCache = std::unordered_map<std::string_view, std::int32_t>;
  std::vector<std::string> FormatValue(AmountCache& amountCache) const;
  std::string iconPath() const;

  // Buffs that repeat others of their talent, and are not told twice. `idCache` begins empty for each walk over a
  // talent's buffs.
  using IdCache = std::set<std::string, std::less<>>;
  static bool ShouldIgnoreTalent(std::string_view buffId, IdCache& idCache);
  static bool IsRally(std::string_view buffId, IdCache& idCache);
  static bool IsPatrol(std::string_view buffId);
  static bool IsDuplicateSacredSite(std::string_view buffId, IdCache& idCache);
  static bool IsSacredSite(std::string_view buffLower);
  // How a buff's amount reads; empty when nothing says so.
  static std::string_view GetTalentFormatKey(std::string_view id);

  static void describe(auto& type) {
    type.field("id", &CommanderTalentConfig::id);
    type.field("talentId", &CommanderTalentConfig::talentId);
    type.field("rank", &CommanderTalentConfig::rank);
    type.field("reqCmdrLvl", &CommanderTalentConfig::reqCmdrLvl);
    type.field("reqCmdrRank", &CommanderTalentConfig::reqCmdrRank);
    type.field("reqCmdrTraining", &CommanderTalentConfig::reqCmdrTraining);
    type.field("spriteName", &CommanderTalentConfig::spriteName);
    type.field("global", &CommanderTalentConfig::global);
    type.field("buffs", &CommanderTalentConfig::buffs);
    type.field("costs", &CommanderTalentConfig::costs);
  }
};

// The names of what commanders can do. Harvesting has three more for each type of harvestable.
struct CommanderStatID {
  static constexpr std::string_view Supplies = "supplies";
  static constexpr std::string_view MoveSpeed = "moveSpeed";
  static constexpr std::string_view RecoverySpeed = "recoverySpeed";
  static constexpr std::string_view LootSteal = "lootSteal";
  static constexpr std::string_view QuantityBonus = "quantityBonus";
  static constexpr std::string_view TroopLevel = "troopLevel";

  static std::string GetEntityAttributeType(std::string_view statID);
  static std::string GetLocKey(std::string_view statID);
  static std::string GetFormatLocKey(std::string_view statID);
  static std::string GetHarvestableSkillID(std::string_view harvestableType);
  static std::string GetHarvestableSpeedID(std::string_view harvestableType);
  static std::string GetHarvestableCapacityID(std::string_view harvestableType);
  static std::string GetSpriteName(std::string_view statID);
};
