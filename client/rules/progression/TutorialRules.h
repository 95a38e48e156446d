#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

struct NUEData;
struct NUEModulesConfig;

struct TutorialRules {
  // A commander's health after a step of the tutorial, read from the step's row: "cmdr_tl_sahri|0.5".
  struct CommanderHealth {
    std::string commanderId;
    float health = 0;
  };
  static std::optional<CommanderHealth> FindHealthAfterStep(std::string_view stepId);

  // ---- The player's progress
  static void StartModule(NUEData& progress, const std::string& moduleId);  // ignores unknown modules
  // Returns the next step. The module ends after its last step, or if `setModuleComplete` is true. The module that
  // follows it, if any, then starts.
  static std::string SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                     bool setModuleComplete);
  // Completes the modules in a comma-separated list. No module is running afterwards.
  static void SetModulesComplete(NUEData& progress, std::string_view moduleIds);

  // Returns the steps of a module, in their order.
  static std::vector<std::string> StepsOf(const NUEModulesConfig& module);

  static constexpr std::string_view kLastIslandModule = "54";  // `refId` of the last module on the island
  // `refId` is NUEModulesConfig::refId, which the variants of a module for both factions share.
  static bool IsModuleCompleted(const NUEData& progress, std::string_view refId);
  // Clients may begin a module without reporting it, and report a step only after its effects. So a module can run from
  // when its prerequisites are complete until it is complete.
  static bool CanRun(const NUEData& progress, const NUEModulesConfig& module);

  // Returns what the player lacks of a module's minimum resources. `countOf` returns a negative number for goods that
  // are not counted.
  using GoodsCounter = std::function<std::int64_t(const RedeemerObject& good)>;
  static std::vector<RedeemerObject> MissingResources(const NUEModulesConfig& module, const GoodsCounter& countOf);
};
