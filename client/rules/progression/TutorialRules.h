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
  // How a step of the tutorial leaves a commander, by its row: "cmdr_tl_sahri|0.5".
  struct Wound {
    std::string commanderId;
    float health = 0;
  };
  static std::optional<Wound> WoundOf(std::string_view stepId);

  // ---- The player's record goes on. A module without a row is not begun.
  static void StartModule(NUEData& progress, const std::string& moduleId);
  // Answers the next step. The module ends with its last one, or where `setModuleComplete`.
  static std::string SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                     bool setModuleComplete);
  static void SetModulesComplete(NUEData& progress, std::string_view moduleIds);  // with commas between; none runs then

  // By how many percent armies are faster on the island: a newcomer has nothing else to do meanwhile.
  static constexpr int kHaste = 200;

  // The steps of a module, in their order.
  static std::vector<std::string> StepsOf(const NUEModulesConfig& module);

  static constexpr std::string_view kLeavesIsland = "54";  // the last module of the road, by the id that both sides share
  static bool IsDone(const NUEData& progress, std::string_view refId);
  // A client need not say that a module begins, and tells of a step only after what that does. So the module counts as
  // under way from the end of those before it until its own.
  static bool CanRun(const NUEData& progress, const NUEModulesConfig& module);
  // Whether a module that can run finishes what the player makes: that costs him nothing.
  static bool FinishesCrafts(const NUEData& progress, std::string_view faction);

  // What a player lacks of the least that a module needs. `held` is negative for what is not counted.
  using Count = std::function<std::int64_t(const RedeemerObject& good)>;
  static std::vector<RedeemerObject> Missing(const NUEModulesConfig& module, const Count& held);
};
