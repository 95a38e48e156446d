#include "client/rules/data/EntityRows.h"
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/UnitRows.h"
#include "engine/core/Class.h"

void DescribeUnits(engine::Description<Rules>& type) {
  type.field("UnitConfigs", &Rules::UnitConfigs);
  type.field("AttackConfigs", &Rules::AttackConfigs);
  type.field("EntityConfigs", &Rules::EntityConfigs);
  type.field("EntityFXConfigs", &Rules::EntityFXConfigs);
  type.field("EntitySetupConfigs", &Rules::EntitySetupConfigs);
  type.field("MovementConfigs", &Rules::MovementConfigs);
  type.field("PersistentEffectConfigs", &Rules::PersistentEffectConfigs);
  type.field("SpawnConfigs", &Rules::SpawnConfigs);
  type.field("ObjectFilterConfigs", &Rules::ObjectFilterConfigs);
  type.field("UnitRankConfigs", &Rules::UnitRankConfigs);
  type.field("UnitTrainingConfigs", &Rules::UnitTrainingConfigs);
  type.field("UnitRating", &Rules::UnitRating);
}
