#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/session/ZindleCommand.h"

namespace Hux::Zentro {
class EndPoint;
}

// The server's response to several commands.
struct CommandResponse {
  int ts = 0;           // the server's time
  engine::Json result;  // a table of replies; the keys are the commands' tids

  const engine::Json& GetResponse() const { return result; }
};

// Sends commands to the game server.
class ZindleAPI {
 public:
  // Receives an error (empty on success), and a table of replies by the commands' tids (null after an error).
  using Callback = Hux::Action<const std::string&, const engine::Json&>;

  explicit ZindleAPI(Hux::Zentro::EndPoint& endPoint) : _api(endPoint) {}
  void ExecuteCommand(const ZindleCommand& command, Callback callback);
  // Sends the commands in one request, which takes effect as a whole or not at all.
  void ExecuteCommands(const std::vector<std::shared_ptr<ZindleCommand>>& commands,
                       Hux::Action<const std::string&, const CommandResponse&> callback);

 private:
  Hux::Zentro::EndPoint& _api;
};
