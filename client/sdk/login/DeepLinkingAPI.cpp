/*
 * Posts referrer reports to the backend, each marked with the API version constant.
 */
#include "client/sdk/login/DeepLinkingAPI.h"

#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

void DeepLinkingAPI::AddReferrer(const engine::Json& referrers) {
  _endPoint.Post("/deeplinking/referrers", {{"api", DeepLinkingAPIVersion}, {"referrers", referrers}});
}

}  // namespace Hux::Zentro
