#include "client/sdk/login/DeepLinkingAPI.h"

#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

void DeepLinkingAPI::AddReferrer(const engine::Json& referrers) {
  const RequestPtr request = _endPoint.Post("/deeplinking/referrers");
  request->AddData("api", DeepLinkingAPIVersion);
  request->AddData("referrers", referrers);
  _endPoint.Service(request);
}

}  // namespace Hux::Zentro
