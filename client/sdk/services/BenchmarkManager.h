#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Tells the backend of the device, and of how long the game takes to load. Where the backend wants it, it also measures
// how fast the device is: once, and beside the game.
class BenchmarkManager : public SubSystem {
 public:
  static Json GetDeviceBenchmarks();  // a table that goes with every login

  void PerformanceBenchmark(std::string_view hook);  // a moment at which it may measure
  void ReportLoadtimeDetails(const std::string& payload);

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }

 private:
  std::string_view ReasonAgainst(std::string_view hook) const;
  Coroutines::Routine RunPerformanceBenchmarks();

  // What the backend may change.
  bool _enablePerformanceBenchmarks = true, _enableLoadTimes = true, _enableProcesses = false;
  int _benchmarkDayDelay = 0;  // days for which a player has been here at least
  std::vector<std::string> _benchmarkHooks{"settings"};
};

}  // namespace Hux::Zentro
