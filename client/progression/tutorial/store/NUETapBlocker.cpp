#include "client/progression/tutorial/store/NUETapBlocker.h"

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

bool NUETapBlocker::IsInterrupted() {
  constexpr std::string_view kModalsAbove[] = {"ItemModal", "GenericModal", "GenericTriButtonModal"};
  const auto* windows = Hux::WindowManager::Instance();
  if (!windows) return false;
  const auto top = windows->Peek(QueltWindowLayer::Modal());
  if (top && engine::Contains(kModalsAbove, top->name)) return true;
  if (windows->Peek(QueltWindowLayer::Critical())) return true;  // such as the question whether to leave the game
  const NUEStepsConfig* step = NUEStore::Instance().CurrentStep();
  return step && engine::ContainsText(step->type, "NoWindows") && (top || UIUtils::ArePopupsOpen());
}

bool NUETapBlocker::IsBlockingTaps() {
  const NUEStore& tutorial = NUEStore::Instance();
  const NUEStepsConfig* step = tutorial.GetState()->NUEIsValid() ? tutorial.CurrentStep() : nullptr;
  return step && step->wantsClickBlocker && !IsInterrupted();
}

static bool BlocksOtherTaps(const NUEStepsConfig& step) {
  return step.wantsClickBlocker && step.continueType != "TapAnywhere";
}

// Returns the last step before `stepId` in which the player could move freely.
static std::string FindLastFreeStep(std::string_view stepId) {
  for (std::string currentId(stepId);;) {
    std::string previousId = NUEUtils::GetAPreviousStepId(currentId, 1);
    const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(previousId);
    if (previousId == currentId || !step || !BlocksOtherTaps(*step)) return previousId;
    currentId = std::move(previousId);
  }
}

void NUETapBlocker::ContinueAtStep(const std::string& stepId) {
  NUEStore& tutorial = NUEStore::Instance();
  tutorial.SetState(tutorial.GetState()->WithDelay(0));  // the step that the player leaves may have had a time limit
  tutorial.GetState()->nueData->currentStep = stepId;
  tutorial.MutableState().UpdateNUEValid();
  tutorial.StartupNUE();
}

// Repairs the module as after a restart. If that changes nothing, goes back to a step in which the player can move
// freely, to lead them to the button again.
void NUETapBlocker::RecoverLostButton() {
  NUEData& progress = *NUEStore::Instance().GetState()->nueData;
  const std::string stepId = progress.currentStep;
  engine::log::Info("The tutorial has lost the button of {}", stepId);
  NUEUtils::FixupModules(progress, /*onStartup=*/true);
  ContinueAtStep(progress.currentStep == stepId ? FindLastFreeStep(stepId) : progress.currentStep);
}
