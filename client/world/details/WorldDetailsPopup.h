#pragma once

#include <string>

#include "client/rules/world/EntityData.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/world/details/DetailsControllerView.h"

// All about something on the map:
//
//   WorldDetailsPopup::Open(army->type, army->eid);
//
// What is open already does not open again; another target lies above it.
struct WorldDetailsPopup : ReactPopup {
  using Mode = DetailsControllerView::Mode;

  static void Open(Mode mode, const std::string& id);
  static void Open(WorldShared::EntityType type, const std::string& eid) { Open(static_cast<Mode>(type), eid); }
};
