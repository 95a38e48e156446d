#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux {

// Sends error reports to a server: the first exception of a run, with a screenshot, and the crash of the previous run.
// All reports include the same table of data, which must not contain secrets. Main thread only.
//
// The library "android-signal", if there is one, records crashes of native code.
class BugReport {
 public:
  enum CrashType {
    OUT_OF_RANGE_ARRAY_ACCESS = 0,
    INVALID_MEM_ACCESS_1 = 1,
    INVALID_MEM_ACCESS_2 = 2,
    NON_NULL_DELIMLITED_ARRAY_BAD_ACCESS = 3,
    RAISE_SIGNAL = 4,
    RAISE_SIGNAL_ABORT = 5,
    RAISE_SIGUSR1 = 6,
    RAISE_SIGUSR2 = 7,
    OUT_OF_MEMORY = 8,
    RAISE_SIGPIPE_SIGNAL = 9,
  };

  // Starts reporting to this address, beginning with the crash of the previous run.
  static void Init(const std::string& url);
  static void InitNativeCrashReporting();
  // From now on, every line of the log is passed to the native library, and the first exception is reported.
  static void RegisterLogger();
  static void UnRegisterLogger();

  static void AddData(const std::string& key, engine::Json value);
  static const engine::Json& GetData();
  static std::optional<std::string> GetData(std::string_view key);  // nullopt: not a string; empty: missing
  static bool DidCrash();  // whether an exception has been reported since the last UnRegisterLogger

  static Action<> OnBugReport;  // called before a report is sent, so that listeners can add data

  static void SendLogToZentro(std::string_view reason);

  // The bits of `nativeSignalMask`, lowest first, stand for SIGABRT, SIGTERM, SIGILL, SIGFPE, SIGINT, SIGQUIT, SIGHUP,
  // SIGPIPE, SIGALRM, SIGUSR1, SIGUSR2, SIGSEGV and SIGBUS.
  static void RegisterSignalHandler(unsigned nativeSignalMask, bool simpleHandler, bool fatalHandler,
                                    bool swallowSignalHandler);
  static void RegisterRecommendedSignalHandlers();
  static void RegisterIndividualSignalHandlers();  // handles only SIGSEGV
  // ---- Handlers that do nothing, because the recommended ones are enough
  static void RegisterAllBasicSignalHandlers(bool /*fullCallStack*/) {}
  static bool RegisterUnsafeSignalHandler(std::string_view /*signalName*/) { return false; }
  static bool RegisterUnsafeSimpleSignalHandler(std::string_view /*signalName*/) { return false; }
  static bool RegisterThreadedSignalHandler(std::string_view /*signalName*/) { return false; }

  // ---- Ways to crash the game, for testing the reports
  static void ForceHardCrash();
  static void ForceHardCrash2();
  static void ForceHardCrash3();
  static void RaiseSignal();
  static void RaiseAbortSignal();
  static void RaiseSafeNonFatalUserSignal();
  static void RaiseSigpipeSignal();
  static void OutOfMemoryTest();
  static void ThrowUncaughtExceptionOnThread();
  static void ThrowUncaughtNativeExceptionOnThread();
  static void ThrowUncaughtNativeExceptionOnNativeThread();
  static void ThrowUncaughtExceptionInCoroutine();
  static void ThrowApplicationException();
  static void NullReferenceToSceneObject();
};

}  // namespace Hux
