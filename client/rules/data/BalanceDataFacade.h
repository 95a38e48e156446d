#pragma once

#include <fmt/format.h>

#include <memory>
#include <set>
#include <stdexcept>
#include <string>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/Table.h"
#include "engine/core/TypeName.h"

// The balance data and their lookup tables. Sections are members of `balancedata`, and null if their file was not
// served.
class BalanceDataFacade {
 public:
  static const BalanceDataFacade& Instance();  // see GameData

  void Init(const BalanceData& balanceData);
  bool IsReady() const { return balancedata != nullptr; }

  const BalanceData* balancedata = nullptr;
  // Returns a section. Throws if it is missing.
  template <class Info>
  const Info& Section(std::shared_ptr<Info> BalanceData::*section) const {
    if (balancedata && balancedata->*section) return *(balancedata->*section);
    throw std::runtime_error(fmt::format("the balance data lack {}", engine::TypeName<Info>()));
  }
  const GlobalValues::Info& global_values() const;
  const AvE::Info& ave() const;

  Table<std::set<std::string>> lootProfileLookup;  // the items that each loot profile can give

 private:
  void BuildNPCLootLookup();
};
