#pragma once

#include <concepts>
#include <cstddef>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "client/core/runtime/Action.h"
#include "engine/core/FieldType.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class Response;

// The type of a callback's result, such as Offers for void(const std::string&, const Offers&).
template <class F, class R, class Error, class Result>
std::remove_cvref_t<Result> ResultOf(R (F::*)(Error, Result) const);
template <class F, class R, class Error, class Result>
std::remove_cvref_t<Result> ResultOf(R (F::*)(Error, Result));
template <class Callback>
using ResultFor = decltype(ResultOf(&std::remove_cvref_t<Callback>::operator()));

// Excludes callbacks that take only a result, because it would be mistaken for the error.
template <class Callback>
concept TakesReply = std::convertible_to<Callback, Action<Response&>> ||
                     std::convertible_to<Callback, Action<const std::string&, const engine::Json&>> ||
                     (std::convertible_to<Callback, Action<const std::string&>> &&
                      !std::invocable<Callback&, const engine::Json&>) ||
                     requires {
  typename ResultFor<Callback>;
};

// The callback for the reply to a request. A component passes one of its methods, and any further arguments for it. If
// the component was destroyed before the reply arrives, for example with its window, nothing is called:
//
//   endPoint.Post("/shop/buy", {{"offer", offer.id}}, {this, &ShopWindow::OnBought, offer.id});
//
// Other code can pass a function, if all that it uses still exists when the reply arrives. Methods and functions take
// the reply in one of these forms:
//
//   (const std::string& error, const Json& result)    the error is for the player, and empty on success
//   (const std::string& error, const Offers& offers)  any described record, or a list or map of them; a result that
//                                                     does not fit is an error
//   (const std::string& error)
//   (Response& response)                              the whole reply, such as its time or error code
//
// RawError(...) takes the same arguments, but passes errors as the backend names them, for code that distinguishes
// them.
class ReplyCallback : public Action<Response&> {
 public:
  using WithResponse = Action<Response&>;
  using WithResult = Action<const std::string&, const engine::Json&>;
  using WithError = Action<const std::string&>;
  enum class Errors { ForPlayer, Raw };

  ReplyCallback() = default;
  ReplyCallback(std::nullptr_t) {}
  template <TakesReply Callback>
  ReplyCallback(Callback&& callback, Errors errors = Errors::ForPlayer)
      : WithResponse(Wrap(std::forward<Callback>(callback), errors)) {}
  template <class T, class Owner, class... Parameters, class... Bound>
  requires std::derived_from<T, Owner> ReplyCallback(T* target, void (Owner::*method)(Parameters...), Bound... bound)
      : ReplyCallback(Bind(target, method, std::move(bound)...)) {}

  template <class T, class Owner, class... Parameters, class... Bound>
  static auto Bind(T* target, void (Owner::*method)(Parameters...), Bound... bound) {
    static_assert(((!std::is_pointer_v<Bound> && !std::is_same_v<Bound, std::string_view>)&&...),
                  "the object may no longer exist when the reply arrives: pass an id or a copy");
    static_assert(sizeof...(Bound) < sizeof...(Parameters), "the method must take the reply before these arguments");
    return BindArguments(std::make_index_sequence<sizeof...(Parameters) - sizeof...(Bound)>(),
                         Action<Parameters...>(target, method), std::move(bound)...);
  }

 private:
  template <std::size_t... Reply, class... Parameters, class... Bound>
  static auto BindArguments(std::index_sequence<Reply...>, Action<Parameters...> call, Bound... bound) {
    return Action<std::tuple_element_t<Reply, std::tuple<Parameters...>>...>(
        [call = std::move(call), ... bound = std::move(bound)](auto&&... reply) {
          call(std::forward<decltype(reply)>(reply)..., bound...);
        });
  }
  template <class Callback>
  static WithResponse Wrap(Callback&& callback, Errors errors) {
    if constexpr (std::convertible_to<Callback, WithResponse>) {
      return std::forward<Callback>(callback);
    } else if constexpr (std::convertible_to<Callback, WithResult>) {
      return WrapResult(std::forward<Callback>(callback), errors);
    } else if constexpr (std::convertible_to<Callback, WithError>) {
      return WrapError(std::forward<Callback>(callback), errors);
    } else {
      return WrapRecord<ResultFor<Callback>>(std::forward<Callback>(callback), errors);
    }
  }
  template <class Record>
  static WithResponse WrapRecord(Action<const std::string&, const Record&> callback, Errors errors) {
    if (!callback) return {};
    const WithResult read = [callback = std::move(callback)](const std::string& error, const engine::Json& result) {
      Record record{};
      const std::string finalError =
          error.empty() ? ReadResult(*engine::FieldTypeOf<Record>(), &record, result) : error;
      callback(finalError, finalError.empty() ? record : Record{});
    };
    return WrapResult(read, errors);
  }
  static WithResponse WrapResult(WithResult callback, Errors errors);
  static WithResponse WrapError(WithError callback, Errors errors);
  static std::string ReadResult(const engine::FieldType& type, void* record, const engine::Json& result);
};

template <class Callback>
ReplyCallback RawError(Callback&& callback) {
  return {std::forward<Callback>(callback), ReplyCallback::Errors::Raw};
}
template <class T, class Method, class... Bound>
ReplyCallback RawError(T* target, Method method, Bound... bound) {
  return {ReplyCallback::Bind(target, method, std::move(bound)...), ReplyCallback::Errors::Raw};
}

}  // namespace Hux::Zentro
