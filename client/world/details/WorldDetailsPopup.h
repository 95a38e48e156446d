#pragma once

#include <string>

#include "client/rules/world/EntityData.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/world/details/DetailsControllerView.h"

// Details about something on the map:
//
//   WorldDetailsPopup::Open(army->type, army->eid);
//
// A window that is already open doesn't open again; one for another target opens on top of it.
struct WorldDetailsPopup : ReactPopup {
  using Mode = DetailsControllerView::Mode;

  static void Open(const WorldDetailsProperties& props);
  static void Open(Mode mode, const std::string& id);
  static void Open(WorldShared::EntityType type, const std::string& eid) { Open(static_cast<Mode>(type), eid); }
  static std::string MakeSourceNameFromProps(const WorldDetailsProperties& props);
};
