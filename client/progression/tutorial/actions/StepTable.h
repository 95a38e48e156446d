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

// What a row asks for, as its action gets it.
struct StepCall {
  NUEStore& store;
  const std::string& value;
  const std::vector<std::string> parts;  // of the value

  const std::string& Text(std::size_t part = 0) const;  // empty where there is none
  // These throw for what is no number, and where there is none unless something else is meant then.
  int Whole(std::size_t part = 0, std::optional<int> otherwise = {}) const;
  float Number(std::size_t part = 0) const;
};

struct StepAction {
  static constexpr int kAny = 99;

  std::string_view keyword;
  int fewest, most;  // parts that its value has
  void (*run)(const StepCall& call);
};
using StepTable = std::span<const StepAction>;

// ---- The table, in pieces: each lies in the file of this name
StepTable FlowActions();
StepTable OrderActions();
StepTable ScreenActions();
StepTable GuidanceActions();
StepTable CameraActions();
StepTable MapActions();
StepTable StageActions();
StepTable FilmActions();
StepTable BattleActions();

// The screens of "OpenUI". What follows a name in the row are the parts of its call.
StepTable OpenableScreens();
void HandleOpenUI(NUEStore& store, std::string_view uiName, std::vector<std::string> parameters);

// ---- For several of them
template <class T>
T FirstOf(const std::vector<T>& all) {
  return all.empty() ? T() : all.front();
}

// What a row asks for may have become impossible meanwhile: then nothing happens.
template <class Command, class... Args>
void Order(Args&&... args) {
  ZindleManager::TryCommand(std::make_shared<Command>(std::forward<Args>(args)...));
}

void LeadToAllianceLeader();
void RushAllCrafts(const BuildingData& building);
