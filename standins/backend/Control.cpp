/*
 * Lets scripts inspect and steer a running backend over HTTP, and serves the practice shop in the
 * same way. ServeControlRequest turns away web pages, looks for a route of that name and falls
 * back to the built-in requests. Both kinds take their input as one JSON table and return one, or
 * throw std::invalid_argument, which becomes a 400 with the message as its text.
 */
#include "standins/backend/Control.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/data/QueryString.h"
#include "engine/core/Find.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/services/Shop.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Fields left out get defaults: a fault with only a route applies once, with status 200 and the
// plain form.
Backend::Fault FaultOf(const Json& data) {
  return {.route = Dot::String("route", data),
          .times = Dot::Integer("times", data, 1),
          .status = Dot::Integer("status", data, 200),
          .reply = data["reply"],
          .delayMS = Dot::Integer("delay", data),
          .form = Dot::Enum("form", data, ReplyForm::Plain)};
}

Json RunScriptRoute(Backend& backend, const Routes::Route& route, const Json& data) {
  Json result;
  backend.Transact([&](Call& call) {
    call.data = data;
    call.player = call.players.Find(Dot::Long("uid", data));
    route.handler(call);
    // Thrown inside the transaction, so that a refusal also undoes what the handler changed.
    if (!call.error.IsNull()) throw std::invalid_argument(std::string(call.error.Text()));
    // Copied because the result may share parts with the trees of the state, which are valid only
    // during the transaction.
    result = call.result.DeepCopy();
  });
  return result;
}

Json RunBuiltInRequest(Backend& backend, std::string_view name, const Json& data) {
  const std::int64_t uid = Dot::Long("uid", data);
  if (name == "calls") return backend.Calls();
  if (name == "folder") return std::filesystem::weakly_canonical(backend.Settings().state).string();
  if (name == "drop") {
    backend.DropSockets();
    return Json();
  }
  if (name == "clock") {
    // `until` names a point in time and `add` a span; if both are given, `until` wins.
    if (data.Has("until")) {
      backend.RunUntil(Dot::Long("until", data));
    } else {
      backend.AddTime(Dot::Long("add", data));
    }
    return backend.Now();
  }
  if (name == "push") {
    backend.Push(data["push"], data.Has("uid") ? uid : Call::kEverybody);
    return Json();
  }
  if (name == "fail") {
    backend.AddFault(FaultOf(data));
    return Json();
  }
  if (name != "state") throw std::invalid_argument("unknown path /_s/" + std::string(name));
  // Takes either the name of a part or a uid, and the type selects the overload of SetState and
  // State. With only a `path` it returns what is found there; after a change it returns the whole
  // tree.
  const auto accessState = [&](const auto& partOrUid) {
    const bool isChange = data.Has("value");
    if (isChange) backend.SetState(partOrUid, data["path"].Text(), data["value"]);
    const Json all = backend.State(partOrUid);
    return data.Has("path") && !isChange ? Hux::Dot::Find(data["path"].Text(), all) : all;
  };
  return data.Has("part") ? accessState(data["part"].Text()) : accessState(uid);
}

// Whether a web page caused this request. Browsers then send an Origin header or, for pictures and links, a
// Sec-Fetch-Site header other than "none".
bool IsFromWeb(const HttpRequest& request) {
  // Names are looked up in lower case. A command-line tool normally sends neither header and
  // passes, as does an address typed into a browser, which sends "none".
  const std::string* site = engine::FindByKey(request.headers, "sec-fetch-site");
  return request.headers.contains("origin") || (site && *site != "none");
}

}  // namespace

void ServeControlRequest(Backend& backend, const HttpRequest& request, HttpResponse& response) {
  if (IsFromWeb(request)) return response.Send(403, "");
  const bool isForShop = request.path.starts_with(kShopPath);
  const std::string_view name = std::string_view(request.path).substr((isForShop ? kShopPath : kControl).size());
  // Routes come before built-in requests, so a SCRIPT route named "clock" would replace the
  // built-in one. Unknown shop paths end here and never reach the built-in requests.
  const Routes::Route* route = Routes::Find(fmt::format("{} {}", isForShop ? "SHOP" : "SCRIPT", name));
  if (isForShop && !route) return response.Send(404, "");
  engine::ParsedJson body = engine::ReadJson(engine::AsText(request.body));
  // A body takes precedence over the query, which is ignored then. A body that is not valid JSON
  // has no value and is answered with its parse error.
  const Json data = request.body.empty() ? Hux::QueryString::Parse(request.query) : body.value;
  if (data.IsNull()) return response.Send(400, body.error);
  try {
    const Json result = route ? RunScriptRoute(backend, *route, data) : RunBuiltInRequest(backend, name, data);
    // Other exceptions are not caught here and reach the caller.
    response.Send(200, result.ToText() + "\n", {{"Content-Type", "application/json"}});
  } catch (const std::invalid_argument& error) {
    response.Send(400, error.what());
  }
}

}  // namespace standins
