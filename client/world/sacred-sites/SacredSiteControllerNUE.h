#pragma once

#include "client/world/sacred-sites/SacredSiteControllerBase.h"

class SacredSiteControllerNUE;

struct NUESacredSiteFinishedLoading {  // from now on, the tutorial can show the site in any state
  engine::Ref<SacredSiteControllerNUE> ssController;
};

// The site on the island where the tutorial begins. Kovant ships burn down its tree, the Kovant build their shaft, and
// in the end the tree returns.
class SacredSiteControllerNUE : public SacredSiteControllerBase {
 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void CallShips();
};

// Replaces the tree with the Kovant shaft when its object is activated.
class SacredSiteNueController : public engine::Component {
 protected:
  void OnEnable() override;
};
