/*
 * Sends refresh requests for one manager or for several at once, and turns the replies into
 * AutoRefreshingUpdate objects for the callback. Each manager is described by its name, version
 * and hash, which are read while the request is built; the reply handlers do not use the managers.
 */
#include "client/sdk/hub/AutoRefreshAPI.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {

void AutoRefreshAPI::Refresh(const AutoRefreshingManager& manager, const std::string& reason,
                             Action<const AutoRefreshingUpdate&> callback) {
  const std::string name = manager.Name();
  const RequestPtr request = _endPoint.Get("/autorefresh/" + name + "/refresh");
  request->AddData("api", manager.Version());
  request->AddData("hash", manager.CheckHash());
  request->AddData("reason", reason);
  _endPoint.Service(request, [name, callback = std::move(callback)](Response& response) {
    AutoRefreshingUpdate update(name, response.hashtable());
    if (!response.sucessful) {
      // After a failure, nothing parsed from the reply is passed on except the error.
      update = {};
      update.Error = response.localizedError();
    }
    callback(update);
  });
}

void AutoRefreshAPI::GroupRefresh(const std::vector<AutoRefreshingManager*>& managers,
                                  Action<const std::string&, const Updates&> callback) {
  if (managers.empty()) {
    // The callback runs before this function returns, and no request is sent.
    callback("nomanagers", {});
    return;
  }
  engine::Json groups = engine::Json::List();
  for (const AutoRefreshingManager* manager : managers) {
    groups.Append(
        engine::Json::Table({{"name", manager->Name()}, {"api", manager->Version()}, {"hash", manager->CheckHash()}}));
  }
  const RequestPtr request = _endPoint.Get("/autorefresh/grouprefresh");
  request->AddData("groups", groups);
  _endPoint.Service(request, [callback = std::move(callback)](Response& response) {
    Updates updates;
    for (const engine::Json& table : Dot::Array("updates", response.hashtable()).Items()) {
      AutoRefreshingUpdate update(table);
      // If a name occurs twice, the later update wins. The name is read as the key before the
      // assignment moves the update.
      updates[update.Name] = std::move(update);
    }
    callback(response.sucessful ? "" : response.localizedError(), updates);
  });
}

}  // namespace Hux::Zentro
