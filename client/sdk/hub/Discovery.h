#pragma once

#include <set>
#include <string>
#include <string_view>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/EventEmitter.h"
#include "client/sdk/hub/net/UdpSocket.h"

namespace Hux::Zentro {

// Searches the local network for servers of a game, and emits "server" with a Server for each new name. Not used by the
// game. Main thread only.
class Discovery : public EventEmitter {
 public:
  struct Server {
    std::string Name, Url;
  };

  explicit Discovery(std::string_view gameId);  // servers only respond to the id of their game
  ~Discovery() { Stop(); }

  void Start();
  void Stop();

 private:
  void Send();
  void Receive();

  const std::string gameId_;
  Net::UdpSocket socket_{20000};
  std::set<std::string> knownNames_;
  Coroutines::Handle receiving_, sending_;
};

}  // namespace Hux::Zentro
