#pragma once

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// A sub-system for which no login waits: it asks the backend for nothing before somebody wants something of it.
class ReadySubSystem : public SubSystem {
 public:
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override {}
};

}  // namespace Hux::Zentro
