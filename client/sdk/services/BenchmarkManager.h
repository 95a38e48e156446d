#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Tells the backend of the device, and of how long the game takes to load. Where the backend wants it, it also measures
// how fast the device is: once, and beside the game.
class BenchmarkManager : public SubSystem {
 public:
  // Measures one stretch of time with named moments in it, and can be halted. Main thread.
  class LoadTimer {
   public:
    LoadTimer(std::string name, bool start) { Reset(std::move(name), start); }
    void Reset(std::string name, bool start);
    void Start() { Pause(false); }
    void Pause(bool pause);
    void AddLabel(std::string_view name, std::string_view metadata = {});
    void End();  // reports it

   private:
    std::int64_t ElapsedMilliseconds() const;

    std::string _name;
    Json _events;
    std::int64_t _startTime = 0;                                      // since boot, in milliseconds
    std::chrono::steady_clock::duration _elapsed{};                   // before it was last started
    std::optional<std::chrono::steady_clock::time_point> _runsSince;  // nothing while it is halted
  };
  static LoadTimer GlobalLoadTimer;  // for the hub's way to a session

  static std::int64_t GetElapsedMSSinceBoot();  // 0 before there is such a manager
  static Json GetDeviceBenchmarks();  // a table that goes with every login

  void PerformanceBenchmark(std::string_view hook);  // a moment at which it may measure
  void ReportLoadtime(const Json& summary);
  void ReportLoadtimeDetails(const std::string& payload);

  void Initialize(const Config&) override;
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }

 private:
  static inline std::optional<std::chrono::steady_clock::time_point> _boot;

  std::string_view ReasonAgainst(std::string_view hook) const;
  Coroutines::Routine RunPerformanceBenchmarks();

  // What the backend may change.
  bool _enablePerformanceBenchmarks = true, _enableLoadTimes = true, _enableProcesses = false;
  int _benchmarkDayDelay = 0;  // days for which a player has been here at least
  std::vector<std::string> _benchmarkHooks{"settings"};
};

}  // namespace Hux::Zentro
