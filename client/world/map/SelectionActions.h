#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// What others ask of the selection on the map.

struct ClearSelectionAction {};
struct SelectAndCenterOnHex {
  HexPos pos;
};
struct SelectAndFollowEntity {
  std::string eid;
};
struct RecalculateCurrentSelectionState {};  // who shows it looks anew
struct LogSelectedEntityData {};
struct LogSelectedHexData {};

// What menus do with the selection.

struct ShowSelectionDetails {};
struct ShareHex {  // with the alliance
  std::string name;
  HexPos hexPos;
};
struct SetInfoTarget {
  std::string targetId;
};
