#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

// What commanders bring back from battles and harvests.
namespace CommanderRewards {

struct CombatTokens {
  std::int32_t Amount = 0;

  static void describe(auto& type) { Fields<&CombatTokens::Amount>(type); }
};

// Applies if `ArmyPowerRatio` lies between 1 and the battle's ratio: the player's army power divided by the enemy's. If
// several entries apply, the one closest to the battle's ratio counts.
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
  Table<Multiplier> Multipliers;  // by loot id, such as "sc"

  // Returns `defaultRatio` for loot without multipliers.
  float GetMultiplier(std::string_view combatLootId, float powerRatio, float defaultRatio) const;

  static void describe(auto& type) { Fields<&CombatLoot::CombatTokens, &CombatLoot::Multipliers>(type); }
};

// Marks that a harvest earns, depending on how long it takes.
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
  MarkInfo RallyHarvestMarks;  // in addition to HarvestMarks
  MarkInfo NUEHarvestMarks;    // replaces HarvestMarks on maps that belong to a single player

  static void describe(auto& type) {
    Fields<&Info::CombatLoot, &Info::HarvestMarks, &Info::RallyHarvestMarks, &Info::NUEHarvestMarks>(type);
  }
};

}  // namespace CommanderRewards
