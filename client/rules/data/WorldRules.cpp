/*
 * Defines the members of WorldRules that need complete row types, and describes its fields group
 * by group to the reader.
 */
#include "client/rules/data/WorldRules.h"

#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

WorldRules::WorldRules() = default;
WorldRules::~WorldRules() = default;

void WorldRules::describe(auto& type) {
  Fields<&WorldRules::versionHash>(type);
  DescribeGoods(type);
  DescribeCommanders(type);
  DescribeMap(type);
  DescribeAlliances(type);
}
// The template's body is visible only here, so other files link against this instantiation.
template void WorldRules::describe(engine::Description<WorldRules>&);
