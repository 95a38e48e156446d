/*
 * Looks up bases and buildings for the commands, and builds the payloads through which goods are
 * given and taken. The Add helpers only write entries into a payload; goods move when it reaches
 * RedeemAndSpend, which PayCosts calls itself. A command can therefore add a purchase first and
 * still refuse without cost, as long as it sends the payload last.
 */
#include "client/session/commands/CommandParts.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/economy/rush/LocalGameExchange.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/goods/Prices.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleCommand.h"

std::shared_ptr<BaseData> Zindle::FindBase(std::string_view baseId) {
  if (auto base = LocalPlayerUtils::GetBaseDataById(baseId)) return base;
  throw std::invalid_argument(fmt::format("The player has no base \"{}\"", baseId));
}

std::shared_ptr<BuildingData> Zindle::FindBuilding(std::string_view baseId, std::string_view entityId) {
  return FindBase(baseId)->BuildingDataForEntityId(entityId);
}

void Zindle::NotifyBases() {
  // Without a BaseManager there is nobody to tell, and the call does nothing.
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) bases->Notify();
}

RedeemerPayload Zindle::MakePayload(const ZindleCommand& command) {
  RedeemerPayload payload;
  payload.uid = command.uid;
  return payload;
}

void Zindle::AddHCSpend(RedeemerPayload& payload, std::int32_t price) {
  if (price > 0) RedeemerUtil::AddSpend(payload, RedeemerUtil::HARD_CURRENCY_ID, price);
}

void Zindle::AddItemPurchase(RedeemerPayload& payload, const std::string& itemId, const char* errorMessage) {
  const std::int32_t price = LocalGameExchange::HCCostForItem(itemId, 1);
  // Compares this one price with the player's balance, without counting other spends already in
  // the payload.
  if (!LocalPlayerUtils::CanAffordHardCurrency(price)) throw std::runtime_error(errorMessage);
  RedeemerUtil::AddRedeem(payload, itemId, 1);
  AddHCSpend(payload, price);
}

std::vector<RedeemerObject> Zindle::ResolveSpends(const std::vector<RedeemerObject>& costs, bool buyMissing) {
  if (!buyMissing) return costs;
  // Only the missing part has to be for sale. If 100 of an item are needed and 60 are owned, the
  // test concerns the other 40, and the result below takes the 60 and the price of the 40.
  if (Prices::IsForSale(LocalGameExchange::CreateDeficitSpends(costs))) {
    return LocalGameExchange::CreateAffordableSpendsWithHCDeficit(costs);
  }
  Refuse("Some of the missing goods are not for sale");
}

void Zindle::PayCosts(const ZindleCommand& command, const std::vector<RedeemerObject>& costs, bool buyMissing) {
  RedeemerPayload payload = MakePayload(command);
  // Resolved before anything is sent, so goods that are not for sale stop the command here.
  payload.spends = ResolveSpends(costs, buyMissing);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
}
