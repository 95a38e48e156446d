#pragma once

#include <string>

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Tells the backend of the device, and of how long the game takes to load.
class BenchmarkManager : public SubSystem {
 public:
  static Json GetDeviceBenchmarks();  // a table that goes with every login
  void ReportLoadtimeDetails(const std::string& payload);

  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }
};

}  // namespace Hux::Zentro
