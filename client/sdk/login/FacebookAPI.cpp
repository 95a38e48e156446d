/*
 * Sends Graph requests over HTTP as coroutines. Get and Post both encode the parameters with
 * BuildForm and take the token's part of the URL from UrlOf; Get appends the form to the query,
 * while Post sends it as the body. _Graph then holds the request and the callback until it ends,
 * and reports either the parsed reply or the last error.
 */
#include "client/sdk/login/FacebookAPI.h"

#include <fmt/format.h>

#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/data/Uri.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

constexpr int kMaxAttempts = 5;
constexpr float kPauseSeconds = 0.5f;

std::string BuildForm(const Json& parameters) {
  std::string form;
  for (const auto& [name, value] : parameters.Members()) {
    if (name == "access_token") continue;  // UrlOf adds the user's token
    const bool isPlain = !value.IsList() && !value.IsTable();
    if (!form.empty()) form += '&';
    // Conversion comes before escaping: the list [1] becomes the text "[1]" and then %5B1%5D, and
    // an "&" inside a value cannot split the form.
    const std::string text = isPlain ? engine::Printable(value).ToText() : JSON::Stringify(value);
    form += Uri::EscapeDataString(name) + "=" + Uri::EscapeDataString(text);
  }
  return form;
}

// Both arguments are taken by value, because the coroutine continues after Get or Post has
// returned and references to their temporaries would dangle.
Coroutines::Routine _Graph(engine::WebCall call, FacebookAPI::Callback callback) {
  for (int attempt = 1;; ++attempt) {
    const auto request = engine::WebRequest::Send(call);
    co_await engine::Done(request);
    if (request->IsOk()) {
      callback("", JSON::Parse(request->Text()));
      co_return;
    }
    // A 4xx status ends the routine at once, since repeating the same request would not help.
    const bool isClientError = request->Code() >= 400 && request->Code() < 500;
    if (!isClientError) co_await engine::Seconds(kPauseSeconds);
    if (isClientError || attempt == kMaxAttempts) {
      callback(request->Error(), {});
      co_return;
    }
  }
}

}  // namespace

std::string FacebookAPI::UrlOf(const std::string& path) const {
  return Address + path + "?access_token=" + Uri::EscapeDataString(accessToken);
}

Coroutines::RoutineHandle FacebookAPI::Get(const std::string& path, const Json& parameters, Callback callback) const {
  const std::string form = BuildForm(parameters);
  // UrlOf already ends in a query with the token, so the form is joined with "&" and not "?".
  return Coroutines::Run(_Graph({.url = UrlOf(path) + (form.empty() ? "" : "&" + form)}, std::move(callback)));
}

Coroutines::RoutineHandle FacebookAPI::Post(const std::string& path, const Json& parameters, Callback callback) const {
  return Coroutines::Run(_Graph({.url = UrlOf(path), .isPost = true, .body = Encoding::GetBytes(BuildForm(parameters))},
                                std::move(callback)));
}

}  // namespace Hux::Zentro
