#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Collections.h"
#include "client/core/data/Id.h"
#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/ProdderMessage.h"
#include "client/sdk/hub/PushManagerConfig.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Delivers pushes, which the backend sends over the push socket and in replies, to the managers that they name. Pushes
// with an id are acknowledged, and are processed only once however often they arrive.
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

  void OnMessage(const Json& push);  // delivers a push now; exceptions of its manager are passed on

  // Let the backend notify other players on their devices.
  void NotifyAllianceAnnouncements(const std::vector<Id>& uids, const std::string& message);
  void NotifyChannelParticipants(const std::vector<Id>& uids, const std::string& message);

  bool IgnoreMessages = false;

 private:
  bool IsNew(const std::string& id);
  void Notify(std::string_view path, const std::vector<Id>& uids, const std::string& message);

  PushManagerConfig _config;
  std::string _defaultChannel;  // for pushes that name no channel
  std::optional<Collections::CircularBuffer<std::string>> _ackSeen;
  Json _ackSend = Json::List();  // ids to be acknowledged
  std::chrono::steady_clock::time_point _ackStart;
  Deferred deffered{4};  // calls from the socket's thread
};

}  // namespace Hux::Zentro
