/*
 * Creates loggers by name, hands out the same one for the same name, and sets their thresholds
 * from JSON settings. Lookups go through GetLumberjack, which creates or revives the registry, and
 * then into a map guarded by one mutex. The global threshold and the force flag are atomics that
 * loggers read without that mutex. Emptying the registry drops the map but not the loggers, so
 * references held elsewhere keep working.
 */
#include "client/kernel/WylLumberjack.h"

#include <array>
#include <mutex>
#include <stdexcept>

#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Json.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Text.h"

namespace WylCommon {
namespace {

constexpr std::array<std::string_view, WYLLOG_MAX> strzSevLabels = {"trace", "debug", "info", "warn", "error"};
constexpr int sevDefault = WYLLOG_Verbose;

constinit std::mutex mutex;  // guards the registry and its map; constinit, because static initializers create loggers
// Atomic, because the severity check and the usual path of GetLumberjack read it without locking.
std::atomic<WylLumberjack*> self = nullptr;

// Loggers are never freed, because static objects and threads may use them until the process ends.
WylLogger* NewLogger(std::string_view name, int severity) {
  // Both callers hold the mutex, which this list needs while it grows. The loggers are allocated
  // one by one, so growth does not move them.
  static engine::NeverDestroyed<std::vector<std::unique_ptr<WylLogger>>> all;
  return all->emplace_back(std::make_unique<WylLogger>(name, severity)).get();
}

}  // namespace

std::atomic<int> WylLumberjack::sevGlobal = WYLLOG_Error;
std::atomic<bool> WylLumberjack::sevGlobalForce = true;

WylLumberjack& WylLumberjack::GetLumberjack() {
  if (WylLumberjack* present = self) return *present;
  std::lock_guard lock(mutex);
  // Checked again under the lock, since another thread may have created the registry between the
  // first check and here.
  if (!self) {
    static engine::NeverDestroyed<WylLumberjack> registry;
    // After ByeLumberjack the same registry object is used again, so the defaults must be restored
    // along with a new global logger.
    sevGlobal = WYLLOG_Error;
    sevGlobalForce = true;
    registry->logGlobalLogger = NewLogger(GlobalLoggerName, WYLLOG_Verbose);
    // Published last: a thread that sees the pointer without locking must find the global logger
    // already set.
    self = &*registry;
  }
  return *self;
}

void WylLumberjack::ByeLumberjack() {
  std::lock_guard lock(mutex);
  if (WylLumberjack* registry = self.exchange(nullptr)) registry->mapLoggers.clear();
}

WylLogger& WylLumberjack::GetLoggerInstance(std::string_view name) {
  std::lock_guard lock(mutex);
  if (name.empty() || name == GlobalLoggerName) return *logGlobalLogger;
  // A reference into the map: an unknown name inserts a null entry, which the next line fills. A
  // new logger starts at the global threshold if that is forced, otherwise at 0.
  WylLogger*& logger = mapLoggers[HashUtils::sGenHash(name)];
  if (!logger) logger = NewLogger(name, sevGlobalForce ? sevGlobal.load() : sevDefault);
  return *logger;
}

bool WylLumberjack::WetBlanketAllowsLogging(int sev) { return !self || sev >= sevGlobal; }

int WylLumberjack::SevLabelToSevInt(std::string_view label) {
  const std::string lowerLabel = engine::ToLower(engine::Trim(label));
  for (int sev = 0; sev < WYLLOG_MAX; ++sev) {
    if (strzSevLabels[sev] == lowerLabel) return sev;
  }
  // Written directly and not through a logger, so no threshold can hide it.
  WylLogger::LogMsg("Unrecognized severity threshold: " + std::string(label));
  return WYLLOG_Unknown;
}

std::string_view WylLumberjack::SevIntToSevLabel(int sev) {
  return sev >= 0 && sev < WYLLOG_MAX ? strzSevLabels[sev] : "";
}

void WylLumberjack::LoadConfigSettings() {
  const auto* settings = engine::resources::Find<engine::TextAsset>("Baseline/LumberjackSettings");
  if (settings) ApplySettings(settings->Text());
}

void WylLumberjack::ApplySettings(std::string_view text) {
  const auto [root, error] = engine::ReadJson(text);
  if (!root.IsTable()) throw std::runtime_error("the log settings are not a JSON object: " + error);
  // A JSON object without this key is accepted and changes nothing.
  if (!root.Has("lumberjackSettings")) return;
  const engine::Json& settings = root["lumberjackSettings"];
  if (!settings["logLevel"].IsText()) throw std::runtime_error("the log settings have no logLevel");

  sevGlobal = SevLabelToSevInt(settings["logLevel"].Text());
  // Must be known before the table below is read, because individual thresholds are skipped while
  // the global one is forced.
  sevGlobalForce = settings["logLevelForce"].Bool();
  if (sevGlobalForce) RetroApplyForceLoggerSev();
  if (settings.Has("loggerThresholds")) LoadConfigSeverityTable(settings["loggerThresholds"]);
}

void WylLumberjack::RetroApplyForceLoggerSev() {
  std::lock_guard lock(mutex);
  // Reaches the named loggers only; the global logger is not in the map and keeps its own
  // threshold.
  for (const auto& [id, logger] : mapLoggers) logger->SetSeverityThreshold(sevGlobal);
}

void WylLumberjack::LoadConfigSeverityTable(const engine::Json& thresholds) {
  if (!thresholds.IsList()) throw std::runtime_error("the log settings' loggerThresholds are not a list");
  for (const engine::Json& entry : thresholds.Items()) {
    // An empty entry is tolerated when labels are ignored anyway; otherwise the next check rejects
    // it.
    if (entry.IsTable() && entry.Size() == 0 && sevGlobalForce) continue;
    if (!entry.IsTable() || entry.Size() == 0) throw std::runtime_error("an entry of loggerThresholds names no logger");
    // Only the last member counts: {"A": "info", "B": "warn"} sets B and leaves A alone.
    const auto& [name, label] = entry.Members().back();
    // Creates the logger if needed, even when its label is then ignored. GetLogger locks the
    // mutex, so this loop must not hold it.
    WylLogger& logger = GetLogger(name);
    if (sevGlobalForce) continue;
    const int sev = SevLabelToSevInt(label.Text());
    if (sev != WYLLOG_Unknown) logger.SetSeverityThreshold(sev);
  }
}

void WylLumberjack::DBG_DumpKnownLoggers() {
  std::unique_lock lock(mutex);
  // The copied pointers stay valid without the lock, even if the registry is emptied meanwhile,
  // because loggers are never freed.
  const auto loggers = mapLoggers;
  lock.unlock();  // log listeners may call GetLogger, which locks the mutex
  WylLogger::LogMsg("~~ Lumberjack: Dump known loggers - Begun ~~");
  for (const auto& [id, logger] : loggers) WylLogger::LogMsg(logger->ToString());
  WylLogger::LogMsg("~~ Lumberjack: Dump known loggers - Ended ~~");
}

}  // namespace WylCommon
