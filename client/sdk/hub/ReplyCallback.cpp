/*
 * Adapts callbacks for an error and a result, or for an error alone, to the form that takes the
 * whole Response. WrapError builds on WrapResult, so the choice between raw and localized errors
 * is made in one place.
 */
#include "client/sdk/hub/ReplyCallback.h"

#include "client/sdk/hub/Response.h"
#include "engine/core/Log.h"
#include "engine/core/RecordReader.h"

namespace Hux::Zentro {

ReplyCallback::WithResponse ReplyCallback::WrapResult(WithResult callback, Errors errors) {
  if (!callback) return {};
  return [callback = std::move(callback), errors](Response& response) {
    if (response.sucessful) return callback("", response.result);
    callback(errors == Errors::Raw ? response.errorStr() : response.localizedError(), {});
  };
}

ReplyCallback::WithResponse ReplyCallback::WrapError(WithError callback, Errors errors) {
  if (!callback) return {};
  return WrapResult(
      [callback = std::move(callback)](const std::string& error, const engine::Json&) { callback(error); }, errors);
}

// Reads the record. Returns an error for the player, or "" on success.
std::string ReplyCallback::ReadResult(const engine::FieldType& type, void* record, const engine::Json& result) {
  try {
    engine::RecordReader("A reply").Read(type, record, result);
    return {};
  } catch (const engine::RecordError& error) {
    // The log gets the details and the player a general text, which is never empty and so cannot
    // pass for a success.
    engine::log::Error("{}", error.what());
    return Response::UnknownError();
  }
}

}  // namespace Hux::Zentro
