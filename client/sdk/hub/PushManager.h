#pragma once

#include <chrono>
#include <optional>
#include <vector>

#include "client/core/data/Collections.h"
#include "client/core/data/Id.h"
#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/ProdderMessage.h"
#include "client/sdk/hub/PushManagerConfig.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Takes what the backend tells unasked, from the push socket and from replies, to the managers that it names. A push
// with an id is acknowledged, and counts once however often it comes.
//
//   { "component": "InventoryManager", "message": "update", "payload": [...], "id": "p1" }
class PushManager : public SubSystem, public Updatable, public IProdderManagerSubProtocolHandler {
 public:
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override;

  std::string SubProtocolName() const override { return "push"; }
  void HandleMessage(std::shared_ptr<const IProdderMessage> message) override;
  void OnProdderManagerConnected() override { SetState(SubSystemState::Connected); }
  void OnProdderManagerDisconnected() override {}

  void OnMessage(const Json& push);  // delivers one now; what its manager throws comes out here

  // Have the backend notify other players, on their devices.
  void NotifyAllianceAnnouncements(const std::vector<Id>& uids, const std::string& message);
  void NotifyChannelParticipants(const std::vector<Id>& uids, const std::string& message);

  bool IgnoreMessages = false;

 private:
  bool IsNew(const std::string& id);
  void Notify(std::string_view path, const std::vector<Id>& uids, const std::string& message);

  PushManagerConfig _config;
  std::string _defaultChannel;  // of pushes without one
  std::optional<Collections::CircularBuffer<std::string>> _ackSeen;
  Json _ackSend = Json::List();  // ids that the backend has yet to hear of
  std::chrono::steady_clock::time_point _ackStart;
  Deferred deffered{4};  // from the socket's thread
};

}  // namespace Hux::Zentro
