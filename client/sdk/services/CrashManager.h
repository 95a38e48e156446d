#pragma once

#include <string>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Lets the backend crash the game in various ways, to test crash reports. Not used by this game's hub; to enable it,
// add it there.
class CrashManager : public SubSystem, public Updatable {
 public:
  CrashManager() { On<Json>("force_crash", &CrashManager::OnForceCrash); }
  std::string Name() const override { return "crash"; }
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool) override {}
  void Update() override;

  static bool ProcessForceCrash(const std::string& type);  // false if the type is unknown

 private:
  void OnForceCrash(const Json& payload);

  std::string PendingCrash;
};

}  // namespace Hux::Zentro
