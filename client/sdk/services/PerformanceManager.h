#pragma once

#include <optional>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/services/FPSCounter.h"
#include "client/sdk/services/PerformanceConfig.h"

namespace Hux::Zentro {

class EndPoint;

// Asks the backend which quality settings suit a device.
class PerformanceAPI {
 public:
  explicit PerformanceAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  void Fetch(const std::string& device, const std::string& CPU, const std::string& GPU, int platform, int memory,
             Action<const std::string&, const engine::Json&> callback);

 private:
  EndPoint& _endPoint;
};

// Gives the game the backend's quality settings for this device, and reports how smoothly each game mode ran.
class PerformanceManager : public SubSystem {
 public:
  using FetchCallback = Action<const std::string&, const Json&>;

  const PerformanceConfig& Config() const { return _config; }
  FPSCounter& FPS() { return _FPS; }

  // Requests the quality settings. Parameters that are set replace this device's own data.
  void Fetch(FetchCallback cb = {}, const std::string& forceDevice = {}, const std::string& forceCPU = {},
             const std::string& forceGPU = {}, bool forceHighMemory = false);

  void Update() { _FPS.Update(); }  // call this once per frame
  void LevelStarted() { _FPS.ResetAndStartCounter(); }
  void LevelPaused() { _FPS.PauseCounter(); }
  void LevelUnPaused() { _FPS.UnPauseCounter(); }
  void LevelEnded(const std::string& currentScene, const std::string& currentProfileId,
                  const std::string& currentEnvironment, bool reportStats, const Json& extraStats);
  void ReportStats(const std::string& scene, const std::string& profileId, const std::string& environment,
                   const Json& extraStats);

  void Initialize(const Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }

 private:
  void OnFetch(const std::string& err, const Json& data);

  PerformanceConfig _config;
  std::optional<PerformanceAPI> _api;
  FPSCounter _FPS;
  static inline int count = 0;  // number of reports since the game started
};

}  // namespace Hux::Zentro
