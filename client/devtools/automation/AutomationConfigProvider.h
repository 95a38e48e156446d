#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/scene/Routine.h"

namespace Vardel::Gorvane {

// What a test harness tells the game that it starts, by variables of its environment.
struct AutomationConfigProvider {
  static std::string AutomationConfigUrl() { return GetCustomTestSetting("automationConfigUrl"); }
  static std::string HalvaneUrl();  // where the automation service is; empty when nobody says
  static std::int32_t AutomationRunNumber();  // from 1 on where a run goes on with what an earlier one has measured
  static std::string RunId() { return GetCustomTestSetting("runId"); }
  static std::string DeviceUdid() { return GetCustomTestSetting("deviceUdid"); }
  static std::string GetCustomTestSetting(const char* key);  // any other one; empty when it is absent

  // Downloads AutomationConfigUrl. The handler hears its text, if there is one.
  static engine::Routine GetAutomationConfig(std::function<void(const std::string& text)> handler);
};

}  // namespace Vardel::Gorvane
