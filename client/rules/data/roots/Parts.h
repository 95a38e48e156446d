#pragma once

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/WorldRules.h"

namespace engine {
template <class T>
class Description;
}

// These describe the fields of Rules, WorldRules and BalanceData. Each family of rows has a file of its own, because
// they are slow to compile.
void DescribeUnits(engine::Description<Rules>& type);
void DescribeRegion(engine::Description<Rules>& type);
void DescribeCrafts(engine::Description<Rules>& type);
void DescribeProgression(engine::Description<Rules>& type);
void DescribeTutorial(engine::Description<Rules>& type);
void DescribeGoods(engine::Description<WorldRules>& type);
void DescribeCommanders(engine::Description<WorldRules>& type);
void DescribeMap(engine::Description<WorldRules>& type);
void DescribeAlliances(engine::Description<WorldRules>& type);
void DescribeClientConfig(engine::Description<BalanceData>& type);
void DescribeGlobalValues(engine::Description<BalanceData>& type);
void DescribeRewards(engine::Description<BalanceData>& type);
void DescribeLoot(engine::Description<BalanceData>& type);
void DescribeAvE(engine::Description<BalanceData>& type);
void DescribeHarvesting(engine::Description<BalanceData>& type);
void DescribeSettings(engine::Description<BalanceData>& type);
