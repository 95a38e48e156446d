#pragma once

#include <atomic>
#include <cstdint>
#include <string_view>
#include <unordered_map>

#include "client/kernel/WylLogger.h"

namespace engine {
class Json;
}

namespace WylCommon {

// The registry of all named loggers. Its global threshold is a minimum for every logger. If it is forced, as by
// default, it also replaces the loggers' own thresholds.
class WylLumberjack {
 public:
  static constexpr std::string_view GlobalLoggerName = "global";

  static WylLumberjack& GetLumberjack();  // created on first use
  static void HelloLumberjack() { GetLumberjack(); }
  // Empties the registry. References to its loggers stay valid, but ignore the global threshold until the registry is
  // used again.
  static void ByeLumberjack();

  static WylLogger& GetLogger(std::string_view name) { return GetLumberjack().GetLoggerInstance(name); }
  WylLogger& GetLoggerInstance(std::string_view name);  // the global logger if `name` is empty

  static bool WetBlanketAllowsLogging(int sev);
  static int SevLabelToSevInt(std::string_view label);  // -1 for an unknown label
  static std::string_view SevIntToSevLabel(int sev);    // empty for an unknown severity

  static std::atomic<int> sevGlobal;
  static std::atomic<bool> sevGlobalForce;

  void LoadConfigSettings();  // applies the settings in the text asset Baseline/LumberjackSettings, if it exists
  // Applies settings in this form:
  // {"lumberjackSettings": {"logLevel": "warn", "logLevelForce": false, "loggerThresholds": [{"WylApp.Some": "info"}]}}
  // Throws std::runtime_error if the text has another form; settings read before the error stay in effect.
  void ApplySettings(std::string_view text);
  void DBG_DumpKnownLoggers();

 private:
  void RetroApplyForceLoggerSev();
  void LoadConfigSeverityTable(const engine::Json& thresholds);

  WylLogger* logGlobalLogger = nullptr;
  std::unordered_map<std::uint32_t, WylLogger*> mapLoggers;
};

}  // namespace WylCommon
