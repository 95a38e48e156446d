#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

// What commanders bring home, from battles and harvests.
namespace CommanderRewards {

struct CombatTokens {
  std::int32_t Amount = 0;

  static void describe(auto& type) { Fields<&CombatTokens::Amount>(type); }
};

// Holds beyond a ratio of army powers, the own by the enemy's.
struct RatioEntry {
  float ArmyPowerRatio = 0;
  float Value = 0;

  static void describe(auto& type) { Fields<&RatioEntry::ArmyPowerRatio, &RatioEntry::Value>(type); }
};

struct Multiplier {
  std::vector<RatioEntry> Data;
  bool Visible = false;

  static void describe(auto& type) { Fields<&Multiplier::Data, &Multiplier::Visible>(type); }
};

struct CombatLoot {
  CommanderRewards::CombatTokens CombatTokens;
  Table<Multiplier> Multipliers;  // by what is looted, such as "sc"

  // `defaultRatio` for what has no multipliers.
  float GetMultiplier(std::string_view combatLootId, float powerRatio, float defaultRatio) const;

  static void describe(auto& type) { Fields<&CombatLoot::CombatTokens, &CombatLoot::Multipliers>(type); }
};

// Marks that a harvest earns by its length.
struct MarkInfo {
  std::int32_t SecondsPerMark = 0;
  bool AffectedByBuffs = false;
  Table<RedeemerObject> Redeemers;  // by the type of harvestable

  static void describe(auto& type) {
    Fields<&MarkInfo::SecondsPerMark, &MarkInfo::AffectedByBuffs, &MarkInfo::Redeemers>(type);
  }
};

struct Info {
  CommanderRewards::CombatLoot CombatLoot;
  MarkInfo HarvestMarks;
  MarkInfo RallyHarvestMarks;  // besides the others
  MarkInfo NUEHarvestMarks;    // on maps of a player's own

  static void describe(auto& type) {
    Fields<&Info::CombatLoot, &Info::HarvestMarks, &Info::RallyHarvestMarks, &Info::NUEHarvestMarks>(type);
  }
};

}  // namespace CommanderRewards
