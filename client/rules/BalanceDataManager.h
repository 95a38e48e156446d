#pragma once

#include <memory>

#include "client/rules/RACRefreshingManager.h"

struct BalanceData;

// Holds the numbers that balance the game. Read them through the facades.
class BalanceDataManager : public RACRefreshingManager {
 public:
  BalanceDataManager();
  static BalanceDataManager* Instance();  // null without a hub

  std::shared_ptr<const BalanceData> balanceData;  // null until loaded

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>& data) override;
};
