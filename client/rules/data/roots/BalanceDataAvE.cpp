/*
 * Describes the ave section of BalanceData under an explicit name.
 */
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeAvE(engine::Description<BalanceData>& type) { type.field("ave", &BalanceData::ave); }
