/*
 * Describes the tables of Rules on units and entities: how they attack, move, spawn and filter
 * targets, and how they are ranked, trained and rated.
 */
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/UnitRows.h"
#include "engine/core/Class.h"

void DescribeUnits(engine::Description<Rules>& type) {
  Fields<&Rules::UnitConfigs, &Rules::AttackConfigs, &Rules::EntityConfigs, &Rules::EntityFXConfigs,
         &Rules::EntitySetupConfigs, &Rules::MovementConfigs, &Rules::PersistentEffectConfigs, &Rules::SpawnConfigs,
         &Rules::ObjectFilterConfigs, &Rules::UnitRankConfigs, &Rules::UnitTrainingConfigs, &Rules::UnitRating>(type);
}
