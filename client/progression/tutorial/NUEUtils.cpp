/*
 * Tells whether an item is out of reach while the player is still on the instanced tutorial map,
 * and hands progress changes to TutorialRules, which gets the caller's record by reference.
 */
#include "client/progression/tutorial/NUEUtils.h"

#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/progression/TutorialRules.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"

NUEUtils::Answers NUEUtils::now;

bool NUEUtils::IsUnfindableNUEItem(std::string_view itemId) {
  using WorldShared::HarvestUtils;
  if (IsNUEIslandComplete()) return false;
  // Items outside this index return early as not unfindable, before the search for a config.
  if (!WorldRulesFacade::Instance().worldRulesIndexer->worldHarvestableItemIds.contains(itemId)) return false;
  const WorldHarvestableConfig* harvestable = HarvestUtils::FindHarvestableConfigWithItem(itemId);
  if (!harvestable) return false;
  // The type is resolved for the player's own faction, so the answer is valid for this player and
  // not for the item in general.
  const std::string& type = HarvestUtils::GetHarvestableType(*harvestable, LocalPlayerUtils::EntityFaction());
  return type == "Hunt" || type == "Research";
}

void NUEUtils::StartModuleClientOnly(NUEData& progress, const std::string& moduleId) {
  TutorialRules::StartModule(progress, moduleId);
}

std::string NUEUtils::SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                      bool setModuleComplete) {
  return TutorialRules::SetStepComplete(progress, moduleId, stepId, setModuleComplete);
}
