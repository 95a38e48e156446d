#pragma once

#include "client/world/sacred-sites/SacredSiteControllerBase.h"

class SacredSiteControllerNUE;

struct NUESacredSiteFinishedLoading {  // the tutorial can show it in any state from now on
  engine::Ref<SacredSiteControllerNUE> controller;
};

// The site of the island on which the tutorial begins. Ships of the Kovant burn it down, they build their own, and in
// the end the tree is back.
class SacredSiteControllerNUE : public SacredSiteControllerBase {
 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void CallShips();
};

// The shaft of the Kovant takes the place of the tree once the object of this is switched on.
class SacredSiteNueController : public engine::Component {
 protected:
  void OnEnable() override;
};
