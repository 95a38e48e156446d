#pragma once

#include "client/rules/RACRefreshingManager.h"

struct BalanceData;

// The numbers that balance the game. Who reads them asks the facades.
class BalanceDataManager : public RACRefreshingManager {
 public:
  BalanceDataManager();
  static BalanceDataManager* Instance();  // null without a hub

  std::shared_ptr<const BalanceData> balanceData;  // null until they have come

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>& data) override;
};
