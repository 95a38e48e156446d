/*
 * Takes a tutorial module that waits for an army back to its target selection, so that the player
 * can send one again.
 */
#include "client/progression/tutorial/reactions/RefusedMarch.h"

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"

// An empty continueType is not enough to mean waiting for goods; the harvest module must be
// running, too.
static bool WaitsForArmy(const NUEStepsConfig& step, const NUEData& progress) {
  const bool waitsForGoods = step.continueType == "" && NUEUtils::IsRunning(progress, NUEUtils::NUE_MODULE_WM_HARVEST);
  return waitsForGoods || step.continueType == "AutoJoinCombat";
}

// Restarts the module at the step in which the player selects the target, since they know the explanations before it.
void ReturnToTargetSelection() {
  const NUEStore& tutorial = NUEStore::Instance();
  const NUEStepsConfig* step = tutorial.GetState()->NUEIsValid() ? tutorial.CurrentStep() : nullptr;
  NUEData* progress = tutorial.GetState()->nueData.get();
  if (!step || !WaitsForArmy(*step, *progress)) return;
  NUEUtils::StartModuleClientOnly(*progress, progress->currentModule);
  // The walk only reads the rules. The record stays at the step set by the restart, whose id
  // serves below if no selection step follows.
  for (step = tutorial.CurrentStep(); step && step->continueType != "WMSelection";) {
    step = RulesFacade::Instance().GetNUEStepsConfig(step->nextStepId);
  }
  NUETapBlocker::ContinueAtStep(step ? step->id : progress->currentStep);
}
