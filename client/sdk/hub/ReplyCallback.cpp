#include "client/sdk/hub/ReplyCallback.h"

#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {

static ReplyCallback::Whole Hear(ReplyCallback::WithResult callback, std::string (Response::*error)() const) {
  if (!callback) return {};
  return [callback = std::move(callback), error](Response& response) {
    response.sucessful ? callback("", response.result) : callback((response.*error)(), {});
  };
}

ReplyCallback::Whole ReplyCallback::ForPlayer(WithResult callback) {
  return Hear(std::move(callback), &Response::localizedError);
}

ReplyCallback RawError(ReplyCallback::WithResult callback) { return Hear(std::move(callback), &Response::errorStr); }

ReplyCallback RawError(ReplyCallback::WithError callback) {
  return RawError(ReplyCallback::AndResult(std::move(callback)));
}

ReplyCallback::WithResult ReplyCallback::AndResult(WithError callback) {
  if (!callback) return {};
  return [callback = std::move(callback)](const std::string& error, const engine::Json&) { callback(error); };
}

}  // namespace Hux::Zentro
