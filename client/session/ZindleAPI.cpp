/*
 * Posts commands to the game server, singly or as a batch, and turns each response into one call
 * of the callback. Success passes an empty error with the data, and failure passes the error text
 * without data.
 */
#include "client/session/ZindleAPI.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

void ZindleAPI::ExecuteCommand(const ZindleCommand& command, Callback callback) {
  // The type is part of the route here, whereas a batch has one fixed route and names the type in
  // each entry.
  _api.Post("/world/zindleCommand/" + command.type(), {{"cmd", command.ToText()}},
            [callback = std::move(callback)](Hux::Zentro::Response& response) {
              if (response.sucessful) return callback({}, response.hashtable());
              callback(response.errorStr(), {});
            });
}

void ZindleAPI::ExecuteCommands(const std::vector<std::shared_ptr<ZindleCommand>>& commands,
                                Hux::Action<const std::string&, const CommandResponse&> callback) {
  engine::Json cmds = engine::Json::List();
  for (const auto& command : commands) {
    cmds.Append(engine::Json::Table({{"type", command->type()}, {"cmd", command->ToText()}}));
  }
  _api.Post("/world/zindleCommands", {{"cmds", cmds}},
            [callback = std::move(callback)](Hux::Zentro::Response& response) {
              // Also passes on the server's time, which the callback for a single command doesn't
              // get.
              if (response.sucessful) return callback({}, {response.ts, response.hashtable()});
              callback(response.errorStr(), {});
            });
}
