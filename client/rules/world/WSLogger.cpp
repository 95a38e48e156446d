/*
 * Writes the log lines of the world's rules to standard output. The manager creates loggers by
 * name and hands out references, which stay valid because it never removes a logger. A message
 * passes the logger's own threshold and the global one, then Write adds time, tag, level mark and
 * continent id. The manager's mutex guards the map, the continent id and the force flag, while the
 * thresholds are atomic so that they can be checked without it.
 */
#include "client/rules/world/WSLogger.h"

#include <fmt/format.h>

#include <array>
#include <cstdio>
#include <streambuf>

#include "engine/core/DateTime.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Text.h"

namespace WorldShared {
namespace {

// Indexed by Severity, so the order must match that enum.
constexpr std::array<std::string_view, 6> kLevelMarks = {"|T|", "|D|", "|I|", "|W|", "|E|", "|A|"};
// The index of a word is its Severity. "always" is missing because ConfigSays treats it
// separately.
constexpr std::array<std::string_view, 5> kLevelWords = {"trace", "debug", "info", "warn", "error"};

// Components that only the server has. Trace and debug messages from them are dropped, unless a threshold is forced.
constexpr std::array<std::string_view, 26> kQuietLoggers = {
    "Vivu.FrayController",
    "Vivu.FrayService",
    "WorldServer.BotController",
    "WorldServer.CombatBedlam",
    "WorldServer.CombatContext",
    "WorldServer.CombatController",
    "WorldServer.CombatService",
    "WorldServer.CommandController",
    "WorldServer.CommanderRecoveryController",
    "WorldServer.FrayController",
    "WorldServer.FrayService",
    "WorldServer.HarvestableSpawnHandler",
    "WorldServer.HarvestingController",
    "WorldServer.InitService",
    "WorldServer.MainClass",
    "WorldServer.MovementController",
    "WorldServer.PortalCacheService",
    "WorldServer.ProgRegistryService",
    "WorldServer.RallyNPCSpawnHandler",
    "WorldServer.RequestService",
    "WorldServer.SectorMap",
    "WorldServer.ServerHarvestUtils",
    "WorldServer.SpawnerController",
    "WorldServer.StartupUtils",
    "WorldServer.WhitelistController",
    "WorldServer.ZoneBasedSpawnerActivator",
};

// "WorldShared.OpenHexMap" becomes "..........OpenHexMap", so that messages are aligned.
std::string LoggerTag(std::string_view name) {
  // The dot stays in the tag and counts towards the width of 20. Longer names are not cut.
  const std::size_t dot = name.rfind('.');
  return fmt::format("{:.>20}", dot == name.npos ? name : name.substr(dot));
}

std::string TimeStamp() {  // "2021-03-04T00:00:05.007Z"
  using namespace std::chrono;
  // Cut to milliseconds first, so that the subseconds print as three digits.
  const auto now = floor<milliseconds>(engine::UtcNow());
  const auto midnight = floor<days>(now);
  const year_month_day date = midnight;
  const hh_mm_ss time(now - midnight);
  return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}.{:03}Z", static_cast<int>(date.year()),
                     static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), time.hours().count(),
                     time.minutes().count(), time.seconds().count(), time.subseconds().count());
}

std::string WithContinent(std::string line, std::string_view cid) {
  if (!cid.empty()) line += fmt::format(" [cid={}]", cid);
  return line;
}

// A stream that is its own buffer. The streambuf base is listed first so that it is constructed
// before std::ostream receives it. No buffer area is set, so each character arrives in `overflow`,
// and text without a final newline waits in `line_`.
class DebugWriter : std::streambuf, public std::ostream {
 public:
  explicit DebugWriter(WSLogger& logger) : std::ostream(this), logger_(logger) {}

 private:
  int overflow(int character) override {
    if (character == '\n') {
      // `line_` is emptied even if debug messages are disabled. The text is passed without
      // arguments, so braces in it are not read as a format.
      logger_.Debug(std::exchange(line_, {}));
    } else {
      line_ += static_cast<char>(character);
    }
    return character;
  }

  WSLogger& logger_;
  std::string line_;
};

}  // namespace

std::atomic<int> WSLoggerManager::sevGlobal = SEV_TRACE;
std::function<void()> WSLoggerManager::ErrorCounterHook;

WSLoggerManager& WSLoggerManager::Instance() {
  static engine::NeverDestroyed<WSLoggerManager> manager;
  return *manager;
}

