#include "client/session/goods/ClientRedeemerService.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"

ClientRedeemerService& ClientRedeemerService::Instance() {
  static engine::NeverDestroyed<ClientRedeemerService> service;
  return *service;
}

RedeemerBase* ClientRedeemerService::Find(const std::string& type) const {
  const auto [found, isNew] = redeemers_.try_emplace(type);
  if (isNew) found->second = RedeemerBase::Create(type);
  return found->second.get();
}

RedeemerBase& ClientRedeemerService::Get(const std::string& type) const {
  if (RedeemerBase* redeemer = Find(type)) return *redeemer;
  throw std::invalid_argument("Redeemer not found for type: " + type);
}

static std::runtime_error CannotPay(const RedeemerObject& spend) {
  return std::runtime_error(fmt::format("VerifySpend failed for type={} data={}", spend.type, spend.data));
}

void ClientRedeemerService::RedeemAndSpend(const RedeemerPayload& rp) {
  if (rp.uid != LocalPlayerUtils::uid()) return;
  const std::vector<Step> steps = Plan(rp);
  Check(steps);
  for (const Step& step : steps) {
    if (step.isSpend) {
      step.redeemer->Spend(step.item);
    } else {
      step.redeemer->Redeem(step.item);
    }
  }
}

void ClientRedeemerService::SpendRedeemer(const RedeemerObject& spend) {
  if (!Find(spend.type)) return;
  RedeemerPayload payload;
  payload.uid = LocalPlayerUtils::uid();
  payload.spends.push_back(spend);
  RedeemAndSpend(payload);
}

void ClientRedeemerService::RedeemRedeemer(const RedeemerObject& redeem) {
  if (!Find(redeem.type)) return;
  RedeemerPayload payload;
  payload.uid = LocalPlayerUtils::uid();
  payload.redeems.push_back(redeem);
  RedeemAndSpend(payload);
}

// Returns the steps in the order in which to apply them: costs, then rewards, then items. New items are given before
// others are taken. A cost and a reward of the same item become a single step, or none if they are equal.
std::vector<ClientRedeemerService::Step> ClientRedeemerService::Plan(const RedeemerPayload& rp) const {
  std::vector<Step> steps;
  std::vector<RedeemerObject> items, costs;  // costs have negative quantities
  const auto add = [&](const std::vector<RedeemerObject>& lines, bool isSpend) {
    for (const RedeemerObject& line : lines) {
      RedeemerBase& redeemer = Get(line.type);
      if (isSpend && line.quantity < 0) {
        redeemer.VerifySpend(line);  // may throw a more specific error
        throw CannotPay(line);
      }
      if (line.type != RedeemerUtil::INVENTORY_REDEEMER) {
        steps.push_back({&redeemer, line, isSpend});
      } else if (isSpend) {
        costs.push_back(line);
        costs.back().quantity = -line.quantity;
      } else {
        items.push_back(line);
      }
    }
  };
  add(rp.spends, /*isSpend=*/true);
  add(rp.redeems, /*isSpend=*/false);
  std::ranges::move(costs, std::back_inserter(items));
  for (RedeemerObject& item : RedeemerObject::Flatten(items)) {
    const bool isSpend = item.quantity < 0;
    if (isSpend) item.quantity = -item.quantity;
    if (item.quantity != 0) steps.push_back({&Get(item.type), std::move(item), isSpend});
  }
  return steps;
}

void ClientRedeemerService::Check(const std::vector<Step>& steps) const {
  std::vector<RedeemerObject> spends;
  for (const Step& step : steps) {
    if (step.isSpend) {
      spends.push_back(step.item);
    } else {
      step.redeemer->CheckRedeem(step.item);
    }
  }
  // Checks the total of each good, because the player may be able to pay each cost, but not all of them together.
  for (const RedeemerObject& sum : RedeemerObject::Flatten(spends)) {
    if (!Get(sum.type).VerifySpend(sum)) throw CannotPay(sum);
  }
}

bool ClientRedeemerService::VerifySpend(const std::vector<RedeemerObject>& spends) const {
  for (const RedeemerObject& spend : RedeemerObject::Flatten(spends)) {
    const RedeemerBase* redeemer = Find(spend.type);
    if (redeemer && !redeemer->VerifySpend(spend)) return false;
  }
  return true;
}
