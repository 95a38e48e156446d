#include "client/sdk/hub/SubSystem.h"

#include "client/core/runtime/Debug.h"
#include "client/sdk/hub/Hub.h"

namespace Hux::Zentro {

void SubSystem::FatalError(const std::string& error) {
  Debug::LogError("SubSystem Error: {0}", error);
  SetState(SubSystemState::Error);
  Hub().FatalError(error);
}

}  // namespace Hux::Zentro
