#pragma once

#include <cstdint>
#include <string>

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/store/PaymentsConfig.h"

namespace WylApp {

// Receives changes of the backend connection's status, on the main thread.
class IZentroStatusEarlobe {
 public:
  virtual ~IZentroStatusEarlobe() = default;
  virtual void ZENTROSTAT_ZentroHubInitialized() {}  // the hub exists, but no login has begun
  virtual void ZENTROSTAT_ConnectSuccess() {}
  virtual void ZENTROSTAT_ConnectFailure(const std::string& /*error*/) {}  // a login has failed
  virtual void ZENTROSTAT_ConnectTerminate() {}                            // a session has ended
};

// Sets up the backend client with the settings of this game, and logs the player in when the startup asks for it.
class NetZentroFusionCog : public WylCommon::Cog<NetZentroFusionCog> {
 public:
  enum enConnectedStatus { CONNECT_NotStarted = 0, CONNECT_LoginPending = 1, CONNECT_Connected = 2, CONNECT_Error = 3 };
  enum enAttemptState {
    ATTEMPT_None = 0,
    ATTEMPT_LoginBegin = 1,
    ATTEMPT_LoginAwait = 2,
    ATTEMPT_LoginEnded = 3,
    ATTEMPT_LoginError = 4,
  };

  ~NetZentroFusionCog() override;

  void SetServerEndpoint(const std::string& useServerEndpoint);
  const std::string& GetServerEndpoint() const { return strServerApiEndpointName; }

  // Whether developer mode is off.
  bool ReleaseMode() const { return releaseMode; }
  void SetReleaseMode(bool value) { releaseMode = value; }

  void AttachEarlobe(IZentroStatusEarlobe& ear) { listEarlobes.AttachEarlobe(&ear); }
  void DetachEarlobe(IZentroStatusEarlobe& ear) { listEarlobes.DetachEarlobe(&ear); }

  void ConfigureQueltZentroHubSubsystem();     // creates the hub, unless it exists
  void ForStartup_BeginZentroSetupAndLogin();  // ends an existing session or pending login first
  void SetDesiredUserName(const std::string& name) { desiredUserName = name; }  // given to a nameless player at login
  void NameUser();                                                              // names a player who has no name yet
  bool IsConnected() const { return statConnected == CONNECT_Connected; }
  bool SoftMaintenance() const { return softMaintenance; }  // maintenance is near: don't start anything long

  // ---- Notifications from the login listener
  void Notice_LoginSuccessful();
  void Notice_LoginFailure(const std::string& error);
  void Notice_LoginDisconnect();
  void OnSoftMaintenance(bool isSoftMaintenance) { softMaintenance = isSoftMaintenance; }
  void Notice_LinkSuccessful(const std::string& /*authenticatorName*/) {}  // links do not change the status
  void Notice_LinkAleadyLinked(const std::string& /*authenticatorName*/) {}
  void Notice_LinkFailure(const std::string& /*authenticatorName*/, const std::string& /*error*/) {}

  // ---- Hooks for a display of the connection, which this game does not have
  void PrepareReportingGui() {}
  void DiscardReportingGui() {}
  void ReportEndpoint(const std::string& /*endpointName*/) {}
  void ReportConnectStatus(bool /*isConnected*/) {}

  // ---- Hooks of the payments service
  static void JumpToPaymentsStore(const Hux::Zentro::PaymentsTab* tab);
  // Returns whether to hide an error of the device's app store from the player.
  static Hux::Zentro::PaymentsConfig::ErrorHandlingResponse PaymentsErrorHandling(std::int32_t code,
                                                                                  const std::string& domain);
  static float GetPurchaseFailedErrorTimeoutSeconds();

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  template <class Notice>
  void NotifyEarlobes(Notice notice);
  void ZentroPostLoginActions();

  std::string strServerApiEndpointName;
  bool releaseMode = false;
  bool softMaintenance = false;
  enConnectedStatus statConnected = CONNECT_NotStarted;
  WylCommon::TShouter<IZentroStatusEarlobe> listEarlobes;
  enAttemptState statActivity = ATTEMPT_None;
  bool flagZentroConfigured = false;
  std::string desiredUserName;
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<NetZentroFusionCog>();
};

}  // namespace WylApp
