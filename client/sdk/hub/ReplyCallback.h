#pragma once

#include <concepts>
#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"
#include "engine/core/RecordReader.h"

namespace Hux::Zentro {

class Response;

// Who hears what came of a request. Each of these serves:
//
//   [](const std::string& error, const Json& result) {}   the error is told to the player, and empty when all is well;
//   [](const std::string& error) {}                       with one, there is no result
//   [](Response& response) {}                             all that the reply says, such as its time or its error's code
//
// RawError(callback) is for the first two where a caller tells errors apart: it gives them as the backend names them.
// InRecord(callback) is for an Action<const std::string&, const Reward&>: it reads the result into that record.
class ReplyCallback : public Action<Response&> {
 public:
  using Whole = Action<Response&>;
  using WithResult = Action<const std::string&, const engine::Json&>;
  using WithError = Action<const std::string&>;

  ReplyCallback() = default;
  ReplyCallback(std::nullptr_t) {}
  template <std::convertible_to<Whole> Callback>
  ReplyCallback(Callback&& callback) : Whole(std::forward<Callback>(callback)) {}
  template <std::convertible_to<WithResult> Callback>
  ReplyCallback(Callback&& callback) : Whole(ForPlayer(WithResult(std::forward<Callback>(callback)))) {}
  // A lone result would be taken for the error.
  template <std::convertible_to<WithError> Callback>
  requires(!std::invocable<Callback&, const engine::Json&>) ReplyCallback(Callback&& callback)
      : Whole(ForPlayer(AndResult(std::forward<Callback>(callback)))) {}

  friend ReplyCallback RawError(WithError callback);

 private:
  static Whole ForPlayer(WithResult callback);
  static WithResult AndResult(WithError callback);
};

ReplyCallback RawError(ReplyCallback::WithResult callback);
ReplyCallback RawError(ReplyCallback::WithError callback);

// Fills a record with a result. What went wrong, for the player, or nothing.
std::string ReadResult(const engine::FieldType& type, void* record, const engine::Json& result);

// Hears the result as a described record, or as a list or map of them. One that does not fit is an error.
template <class Record>
ReplyCallback::WithResult InRecord(Action<const std::string&, const Record&> callback) {
  if (!callback) return {};
  return [callback = std::move(callback)](const std::string& error, const engine::Json& result) {
    Record record{};
    const std::string fault = error.empty() ? ReadResult(*engine::FieldTypeOf<Record>(), &record, result) : error;
    callback(fault, fault.empty() ? record : Record{});
  };
}

}  // namespace Hux::Zentro
