#include "client/rules/data/AudioRows.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/SettingsRows.h"
#include "engine/core/Class.h"

void DescribeRegion(engine::Description<Rules>& type) {
  type.field("BuildingConfigs", &Rules::BuildingConfigs);
  type.field("HarvesterConfig", &Rules::HarvesterConfig);
  type.field("CommanderHealing", &Rules::CommanderHealing);
  type.field("RegionLocatorConfig", &Rules::RegionLocatorConfig);
  type.field("RegionObjects", &Rules::RegionObjects);
  type.field("AudioConfig", &Rules::AudioConfig);
  type.field("AudioSetConfig", &Rules::AudioSetConfig);
  type.field("RadialMenu", &Rules::RadialMenu);
  type.field("StorageConfig", &Rules::StorageConfig);
  type.field("ZooCameraConfig", &Rules::ZooCameraConfig);
  type.field("CommonsToObjectLevelConfig", &Rules::CommonsToObjectLevelConfig);
  type.field("GuitarPickConfig", &Rules::GuitarPickConfig);
  type.field("SettingsConfig", &Rules::SettingsConfig);
}
