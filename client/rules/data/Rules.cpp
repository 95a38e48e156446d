/*
 * Gathers the code that needs complete row types: construction, destruction and the description of
 * Rules, part by part.
 */
#include "client/rules/data/Rules.h"

#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

Rules::Rules() = default;
Rules::~Rules() = default;

void Rules::describe(auto& type) {
  DescribeUnits(type);
  DescribeRegion(type);
  DescribeCrafts(type);
  DescribeProgression(type);
  DescribeTutorial(type);
}
template void Rules::describe(engine::Description<Rules>&);
