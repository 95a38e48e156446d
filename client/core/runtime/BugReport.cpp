#include "client/core/runtime/BugReport.h"

#include <array>
#include <atomic>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Deferred.h"
#include "client/core/runtime/DeviceBridge.h"
#include "client/core/runtime/JPGEncoder.h"
#include "client/core/runtime/Version.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Screen.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"
#include "engine/platform/SharedLibrary.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/Frame.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

namespace log = engine::log;

std::string _url;
engine::Json _data = engine::Json::Table();
std::atomic<bool> _sent = false;
bool _sendPreviousSessionCrashLog = false;  // true while the report of the previous crash waits for the player's ID

// ---- The native library

constexpr std::array kSignalNames = {"SIGABRT", "SIGTERM", "SIGILL",  "SIGFPE",  "SIGINT",  "SIGQUIT", "SIGHUP",
                                     "SIGPIPE", "SIGALRM", "SIGUSR1", "SIGUSR2", "SIGSEGV", "SIGBUS"};

engine::SharedLibrary& Native() {
  static engine::SharedLibrary library("android-signal");
  return library;
}

// Returns the previous run's crash record, and makes the native library log this run.
std::string TakeNativeCrash(const std::string& directory) {
  if (!Native().IsAvailable()) return {};
  const auto takeReport = Native().Function<char*(const char*, const char*, int)>("_BR_BugReport");
  const std::unique_ptr<char, void (*)(void*)> record(
      takeReport(_url.c_str(), directory.c_str(), /*enableSessionLog=*/1), std::free);
  return record ? record.get() : "";
}

void Crash(BugReport::CrashType type) { Native().Function<void(int)>("_BR_ForceHardCrash")(type); }

std::string TagPrefixOnLog(const log::Line& line) {
  constexpr char tags[] = {'L', 'W', 'E', 'A', 'X'};
  const std::time_t now = std::time(nullptr);
  std::tm utc{};
  gmtime_r(&now, &utc);
  char time[32];
  std::strftime(time, sizeof(time), "%m/%d/%Y %H:%M:%S", &utc);
  return fmt::format("{}: {}: {}", time, tags[static_cast<int>(line.level)], line.text);
}

void WriteNativeLog(const log::Line& line) {
  static std::mutex _logMutex;
  std::lock_guard lock(_logMutex);
  if (Native().IsAvailable()) Native().Function<void(const char*)>("_BR_Log")(TagPrefixOnLog(line).c_str());
}

// ---- Sending

void TakeScreenShot() {
  constexpr float kQuality = 25, kWidth = 360;  // percent; pixels
  if (!engine::Camera::Main()) return;
  try {
    engine::render::EnsureDrawnToScreen();
    const int width = engine::screen::Width();
    const int height = engine::screen::Height();
    const engine::Ref<engine::Texture> picture =
        engine::MakeAsset<engine::Texture>(width, height, engine::Texture::Format::ARGB32, false);
    picture->ReadPixels({0, 0, static_cast<float>(width), static_cast<float>(height)});
    const JPGEncoder encoder(*picture, kQuality, kWidth / static_cast<float>(width));
    engine::Destroy(picture);
    BugReport::AddData("screen", Encoding::ToBase64String(encoder.GetBytes()));
  } catch (const std::exception& error) {
    log::Warning("Failed to create screenshot {}", error.what());
  }
}

void ClearPreviousSessionErrorData() {
  for (const char* key : {"condition", "type", "stack", "log"}) _data.Remove(key);
}

engine::Routine SendBugReport(bool sendScreenshot) {
  co_await engine::NextFrame();
  log::Info("[BugReport] Sending Bug Report: {}", _url);
  if (sendScreenshot) {
    co_await engine::EndOfFrame();
    TakeScreenShot();
  }
  engine::NotifyAll("BugReport.OnBugReport", BugReport::OnBugReport);

  log::Info("[BugReport] Sending #1... ");
  const auto request = engine::WebRequest::Send({.url = _url,
                                                 .isPost = true,
                                                 .body = Encoding::GetBytes(JSON::Stringify(_data)),
                                                 .headers = {{"Content-Type", "application/json"}}});
  co_await engine::Done(request);
  if (!request->Error().empty()) log::Error("Error sending bug report attempt #1: {}", request->Error());
  ClearPreviousSessionErrorData();
}

