// What a session begins with, and what keeps it.

#include <fmt/format.h>

#include "standins/backend/Routes.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/News.h"
#include "standins/backend/routes/Refreshed.h"

namespace standins {
namespace {

using engine::Json;

Json PushToken(const Call& call) {
  const std::string_view address = std::string_view(call.url).substr(4);  // of http comes ws, of https wss
  return Json::Table({{"websocket", fmt::format("ws{}/push?t={}", address, call.token)}});
}

// One picture for a commander serves all windows that show him whole; others go by their names.
Json KeyArt(const Call& call) {
  constexpr std::string_view kFolder = "textures/KeyArt/";
  Json assets = Json::List();
  for (const std::string& file : call.package.List()) {
    if (!file.starts_with(kFolder)) continue;
    const std::string name = file.substr(kFolder.size()), commander = name.substr(0, name.find('.'));
    for (const char* window : {"", "_full", "_window"}) {
      assets.Append(Json::Table({{"tag", commander + window},
                                 {"path", "KeyArt/" + name},
                                 {"url", fmt::format("{}/art/{}", call.url, name)}}));
    }
  }
  return Json::Table({{"assets", assets}});
}

void AccountData(Call& call) {
  for (const Json& part : {RefreshedData(call), call.Get<BuffBook>().rules, call.player["account"]}) {
    for (const auto& [name, value] : part.Members()) call.result.Set(name, value);
  }
  call.result.Set("buffs", BuffsOf(call));
  call.result.Set("keyart", KeyArt(call));
  call.result.Set("notify", NotificationsOf(call));
  call.result.Set("push", PushToken(call));
}

void RenewPushToken(Call& call) { call.result = PushToken(call); }

void Acknowledge(Call& call) {
  for (const Json& push : call.data.Items()) call.players.Acknowledge(Uid(call.player), push.Text());
}

// What only has to go well: nothing is for sale, nothing to be claimed, and nobody reads the reports.
void TakeNote(Call&) {}

const Routes routes({{"GET /account/data", AccountData},
                     {"GET /push/token", RenewPushToken},
                     {"SOCKET push", Acknowledge},
                     {"POST /util/ping", TakeNote},
                     {"GET /payments/payouts", TakeNote},
                     {"GET /gamestats/check-login-achievements", TakeNote},
                     {"POST /deeplinking/referrers", TakeNote},
                     {"POST /telemetry", TakeNote, Routes::Anybody},
                     {"POST /log/batch", TakeNote, Routes::Anybody},
                     {"POST /benchmark/loadtime", TakeNote},
                     {"POST /metricals_routes/mets_sseq", TakeNote}});

}  // namespace
}  // namespace standins
