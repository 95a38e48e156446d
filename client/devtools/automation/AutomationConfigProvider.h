#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/scene/Routine.h"

namespace Vardel::Gorvane {

// Settings that a test harness passes to the game in environment variables.
struct AutomationConfigProvider {
  static std::string AutomationConfigUrl() { return GetCustomTestSetting("automationConfigUrl"); }
  static std::string HalvaneUrl();            // root URL of the automation service; empty if none is configured
  static std::int32_t AutomationRunNumber();  // 1 or more: this run continues the measurements of an earlier one
  static std::string RunId() { return GetCustomTestSetting("runId"); }
  static std::string DeviceUdid() { return GetCustomTestSetting("deviceUdid"); }
  static bool CaptureDetailedMetrics() { return false; }
  static bool ReportDeviceInfo() { return false; }
  static bool FlushLogs() { return false; }
  static bool SuppressAds() { return false; }
  static std::string GetCustomTestSetting(const char* key);  // any other setting; empty if it is not set

  // Downloads AutomationConfigUrl and passes the text to the handler. After a failure the handler is not called.
  static engine::Routine GetAutomationConfig(std::function<void(const std::string& text)> handler);
};

}  // namespace Vardel::Gorvane
