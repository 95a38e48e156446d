/*
 * Applies the tutorial commands to the progress record that Progress() finds in NUEDataManager.
 * The regular commands do their lookups first and refuse by throwing, then hand goods to
 * ClientRedeemerService, and then let NUEUtils move the player on. The commands for developers
 * write the progress directly or through TutorialRules, and request no goods here. Results such as
 * firstStepId and nextStepId stay in the command, so that the code that queued it can read them
 * afterwards.
 */
#include "client/session/commands/TutorialCommands.h"

#include "client/kernel/WylLogger.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/progression/TutorialRules.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"

namespace Zindle::NUE {

REGISTER_CLASS(StartNUEModule, ZindleCommand);
REGISTER_CLASS(SetNUEStepComplete, ZindleCommand);
REGISTER_CLASS(NUEVerifyMinResources, ZindleCommand);
// Its ExecuteClient stands in the header and changes nothing on the client.
REGISTER_CLASS(NUEFixupResources, ZindleCommand);
REGISTER_CLASS(NUEClearForceRelocated, ZindleCommand);
REGISTER_CLASS(Debug_SetNUEModule, ZindleCommand);
REGISTER_CLASS(Debug_SetNUEModuleComplete, ZindleCommand);
REGISTER_CLASS(Debug_SetNUEStep, ZindleCommand);
REGISTER_CLASS(Debug_ToggleNUEEnabled, ZindleCommand);

namespace {

WylCommon::WylLogger& TutorialLog() { return WylCommon::WylLogger::GetLogger<NUEUtils>(); }

// Returns a reference to the manager's own record, so that assignments through it change the
// stored progress. Refuse throws, which is why nothing is returned after it.
NUEData& Progress() {
  const auto* manager = Hux::Zentro::Hub::Find<NUEDataManager>();
  if (manager && manager->Data()) return *manager->Data();
  Refuse("The player's progress in the tutorial is not loaded");
}

// Can also be called just for its check, with the result ignored, as SetNUEStepComplete does.
const NUEModulesConfig& RequireModule(std::string_view id) {
  if (const NUEModulesConfig* config = RulesFacade::Instance().GetNUEModuleConfig(id)) return *config;
  Refuse("The tutorial has no module {}", id);
}

// Returns how many of the good the player has; negative for types that can't be counted.
std::int64_t CountOwned(const RedeemerObject& good) {
  if (good.type == RedeemerUtil::INVENTORY_REDEEMER) return LocalPlayerUtils::GetInventoryCount(good.data);
  if (good.type == RedeemerUtil::RESOURCE_REDEEMER) return LocalPlayerUtils::GetResourceAmount(good.data);
  TutorialLog().Error("NUEVerifyMinResources does not handle redeemer type {}", good.type);
  return -1;
}

}  // namespace

bool StartNUEModule::ExecuteClient() {
  NUEData& progress = Progress();
  NUEUtils::StartModuleClientOnly(progress, nueModuleId);
  // Must be read after the module has started, because the call above sets the current step.
  firstStepId = progress.currentStep;
  return true;
}

bool SetNUEStepComplete::ExecuteClient() {
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(completedStep);
  if (!step) {
    TutorialLog().Error("SetNUEStepComplete failed to find config for completed save step {}", completedStep);
    Refuse("The tutorial has no step {}", completedStep);
  }
  NUEData& progress = Progress();
  // Checks the module before any reward is given. If it threw after RedeemAndSpend, the player
  // would keep the goods while the step stayed open.
  RequireModule(nueModuleId);
  if (!step->saveRedeemers.empty()) {
    RedeemerPayload payload = MakePayload(*this);
    payload.redeems = step->saveRedeemers;
    ClientRedeemerService::Instance().RedeemAndSpend(payload);
  }
  // Moves on after the rewards, so a failed redemption leaves the progress as it was. The next
  // step may belong to another module: in the test, finishing "s2" of "m1" returns "s3", the first
  // step of "m2".
  nextStepId = NUEUtils::SetStepComplete(progress, nueModuleId, completedStep, setModuleComplete);
  return true;
}

bool NUEVerifyMinResources::ExecuteClient() {
  const NUEModulesConfig* config = RulesFacade::Instance().GetNUEModuleConfig(nueModuleId);
  if (!config) {
    TutorialLog().Error("NUEVerifyMinResources failed to find config for moduleId {}", nueModuleId);
    Refuse("The tutorial has no module {}", nueModuleId);
  }
  RedeemerPayload payload = MakePayload(*this);
  // Asks CountOwned for each minimum and keeps the shortfall. If a module wants 20 hc and the
  // player has 99, no hc is added.
  payload.redeems = TutorialRules::MissingResources(*config, CountOwned);
  for (const RedeemerObject& good : payload.redeems) {
    TutorialLog().Info("NUE requirements need: {} {}", good.quantity, good.data);
  }
  if (!payload.redeems.empty()) ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

bool NUEClearForceRelocated::ExecuteClient() {
  // Clears `limboed` along with the flag that gives the command its name.
  Progress().forceRelocated = Progress().limboed = false;
  return true;
}

bool Debug_SetNUEModule::ExecuteClient() {
  NUEData& progress = Progress();
  const NUEModulesConfig* config = RulesFacade::Instance().GetNUEModuleConfig(nueModuleId);
  progress.currentModule = nueModuleId;
  // Accepts an id without a row too: the module is set, and the step becomes empty.
  progress.currentStep = config ? config->firstStepId : std::string();
  return true;
}

bool Debug_SetNUEModuleComplete::ExecuteClient() {
  TutorialRules::SetModulesComplete(Progress(), nueModuleId);
  return true;
}

bool Debug_SetNUEStep::ExecuteClient() {
  // Leaves currentModule alone. To jump to a step of another module, run Debug_SetNUEModule first,
  // because it overwrites currentStep.
  Progress().currentStep = nueStepId;
  return true;
}

bool Debug_ToggleNUEEnabled::ExecuteClient() {
  Progress().enabled = enabled;
  return true;
}

}  // namespace Zindle::NUE
