#pragma once

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// A sub-system that connects immediately, because it requests nothing from the backend during a login.
class ReadySubSystem : public SubSystem {
 public:
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override {}
};

}  // namespace Hux::Zentro
