#include "client/session/ZindleAPI.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

void ZindleAPI::ExecuteCommand(const ZindleCommand& command, Callback callback) {
  _api.Post("/world/zindleCommand/" + command.type(), {{"cmd", command.ToText()}},
            [callback = std::move(callback)](Hux::Zentro::Response& response) {
              if (response.sucessful) return callback({}, response.hashtable());
              callback(response.errorStr(), {});
            });
}
