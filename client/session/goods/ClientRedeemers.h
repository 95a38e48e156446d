#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"

// Applies one type of rewards and costs to the local player's data. Types that are left to the backend's pushes change
// nothing here.
class RedeemerBase {
 public:
  virtual ~RedeemerBase() = default;
  virtual void CheckRedeem(const RedeemerObject&) const {}  // throws if the reward cannot be given
  virtual void Redeem(const RedeemerObject&) {}
  virtual std::int64_t GetCount(const RedeemerObject&) const { return 0; }  // how many the player has
  virtual bool VerifySpend(const RedeemerObject&) const { return false; }
  virtual void Spend(const RedeemerObject&) {}
  virtual void VerifyRedeemSpend(const RedeemerObject&) {}

  static std::unique_ptr<RedeemerBase> Create(std::string_view type);  // null for unknown types
};

// Counts the player's active buffs with an id. Not used for any type of reward or cost.
class BuffRemoveRedeemer : public RedeemerBase {
 public:
  std::int64_t GetCount(const RedeemerObject& item) const override;
  void VerifyRedeemSpend(const RedeemerObject& item) override;
};
