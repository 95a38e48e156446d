#pragma once

// All about one unit.
struct UnitInfoPopup {
  // What is told of a unit. They add up to sets.
  enum class AttributeType {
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

    UNIT_DISPLAY = 23196126,
    COMMON_BUILDING_DISPLAY = 524290,
    BUILDING_DEFENSE_DISPLAY = 17366106,
    BUILDING_SPAWN_DISPLAY = 10354754,
    POWER_DISPLAY = 580664,
  };
};
