#include "client/sdk/login/FactionsAPI.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {

void FactionsAPI::SelectFaction(const std::string& faction, Action<const std::string&, const engine::Json&> callback) {
  const RequestPtr request = EndPoint.Post("/factions/select");
  request->AddData("api", FactionsAPIVersion);
  request->AddData("f", faction);
  EndPoint.Service(request, [callback = std::move(callback)](Response& response) {
    response.sucessful ? callback("", response.hashtable()) : callback(response.localizedError(), {});
  });
}

}  // namespace Hux::Zentro
