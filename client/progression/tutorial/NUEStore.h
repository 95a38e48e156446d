#pragma once

#include "client/region/RegionActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"
#include "client/world/sacred-sites/SacredSiteControllerNUE.h"

struct NUEState {
  bool NUEEnabled = false;
  bool NUEActive = false;  // one of its modules runs
};

// The tutorial. There is none yet: it allows all currencies in the HUD.
class NUEStore : public ReactiveViewLayer::Store<NUEStore, NUEState> {
 public:
  NUEStore();

  static void SetModuleComplete() {}  // that which runs: the player has skipped what it shows

 private:
  void OnRegion(const RegionInitialized&) { AllowAll(); }
  void OnWorld(const WorldInitialized&) { AllowAll(); }
  void HandleSacredSiteFinishedLoading(const NUESacredSiteFinishedLoading& action);
  void AllowAll();
};
