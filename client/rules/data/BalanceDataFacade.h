#pragma once

#include <memory>
#include <set>
#include <string>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/Table.h"

// The balance data, and what is looked up in them.
class BalanceDataFacade {
 public:
  static const BalanceDataFacade& Instance();  // of the data that this thread reads

  void Init(std::shared_ptr<const BalanceData> balanceData);
  bool IsReady() const { return balancedata != nullptr; }

  std::shared_ptr<const BalanceData> balancedata;  // null before the first Init
  // Throw where the data lack the section.
  const GlobalValues::Info& global_values() const;
  const AvE::Info& ave() const;

  Table<std::set<std::string>> lootProfileLookup;  // the items that each loot profile can give

 private:
  void BuildNPCLootLookup();
};
