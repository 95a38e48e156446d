/*
 * Registers two component classes, each with its direct base class.
 */
#include "client/region/scene/CraftEntityInfo.h"

REGISTER_CLASS(BuildingViewBehaviour, engine::Component);
REGISTER_CLASS(CraftEntityInfo, BuildingViewBehaviour);
