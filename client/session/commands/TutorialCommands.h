#pragma once

#include <string>
#include <utility>

#include "client/session/ZindleCommand.h"

// Commands for the player's progress in the tutorial. Modules and steps are rows of the rules.
namespace Zindle::NUE {

struct StartNUEModule : ZindleCommand {
  std::string nueModuleId, firstStepId;

  explicit StartNUEModule(std::string nueModuleId) : nueModuleId(std::move(nueModuleId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&StartNUEModule::nueModuleId, &StartNUEModule::firstStepId>(type); }
};

// Gives the step's rewards, and starts the next step. The module ends after its last step, or immediately with
// `setModuleComplete`.
struct SetNUEStepComplete : ZindleCommand {
  std::string nextStepId, completedStep, nueModuleId;
  bool setModuleComplete = false;

  SetNUEStepComplete(std::string nueModuleId, std::string completedStep, bool setModuleComplete)
      : completedStep(std::move(completedStep)),
        nueModuleId(std::move(nueModuleId)),
        setModuleComplete(setModuleComplete) {}
  bool ExecuteClient() override;
  static void describe(auto& type) {
    Fields<&SetNUEStepComplete::nextStepId, &SetNUEStepComplete::completedStep, &SetNUEStepComplete::nueModuleId,
           &SetNUEStepComplete::setModuleComplete>(type);
  }
};

// Gives the player whatever is missing from the module's minimum resources.
struct NUEVerifyMinResources : ZindleCommand {
  std::string nueModuleId;

  explicit NUEVerifyMinResources(std::string nueModuleId) : nueModuleId(std::move(nueModuleId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&NUEVerifyMinResources::nueModuleId>(type); }
};

struct NUEFixupResources : ZindleCommand {
  bool ExecuteClient() override { return true; }
};

struct NUEClearForceRelocated : ZindleCommand {  // confirms that the player has seen where their base was moved
  bool ExecuteClient() override;
};

// ---- For developers

struct Debug_SetNUEModule : ZindleCommand {
  std::string nueModuleId;

  explicit Debug_SetNUEModule(std::string nueModuleId) : nueModuleId(std::move(nueModuleId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&Debug_SetNUEModule::nueModuleId>(type); }
};

struct Debug_SetNUEModuleComplete : ZindleCommand {
  std::string nueModuleId;  // one or more ids, separated by commas

  explicit Debug_SetNUEModuleComplete(std::string nueModuleId) : nueModuleId(std::move(nueModuleId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&Debug_SetNUEModuleComplete::nueModuleId>(type); }
};

struct Debug_SetNUEStep : ZindleCommand {
  std::string nueStepId;

  explicit Debug_SetNUEStep(std::string nueStepId) : nueStepId(std::move(nueStepId)) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&Debug_SetNUEStep::nueStepId>(type); }
};

struct Debug_ToggleNUEEnabled : ZindleCommand {
  bool enabled = false;

  explicit Debug_ToggleNUEEnabled(bool enabled) : enabled(enabled) {}
  bool ExecuteClient() override;
  static void describe(auto& type) { Fields<&Debug_ToggleNUEEnabled::enabled>(type); }
};

}  // namespace Zindle::NUE
