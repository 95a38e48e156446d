#pragma once

#include <memory>

#include "client/rules/world/ObjectData.h"
#include "client/world/map/PinnedView.h"

// Data for the panels next to a selected hex.
struct HexOverlayProperties : PinnedProperties {
  std::shared_ptr<WorldShared::EntityData> entity;      // owner of the hex; may be null
  std::shared_ptr<WorldShared::ObjectData> objectData;  // object on the hex; may be null
};
