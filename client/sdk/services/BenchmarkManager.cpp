/*
 * Gathers facts about the device for the login, times loading steps, and runs a speed test of the
 * device in the background. Initialize has to come first, because it creates the API object that
 * the reports to the backend's benchmark routes go through and sets the start of the boot clock.
 * Connect then takes the settings from the login data, and these decide which reports are sent.
 * Timers work without a manager, but End needs one in the hub to deliver the result.
 */
#include "client/sdk/services/BenchmarkManager.h"

#include <chrono>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/DeviceBridge.h"
#include "client/core/runtime/Telemetry.h"
#include "client/core/runtime/ThreadPool.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/Benchmarks.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Device.h"

namespace Hux::Zentro {

using engine::Json;
using Clock = std::chrono::steady_clock;

static constexpr std::string_view kMeasuredAtKey = "benchmark";  // preference that stores the time of the measurement

// Cuts off fractions: 1.9 ms becomes 1.
static std::int64_t Milliseconds(Clock::duration time) {
  return std::chrono::duration_cast<std::chrono::milliseconds>(time).count();
}

// Returns the hardware details that only the operating system provides.
static Json HardwareInfo() {
  const std::string text = DeviceBridge::Instance().GetHardwareInfo();
  // An empty table rather than null, so that GetDeviceBenchmarks can add its own entries to it.
  if (text.empty()) return Json::Table();
  Json info = JSON::Parse(text);
  if (!info.IsTable()) {
    engine::log::Error("The device describes its hardware in an unknown form");
    return Json::Table();
  }
  if (!info.Has("gles_version")) return info;
  // The number holds the major version in its upper 16 bits and the minor one in the lower 16:
  // 196610 is 0x30002, which becomes "3.2". A negative number, such as the default of -1, is
  // logged and the entry stays as it came.
  if (const std::int32_t version = Dot::Integer("gles_version", info, -1); version >= 0) {
    info.Set("gles_version", fmt::format("{}.{}", version >> 16, version & 0xFFFF));
  } else {
    engine::log::Error("The device reports an unknown version of OpenGL ES");
  }
  return info;
}

Json BenchmarkManager::GetDeviceBenchmarks() {
  const Clock::time_point start = Clock::now();
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  Json table = HardwareInfo();
  table.Set("u_device_model", system.model);
  table.Set("u_device_name", system.model);  // not the device's own name, which often contains its owner's
  table.Set("u_device_type", "Desktop");
  table.Set("u_operating_system", system.operatingSystem);
  table.Set("u_processor_count", system.processorCount);
  table.Set("u_processor_type", system.processor);
  table.Set("u_system_memory_size", system.memoryMegabytes);
  // Without a current render device, the graphics entries are missing from the table rather than
  // empty.
  if (const engine::render::Device* graphics = engine::render::Device::Current()) {
    table.Set("u_graphics_device_id", 0);  // OpenGL provides no IDs of devices or vendors
    table.Set("u_graphics_device_vendor_id", 0);
    table.Set("u_graphics_device_name", graphics->Name());
    table.Set("u_graphics_device_vendor", graphics->Vendor());
    table.Set("u_graphics_device_version", graphics->Version());
    table.Set("u_graphics_memory_size", graphics->MemoryMegabytes());
    table.Set("u_graphics_shader_level", graphics->IsEs() ? 35 : 40);
    table.Set("u_npot_support", "Full");
    table.Set("u_supported_render_target_count", graphics->MaxTargets());
    table.Set("u_supports_compute_shaders", graphics->HasComputeShaders());
    for (const char* feature : {"3d_textures", "image_effects", "render_to_cubemap", "shadows"}) {
      table.Set(fmt::format("u_supports_{}", feature), /*value=*/true);
    }
  }
  for (const char* feature : {"accelerometer", "gyroscope", "location_service", "sparse_textures", "vibration"}) {
    table.Set(fmt::format("u_supports_{}", feature), /*value=*/false);
  }
  // The clock started before HardwareInfo(), so this includes the call to the device bridge.
  table.Set("time", Milliseconds(Clock::now() - start));
  return BenchmarkInfo = table;
}

// ---- Reports

void BenchmarkAPI::Post(std::string_view route, const Json& members, const Callback& callback) {
  // Text is logged as it is; other values are logged as JSON.
  for (const auto& [key, value] : members.Members()) {
    engine::log::Info("{} : {}", key, value.IsText() ? std::string(value.Text()) : JSON::Stringify(value));
  }
  const RequestPtr request = _endPoint.Post(route);
  request->AddData(members);
  request->mayFail = true;  // the game does not need reports, and a long one can be refused
  _endPoint.Service(request, callback);
}

void BenchmarkAPI::ReportPerformanceMetrics(const Json& performance, const Callback& callback) {
  Post("/benchmark/performance", performance, callback);
}

void BenchmarkAPI::ReportProcesses(const Json& process, const Callback& callback) {
  Post("/benchmark/processes", process, callback);
}

void BenchmarkAPI::ReportLoadtimeDetails(const std::string& payload) {
  Post("/benchmark/loadtime", Json::Table({{"u_device_model", engine::SystemInfo::Get().model}, {"data", payload}}));
}

// Goes through telemetry instead of the end point, so it can be static and works without a
// BenchmarkAPI object.
void BenchmarkAPI::ReportLoadtimeMetrics(const Json& loadtime) {
  Telemetry::Event("benchmark_loadtimes/loadtimes", 1, loadtime);
}

// ---- The session

void BenchmarkManager::Initialize(const Config&) {
  // The API object keeps a reference to the hub's end point, which must therefore outlive this
  // manager.
  _api.emplace(*Hub().ApiEndPoint());
  // The boot time is static: initializing another manager restarts the count for all timers.
  _boot = Clock::now();
}

void BenchmarkManager::Connect() {
  // Each setting is read with its present value as the default, so an entry that the backend
  // leaves out changes nothing.
  const Json& settings = Hub().LoginManager->LoginData()["benchmark"];
  _enablePerformanceBenchmarks = Dot::Bool("performance", settings, _enablePerformanceBenchmarks);
  _enableLoadTimes = Dot::Bool("loadtimes", settings, _enableLoadTimes);
  _enableProcesses = Dot::Bool("processes", settings, _enableProcesses);
  _benchmarkDayDelay = Dot::Integer("daydelay", settings, _benchmarkDayDelay);
  _benchmarkHooks = Dot::StringList("hooks", settings, _benchmarkHooks);
  // Runs only if the backend lists "login" among the hooks; the built-in list has just "settings".
  PerformanceBenchmark("login");
  // The other processes on the device are private, so the list stays empty.
  if (_enableProcesses) _api->ReportProcesses(Json::Table({{"processes", Json::Table()}}));
  SetState(SubSystemState::Connected);
}

// ---- Device speed

std::string_view BenchmarkManager::ReasonToSkip(std::string_view hook) const {
  // The first check that fails gives the reason, and an empty result means that the benchmarks may
  // run. The preference counts by its presence, whatever time it holds.
  if (!_enablePerformanceBenchmarks) return "disabled";
  if (engine::preferences::Has(kMeasuredAtKey)) return "already run on this device";
  if (!engine::Contains(_benchmarkHooks, hook)) return "inactive hook";
  const User* user = Hub().LoginManager->LocalUser();
  // Whole days are compared. With a delay of 3, an account 71 hours old counts as 2 days and is
  // skipped, while one of 72 hours counts as 3 and passes. Without a user, or with a delay of 0,
  // age is no obstacle.
  const bool isNew = user && (std::int64_t{Time::Now()} - user->CohortDate) / Time::kSecondsPerDay < _benchmarkDayDelay;
  return _benchmarkDayDelay > 0 && isNew ? "haven't been a user for long enough" : "";
}

void BenchmarkManager::PerformanceBenchmark(std::string_view hook) {
  if (const std::string_view reason = ReasonToSkip(hook); !reason.empty()) {
    engine::log::Info("Not running benchmarks: {}", reason);
    return;
  }
  // Stored before the work starts, so a run that crashes or is cut short is not repeated at the
  // next launch. A report that fails is not repeated either.
  engine::preferences::SetInteger(kMeasuredAtKey, Time::Now());
  engine::preferences::Save();
  StartRoutine(RunPerformanceBenchmarks());
}

Coroutines::Routine BenchmarkManager::RunPerformanceBenchmarks() {
  // The worker writes the results and this routine reads them only once the task is done, so they
  // need no lock.
  const auto results = std::make_shared<Json>();
  ThreadPool worker(1);
  // The folder is looked up here, on the calling thread, and the job gets its own copy.
  const auto task =
      worker.Queue([results, folder = engine::directories::Persistent()] { *results = RunBenchmarks(folder); });
  while (!task->done) co_await engine::NextFrame();
  // Brings a failure on the worker over to this routine, which then ends without sending a report.
  if (task->exception) std::rethrow_exception(task->exception);
  _api->ReportPerformanceMetrics(
      Json::Table({{"u_device_model", engine::SystemInfo::Get().model}, {"benchmark", *results}}));
}

// ---- Load times

BenchmarkManager::LoadTimer BenchmarkManager::GlobalLoadTimer("Global", /*start=*/false);

std::int64_t BenchmarkManager::GetElapsedMSSinceBoot() { return _boot ? Milliseconds(Clock::now() - *_boot) : 0; }

// Drops the labels and the time measured so far, without reporting them, even if the timer is
// running.
void BenchmarkManager::LoadTimer::Reset(std::string name, bool start) {
  _name = std::move(name);
  _events = Json::List();
  _startTime = GetElapsedMSSinceBoot();
  _elapsed = {};
  _runsSince.reset();
  if (start) Start();
}

// Also resumes a paused timer. The memory figures are taken only while `_heapUsedStart` is still
// 0, so resuming does not overwrite them.
void BenchmarkManager::LoadTimer::Start() {
  Pause(false);
  if (_heapUsedStart > 0) return;
  const engine::platform::Memory memory = engine::platform::GetMemory();
  _heapSizeStart = memory.used;
  _heapUsedStart = memory.allocated;
}

// Adds the current stretch without storing it: 300 ms before a pause and 200 ms since the restart
// give 500.
std::int64_t BenchmarkManager::LoadTimer::ElapsedMilliseconds() const {
  return Milliseconds(_runsSince ? _elapsed + (Clock::now() - *_runsSince) : _elapsed);
}

void BenchmarkManager::LoadTimer::Pause(bool pause) {
  // Ignores calls that change nothing. Otherwise a second pause would read an empty start time,
  // and a second start would lose the time since the first.
  if (pause != _runsSince.has_value()) return;
  if (pause) {
    _elapsed += Clock::now() - *_runsSince;
    _runsSince.reset();
  } else {
    _runsSince = Clock::now();
  }
}

void BenchmarkManager::LoadTimer::AddLabel(std::string_view name, std::string_view metadata) {
  // The label's time counts from the timer's start and leaves out pauses.
  Json label = Json::Table({{"n", name}, {"t", ElapsedMilliseconds()}});
  if (!metadata.empty()) label.Set("m", metadata);
  _events.Append(std::move(label));
}

void BenchmarkManager::LoadTimer::End() {
  // A paused timer counts as not running, so it has to be resumed before End.
  if (!_runsSince) return engine::log::Error("End() called either twice or without starting LoadTime {}", _name);
  Pause(true);
  auto* manager = Zentro::Hub::Find<BenchmarkManager>();
  if (!manager) return;
  const engine::platform::Memory memory = engine::platform::GetMemory();
  // "start" and "time" are in milliseconds, while "freq" is the clock's ticks per second, for
  // example 1000000000 for a clock that counts nanoseconds. "hss" and "hse" are the used memory at
  // the start and the end, "hus" and "hue" the allocated memory.
  manager->ReportLoadtime(Json::Table({{"name", _name},
                                       {"start", _startTime},
                                       {"time", ElapsedMilliseconds()},
                                       {"freq", std::int64_t{Clock::period::den / Clock::period::num}},
                                       {"highres", true},
                                       {"u_device_model", engine::SystemInfo::Get().model},
                                       {"hss", _heapSizeStart},
                                       {"hus", _heapUsedStart},
                                       {"hse", memory.used},
                                       {"hue", memory.allocated},
                                       {"events", _events}}));
}

// The setting is checked here, so timers can report without knowing it.
void BenchmarkManager::ReportLoadtime(const Json& summary) {
  if (_enableLoadTimes) BenchmarkAPI::ReportLoadtimeMetrics(summary);
}

void BenchmarkManager::ReportLoadtimeDetails(const std::string& payload) {
  if (_enableLoadTimes) _api->ReportLoadtimeDetails(payload);
}

}  // namespace Hux::Zentro
