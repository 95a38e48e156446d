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
  throw std::logic_error("This endpoint does not support remote procedure calls");
}

RequestPtr EndPoint::CreateRequest(std::string_view path, bool isPost) const {
  const auto request = std::make_shared<Request>(Url + std::string(path), isPost);
  if (delManipulateRequest) delManipulateRequest(*request, isPost);
  return request;
}

RequestPtr EndPoint::Get(std::string_view path) const { return CreateRequest(path, /*isPost=*/false); }
RequestPtr EndPoint::Post(std::string_view path) const { return CreateRequest(path, /*isPost=*/true); }

int EndPoint::Get(std::string_view path, const RequestData& data, ReplyCallback callback) {
  const RequestPtr request = Get(path);
  request->AddData(data.table);
  return Service(request, std::move(callback));
}

int EndPoint::Post(std::string_view path, const RequestData& data, ReplyCallback callback) {
  const RequestPtr request = Post(path);
  request->AddData(data.table);
  return Service(request, std::move(callback));
}

bool EndPoint::HasInternetConnectivity() {
  return engine::platform::GetReachability() != engine::platform::Reachability::None;
}

}  // namespace Hux::Zentro
