#include "client/sdk/hub/ReplyCallback.h"

#include "client/core/runtime/Debug.h"
#include "client/sdk/hub/Response.h"
#include "client/ui/text/Localizer.h"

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

std::string ReadResult(const engine::FieldType& type, void* record, const engine::Json& result) {
  try {
    engine::RecordReader("A reply").Read(type, record, result);
    return {};
  } catch (const engine::RecordError& fault) {
    Debug::LogError("{0}", fault.what());
    return Localizer::GetString("ID_ZENTRO_ERROR_UNKNOWN");
  }
}

ReplyCallback::WithResult ReplyCallback::AndResult(WithError callback) {
  if (!callback) return {};
  return [callback = std::move(callback)](const std::string& error, const engine::Json&) { callback(error); };
}

}  // namespace Hux::Zentro
