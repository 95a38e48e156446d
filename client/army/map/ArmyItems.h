#pragma once

#include <string_view>

#include "client/fx/FloatingTextManager.h"

namespace Hux::UIUtils {

// Items that let one more army march for a while: in the place "rental1" or "rental2". There are none yet.
inline void ShowArmyRentalItemSelector(std::string_view /*slotId*/) {
  FloatingTextManager::SpawnTextUI("ID_UI_AVAILABLE_SOON");
}

}  // namespace Hux::UIUtils
