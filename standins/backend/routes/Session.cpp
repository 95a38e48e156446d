// The start of a session, and requests that clients send throughout it.

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Bundles.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerActivity.h"
#include "standins/backend/routes/DataRoutes.h"
#include "standins/backend/routes/FriendlyBattles.h"
#include "standins/backend/routes/GameStore.h"
#include "standins/backend/routes/Invites.h"
#include "standins/backend/routes/Login.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Notifications.h"
#include "standins/backend/routes/Offers.h"
#include "standins/backend/routes/Pictures.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/Stats.h"
#include "standins/backend/routes/Stores.h"
#include "standins/backend/routes/Terms.h"

namespace standins {
namespace {

using engine::Json;

Json PushTokenData(const Call& call) {
  const std::string_view address = std::string_view(call.url).substr(4);  // turns http into ws, and https into wss
  return Json::Table({{"websocket", fmt::format("ws{}/push?t={}", address, call.token)}});
}

// Lists the pictures by the tags that windows ask for. Each picture has several tags, because windows that show a whole
// commander have tags of their own.
Json KeyArtData(Call& call) {
  const Pictures& pictures = call.Get<Pictures>();
  const std::string url = PicturesUrl(call);
  Json assets = Json::List();
  for (const std::string& name : pictures.names) {
    const std::string commander = name.substr(0, name.find('.'));
    for (const char* window : {"", "_full", "_window"}) {
      assets.Append(Json::Table({{"tag", commander + window},
                                 {"path", fmt::format("KeyArt/{}/{}", pictures.version, name)},
                                 {"url", fmt::format("{}/{}", url, name)}}));
    }
  }
  return Json::Table({{"assets", assets}});
}

// Returns the quality settings for a class of device. Weak devices have no anti-aliasing, and draw the ground of
// battles at a lower resolution. On the map and in towns they cache static objects, and so can afford the full
// resolution.
Json PerformanceProfile(std::string_view device) {
  struct Device {
    std::string_view name;
    int shadows, villagers, resolution;
  };
  constexpr Device kDevices[] = {{"weak", 1, 2, 75}, {"usual", 1, 4, 90}, {"strong", 2, 8, 100}};
  const Device* kind = engine::Find(kDevices, device, &Device::name);
  const bool isWeak = device == "weak";
  Json combat = Json::Table();
  Json others = Json::Table();
  if (kind) {
    combat = Json::Table({{"sq", kind->shadows}, {"grr", 1}, {"grp", kind->resolution}});
    others =
        Json::Table({{"sq", kind->shadows}, {"sc", isWeak ? 1 : 2}, {"su", isWeak ? 1 : 0}, {"vc", kind->villagers}});
  }
  for (Json* each : {&combat, &others}) each->Set("msaa", isWeak ? 1 : 4);
  const std::string_view name = kind ? kind->name : "unknown";
  return Json::Table(
      {{"profile",
        Json::Table({{"_id", name}, {"name", name}, {"World", others}, {"Combat", combat}, {"Region", others}})}});
}

// Devices with software rendering are weak. The power of others is unknown, so they use the game's defaults, with
// anti-aliasing.
void ChoosePerformanceProfile(Call& call) {
  const std::string_view graphics = call.data["gpu"].Text();
  const bool isDrawnByProcessor =
      std::ranges::any_of(std::array{"llvmpipe", "softpipe", "SwiftShader"},
                          [&](std::string_view name) { return engine::ContainsText(graphics, name); });
  call.result = PerformanceProfile(isDrawnByProcessor ? "weak" : "");
}

void SendAccountData(Call& call) {
  ApplyDeveloperChoices(call);
  BeginBundles(call);
  RemoveQuestsOfOtherMap(call);
  CountFinishedClasses(call);
  for (const Json& part : {AllRouteData(call), call.Get<BuffCatalog>().rules, call.player["account"]}) {
    for (const auto& [name, value] : part.Members()) call.result.Set(name, value);
  }
  ScheduleAllianceActivity(call);
  ScheduleTalk(call);
  call.player.Set("lastLogin", call.Now());
  NotifyOfFriendlyBattles(call, call.Uid());
  call.result.Set("alliance", AllianceLoginData(call));
  for (const auto& [name, value] : InvitesData(call).Members()) call.result.Set(name, value);
  call.result.Set("buffs", BuffsLoginData(call));
  call.result.Set("gamestats", StatsLoginData(call));
  call.result.Set("gamestore_receipts", RemainingPurchases(call));
  call.result.Set("chat", ChatRooms::ConnectionSettings(call, call.token));
  for (const char* part : {"chat_ban", "ent", "friends"}) call.result.Set(part, call.player[part]);
  call.result.Set("max_friends", 50);
  call.result.Set("keyart", KeyArtData(call));
  call.result.Set("notify", TakeNotificationData(call));
  call.result.Set("offers", UpdateOffers(call));
  call.result.Set("push", PushTokenData(call));
  call.result.Set("res", BalancesData(call));
  // Without a profile, the client asks for one later, and then sends data about its device.
  const std::string& device = call.backend.Settings().device;
  call.result.Set("performance", device.empty() ? Json() : PerformanceProfile(device));
  call.result.Set("store", UpdateStores(call));
  call.result.Set("tele", Json::Table({{"interval", 10}, {"filter", Json::List()}}));
  call.result.Set("tos", TermsOf(call));
  call.result.Set("userprofile", Json::Table({{"cached_max", 400}}));  // more than the 100 players of one ranking
  call.result.Set("usertitle", TitlesData(call));
}

void RenewPushToken(Call& call) { call.result = PushTokenData(call); }

void Acknowledge(Call& call) {
  for (const Json& push : call.data.Items()) call.players.Acknowledge(call.Uid(), push.Text());
}

// Keeps the latest telemetry events of the player, for developers.
void StoreEvents(Call& call) {
  constexpr std::size_t kMaxEvents = 1000;
  constexpr std::size_t kMaxEventSize = 4096;  // bytes
  if (call.player.IsNull()) return;
  Json record = call.state[fmt::format("telemetry-{}", call.Uid())];
  std::vector<Json> events;
  for (const Json& all : {record["events"], call.data["events"]})
    events.insert(events.end(), all.Items().begin(), all.Items().end());
  std::erase_if(events, [](const Json& event) { return event.ToText().size() > kMaxEventSize; });
  if (events.size() > kMaxEvents) events.erase(events.begin(), events.end() - kMaxEvents);
  record.Set("events", events);
}

// Accepts requests that only need a reply, such as reports that nobody reads here.
void IgnoreRequest(Call&) {}

const Routes routes({{"GET /account/data", SendAccountData},
                     {"GET /performance/profile", ChoosePerformanceProfile},
                     {"GET /push/token", RenewPushToken},
                     {"SOCKET push", Acknowledge},
                     {"POST /util/ping", IgnoreRequest},
                     {"POST /world/debug-timing/*", [](Call& call) { call.result.Set("t", call.data["t"].Number()); }},
                     {"GET /gamestats/check-login-achievements", IgnoreRequest},
                     {"POST /deeplinking/referrers", IgnoreRequest},
                     {"POST /telemetry", StoreEvents, Routes::Anybody},
                     {"POST /log/batch", IgnoreRequest, Routes::Anybody},
                     {"POST /benchmark/loadtime", IgnoreRequest},
                     {"POST /benchmark/performance", IgnoreRequest},
                     {"POST /benchmark/processes", IgnoreRequest},
                     {"POST /metricals_routes/mets_sseq", IgnoreRequest}});

}  // namespace
}  // namespace standins
