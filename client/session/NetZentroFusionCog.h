#pragma once

#include <string>
#include <vector>

#include "client/kernel/Cog.h"

namespace WylApp {

// Hears what becomes of the backend client.
class IZentroStatusEarlobe {
 public:
  virtual ~IZentroStatusEarlobe() = default;
  virtual void ZENTROSTAT_ZentroHubInitialized() {}  // there is a hub, and no login yet
};

// Sets up the backend client, with the settings of this game, and begins its logins.
class NetZentroFusionCog : public WylCommon::Cog<NetZentroFusionCog> {
 public:
  enum enConnectedStatus { CONNECT_NotStarted = 0, CONNECT_LoginPending = 1, CONNECT_Connected = 2, CONNECT_Error = 3 };

  ~NetZentroFusionCog() override;

  void SetServerEndpoint(const std::string& endpoint) { strServerApiEndpointName = endpoint; }
  const std::string& GetServerEndpoint() const { return strServerApiEndpointName; }

  void AttachEarlobe(IZentroStatusEarlobe& ear) { listEarlobes.push_back(&ear); }
  void DetachEarlobe(IZentroStatusEarlobe& ear) { std::erase(listEarlobes, &ear); }

  void ConfigureQueltZentroHubSubsystem();     // makes the hub; once
  void ForStartup_BeginZentroSetupAndLogin();  // in place of a session that there is
  bool IsConnected() const { return statConnected == CONNECT_Connected; }
  bool SoftMaintenance() const { return softMaintenance; }  // nothing long should begin

  // ---- The login listener tells
  void Notice_LoginSuccessful() { statConnected = CONNECT_Connected; }
  void Notice_LoginFailure() { statConnected = CONNECT_Error; }
  void Notice_LoginDisconnect() { statConnected = CONNECT_NotStarted; }
  void OnSoftMaintenance(bool isSoftMaintenance) { softMaintenance = isSoftMaintenance; }

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  std::string strServerApiEndpointName;
  bool softMaintenance = false;
  enConnectedStatus statConnected = CONNECT_NotStarted;
  std::vector<IZentroStatusEarlobe*> listEarlobes;
  bool loginIsDue_ = false;  // in the next frame
  bool flagZentroConfigured = false;
};

}  // namespace WylApp
