/*
 * Crashes the game on request in two steps: the push handler only notes the type, and the next
 * Update looks it up in a table and calls the function found there. A second request before that
 * Update replaces the first.
 */
#include "client/sdk/services/CrashManager.h"

#include <utility>

#include "client/core/runtime/BugReport.h"
#include "engine/core/Find.h"

namespace Hux::Zentro {

// The names are the values expected in "crash_type"; a new way to crash needs only a new row.
constexpr std::pair<std::string_view, void (*)()> kWaysToCrash[] = {
    {"hard", BugReport::ForceHardCrash},
    {"hard2", BugReport::ForceHardCrash2},
    {"hard3", BugReport::ForceHardCrash3},
    {"exception_coroutine", BugReport::ThrowUncaughtExceptionInCoroutine},
    {"signal", BugReport::RaiseSignal},
    {"abort_signal", BugReport::RaiseAbortSignal},
    {"sigpipe_signal", BugReport::RaiseSigpipeSignal},
    {"nonfatal_user_signal", BugReport::RaiseSafeNonFatalUserSignal},
    {"out_of_memory", BugReport::OutOfMemoryTest},
    {"exception_thread", BugReport::ThrowUncaughtExceptionOnThread},
    {"nativeexception_nativethread", BugReport::ThrowUncaughtNativeExceptionOnNativeThread},
    {"nativeexception_thread", BugReport::ThrowUncaughtNativeExceptionOnThread},
    {"exception_application", BugReport::ThrowApplicationException},
    {"null_object", BugReport::NullReferenceToSceneObject},
};

void CrashManager::OnForceCrash(const Json& payload) { PendingCrash = payload["crash_type"].Text(); }

// Crashes here instead of in the push handler, whose exceptions are caught.
void CrashManager::Update() { ProcessForceCrash(std::exchange(PendingCrash, {})); }

bool CrashManager::ProcessForceCrash(const std::string& type) {
  const auto* way = engine::Find(kWaysToCrash, type, &std::pair<std::string_view, void (*)()>::first);
  if (!way) return false;
  way->second();
  // Reached only if the chosen function returns.
  return true;
}

}  // namespace Hux::Zentro
