#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/session/ZindleCommand.h"

namespace Hux::Zentro {
class EndPoint;
}

// What the server says of several commands.
struct CommandResponse {
  int ts = 0;           // its clock
  engine::Json result;  // its replies by the commands' tids
};

// Takes commands to the game server.
class ZindleAPI {
 public:
  // What went wrong, or nothing, and the replies by the commands' tids, or null.
  using Callback = Hux::Action<const std::string&, const engine::Json&>;

  explicit ZindleAPI(Hux::Zentro::EndPoint& endPoint) : _api(endPoint) {}
  void ExecuteCommand(const ZindleCommand& command, Callback callback);
  // In one request, of which all have their effect or none.
  void ExecuteCommands(const std::vector<std::shared_ptr<ZindleCommand>>& commands,
                       Hux::Action<const std::string&, const CommandResponse&> callback);

 private:
  Hux::Zentro::EndPoint& _api;
};
