#pragma once

#include <string_view>

#include "client/rules/data/DisplayableGood.h"
#include "engine/core/Find.h"

// Whether the rules give an item that attribute, such as "harvester".
inline bool HasAttribute(const Item& item, std::string_view attribute) {
  return engine::Contains(item.attributes, attribute);
}
