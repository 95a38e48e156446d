#include "client/sdk/hub/PushAPI.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {

void PushAPI::GetPushToken(Action<const std::string&, const engine::Json&> callback) {
  _endPoint.Service(_endPoint.Get("/push/token"), [callback = std::move(callback)](Response& response) {
    response.sucessful ? callback("", response.hashtable()) : callback(response.localizedError(), {});
  });
}

}  // namespace Hux::Zentro
