#pragma once

#include <array>
#include <string_view>
#include <utility>

// Kinds and attributes of units. Screens refer to them as UnitStatsViewData::UnitType and UnitInfoPopup::AttributeType.
// They have their own header because StyleGuide.h needs them, too.
enum class UnitTrait { NONE, TROOP, POWER, BUILDING };

// Flags that can be combined.
enum class UnitAttribute {
  NONE = 0,
  HEALTH = 1 << 1,
  SHIELD_HEALTH = 1 << 2,
  DAMAGE = 1 << 3,
  AREA_DAMAGE = 1 << 4,
  TOWER_DAMAGE = 1 << 5,
  SPAWN_DAMAGE = 1 << 6,
  DEATH_DAMAGE = 1 << 7,
  CHARGE_DAMAGE = 1 << 8,
  DAMAGE_PER_SECOND = 1 << 9,
  STUN_DURATION = 1 << 10,
  KNOCKBACK_DURATION = 1 << 11,
  HIT_SPEED = 1 << 12,
  RANGE = 1 << 13,
  TARGETS = 1 << 14,
  RADIUS = 1 << 15,
  SPEED = 1 << 16,
  SPAWN_LEVEL = 1 << 17,
  SPAWN_SPEED = 1 << 18,
  LIFETIME = 1 << 19,
  CAPACITY = 1 << 20,
  SQUAD_SIZE = 1 << 21,
  DEPLOY_TIME = 1 << 22,
  SPAWN_UNIT = 1 << 23,
  MIN_RANGE = 1 << 24,

  // The attributes that UnitInfoPopup shows for each kind of unit.
  UNIT_DISPLAY = 23196126,
  COMMON_BUILDING_DISPLAY = 524290,
  BUILDING_DEFENSE_DISPLAY = 17366106,
  BUILDING_SPAWN_DISPLAY = 10354754,
  POWER_DISPLAY = 580664,
};
// The names used in text ids. They must be listed here, because the last value is too high to be found automatically.
inline auto EnumNames(UnitAttribute) {
  using enum UnitAttribute;
  using Name = std::pair<std::string_view, UnitAttribute>;
  return std::to_array<Name>({{"NONE", NONE},
                              {"HEALTH", HEALTH},
                              {"SHIELD_HEALTH", SHIELD_HEALTH},
                              {"DAMAGE", DAMAGE},
                              {"AREA_DAMAGE", AREA_DAMAGE},
                              {"TOWER_DAMAGE", TOWER_DAMAGE},
                              {"SPAWN_DAMAGE", SPAWN_DAMAGE},
                              {"DEATH_DAMAGE", DEATH_DAMAGE},
                              {"CHARGE_DAMAGE", CHARGE_DAMAGE},
                              {"DAMAGE_PER_SECOND", DAMAGE_PER_SECOND},
                              {"STUN_DURATION", STUN_DURATION},
                              {"KNOCKBACK_DURATION", KNOCKBACK_DURATION},
                              {"HIT_SPEED", HIT_SPEED},
                              {"RANGE", RANGE},
                              {"TARGETS", TARGETS},
                              {"RADIUS", RADIUS},
                              {"SPEED", SPEED},
                              {"SPAWN_LEVEL", SPAWN_LEVEL},
                              {"SPAWN_SPEED", SPAWN_SPEED},
                              {"LIFETIME", LIFETIME},
                              {"CAPACITY", CAPACITY},
                              {"SQUAD_SIZE", SQUAD_SIZE},
                              {"DEPLOY_TIME", DEPLOY_TIME},
                              {"SPAWN_UNIT", SPAWN_UNIT},
                              {"MIN_RANGE", MIN_RANGE}});
}
