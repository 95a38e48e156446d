#pragma once

#include "client/world/sacred-sites/SacredSiteControllerBase.h"

// The site behind the choice of a side. No scene has one yet.
class SacredSiteControllerTitleScreen : public SacredSiteControllerBase {
 public:
  void TriggerMissilesToFire() {}
};
