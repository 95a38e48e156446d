#include "client/rules/data/BalanceData.h"

#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

BalanceData::BalanceData() = default;
BalanceData::~BalanceData() = default;

void BalanceData::describe(auto& type) {
  type.field("versionHash", &BalanceData::versionHash);
  type.field("credits", &BalanceData::credits);
  type.field("emojis", &BalanceData::emojis);
  DescribeClientConfig(type);
  DescribeGlobalValues(type);
  DescribeRewards(type);
  DescribeLoot(type);
  DescribeAvE(type);
  DescribeHarvesting(type);
  DescribeSettings(type);
}
template void BalanceData::describe(engine::Description<BalanceData>&);
