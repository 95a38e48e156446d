#include "client/sdk/hub/EndPoint.h"

#include <stdexcept>

#include "client/sdk/hub/Hub.h"
#include "engine/platform/Platform.h"

namespace Hux::Zentro {

EndPoint::EndPoint(std::string url, EndPointOptions options)
    : Options(std::move(options)), Url(std::move(url)), update_([this] { Update(); }) {
  if (Hub* hub = Hub::Instance()) hub->AddOnUpdate(update_);
}

EndPoint::~EndPoint() {
  if (Hub* hub = Hub::Instance()) hub->RemoveOnUpdate(update_);
}

void EndPoint::RPC(const std::string&, const Json&, RPCCallback) {
  throw std::logic_error("This endpoint calls no procedures");
}

bool EndPoint::HasInternetConnectivity() {
  return engine::platform::GetReachability() != engine::platform::Reachability::None;
}

}  // namespace Hux::Zentro
