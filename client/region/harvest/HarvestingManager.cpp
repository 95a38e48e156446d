#include "client/region/harvest/HarvestingManager.h"

HarvestingManager& HarvestingManager::Instance() {
  static HarvestingManager instance;
  return instance;
}

bool HarvestingManager::Collect(const Building&) { return false; }
