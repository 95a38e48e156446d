/*
 * Registers the component; its tap and drag handlers are inline in the header.
 */
#include "client/economy/crafting/CraftUIBackgroundTapCatcher.h"

REGISTER_CLASS(CraftUIBackgroundTapCatcher, engine::Component);
