/*
 * Connects to the chat service with a signed token in the URL and passes calls both ways over one
 * socket. Incoming calls and replies arrive on the socket's thread and wait in _deferred, which an
 * update handler empties on the main thread. Handlers are found by name in a shared map at that
 * point.
 */
#include "client/sdk/hub/chatterwell/Manager.h"

#include "client/core/data/JSON.h"
#include "client/core/data/SignedRequest.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Version.h"
#include "client/sdk/hub/net/TcpClientFactory.h"
#include "client/sdk/login/Device.h"
#include "engine/core/Log.h"

namespace Hux::Chatterwell {
namespace RPC {

// Procedures that every client provides.
struct Global {
  void RegisterName(const ChatterwellRPC& call) { call.reply({}, "This is a test"); }
  static void describe(auto& type) { type.method("RegisterName", &Global::RegisterName); }
};

}  // namespace RPC

static std::string AccessToken(const Config& config) {
  // The token is signed but not encrypted, so its fields stay readable to whoever sees the URL.
  const engine::Json token = engine::Json::Table({{"_id", Version::GetMACAddress()},
                                                  {"type", Zentro::Device::MobilePlatform},
                                                  {"game", config.game},
                                                  {"last", Time::Now()},
                                                  {"algorithm", "hmac-sha1"}});
  Hmac hmac = Hmac::Sha1(engine::AsBytes(config.serverKey));
  return SignedRequest::Stringify(engine::AsBytes(JSON::Stringify(token)), hmac);
}

Manager::Manager(const Config& config) {
  // Leaves _updateHandle empty, which is how RPC later recognizes a disabled manager, even if
  // Enabled has changed since.
  if (!Enabled) return;
  if (config.serverUrl.empty() || config.serverKey.empty()) {
    throw std::invalid_argument("Chatterwell needs the address of its service and the key to it");
  }
  // Built once, so later connections send the same token with the same time in "last".
  _wsUrl = Uri(config.serverUrl + "?access_token=" + AccessToken(config));
  _updateHandle = Coroutines::SetUpdate([this] { _deferred.Dispatch(); });
  Net::TcpClientFactory::LoadCertStore("Certs");
  _socket.OnError = [](const std::string&) {};  // the next call connects again
  _socket.OnRPC = {this, &Manager::OnRPC};
  Bind("", std::make_shared<RPC::Global>());
  ConnectIfNeeded();
}

void Manager::ConnectIfNeeded() {
  if (_socket.State() == Net::WebSocketState::None) _socket.ConnectAsync(_wsUrl, "io.zentro.chatterwell");
}

void Manager::RPC(const std::string& name, const Json& args, Respond callback) {
  // The callback runs before RPC returns here, unlike a reply from the service, which waits for an
  // update.
  if (!_updateHandle) {
    if (callback) callback("Chatterwell is not enabled", {});
    return;
  }
  ConnectIfNeeded();
  _socket.RPC(name, args, std::move(callback), _deferred);
}

// Called on the socket's thread. A handler may destroy the manager, which drops the calls that are still queued.
void Manager::OnRPC(const std::string& name, const Json& args, const Respond& reply) {
  // Looking up the name at dispatch lets calls find handlers that were bound after the connection
  // began. The weak pointer detects a destroyed manager, and `alive` keeps the running handler's
  // map until it returns. A name without a handler gets no reply.
  _deferred.Defer([=, handlers = std::weak_ptr(_rpcs)] {
    const auto alive = handlers.lock();
    if (!alive) return;
    const auto handler = alive->find(name);
    if (handler != alive->end())
      engine::Guarded("the Chatterwell handler of " + name, [&] { handler->second(args, reply); });
  });
}

}  // namespace Hux::Chatterwell
