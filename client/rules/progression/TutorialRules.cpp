/*
 * Moves a player through the tutorial, whose modules are chains of steps linked by their next
 * step. The progress record holds the running module, its current step and the `refId`s of
 * completed modules. Finishing a step moves to the next one or ends the module, which records it
 * and starts its successor. The other functions answer questions from the rows and the progress
 * without changing either.
 */
#include "client/rules/progression/TutorialRules.h"

#include <algorithm>
#include <stdexcept>

#include "client/rules/data/GameData.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/progression/NUEData.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

// Adds a `refId` at most once, so completing a module again leaves no duplicate.
static void Complete(NUEData& progress, const std::string& refId) {
  if (!TutorialRules::IsModuleCompleted(progress, refId)) progress.completed.push_back(refId);
}

std::optional<TutorialRules::CommanderHealth> TutorialRules::FindHealthAfterStep(std::string_view stepId) {
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(stepId);
  std::string_view value = step ? std::string_view(step->exitActionValue) : std::string_view();
  if (value.find('|') == std::string_view::npos) return {};
  // The order of the two reads matters: the first takes the id off the front of `value`, and the
  // second reads what remains. "cmdr_tl_sahri|0.5" gives that id and 0.5; a remainder that is not
  // a number gives 0.
  const std::string commanderId(engine::TakeUntil('|', value));
  return CommanderHealth{commanderId,
                         static_cast<float>(engine::TextToNumber(engine::TakeUntil('|', value)).value_or(0))};
}

void TutorialRules::StartModule(NUEData& progress, const std::string& moduleId) {
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(moduleId);
  if (!module) return;
  progress.currentModule = moduleId;
  progress.currentStep = module->firstStepId;
}

std::string TutorialRules::SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                           bool setModuleComplete) {
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(moduleId);
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(stepId);
  // An unknown step has no successor, so it ends the module just as the last step does.
  progress.currentStep = step ? step->nextStepId : std::string();
  progress.currentModule = moduleId;
  if (!module || (!progress.currentStep.empty() && !setModuleComplete)) return progress.currentStep;

  for (const std::string& refId : module->linkedModuleIds) Complete(progress, refId);
  // A repeatable module is not recorded under its own `refId`, so its completion does not make
  // CanRun refuse it.
  if (!module->repeatable) Complete(progress, module->refId);
  // StartModule changes nothing if there is no successor, so the finished module has to be cleared
  // first.
  progress.currentModule.clear();
  StartModule(progress, module->startModuleOnComplete);
  return progress.currentStep;
}

void TutorialRules::SetModulesComplete(NUEData& progress, std::string_view moduleIds) {
  // The changes go to a copy, so an unknown id later in the list throws without leaving `progress`
  // half changed.
  NUEData next = progress;
  for (const std::string_view id : engine::Split(moduleIds, ',')) {
    const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(id);
    if (!module) throw std::runtime_error("The tutorial has no module " + std::string(id));
    Complete(next, module->refId);
  }
  next.currentModule.clear();
  next.currentStep.clear();
  progress = std::move(next);
}

std::vector<std::string> TutorialRules::StepsOf(const NUEModulesConfig& module) {
  std::vector<std::string> steps;
  const auto* step = RulesFacade::Instance().GetNUEStepsConfig(module.firstStepId);
  // Stops at a step already listed, so steps that link back in a circle cannot loop forever.
  while (step && !engine::Contains(steps, step->id)) {
    steps.push_back(step->id);
    step = RulesFacade::Instance().GetNUEStepsConfig(step->nextStepId);
  }
  return steps;
}

bool TutorialRules::IsModuleCompleted(const NUEData& progress, std::string_view refId) {
  return engine::Contains(progress.completed, refId);
}

bool TutorialRules::CanRun(const NUEData& progress, const NUEModulesConfig& module) {
  return !IsModuleCompleted(progress, module.refId) &&
         std::ranges::all_of(module.preReqIds, [&](const std::string& id) {
           // Prerequisites are module ids but completion is stored by `refId`, so each id is
           // translated through its row. A prerequisite without a row blocks the module.
           const NUEModulesConfig* requiredModule = RulesFacade::Instance().GetNUEModuleConfig(id);
           return requiredModule && IsModuleCompleted(progress, requiredModule->refId);
         });
}

std::vector<RedeemerObject> TutorialRules::MissingResources(const NUEModulesConfig& module,
                                                            const GoodsCounter& countOf) {
  std::vector<RedeemerObject> missing;
  for (const RedeemerObject& required : module.minResources) {
    const std::int64_t owned = countOf(required);
    // If 100 are required and 30 are owned, 70 are reported as missing.
    if (owned >= 0 && owned < required.quantity)
      missing.push_back({required.type, required.data, required.quantity - owned});
  }
  return missing;
}
