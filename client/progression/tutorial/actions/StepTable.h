#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/session/ZindleManager.h"

class NUEStore;
struct BuildingData;

// What an action receives from the step's row.
struct StepCall {
  NUEStore& store;
  const std::string& value;
  const std::vector<std::string> parts;  // the value, split at its bars

  const std::string& Text(std::size_t part = 0) const;  // empty if there is no such part
  // Returns a part as a number, or `defaultValue` if the part is missing. Throws if it is not a whole number, or
  // missing without a default.
  int Integer(std::size_t part = 0, std::optional<int> defaultValue = {}) const;
  float Number(std::size_t part = 0) const;  // throws if the part is missing or not a number
};

struct StepAction {
  static constexpr int kUnlimited = 99;

  std::string_view keyword;
  int minParts;  // minimum number of parts in its value
  int maxParts;  // maximum number of parts
  void (*run)(const StepCall& call);
};
using StepTable = std::span<const StepAction>;

// ---- All actions, by the file that has them
StepTable FlowActions();
StepTable OrderActions();
StepTable ScreenActions();
StepTable GuidanceActions();
StepTable CameraActions();
StepTable MapActions();
StepTable StageActions();
StepTable CinematicActions();
StepTable BattleActions();

// Returns the screens of "OpenUI". Their calls receive the parts that follow the screen's name in the row.
StepTable OpenableScreens();
void HandleOpenUI(NUEStore& store, std::string_view uiName, std::vector<std::string> parameters);

// ---- Shared helpers
template <class T>
T FirstOf(const std::vector<T>& all) {
  return all.empty() ? T() : all.front();
}

// Sends a command. If it is not possible now, that is only logged.
template <class Command, class... Args>
void SendCommand(Args&&... args) {
  ZindleManager::TryCommand(std::make_shared<Command>(std::forward<Args>(args)...));
}

void LeadToAllianceLeader();
void RushAllCrafts(const BuildingData& building);
