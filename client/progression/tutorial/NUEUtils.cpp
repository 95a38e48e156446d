#include "client/progression/tutorial/NUEUtils.h"

#include <algorithm>

#include "client/progression/NUEData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"

NUEUtils::Answers NUEUtils::now;

bool NUEUtils::IsUnfindableNUEItem(std::string_view itemId) {
  using WorldShared::HarvestUtils;
  if (IsNUEIslandComplete()) return false;
  if (!WorldRulesFacade::Instance().worldRulesIndexer->worldHarvestableItemIds.contains(itemId)) return false;
  const WorldHarvestableConfig* harvestable = HarvestUtils::FindHarvestableConfigWithItem(itemId);
  if (!harvestable) return false;
  const std::string& type = HarvestUtils::GetHarvestableType(*harvestable, LocalPlayerUtils::EntityFaction());
  return type == "Hunt" || type == "Research";
}

void NUEUtils::StartModuleClientOnly(NUEData& progress, const std::string& moduleId) {
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(moduleId);
  if (!module) return;
  progress.currentModule = moduleId;
  progress.currentStep = module->firstStepId;
}

std::string NUEUtils::SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                      bool setModuleComplete) {
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(moduleId);
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(stepId);
  progress.currentStep = step ? step->nextStepId : std::string();
  progress.currentModule = moduleId;
  if (!module || (!progress.currentStep.empty() && !setModuleComplete)) return progress.currentStep;

  const auto complete = [&](const std::string& id) {
    if (std::ranges::find(progress.completed, id) == progress.completed.end()) progress.completed.push_back(id);
  };
  std::ranges::for_each(module->linkedModuleIds, complete);
  if (!module->repeatable) complete(module->refId);
  progress.currentModule.clear();
  StartModuleClientOnly(progress, module->startModuleOnComplete);
  return progress.currentStep;
}
