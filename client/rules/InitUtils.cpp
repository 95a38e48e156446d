/*
 * Combines three separately loaded data sets into one GameData, which is installed as a whole or
 * not at all.
 */
#include "client/rules/InitUtils.h"

#include <tuple>

#include "client/rules/BalanceDataManager.h"
#include "client/rules/data/GameData.h"
#include "client/rules/RulesManager.h"
#include "client/rules/WorldRulesManager.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"

bool InitUtils::IsLoading() {
  return RulesManager::Instance()->IsLoading() || WorldRulesManager::Instance()->IsLoading() ||
         BalanceDataManager::Instance()->IsLoading();
}

void InitUtils::InitMetaDataFacades() {
  const auto& rules = RulesManager::Instance()->rules;
  const auto& worldRules = WorldRulesManager::Instance()->worldRules;
  const auto& balanceData = BalanceDataManager::Instance()->balanceData;
  if (!rules || !worldRules || !balanceData) return;
  const std::tuple roots(rules, worldRules, balanceData);
  // Keeps the sets alive, so a new one cannot reuse the address of an old one and pass for
  // unchanged. It is set before the attempt, so contradictory sets are not tried again until one
  // of them changes.
  static std::remove_const_t<decltype(roots)> lastTried;  // data sets of the last attempt, successful or not
  if (!engine::SetIfChanged(lastTried, roots)) return;
  engine::Guarded("Inconsistent game data was not installed",
                  [&] { GameData::Install(std::make_shared<const GameData>(rules, worldRules, balanceData)); });
}
