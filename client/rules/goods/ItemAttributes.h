#pragma once

#include <algorithm>
#include <string_view>

#include "client/rules/data/DisplayableGood.h"

// Whether the rules give an item that attribute, such as "harvester".
inline bool HasAttribute(const Item& item, std::string_view attribute) {
  return std::ranges::find(item.attributes, attribute) != item.attributes.end();
}