void SendPreviousCrash() {
  if (_data.Has("uid")) {
    Coroutines::Run(SendBugReport(false));
  } else {
    _sendPreviousSessionCrashLog = true;
  }
}

// ---- Crash of the previous run

// A crash record is a JSON object with "type", "name", "callstack" and "log". If it has no type, the whole text is sent
// as the condition.
void AddCrash(const std::string& text) {
  const engine::Json record = JSON::Parse(text);
  if (record["name"].IsText()) BugReport::AddData("condition", record["name"]);

  const engine::Json& frames = record["callstack"];
  std::string stack(frames.Text());
  for (const engine::Json& frame : frames.Items()) stack.append(frame.Text()) += '\n';
  if (frames.IsText() || frames.IsList()) BugReport::AddData("stack", stack);

  engine::Json lines = engine::Json::List();
  for (const std::string_view line : engine::Split(record["log"].Text(), '\n')) {
    if (!line.empty()) lines.Append(line);
  }
  if (lines.Size() > 0) BugReport::AddData("log", lines);

  if (record["type"].IsText()) {
    BugReport::AddData("type", record["type"]);
  } else {
    BugReport::AddData("condition", text);
    BugReport::AddData("type", "crashes");
  }
}

void SendCrashReportFromPreviousSession() {
  std::string directory = engine::directories::Persistent();
  if (CrashHandler* handler = DeviceBridge::Instance().GetCrashHandler()) {
    const std::string crash = handler->GetLastCrash();
    if (!crash.empty()) {
      AddCrash(crash);
      SendPreviousCrash();
    }
    directory = handler->GetDataDirectory();
  } else {
    Debug::Log("could not get CustomExceptionHandler singleton");
  }
  const std::string crash = TakeNativeCrash(directory);
  if (crash.empty()) return;
  AddCrash(crash);
  SendPreviousCrash();
}

// ---- Exceptions of this run

Deferred exceptionReports(4);       // exceptions may come from any thread
log::Subscription logSubscription;  // destroyed before `exceptionReports`, which it fills
Coroutines::Handle reportDispatcher;

void LogCallback(const log::Line& line) {
  WriteNativeLog(line);
  if (line.level != log::Level::Exception || _sent.exchange(true)) return;
  exceptionReports.Defer([line] {
    BugReport::AddData("type", "exception");
    BugReport::AddData("condition", line.text);
    BugReport::AddData("stack", line.stack);
    Coroutines::Run(SendBugReport(true));
  });
}

CrashHandler& HandlerForTests() {
  CrashHandler* handler = DeviceBridge::Instance().GetCrashHandler();
  if (!handler) throw std::runtime_error("_customExceptionHandlerObj is null");
  return *handler;
}

}  // namespace

Action<> BugReport::OnBugReport;

void BugReport::Init(const std::string& url) {
  _url = url;
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  const engine::render::Device* graphics = engine::render::Device::Current();
  AddData("os", system.operatingSystem);
  int shaderModel = 0;  // in tenths
  if (graphics) shaderModel = graphics->IsEs() ? 35 : 40;
  AddData("sl", shaderModel);
  AddData("graphics", graphics ? graphics->Name() : "");
  AddData("engine", Version::GetVersion());  // the engine has no version of its own
  AddData("version", Version::GetVersion());
  AddData("changelist", Version::GetChangeList());
  AddData("locale", Version::GetLocale());
  AddData("device", system.model);
  AddData("processor", system.processor);
  InitNativeCrashReporting();
}

void BugReport::InitNativeCrashReporting() {
  SendCrashReportFromPreviousSession();
  if (Native().IsAvailable()) RegisterRecommendedSignalHandlers();
}

void BugReport::RegisterLogger() {
  logSubscription = log::Listen(LogCallback);
  if (!reportDispatcher) reportDispatcher = Coroutines::SetUpdate([] { exceptionReports.Dispatch(); });
}

