#include "client/devtools/combat-loader/CombatLoaderPopup.h"

#include "engine/core/Log.h"

void CombatLoaderPopup::Open() { engine::log::Info("There is no loader of battles yet"); }
