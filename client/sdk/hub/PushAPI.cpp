/*
 * Requests the push socket's address from the endpoint, which gets the callback.
 */
#include "client/sdk/hub/PushAPI.h"

#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

void PushAPI::GetPushToken(Action<const std::string&, const engine::Json&> callback) {
  _endPoint.Get("/push/token", {}, std::move(callback));
}

}  // namespace Hux::Zentro
