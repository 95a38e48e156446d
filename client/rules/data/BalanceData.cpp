/*
 * Maps the balance data's members for reading: three directly, the sections through helper
 * functions.
 */
#include "client/rules/data/BalanceData.h"

#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

BalanceData::BalanceData() = default;
BalanceData::~BalanceData() = default;

void BalanceData::describe(auto& type) {
  Fields<&BalanceData::versionHash, &BalanceData::credits, &BalanceData::emojis>(type);
  DescribeClientConfig(type);
  DescribeGlobalValues(type);
  DescribeRewards(type);
  DescribeLoot(type);
  DescribeAvE(type);
  DescribeHarvesting(type);
  DescribeSettings(type);
}
// The template's body is visible only here, so other files link against this instantiation.
template void BalanceData::describe(engine::Description<BalanceData>&);