WSLogger& WSLoggerManager::GetLogger(std::string_view name) {
  // Held over both lookup and creation, so that two threads asking for the same new name get the
  // same logger.
  const std::lock_guard lock(mutex_);
  if (WSLogger* logger = engine::FindByKey(mapLoggers_, name)) return *logger;
  return *mapLoggers_.emplace(name, std::make_unique<WSLogger>(name, InitialThreshold(name))).first->second;
}

// Reads the force flag, so the caller must hold `mutex_`.
int WSLoggerManager::InitialThreshold(std::string_view name) const {
  if (flagForceUseGlobalSev_) return sevGlobal;
  return engine::Contains(kQuietLoggers, name) ? SEV_INFO : SEV_TRACE;
}

// An unknown word means "trace". Nothing is announced if the level stays the same and is not
// forced.
void WSLoggerManager::ConfigSays(std::string_view globalSevFilter, bool forceAllLoggersToGlobalSev) {
  const std::string word = engine::ToLower(globalSevFilter);
  const int index = engine::IndexOf(kLevelWords, word);
  int level = index < 0 ? SEV_TRACE : index;
  if (word == "always") level = SEV_ERROR;
  if (level != sevGlobal || forceAllLoggersToGlobalSev) {
    sevGlobal = SEV_INFO;  // so that the next line is always written
    GetGlobalLogger().Info(forceAllLoggersToGlobalSev ? "Config is forcing all log filters to '{0}'"
                                                      : "Config is setting global log filter to '{0}'",
                           globalSevFilter);
    sevGlobal = level;
  }
  {
    // Locked only now, because GetGlobalLogger above takes the same non-recursive mutex. The flag
    // is set before the existing loggers are updated, so a logger created in between already
    // starts with the forced level.
    const std::lock_guard lock(mutex_);
    flagForceUseGlobalSev_ = forceAllLoggersToGlobalSev;
  }
  if (forceAllLoggersToGlobalSev) RetroForceSetSevExistingLoggers();
}

// Overwrites the loggers' own thresholds without keeping them, so a later unforced ConfigSays does
// not bring them back.
void WSLoggerManager::RetroForceSetSevExistingLoggers() {
  const std::lock_guard lock(mutex_);
  for (const auto& [name, logger] : mapLoggers_) logger->ForceSetSev(sevGlobal);
}

void WSLoggerManager::SetContinentId(std::string_view cid) {
  const std::lock_guard lock(mutex_);
  CID_ = cid;
}

// Returns a copy, because another thread may replace the id once the lock is released.
std::string WSLoggerManager::ContinentId() const {
  const std::lock_guard lock(mutex_);
  return CID_;
}

WSLogger::WSLogger(std::string_view name, int severity) : tag_(LoggerTag(name)), sevLocal_(severity) {}

// Must not be called with the manager's mutex held, because ContinentId locks it. `level` must be
// a Severity, or `at` throws.
void WSLogger::Write(int level, std::string_view message) const {
  const std::string_view mark = kLevelMarks.at(level);
  // Messages at SEV_ALWAYS are not counted as errors.
  if (level == WSLoggerManager::SEV_ERROR && WSLoggerManager::ErrorCounterHook) {
    engine::Guarded("WSLoggerManager.ErrorCounterHook", WSLoggerManager::ErrorCounterHook);
  }
  const std::string line = WithContinent(fmt::format("{}:[{}]{} {}", TimeStamp(), tag_, mark, message),
                                         WSLoggerManager::Instance().ContinentId());
  // The newline is added after escaping, as it must stay a real one. Line and newline go out in
  // one call, so that lines from several threads do not mix.
  std::fputs((engine::log::EscapeControlCharacters(line) + "\n").c_str(), stdout);
  std::fflush(stdout);  // the last lines before a crash matter most
}

std::ostream& WSLogger::GetTextWriterWrapper() {
  // Threads that race for the first call still get one and the same writer.
  std::call_once(hasWriter_, [this] { writer_ = std::make_unique<DebugWriter>(*this); });
  return *writer_;
}

// Only builds the text and writes nothing. It uses `Log::CID`, which is set separately from the
// manager's continent id.
std::string Log::GetLogTemplate(std::string_view text) {
  return WithContinent(fmt::format("{}: {}", TimeStamp(), text), CID);
}

// Keeps the reference, so that the mutex and the lookup by name are needed only once.
WSLogger& Log::Global() {
  static WSLogger& global = WSLoggerManager::Instance().GetGlobalLogger();
  return global;
}

}  // namespace WorldShared
