#pragma once

#include <cstdint>
#include <string>
#include <vector>

// How far the player has come in the tutorial. The tutorial changes it in place, and reports to the backend through
// commands.
struct NUEData {
  bool enabled = false;  // false: this player has no tutorial
  bool chosenFaction = false;
  std::string currentModule;  // id of the running module's row; empty if none runs
  std::string currentStep;
  std::vector<std::string> completed;  // completed modules, by the ids that both factions share
  std::vector<std::string> currentHudVisibility;
  bool forceRelocated = false;  // true: the base was moved, so the next start shows the map
  bool limboed = false;         // set by the server; a step can wait for it ("Limboed")
  bool uiReady = false;         // the target of the current step is on the screen
  std::int32_t version = 0;     // version of the tutorial that the player began with; 0 counts as 1

  static void describe(auto& type) {
    Fields<&NUEData::enabled, &NUEData::chosenFaction, &NUEData::currentModule, &NUEData::currentStep,
           &NUEData::completed, &NUEData::currentHudVisibility, &NUEData::forceRelocated, &NUEData::limboed,
           &NUEData::uiReady, &NUEData::version>(type);
  }
};
