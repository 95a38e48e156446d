/*
 * Collects a harvest for the popup, the pile and other callers through one shared instance.
 * Collect checks the yield, then what can be taken, then issues the command, and it tells
 * listeners about the harvest last.
 */
#include "client/region/harvest/HarvestingManager.h"

#include "client/core/runtime/Time.h"
#include "client/fx/FloatingTextManager.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/NotifyAll.h"

HarvestingManager& HarvestingManager::Instance() {
  static engine::NeverDestroyed<HarvestingManager> instance;
  return *instance;
}

bool HarvestingManager::Collect(const Building& building) {
  const HarvesterConfig* config = RegionHarvestUtils::GetHarvesterConfig(building.get());
  if (!RegionHarvestUtils::HasYield(building.get(), config)) return false;
  const std::string& baseId = LocalPlayerUtils::HomeBase()->baseId;
  // Less than one whole unit can be taken. The player gets a message only if full storage is the
  // reason.
  if (RegionHarvestUtils::CalculateYield(baseId, building->entityId, Hux::Time::NowMS()).amount < 1) {
    if (RegionHarvestUtils::IsStorageFull(*config)) {
      FloatingTextManager::SpawnTextUI("ID_STORAGE_FULL");
      engine::NotifyAll("HarvestingManager.OnHarvestStorageFull", OnHarvestStorageFull, building);
    }
    return false;
  }
  if (!ZindleManager::TryCommand(std::make_shared<Zindle::Region::HarvestBuilding>(baseId, building->entityId))) {
    return false;
  }
  // Reached only after the command was accepted, so a refused one sets off no hunt and no refresh
  // of the model.
  engine::NotifyAll("HarvestingManager.OnHarvest", OnHarvest, building);
  return true;
}
