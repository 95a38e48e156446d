/*
 * Describes the tables of Rules on the player's region: its buildings and objects, storage and
 * healing, along with the audio, camera, menu and settings tables that are used with them.
 */
#include "client/rules/data/AudioRows.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/SettingsRows.h"
#include "engine/core/Class.h"

void DescribeRegion(engine::Description<Rules>& type) {
  Fields<&Rules::BuildingConfigs, &Rules::HarvesterConfig, &Rules::CommanderHealing, &Rules::RegionLocatorConfig,
         &Rules::RegionObjects, &Rules::AudioConfig, &Rules::AudioSetConfig, &Rules::RadialMenu, &Rules::StorageConfig,
         &Rules::ZooCameraConfig, &Rules::CommonsToObjectLevelConfig, &Rules::GuitarPickConfig, &Rules::SettingsConfig>(
      type);
}
