#include "client/sdk/services/BenchmarkManager.h"

#include <algorithm>
#include <chrono>

#include "client/core/data/Dot.h"
#include "client/core/runtime/ThreadPool.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/Benchmarks.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Device.h"

namespace Hux::Zentro {

using engine::Json;
using Clock = std::chrono::steady_clock;

static constexpr std::string_view kWhenMeasured = "benchmark";  // the preference for that

// How its owner calls the device stays there: it is often his name.
Json BenchmarkManager::GetDeviceBenchmarks() {
  const Clock::time_point start = Clock::now();
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  Json table = Json::Table({{"u_device_model", system.model},
                            {"u_device_type", "Desktop"},
                            {"u_operating_system", system.operatingSystem},
                            {"u_processor_count", system.processorCount},
                            {"u_processor_type", system.processor},
                            {"u_system_memory_size", system.memoryMegabytes}});
  if (const engine::render::Device* graphics = engine::render::Device::Current()) {
    table.Set("u_graphics_device_name", graphics->Name());
    table.Set("u_graphics_device_vendor", graphics->Vendor());
    table.Set("u_graphics_device_version", graphics->Version());
    table.Set("u_graphics_memory_size", graphics->MemoryMegabytes());
    table.Set("u_graphics_shader_level", graphics->IsEs() ? 35 : 40);
    table.Set("u_npot_support", "Full");
    table.Set("u_supported_render_target_count", graphics->MaxTargets());
    table.Set("u_supports_compute_shaders", graphics->HasComputeShaders());
    for (const char* known : {"3d_textures", "image_effects", "render_to_cubemap", "shadows"}) {
      table.Set(fmt::format("u_supports_{}", known), true);
    }
  }
  for (const char* missing : {"accelerometer", "gyroscope", "location_service", "sparse_textures", "vibration"}) {
    table.Set(fmt::format("u_supports_{}", missing), false);
  }
  table.Set("time", std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - start).count());
  return table;
}

// ---- The session

void BenchmarkManager::Connect() {
  const Json& settings = Hub().LoginManager->LoginData()["benchmark"];
  _enablePerformanceBenchmarks = Dot::Bool("performance", settings, _enablePerformanceBenchmarks);
  _enableLoadTimes = Dot::Bool("loadtimes", settings, _enableLoadTimes);
  _enableProcesses = Dot::Bool("processes", settings, _enableProcesses);
  _benchmarkDayDelay = Dot::Integer("daydelay", settings, _benchmarkDayDelay);
  _benchmarkHooks = Dot::StringList("hooks", settings, _benchmarkHooks);
  PerformanceBenchmark("login");
  // What else runs on the device is nobody's business.
  if (_enableProcesses) Hub().ApiEndPoint()->Post("/benchmark/processes", {{"processes", Json::Table()}});
  SetState(SubSystemState::Connected);
}

// ---- How fast the device is

std::string_view BenchmarkManager::ReasonAgainst(std::string_view hook) const {
  constexpr int kDay = 86400;  // in seconds
  if (!_enablePerformanceBenchmarks) return "disabled";
  if (engine::preferences::Has(kWhenMeasured)) return "already run on this device";
  if (std::ranges::find(_benchmarkHooks, hook) == _benchmarkHooks.end()) return "inactive hook";
  const User* user = Hub().LoginManager->LocalUser();
  const bool isNew = user && (std::int64_t{Time::Now()} - user->CohortDate) / kDay < _benchmarkDayDelay;
  return _benchmarkDayDelay > 0 && isNew ? "haven't been a user for long enough" : "";
}

void BenchmarkManager::PerformanceBenchmark(std::string_view hook) {
  if (const std::string_view reason = ReasonAgainst(hook); !reason.empty()) {
    engine::log::Info("Not running benchmarks: {}", reason);
    return;
  }
  engine::preferences::SetInteger(kWhenMeasured, Time::Now());
  engine::preferences::Save();
  StartRoutine(RunPerformanceBenchmarks());
}

Coroutines::Routine BenchmarkManager::RunPerformanceBenchmarks() {
  const auto results = std::make_shared<Json>();
  ThreadPool worker(1);
  const auto task =
      worker.Queue([results, folder = engine::directories::Persistent()] { *results = RunBenchmarks(folder); });
  while (!task->done) co_await engine::NextFrame();
  if (task->exception) std::rethrow_exception(task->exception);
  Hub().ApiEndPoint()->Post("/benchmark/performance",
                            {{"u_device_model", engine::SystemInfo::Get().model}, {"benchmark", *results}});
}

// ---- How long the game takes to load

void BenchmarkManager::ReportLoadtimeDetails(const std::string& payload) {
  if (!_enableLoadTimes) return;
  Hub().ApiEndPoint()->Post("/benchmark/loadtime",
                            {{"u_device_model", engine::SystemInfo::Get().model}, {"data", payload}});
}

}  // namespace Hux::Zentro
