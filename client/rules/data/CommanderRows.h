#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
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
    std::int32_t unlockLevel = 0;  // level of the commander

    std::string Name() const;

    static void describe(auto& type) { Fields<&TalentInfo::talentId, &TalentInfo::unlockLevel>(type); }
  };

  std::string id;
  InternedString faction;
  bool visible = false;
  std::string classId;
  std::int32_t rarity = 0;
  std::string combatLayout;
  std::string worldPrefab;
  std::string travelPrefab;
  std::string sound;  // played when the commander's army is selected on the map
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
    Fields<&CommanderConfig::id, &CommanderConfig::faction, &CommanderConfig::visible, &CommanderConfig::classId,
           &CommanderConfig::rarity, &CommanderConfig::combatLayout, &CommanderConfig::worldPrefab,
           &CommanderConfig::travelPrefab, &CommanderConfig::sound, &CommanderConfig::fullSpriteName,
           &CommanderConfig::radialSpriteName, &CommanderConfig::portraitFull, &CommanderConfig::portraitTag,
           &CommanderConfig::startsAtLevel, &CommanderConfig::talents, &CommanderConfig::tags>(type);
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
    Fields<&CommanderClassConfig::id, &CommanderClassConfig::icon, &CommanderClassConfig::faction,
           &CommanderClassConfig::displayStats, &CommanderClassConfig::validActions>(type);
  }
};

// The stats of all commanders of a class and rarity at a level.
struct CommanderLevelConfig {
  std::string id;
  std::int32_t level = 0;
  std::int32_t rarity = 0;
  std::string classId;
  Table<float> stats;

  static void describe(auto& type) {
    Fields<&CommanderLevelConfig::id, &CommanderLevelConfig::level, &CommanderLevelConfig::rarity,
           &CommanderLevelConfig::classId, &CommanderLevelConfig::stats>(type);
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
    Fields<&CommanderRankConfig::id, &CommanderRankConfig::level, &CommanderRankConfig::requiredCmdrTraining,
           &CommanderRankConfig::commanderId, &CommanderRankConfig::requiredBldgLevel,
           &CommanderRankConfig::requiredBldgType, &CommanderRankConfig::costData>(type);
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
    Fields<&CommanderTrainingConfig::id, &CommanderTrainingConfig::level, &CommanderTrainingConfig::requiredCmdrRank,
           &CommanderTrainingConfig::commanderId, &CommanderTrainingConfig::requiredBldgLevel,
           &CommanderTrainingConfig::requiredBldgType, &CommanderTrainingConfig::costData>(type);
  }
};

// A talent at one rank, and what it takes to reach the next.
struct CommanderTalentConfig {
  struct BuffInfo {
    InternedString buffId;
    std::int32_t amount = 0;

    static void describe(auto& type) { Fields<&BuffInfo::buffId, &BuffInfo::amount>(type); }
  };

  std::string id;
  InternedString talentId;
  std::int32_t rank = 0;
  std::int32_t reqCmdrLvl = 0;
  std::int32_t reqCmdrRank = 0;
  std::int32_t reqCmdrTraining = 0;
  InternedString spriteName;
  bool global = false;  // true: applies to the player as a whole, not only to the commander's army
  std::vector<BuffInfo> buffs;
  std::vector<RedeemerObject> costs;

  std::string Name() const;
  std::string Description() const;
  std::vector<std::string> Headers() const;  // headers of the table of a talent's ranks
  using AmountCache = std::unordered_map<std::string_view, std::int32_t>;
  // Returns the table row for this rank. Pass the same `amountCache`, at first empty, for each rank in turn, so that
  // unchanged amounts can be marked.
  std::vector<std::string> FormatValue(AmountCache& amountCache) const;
  std::string iconPath() const;

  // Returns whether to hide a buff, because it is for patrols or repeats an earlier one of its talent. Start with an
  // empty `idCache` for each pass over a talent's buffs.
  using IdCache = std::set<std::string, std::less<>>;
  static bool ShouldIgnoreTalent(std::string_view buffId, IdCache& idCache);
  static bool IsRally(std::string_view buffId, IdCache& idCache);  // whether it is the rally version of an earlier buff
  static bool IsPatrol(std::string_view buffId);
  // Whether this buff and an earlier one are for sacred sites or control points.
  static bool IsDuplicateSacredSite(std::string_view buffId, IdCache& idCache);
  static bool IsSacredSite(std::string_view buffLower);  // takes the buff's id in lower case
  // Returns the text id for a buff's amount; empty if there is none. `id` is the buff's, in lower case.
  static std::string_view GetTalentFormatKey(std::string_view id);

  static void describe(auto& type) {
    Fields<&CommanderTalentConfig::id, &CommanderTalentConfig::talentId, &CommanderTalentConfig::rank,
           &CommanderTalentConfig::reqCmdrLvl, &CommanderTalentConfig::reqCmdrRank,
           &CommanderTalentConfig::reqCmdrTraining, &CommanderTalentConfig::spriteName, &CommanderTalentConfig::global,
           &CommanderTalentConfig::buffs, &CommanderTalentConfig::costs>(type);
  }
};

// Ids of the commanders' stats. Each type of harvestable adds three more: its skill, speed and capacity.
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
