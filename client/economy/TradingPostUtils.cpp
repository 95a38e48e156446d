/*
 * Goes through the unlock rows in order and takes the gacha of the first one with the caravan's
 * boat; later rows for that boat are ignored.
 */
#include "client/economy/TradingPostUtils.h"

#include "client/economy/TradingPostData.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"

std::string_view TradingPostUtils::GetGachaForData(const TradingPostCaravanData& caravan) {
  for (const auto& [id, unlock] : RulesFacade::Instance().rules->TradingPostCaravansUnlocks) {
    if (unlock.boatId == caravan.boatId) return unlock.gacha;
  }
  return {};
}
