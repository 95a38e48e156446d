#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/session/goods/ClientRedeemers.h"
#include "engine/core/NeverDestroyed.h"

// Applies the rewards and costs of an action immediately, before the backend has answered:
//
//   RedeemerPayload payload = RedeemerUtil::CreateSpendPayloadOfType("wood", 50);
//   ClientRedeemerService::Instance().RedeemAndSpend(payload);
//
// Main thread only.
class ClientRedeemerService {
 public:
  static ClientRedeemerService& Instance();

  // Takes the costs and gives the rewards. Throws, and changes nothing, if any of them can't be applied. For items that
  // are both given and taken, only the difference counts. Payloads of other players are ignored.
  void RedeemAndSpend(const RedeemerPayload& rp);
  // Like RedeemAndSpend, for a single cost or reward of the local player. Unknown types do nothing.
  void SpendRedeemer(const RedeemerObject& spend);
  void RedeemRedeemer(const RedeemerObject& redeem);
  bool VerifySpend(const std::vector<RedeemerObject>& spends) const;  // whether the player can pay all of them
  bool VerifySpend(const RedeemerObject& spend) const { return VerifySpend(std::vector{spend}); }

 private:
  struct Step {
    RedeemerBase* redeemer;
    RedeemerObject item;
    bool isSpend;
  };
  friend class engine::NeverDestroyed<ClientRedeemerService>;
  ClientRedeemerService() = default;
  RedeemerBase* Find(const std::string& type) const;  // null for unknown types
  RedeemerBase& Get(const std::string& type) const;
  std::vector<Step> Plan(const RedeemerPayload& rp) const;
  void Check(const std::vector<Step>& steps) const;

  mutable std::map<std::string, std::unique_ptr<RedeemerBase>> redeemers_;
};
