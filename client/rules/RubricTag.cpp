/*
 * Joins the name of a rule set and its four version hashes into one tag, in a fixed order, and
 * keeps the parts.
 */
#include "client/rules/RubricTag.h"

#include <fmt/format.h>

namespace Wyl {

RubricTag::RubricTag(std::string_view name, std::string_view verHash_BalanceData, std::string_view verHash_Combat,
                     std::string_view verHash_Rules, std::string_view verHash_World)
    : RubricName(name),
      RubricVerHash_BalanceData(verHash_BalanceData),
      RubricVerHash_Combat(verHash_Combat),
      RubricVerHash_Rules(verHash_Rules),
      RubricVerHash_World(verHash_World) {
  // Only FullTag gets the placeholder; the field of a missing hash stays empty.
  const auto version = [](std::string_view hash) { return hash.empty() ? TAG_NoVersion : hash; };
  FullTag = fmt::format("{}.b.{}.c.{}.r.{}.w.{}", name, version(verHash_BalanceData), version(verHash_Combat),
                        version(verHash_Rules), version(verHash_World));
}

}  // namespace Wyl
