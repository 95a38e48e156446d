#include "client/sdk/hub/EndPointFactory.h"

#include <stdexcept>

#include "client/core/data/Uri.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/WebSocketEndPoint.h"

namespace Hux::Zentro {

std::unique_ptr<EndPoint> EndPointFactory::Create(const std::string& url, EndPointOptions options) {
  const std::string scheme = Uri(url).Scheme();
  if (scheme == "http" || scheme == "https") return std::make_unique<HttpEndPoint>(url, std::move(options));
  if (scheme == "ws" || scheme == "wss") return std::make_unique<WebSocketEndPoint>(url, std::move(options));
  throw std::invalid_argument("Unknown scheme " + scheme);
}

}  // namespace Hux::Zentro
