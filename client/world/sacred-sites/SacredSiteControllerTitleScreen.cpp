#include "client/world/sacred-sites/SacredSiteControllerTitleScreen.h"

REGISTER_CLASS(SacredSiteControllerBase, engine::Component);
REGISTER_CLASS(SacredSiteControllerTitleScreen, SacredSiteControllerBase);
