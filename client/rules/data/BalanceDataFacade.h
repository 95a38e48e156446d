#pragma once

#include <set>
#include <string>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/Table.h"

// The balance data, and what is looked up in them. Sections are reached through `balancedata` and are null where their
// file was not served.
class BalanceDataFacade {
 public:
  static const BalanceDataFacade& Instance();  // see GameData

  void Init(const BalanceData& balanceData);
  bool IsReady() const { return balancedata != nullptr; }

  const BalanceData* balancedata = nullptr;
  // These throw where the section is missing.
  const GlobalValues::Info& global_values() const;
  const AvE::Info& ave() const;

  Table<std::set<std::string>> lootProfileLookup;  // the items that each loot profile can give

 private:
  void BuildNPCLootLookup();
};
