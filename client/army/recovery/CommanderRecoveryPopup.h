#pragma once

#include <string_view>

#include "client/fx/FloatingTextManager.h"

// Where commanders recover.
struct CommanderRecoveryPopup {
  static void Open(std::string_view /*commanderId*/) { FloatingTextManager::SpawnTextUI("ID_UI_AVAILABLE_SOON"); }
};
