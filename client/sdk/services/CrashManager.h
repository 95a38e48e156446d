#pragma once

#include <string>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Lets the backend end the game in one of many ways, to try its crash reports out. This game's hub has none; who adds
// it for such a trial also says that this is no player's.
class CrashManager : public SubSystem, public Updatable {
 public:
  static inline bool IsTrial = false;

  CrashManager() { On<Json>("force_crash", &CrashManager::OnForceCrash); }
  std::string Name() const override { return "crash"; }
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool) override {}
  void Update() override;

  static bool ProcessForceCrash(const std::string& type);  // false when there is no such way

 private:
  void OnForceCrash(const Json& payload);

  std::string PendingCrash;
};

}  // namespace Hux::Zentro
