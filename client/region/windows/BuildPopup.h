#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/kit/NoxPopup.h"

struct BuildingConfig;

// The menu of buildings that the player may build. The one that he chooses is then placed in the home base.
class BuildPopup : public NoxPopup {
 public:
  // Null while a building is placed. The callbacks come once the first card, and the first page of cards, have come to
  // rest.
  static Hux::WindowInfoPtr Open(const Hux::Action<>& onFirstCardRestingCb = {},
                                 const Hux::Action<>& onFirstPageRestingCb = {});
  static BuildPopup* Instance();  // null while it is closed

  // Leaves those that the menu offers.
  static void removeUnwantedBuildOptions(std::vector<const BuildingConfig*>& buildOptions);
  // Which comes first in the menu: below 0 for b1. It is no strict order: `a` before `b` before `c` does not say that `a`
  // is before `c`.
  static int UnlockStatusSort(const BuildingConfig& b1, const BuildingConfig& b2);
};
