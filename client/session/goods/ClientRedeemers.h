#pragma once

#include <memory>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"

// Applies one type of rewards and costs to the local player's data. Types that are left to the backend's pushes change
// nothing here, and can't be spent.
class RedeemerBase {
 public:
  virtual ~RedeemerBase() = default;
  virtual void CheckRedeem(const RedeemerObject&) const {}  // throws if the reward cannot be given
  virtual void Redeem(const RedeemerObject&) {}
  virtual bool VerifySpend(const RedeemerObject&) const { return false; }
  virtual void Spend(const RedeemerObject&) {}

  static std::unique_ptr<RedeemerBase> Create(std::string_view type);  // null for unknown types
};
