/*
 * Describes the client_config section of BalanceData, the only one here.
 */
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeClientConfig(engine::Description<BalanceData>& type) { Fields<&BalanceData::client_config>(type); }
