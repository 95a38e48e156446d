#pragma once

#include <memory>

#include "client/rules/world/ObjectData.h"
#include "client/world/map/PinnedView.h"

// What the panels beside a selected hex are told of it.
struct HexOverlayProperties : PinnedProperties {
  std::shared_ptr<WorldShared::EntityData> entity;      // who holds the hex; null when nobody does
  std::shared_ptr<WorldShared::ObjectData> objectData;  // what stands there, or null
};
