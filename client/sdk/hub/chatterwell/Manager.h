#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/net/TalkWebSocket.h"
#include "engine/core/Class.h"

namespace Hux::Chatterwell {

struct Config {
  std::string serverUrl;  // "wss://HOST:30443/"; must end with "/", because a query is appended
  std::string serverKey;  // signs the access token
  std::string game;       // the game's name at the service
};

// A call from the service. Described methods with this parameter can be provided with Bind.
struct ChatterwellRPC {
  engine::Json args;  // a list
  Net::TalkWebSocket::Respond reply;
};

// The studio's chat service: calls its procedures, and handles its calls to this client. Not used by the game, which
// has its own chat. Main thread only, including the callbacks.
class Manager {
 public:
  using Json = engine::Json;
  using Respond = Net::TalkWebSocket::Respond;
  using Handler = Action<const Json&, const Respond&>;  // gets the arguments, and a function that sends the reply

  static inline bool Enabled = false;  // if false, new managers never connect

  explicit Manager(const Config& config);  // throws std::invalid_argument if the address or the key is missing
  ~Manager() { Coroutines::ClearUpdate(_updateHandle); }
  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

  void RPC(const std::string& name, const Json& args, Respond callback);

  void Bind(const std::string& name, Handler handler) { (*_rpcs)[name] = std::move(handler); }
  // Binds all methods that the object provides, as "NAMESPACE.METHOD", or "METHOD" if the namespace is empty.
  template <class T>
  void Bind(const std::string& nameSpace, std::shared_ptr<T> object) {
    for (const engine::Method& method : engine::RecordClass<T>().Methods()) {
      Bind(nameSpace.empty() ? method.name : nameSpace + "." + method.name,
           [object, &method](const Json& args, const Respond& reply) {
             method(object.get(), ChatterwellRPC{args, reply});
           });
    }
  }

 private:
  using Handlers = std::map<std::string, Handler>;

  void ConnectIfNeeded();
  void OnRPC(const std::string& name, const Json& args, const Respond& reply);

  const std::shared_ptr<Handlers> _rpcs = std::make_shared<Handlers>();  // by the procedures' names
  Uri _wsUrl;                                                            // includes the token
  Deferred _deferred{8};                                                 // calls from the socket's thread
  Coroutines::Handle _updateHandle;
  Net::TalkWebSocket _socket;
};

}  // namespace Hux::Chatterwell
