#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/InternedString.h"
#include "engine/core/Saturate.h"

// The lengths of a battle's phases, and its special settings.
struct CombatStateConfig {
  std::string id;
  std::int32_t PreviewSeconds = 0;
  float PreviewEnergyMult = 0;
  std::int32_t Combat1Seconds = 0;
  float Combat1EnergyMult = 0;
  std::int32_t Combat2Seconds = 0;
  float Combat2EnergyMult = 0;
  std::int32_t OvertimeSeconds = 0;
  float OvertimeEnergyMult = 0;
  float UnitHealthPerLevel = 0;
  float UnitShieldHealthPerLevel = 0;
  float UnitDamagePerLevel = 0;
  std::string ObjectsToHide;      // parts of the battle screen: "DeployBar|Timer"
  float EnemyBaseHealthMult = 0;  // health multiplier for the second player's base
  float AIEffectiveness = 0;      // maximum number of cards that the computer plays per second
  float AIForesight = 0;          // seconds that the computer looks ahead to choose a card; 0: plays any card
  std::int32_t LocalPVE = 0;      // not 0: the first player cannot be defeated
  std::int32_t ForceBase = 0;

  // Returns whether EnemyBaseHealthMult applies to the base of the player with this index.
  static bool HasEnemyBase(std::int32_t player) { return player == 1; }
  std::int32_t TotalDurationSeconds() const {
    return engine::Saturate<std::int32_t>(0.0 + PreviewSeconds + CombatDurationSeconds() + OvertimeSeconds);
  }
  std::int32_t CombatDurationSeconds() const {
    return engine::Saturate<std::int32_t>(0.0 + Combat1Seconds + Combat2Seconds);
  }

  static void describe(auto& type) {
    Fields<&CombatStateConfig::id, &CombatStateConfig::PreviewSeconds, &CombatStateConfig::PreviewEnergyMult,
           &CombatStateConfig::Combat1Seconds, &CombatStateConfig::Combat1EnergyMult,
           &CombatStateConfig::Combat2Seconds, &CombatStateConfig::Combat2EnergyMult,
           &CombatStateConfig::OvertimeSeconds, &CombatStateConfig::OvertimeEnergyMult,
           &CombatStateConfig::UnitHealthPerLevel, &CombatStateConfig::UnitShieldHealthPerLevel,
           &CombatStateConfig::UnitDamagePerLevel, &CombatStateConfig::ObjectsToHide,
           &CombatStateConfig::EnemyBaseHealthMult, &CombatStateConfig::AIEffectiveness,
           &CombatStateConfig::AIForesight, &CombatStateConfig::LocalPVE, &CombatStateConfig::ForceBase>(type);
  }
};

// An army that a new player may begin with.
struct StartingArmyConfig {
  std::string id;
  std::string template_;  // set of starting armies that this one belongs to
  InternedString faction;
  std::string commanderId;
  std::string units;

  static void describe(auto& type) {
    Fields<&StartingArmyConfig::id>(type);
    Fields<&StartingArmyConfig::template_>(type);
    Fields<&StartingArmyConfig::faction, &StartingArmyConfig::commanderId, &StartingArmyConfig::units>(type);
  }
};

// What a buff adds to fighters: a fraction of the original value, and a fixed amount.
struct CombatBuffConig {
  std::string id, displayName, description;
  float healthPercent = 0, healthAdditive = 0;
  float damagePercent = 0, damageAdditive = 0;
  float shieldPercent = 0, shieldAdditive = 0;
  float speedPercent = 0, speedAdditive = 0;

  static void describe(auto& type) {
    Fields<&CombatBuffConig::id, &CombatBuffConig::displayName, &CombatBuffConig::description,
           &CombatBuffConig::healthPercent, &CombatBuffConig::healthAdditive, &CombatBuffConig::damagePercent,
           &CombatBuffConig::damageAdditive, &CombatBuffConig::shieldPercent, &CombatBuffConig::shieldAdditive,
           &CombatBuffConig::speedPercent, &CombatBuffConig::speedAdditive>(type);
  }
};

// The position and rotation of a light in battles, three numbers each.
struct CombatLightingConfig {
  std::string id;
  std::vector<std::string> position, rotation;

  static void describe(auto& type) {
    Fields<&CombatLightingConfig::id, &CombatLightingConfig::position, &CombatLightingConfig::rotation>(type);
  }
};
