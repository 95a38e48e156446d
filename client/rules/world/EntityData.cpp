/*
 * Joins the prefix and an item id with a dot, giving each item its own attribute type.
 */
#include "client/rules/world/EntityData.h"

#include <fmt/format.h>

namespace WorldShared {

std::string EntityAttribute::StealableBaseResourceStatName(std::string_view itemId) {
  return fmt::format("{}.{}", STEALABLE_BASE_RESOURCE_PREFIX, itemId);
}

}  // namespace WorldShared
