#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// Requests from other modules about the selection on the map.

struct ClearSelectionAction {};
struct SelectAndCenterOnHex {
  HexPos pos;
};
struct SelectAndFollowEntity {
  std::string eid;
};
struct SelectNextEntity {};
struct SelectPreviousEntity {};
struct RecalculateCurrentSelectionState {};  // refreshes the views that show the selection
struct LogSelectedEntityData {};
struct LogSelectedHexData {};

// Actions of menu items on the selection.

struct ShowSelectionDetails {};
struct ShareHex {  // shares the hex with the alliance
  std::string name;
  HexPos hexPos;
};
struct SetInfoTarget {
  std::string targetId;
};