void BugReport::UnRegisterLogger() {
  logSubscription = {};
  Coroutines::ClearUpdate(std::exchange(reportDispatcher, nullptr));
  _sent = false;  // after the next RegisterLogger, an exception can be reported again
}

void BugReport::AddData(const std::string& key, engine::Json value) {
  _data.Set(key, std::move(value));
  if (key == "uid" && std::exchange(_sendPreviousSessionCrashLog, false)) SendPreviousCrash();
}

const engine::Json& BugReport::GetData() { return _data; }

std::optional<std::string> BugReport::GetData(std::string_view key) {
  if (!_data.Has(key)) return "";
  if (!_data[key].IsText()) return std::nullopt;
  return std::string(_data[key].Text());
}

bool BugReport::DidCrash() { return _sent; }

void BugReport::SendLogToZentro(std::string_view reason) {
  std::string condition(reason);
  for (const char* variable : {"USER", "HOME"}) {
    const char* value = std::getenv(variable);
    if (condition.empty() && value) condition = value;
  }
  AddData("type", "crashes");
  AddData("condition", condition.empty() ? "ForcedLogSent" : "ForcedLogSent: " + condition);
  Coroutines::Run(SendBugReport(true));
}

void BugReport::RegisterSignalHandler(unsigned nativeSignalMask, bool simpleHandler, bool fatalHandler,
                                      bool swallowSignalHandler) {
  for (std::size_t i = 0; i < kSignalNames.size(); ++i) {
    if (!(nativeSignalMask >> i & 1)) continue;
    Native().Function<int(const char*, int, int, int)>("_BR_RegisterSignalHandler")(kSignalNames[i], simpleHandler,
                                                                                    fatalHandler, swallowSignalHandler);
  }
}

void BugReport::RegisterRecommendedSignalHandlers() {
  Native().Function<void()>("_BR_RegisterRecommendedSignalHandlers")();
}

void BugReport::RegisterIndividualSignalHandlers() {
  constexpr unsigned SIGSEGV_ONLY = 2048;
  RegisterSignalHandler(SIGSEGV_ONLY, /*simpleHandler=*/false, /*fatalHandler=*/true, /*swallowSignalHandler=*/false);
}

// ---- Forced crashes

void BugReport::ForceHardCrash() { Crash(OUT_OF_RANGE_ARRAY_ACCESS); }
void BugReport::ForceHardCrash2() { Crash(INVALID_MEM_ACCESS_1); }
void BugReport::ForceHardCrash3() { Crash(INVALID_MEM_ACCESS_2); }
void BugReport::RaiseSignal() { Crash(RAISE_SIGNAL); }
void BugReport::RaiseAbortSignal() { Crash(RAISE_SIGNAL_ABORT); }
void BugReport::RaiseSafeNonFatalUserSignal() { Crash(RAISE_SIGUSR1); }
void BugReport::RaiseSigpipeSignal() { Crash(RAISE_SIGPIPE_SIGNAL); }
void BugReport::OutOfMemoryTest() { Crash(OUT_OF_MEMORY); }

void BugReport::ThrowUncaughtExceptionOnThread() {
  std::thread([] { throw std::runtime_error("did this work?"); }).detach();
}
void BugReport::ThrowUncaughtNativeExceptionOnThread() {
  std::thread([&handler = HandlerForTests()] { handler.ThrowException(); }).detach();
}
void BugReport::ThrowUncaughtNativeExceptionOnNativeThread() { HandlerForTests().ThrowExceptionOnThread(); }
void BugReport::ThrowUncaughtExceptionInCoroutine() {
  Coroutines::Run([]() -> engine::Routine {
    if (CrashHandler* handler = DeviceBridge::Instance().GetCrashHandler()) handler->ThrowException();
    co_return;
  }());
}
void BugReport::ThrowApplicationException() { throw std::runtime_error("this exception was thrown on request"); }
void BugReport::NullReferenceToSceneObject() {
  const engine::Ref<engine::SceneObject> missing = engine::World::Instance().Find("this cant exists");
  missing->SetPosition({0, 0, 0});
}

}  // namespace Hux
