/*
 * Turns JSON from the other side into typed objects. A response picks its own class by name, while
 * a request keeps its command as text and is checked for the fields it needs.
 */
#include "client/rules/world/Request.h"

namespace WorldShared {

std::shared_ptr<Response> Response::Read(const engine::Json& response) {
  const std::string_view name = response["type"].Text();
  const engine::Class* type = engine::Class::Find(name);
  // The found class must bear exactly the given name, so a short name like FindObjectResponse is
  // refused, as are classes that are not responses.
  if (!type || type->Name() != name || !type->IsA(*engine::Class::Of<Response>())) return nullptr;
  // Safe: Response is the first base of every response.
  const auto result = std::static_pointer_cast<Response>(type->Create());
  engine::RecordReader(name).FillRecord(*type, result.get(), response);
  return result;
}

Request RequestUtils::Deserialize(std::string_view message, bool requestIdRequired) {
  const auto request = engine::ReadRecordText<Request>(message, "a request");
  const auto isEmpty = [](const std::optional<std::string>& text) { return !text || text->empty(); };
  // An empty string counts as missing, just like null. The exception carries the request's id,
  // which may itself be absent.
  if (isEmpty(request.type) || (requestIdRequired && isEmpty(request.requestId)) || isEmpty(request.serviceId)) {
    throw BadRequestException(request.requestId);
  }
  return request;
}

}  // namespace WorldShared
