/*
 * Describes the global_values section of BalanceData, the only one here.
 */
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeGlobalValues(engine::Description<BalanceData>& type) { Fields<&BalanceData::global_values>(type); }
