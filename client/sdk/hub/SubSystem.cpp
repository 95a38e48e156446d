/*
 * Marks a failed sub-system before ending its session, and ties callbacks to the session that
 * wrapped them.
 */
#include "client/sdk/hub/SubSystem.h"

#include "client/core/runtime/Debug.h"
#include "client/sdk/hub/Hub.h"

namespace Hux::Zentro {

void SubSystem::FatalError(const std::string& error) {
  Debug::LogError("SubSystem Error: {0}", error);
  SetState(SubSystemState::Error);
  Hub().FatalError(error);
}

SubSystem::OnReply SubSystem::InSession(OnReply callback) {
  return [callback = std::move(callback), session = Hub().Session()](const std::string& error, const Json& reply) {
    // Compares the session at wrapping with the one at the reply.
    if (session == Hub().Session()) callback(error, reply);
  };
}

}  // namespace Hux::Zentro
