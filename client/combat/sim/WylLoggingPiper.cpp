/*
 * Collects error messages from the library's threads in a list under a mutex and writes them to
 * the client's log in batches.
 */
#include "client/combat/sim/WylLoggingPiper.h"

#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "client/kernel/WylLogger.h"
#include "engine/core/Thread.h"

namespace WylCombatSim {

static std::mutex piperQueueMutex;
static std::vector<std::string> listPiperMessages;

static WylCommon::WylLogger& SimLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger("CombatSim");
  return log;
}

void WylLoggingPiper::ForwardedLogMessages(std::int32_t severity, const char* message, std::int32_t) {
  if (!engine::IsMainThread() && engine::ThreadName().empty()) engine::NameThread("PiperThread");
  if (severity != SimBridge::WylLoggingPiperBridge::KLibSev_Error || !SimLog().IsErrorEnabled()) return;
  const std::lock_guard lock(piperQueueMutex);
  // The text is copied, so the queue does not depend on how long the library keeps its buffer.
  listPiperMessages.emplace_back(message);
}

void WylLoggingPiper::ProcessQueuedMessages() {
  std::vector<std::string> messages;
  {
    // The lock covers the swap alone, so threads that report errors do not wait for the log to be
    // written.
    const std::lock_guard lock(piperQueueMutex);
    messages.swap(listPiperMessages);
  }
  for (const std::string& message : messages) SimLog().Error(message);
}

void WylLoggingPiper::ComSimMember_Finish(MemberManager&) {
  bridgeLogPipe.UnregisterLogPipeCallback();
  ProcessQueuedMessages();  // there is no next frame to do it
}

}  // namespace WylCombatSim
