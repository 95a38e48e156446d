/*
 * Finds the records behind a boat step by step, from the home base to the building, its trading
 * post, the caravan and a single order. Each step starts from the one before and passes a null on,
 * so callers need to test only the last result. The pointers lead into records that updates can
 * replace, so they are for immediate use and not for keeping.
 */
#include "client/economy/tradingpost/PostBoat.h"

#include "client/economy/rush/LocalGameExchange.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/commands/TradingPostCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/kit/GenericModal.h"

std::shared_ptr<BuildingData> PostBoat::Building() const {
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(post) : nullptr;
}

const TradingPostData* PostBoat::Post() const {
  const auto building = Building();
  // A building that was found implies a home base, so HomeBase() can be dereferenced here.
  return building ? TradingPostUtils::GetTradingPostData(*LocalPlayerUtils::HomeBase(), building->buildingConfigId)
                  : nullptr;
}

const TradingPostCaravanData* PostBoat::Caravan() const {
  const TradingPostData* data = Post();
  // The sign is tested before the cast. With two caravans, indexes 0 and 1 are valid, while 2
  // gives null, which the boat row shows as locked.
  const bool isValid = data && index >= 0 && static_cast<std::size_t>(index) < data->caravans.size();
  return isValid ? &data->caravans[index] : nullptr;
}

const TradingPostOrderData* PostBoat::Order(int order) const {
  const TradingPostCaravanData* caravan = Caravan();
  // A negative order becomes a huge index and fails the range check below.
  const auto index = static_cast<std::size_t>(order);
  return caravan && index < caravan->orders.size() ? &caravan->orders[index] : nullptr;
}

std::int32_t PostBoat::SecondsAway() const {
  const TradingPostCaravanData* caravan = Caravan();
  return caravan ? static_cast<std::int32_t>(TradingPostUtils::RemainingTime(*caravan)) : 0;
}

std::int32_t PostBoat::RushPrice() const {
  return LocalGameExchange::HCCostForSpeedup(SecondsAway(),
                                             BuildingConfig::BuildingRushCostType(*Building()->Config()));
}

void PostBoat::SendAway() const {
  const auto building = Building();
  if (!building) return;
  ZindleManager::TryCommand(std::make_shared<Zindle::TradingPost::TrashCaravan>(LocalPlayerUtils::HomeBase()->baseId,
                                                                                building->buildingConfigId, index));
}

void PostBoat::AskToSendAway(const Hux::Action<>& onSentAway) const {
  GenericModal::Open({.title = "ID_REQUEST_NEW_REQUIREMENTS",
                      .msg = "ID_REQUEST_NEW_REQUIREMENTS_MESSAGE",
                      .leftButtonText = "ID_YES",
                      .rightButtonText = "ID_NO"},
                     [boat = *this, onSentAway](bool isYes) {
                       // SendAway makes the same check but does not report it. Testing here keeps
                       // onSentAway from running when no command was sent.
                       if (!isYes || !boat.Building()) return;
                       boat.SendAway();
                       onSentAway();
                     });
}
