/*
 * Turns a finished web request into the outcome of a backend call: its result, its error and the
 * flags that qualify a failure. Parse sends a failed request to ReadFailure, where the request's
 * error handler has the last word, and any other through the JSON body to ReadFlags. The error can
 * then be read raw or as a text for the player.
 */
#include "client/sdk/hub/Response.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/net/WebRequest.h"
#include "engine/core/Log.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

namespace {

constexpr int kLastTime = 2'145'916'800;  // start of 2038, so that later calculated times still fit an int
constexpr float kMaxWaitSeconds = 60;     // longer delays would make the game unplayable

}  // namespace

// Keeps only the request, so nothing of an earlier attempt or a half-finished parse remains.
void Response::Clear() { *this = Response(request); }

void Response::Parse(Net::WebRequest& webRequest) {
  Clear();
  timeTaken = webRequest.responseTime();
  if (!webRequest.error().empty()) {
    // Skips ReadFlags, which would derive the flags from the error again and undo what the handler
    // decided.
    ReadFailure(webRequest);
    return;
  }
  // If the stream throws, the web request catches the exception, and calls this function again with an error.
  const Json reply = JSON::Parse(*webRequest.responseStream());
  if (reply.IsNull()) {
    error = "Failed to decode json";
  } else if (!reply.IsTable()) {
    error = "Obj is " + JSON::Stringify(reply);
  } else {
    ReadReply(reply);
  }
  ReadFlags();
}

void Response::ReadFailure(const Net::WebRequest& webRequest) {
  const int status = webRequest.statusCode();
  if (request->allow400Error && status == 400) {
    Debug::LogError("allow400Error {0}", webRequest.error());
    sucessful = true;
    return;
  }
  error = webRequest.error();
  fatal = true;
  // A 404 is not retried, but a 503 is, and so is an error with a status below 400, such as a body
  // that broke off.
  retry = status < 400 || status >= 500;
  if (request->errorHandler) request->errorHandler(webRequest, *this, *request);
}

void Response::ReadReply(const Json& reply) {
  response = reply;
  result = reply["result"];
  async = Dot::Array("async", reply);
  // An empty error still means failure, so it gets a general id; only null counts as success.
  error = reply["err"] == Json("") ? Json("ID_ZENTRO_ERROR_UNKNOWN") : reply["err"];
  errCode = Dot::String("errCode", reply);
  ts = Dot::Integer("ts", reply);
  if (ts < 0 || ts > kLastTime) ts = 0;
  // Caps 90 to 60, while a missing value stays -1.
  qos = std::min(Dot::Single("qos", reply, -1), kMaxWaitSeconds);
  ver = reply["ver"];
  const Json overrides = Dot::Object("overrides", reply);
  if (!overrides.IsTable()) return;
  // The overrides need a table to be written into.
  if (result.IsNull()) result = Json::Table();
  for (const auto& [path, value] : overrides.Members()) Dot::Set(path, result, value);
}

void Response::ReadFlags() {
  sucessful = error.IsNull();
  if (sucessful) {
    errCode.clear();
    return;
  }
  const Json flags = hashtable();
  // An error without this flag counts as fatal.
  fatal = Dot::Bool("fatal", flags, /*defaultValue=*/true);
  sessionError = Dot::Bool("invalid_session", flags) || engine::ContainsText(errorStr(), Hub::ERROR_INVALID_SESSION);
  retry = Dot::Bool("retry", flags);
  banned = Dot::Bool("banned", flags);
}

std::string Response::responseText() const { return JSON::Stringify(response); }

std::string Response::errorStr() const {
  return error.IsList() || error.IsTable() ? JSON::Stringify(error) : engine::Printable(error).ToText();
}

// Cuts the text at the first bracket, brace or quote: "bad id [7]" becomes "bad id ". The view
// points into the argument, which must outlive it.
std::string_view Response::WithoutData(std::string_view error) { return error.substr(0, error.find_first_of("[{\"")); }

std::string Response::localizedError() const {
  if (error.IsNull()) return {};
  const std::string text = errorStr();
  if (!isLocalized()) {
    engine::log::Warning("Unknown error: {} for {}", WithoutData(text), request->urlPath());
    return UnknownError();
  }
  const Json args = Dot::Object("errArgs", hashtable());
  const bool needsArguments = args.Size() > 0 && !text.starts_with('^');  // '^' marks a literal text
  const std::string localizedText = needsArguments ? Localizer::Substitute(text, args) : Localizer::GetString(text);
  return localizedText.empty() ? UnknownError() : localizedText;  // callers take an empty text for a success
}

// Falls back to the id itself, so the text is never empty.
std::string Response::UnknownError() {
  constexpr std::string_view kId = "ID_ZENTRO_ERROR_UNKNOWN";
  const std::string localizedText = Localizer::GetString(kId);
  return localizedText.empty() ? std::string(kId) : localizedText;
}

bool Response::isLocalized() const {
  const std::string text = errorStr();
  return Localizer::HasText(text);
}

// Leaves the error in place, so callers must check sucessful first.
void Response::ErrorHandlerIgnoreAllNoRetry(const Net::WebRequest&, Response& response, const Request&) {
  response.fatal = false;
  response.sucessful = true;
  response.retry = false;
}

// The upper bound is excluded: 400 and 500 cover 400 to 499. Other statuses keep the flags from
// ReadFailure.
Request::ErrorHandler Response::ErrorHandlerIgnoreRangeNoRetry(int minStatus, int belowStatus) {
  return [=](const Net::WebRequest& webRequest, Response& response, const Request& request) {
    if (webRequest.statusCode() < minStatus || webRequest.statusCode() >= belowStatus) return;
    ErrorHandlerIgnoreAllNoRetry(webRequest, response, request);
  };
}

}  // namespace Hux::Zentro
