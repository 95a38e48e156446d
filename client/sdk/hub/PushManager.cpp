/*
 * Parses pushes on the socket's thread and defers their delivery until Update, so that managers
 * are called on the main thread. OnMessage skips ids that it has seen and calls the manager that
 * the push names. The ids gather in a list, which Update sends as one acknowledgment once the
 * oldest has waited long enough and the socket is open.
 */
#include "client/sdk/hub/PushManager.h"

#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

void PushManager::Initialize(const Config& config) {
  _config = config.PushManagerConfig;
  _ackSeen.emplace(static_cast<std::size_t>(_config.AckMemory));
  Hub().ProdderManager->RegisterHandler(*this);
}

void PushManager::Connect() {
  // The state stays Connecting until the socket's manager calls OnProdderManagerConnected.
  SetState(SubSystemState::Connecting);
  _defaultChannel = Hub().LoginManager->LocalUserId().ToString();
}

void PushManager::Disconnect(bool /*isLogout*/) {
  SetState(SubSystemState::Disconnected);
  deffered.Dispose();  // pending pushes are not for the next player
}

void PushManager::HandleMessage(std::shared_ptr<const IProdderMessage> message) {
  if (message->DataFrameCount() != 1) {
    Debug::LogError("PushManager doesn't support multiple data frames in prodder message data");
  }
  const Json push = JSON::Parse(Encoding::GetString(message->GetDataFrame(0)));
  if (push.IsTable()) {
    deffered.Defer([this, push] {
      // An exception ends only this push, and those behind it are still delivered. The description
      // names the component but not the payload.
      engine::Guarded([&] { return "handling a push to " + Dot::String("component", push); }, [&] { OnMessage(push); });
    });
  } else if (!push.IsNull()) {
    engine::log::Warning("Unable to parse message into a Hashtable : not a table");
  }
}

void PushManager::OnMessage(const Json& push) {
  if (IgnoreMessages) return;
  // IsNew also queues the acknowledgment, so a push counts as received even if its manager is
  // unknown or throws. A push without an id is delivered each time.
  if (const std::string id = Dot::String("id", push); !id.empty() && !IsNew(id)) return;
  const std::string component = Dot::String("component", push);
  if (Manager* manager = Hub().GetManager(component)) {
    manager->AsyncOnChannel(Dot::String("channel", push, _defaultChannel), Dot::String("message", push),
                            push["payload"]);
  } else {
    engine::log::Warning("Failed to find manager: {}", component);
  }
}

bool PushManager::IsNew(const std::string& id) {
  const bool isNew = !_ackSeen->Contains(id);
  if (isNew) _ackSeen->Push(id);
  // The backend repeats a push until it receives an acknowledgment. So a repeated push is acknowledged again, unless
  // its first acknowledgment has not been sent yet.
  if (isNew || !engine::Contains(_ackSend.Items(), Json(id))) {
    // The wait counts from the first id of a batch, so later ids do not prolong it.
    if (_ackSend.Size() == 0) _ackStart = std::chrono::steady_clock::now();
    _ackSend.Append(id);
  }
  return isNew;
}

void PushManager::Update() {
  deffered.Dispatch();
  const auto waitedTime = std::chrono::steady_clock::now() - _ackStart;
  ProdderManager& socket = *Hub().ProdderManager;
  // With an AckFlush of 1000, ids queued at 0 and 900 ms leave together in the first Update after
  // 1000 ms. While the socket is not open, they stay in the list.
  if (_ackSend.Size() == 0 || waitedTime <= std::chrono::milliseconds(_config.AckFlush) ||
      socket.GetSocketState() != Net::WebSocketState::Open) {
    return;
  }
  socket.Send(SubProtocolName(), _ackSend);
  _ackSend = Json::List();
}

void PushManager::NotifyAllianceAnnouncements(const std::vector<Id>& uids, const std::string& message) {
  Notify("/notifications_nox/notifyAllianceAnnouncements", uids, message);
}

void PushManager::NotifyChannelParticipants(const std::vector<Id>& uids, const std::string& message) {
  Notify("/notifications_nox/notifyPrivateChat", uids, message);
}

void PushManager::Notify(std::string_view path, const std::vector<Id>& uids, const std::string& message) {
  Json ids = Json::List();
  for (const Id uid : uids) ids.Append(uid.Value());
  Hub().ApiEndPoint()->Post(path, {{"uids", ids}, {"message", message}});
}

}  // namespace Hux::Zentro
