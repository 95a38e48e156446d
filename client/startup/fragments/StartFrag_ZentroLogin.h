#pragma once

#include <memory>
#include <string>

#include "client/kernel/WylLogger.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/startup/IStartFrag.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

// Signs the player in. During maintenance of the backend it retries automatically; after any other failure it waits for
// the player to retry.
class StartFrag_ZentroLogin : public IStartFrag, public IZentroStatusEarlobe {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override { StartFrag_Exit(cogStartSeq); }
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

  // Shows a maintenance notice, and retries the login regularly.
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
  void WatchPushSocket(float dt);
  void AskForRetry();
  void OpenMaintenancePopup();
  void CloseMaintenancePopup();

  NetZentroFusionCog* cogNetQuelt = nullptr;  // null unless this fragment is running
  enFragState statFragment = FRAGSTAT_Init;
  bool flagLoginSuccess = false, flagLoginFailure = false, flagLoginMaintenance = false;
  bool loginIsPending_ = false;
  int messagesAtFailure_ = 0;    // NoxCriticalError::MessageCount() after the last failed login
  float maintenanceTimeout = 0;  // seconds until the next login during maintenance
  engine::Ref<engine::SceneObject> maintenanceGO;
  // Shared, because the player may answer after a restart has destroyed this fragment.
  std::shared_ptr<bool> flagUserClickedRetry = std::make_shared<bool>(false);
  std::shared_ptr<float> socketWait_ = std::make_shared<float>(0.0f);  // seconds without a push socket
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<StartFrag_ZentroLogin>();
};

}  // namespace WylApp
