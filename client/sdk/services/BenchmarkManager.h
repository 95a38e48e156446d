#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

class EndPoint;

// Sends measurements to the backend. Callbacks receive an error first (empty on success).
class BenchmarkAPI {
 public:
  using Callback = Action<const std::string&, const engine::Json&>;

  explicit BenchmarkAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  void ReportPerformanceMetrics(const engine::Json& performance, const Callback& callback = {});
  void ReportProcesses(const engine::Json& process, const Callback& callback = {});
  void ReportLoadtimeDetails(const std::string& payload);
  static void ReportLoadtimeMetrics(const engine::Json& loadtime);

 private:
  void Post(std::string_view route, const engine::Json& members, const Callback& callback = {});

  EndPoint& _endPoint;
};

// Reports the device and the game's load times to the backend. At the backend's request, it also measures the speed of
// the device, once and in the background.
class BenchmarkManager : public SubSystem {
 public:
  // Measures a duration, and the times of events within it. Can be paused. Main thread.
  class LoadTimer {
   public:
    LoadTimer(std::string name, bool start) { Reset(std::move(name), start); }
    void Reset(std::string name, bool start);
    void Start();
    void Pause(bool pause);
    void AddLabel(std::string_view name, std::string_view metadata = {});
    void End();  // stops the timer and reports the result

   private:
    std::int64_t ElapsedMilliseconds() const;

    std::string _name;
    Json _events;
    std::int64_t _startTime = 0;                                      // GetElapsedMSSinceBoot() at the last Reset
    std::uint64_t _heapSizeStart = 0, _heapUsedStart = 0;             // memory at the first start, in bytes
    std::chrono::steady_clock::duration _elapsed{};                   // time measured up to the last pause
    std::optional<std::chrono::steady_clock::time_point> _runsSince;  // empty while paused
  };
  static LoadTimer GlobalLoadTimer;  // records the steps of the hub's login; nothing reports them yet

  static std::int64_t GetElapsedMSSinceBoot();  // since the latest manager was initialized; 0 before that
  static Json GetDeviceBenchmarks();            // sent with every login
  static inline Json BenchmarkInfo;             // what GetDeviceBenchmarks returned last

  void PerformanceBenchmark(std::string_view hook);  // measures the device now, if the backend has chosen this hook
  void ReportLoadtime(const Json& summary);
  void ReportLoadtimeDetails(const std::string& payload);

  void Initialize(const Config&) override;
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }

 private:
  static inline std::optional<std::chrono::steady_clock::time_point> _boot;
  std::optional<BenchmarkAPI> _api;

  std::string_view ReasonToSkip(std::string_view hook) const;
  Coroutines::Routine RunPerformanceBenchmarks();

  // Settings from the backend.
  bool _enablePerformanceBenchmarks = true, _enableLoadTimes = true, _enableProcesses = false;
  int _benchmarkDayDelay = 0;  // minimum age of the player's account in days
  std::vector<std::string> _benchmarkHooks{"settings"};
};

}  // namespace Hux::Zentro
