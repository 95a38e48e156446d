#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeClientConfig(engine::Description<BalanceData>& type) {
  type.field("client_config", &BalanceData::client_config);
}
