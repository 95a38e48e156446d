/*
 * Gets the quality settings for this device and passes them to the game's handler, and sends frame
 * rate reports as telemetry. Settings come with the login data or, failing that, from a request;
 * both ways end in OnFetch, which marks the subsystem as connected. The reports draw on the frame
 * counter, which the game drives through Update and the level methods.
 */
#include "client/sdk/services/PerformanceManager.h"

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Device.h"

namespace Hux::Zentro {

using engine::Json;

// Gives an empty name while there is no graphics device, so Fetch and ReportStats also work then.
static std::string GraphicsName() {
  const engine::render::Device* device = engine::render::Device::Current();
  return device ? device->Name() : "";
}

void PerformanceAPI::Fetch(const std::string& device, const std::string& CPU, const std::string& GPU, int platform,
                           int memory, Action<const std::string&, const Json&> callback) {
  _endPoint.Get("/performance/profile",
                {{"device", device}, {"cpu", CPU}, {"gpu", GPU}, {"platform", platform}, {"mem", memory}},
                std::move(callback));
}

void PerformanceManager::Initialize(const Zentro::Config& config) {
  _config = config.PerformanceConfig;
  // Must be in place before Connect, which may call Fetch.
  _api.emplace(*Hub().ApiEndPoint());
}

// ---- The settings

void PerformanceManager::Connect() {
  // Settings that came with the login save a second request.
  const Json& data = Hub().LoginManager->LoginData()["performance"];
  if (data.IsTable()) {
    OnFetch("", data);
  } else {
    Fetch();
  }
}

void PerformanceManager::Fetch(FetchCallback cb, const std::string& forceDevice, const std::string& forceCPU,
                               const std::string& forceGPU, bool forceHighMemory) {
  constexpr int kHighMemory = 2048;  // in megabytes
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  // An empty string stands for "not forced". forceHighMemory sends 2048 whatever the device has,
  // even if it has more. Without a platform handler the request says 0, while ReportStats says -1.
  _api->Fetch(forceDevice.empty() ? system.model : forceDevice, forceCPU.empty() ? system.processor : forceCPU,
              forceGPU.empty() ? GraphicsName() : forceGPU,
              _config.GetPlatformHandler ? _config.GetPlatformHandler() : 0,
              forceHighMemory ? kHighMemory : system.memoryMegabytes,
              InSession([this, cb = std::move(cb)](const std::string& error, const Json& result) {
                // Runs before the caller's callback, which therefore finds the subsystem connected
                // and the settings already handed to the game.
                OnFetch(error, result);
                if (cb) cb(error, result);
              }));
}

// Without settings from the backend, the game keeps its current ones.
void PerformanceManager::OnFetch(const std::string& err, const Json& data) {
  // Set before the data is looked at, so a failed request still leaves the subsystem connected.
  SetState(SubSystemState::Connected);
  if (data.IsNull()) {
    engine::log::Error("ZentroPerformanceManager: fetched null data : {}", err);
  } else if (_config.DataLoadedHandler) {
    _config.DataLoadedHandler(data);
  }
}

// ---- Frame rate reports

void PerformanceManager::LevelEnded(const std::string& currentScene, const std::string& currentProfileId,
                                    const std::string& currentEnvironment, bool reportStats, const Json& extraStats) {
  if (reportStats) ReportStats(currentScene, currentProfileId, currentEnvironment, extraStats);
}

void PerformanceManager::ReportStats(const std::string& scene, const std::string& profileId,
                                     const std::string& environment, const Json& extraStats) {
  const float fps = _FPS.GetCurrentFPS();
  Debug::Log("** ReportStats [{0}], fps = {1}, Frames: {2}", scene, fps, _FPS.GetTotalFrames());
  // Written this way round, the test also stops a value that is not a number, which `fps <= 0`
  // would let through. A report dropped here doesn't use up a number from `count`.
  if (!(fps > 0)) return;
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  const std::initializer_list<std::pair<std::string_view, Json>> members = {
      {"plt", _config.GetPlatformHandler ? _config.GetPlatformHandler() : -1},
      {"scn", scene},
      {"prf", profileId},
      {"env", environment},
      {"dev", system.model},
      {"cpu", system.processor},
      {"gpu", GraphicsName()},
      {"mem", system.memoryMegabytes},
      {"width", engine::screen::Width()},
      {"height", engine::screen::Height()},
      {"dpi", engine::screen::Density()}};
  // Copied deeply so that the caller's table stays unchanged. The members are set afterwards and
  // win over extra ones with the same name: an "scn" in extraStats is replaced by `scene`.
  Json data = extraStats.IsTable() ? extraStats.DeepCopy() : Json::Table();
  for (const auto& [name, value] : members) data.Set(name, value);
  Json frames = Json::Table({{"avg", fps}, {"frames", _FPS.GetTotalFrames()}});
  const auto names = engine::EnumMembers<FRAME_BUCKETS>();
  // Pairs the i-th name of FRAME_BUCKETS with the i-th bucket, so the enum and the counter must
  // keep the same order.
  for (std::size_t i = 0; i < names.size(); ++i) frames.Set(names[i].name, _FPS.GetCurrentFrameBuckets()[i]);
  data.Set("fps", frames);
  // The first report carries 0. The counter is static, so it runs on across logins.
  data.Set("count", count++);
  Telemetry::Event("perf/fps", 1, data);
}

}  // namespace Hux::Zentro
