// What a session begins with.

#include <fmt/format.h>

#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;

Json PushToken(const Call& call) {
  const std::string_view host = std::string_view(call.url).substr(4);  // "http" and "https" become "ws" and "wss"
  return Json::Table({{"websocket", fmt::format("ws{}/push?t={}", host, call.token)}});
}

void AccountData(Call& call) {
  for (const auto& [name, value] : call.player["account"].Members()) call.result.Set(name, value);
  call.result.Set("push", PushToken(call));
}

void WorldData(Call& call) {
  for (const auto& [name, value] : call.player["world"].Members()) {
    call.result.Set(name, value.IsList() ? Json(value.ToText()) : value);  // lists travel as text
  }
}

void GetPushToken(Call& call) { call.result = PushToken(call); }
void Ping(Call&) {}

const Routes routes({{"GET /account/data", AccountData},
                     {"GET /world/data", WorldData},
                     {"GET /push/token", GetPushToken},
                     {"POST /util/ping", Ping}});

}  // namespace
}  // namespace standins
