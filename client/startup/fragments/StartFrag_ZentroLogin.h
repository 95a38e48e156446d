#pragma once

#include <string>

#include "client/kernel/WylLogger.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/startup/IStartFrag.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

// Signs the player in. While the backend is being worked on it tries again by itself; after any other failure the player
// says when.
class StartFrag_ZentroLogin : public IStartFrag, public IZentroStatusEarlobe {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override { StartFrag_Exit(cogStartSeq); }
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

  // The player sees that the backend is being worked on, and the login is tried again and again.
  void startMaintenance();
  void stopMaintenance();

  void ZENTROSTAT_ConnectSuccess() override;
  void ZENTROSTAT_ConnectFailure(const std::string& error) override;

 private:
  enum enFragState {
    FRAGSTAT_Init = 0,
    FRAGSTAT_LoginBegun = 1,
    FRAGSTAT_LoginAwait = 2,
    FRAGSTAT_Maintenance = 3,
    FRAGSTAT_RetryPrompt = 4,
    FRAGSTAT_RetryAwait = 5,
    FRAGSTAT_Done = 6,
  };
  static constexpr float RETRY_TIMEOUT = 10;  // in seconds

  void BeginLogin();
  void WaitForEndOfMaintenance(float dt);
  void AskForRetry();
  void OpenMaintenancePopup();
  void CloseMaintenancePopup();

  NetZentroFusionCog* cogNetQuelt = nullptr;  // while it runs
  enFragState statFragment = FRAGSTAT_Init;
  bool flagLoginSuccess = false, flagLoginFailure = false, flagLoginMaintenance = false;
  bool loginIsPending_ = false;
  std::string error_;  // of the last login
  float maintenanceTimeout = 0;  // in seconds
  engine::Ref<engine::SceneObject> maintenanceGO;
  // Who answers after the start has begun anew means a fragment that is gone.
  std::shared_ptr<bool> flagUserClickedRetry = std::make_shared<bool>(false);
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<StartFrag_ZentroLogin>();
};

}  // namespace WylApp
