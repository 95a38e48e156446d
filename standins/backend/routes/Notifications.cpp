// What the studio sends to players: messages of the day, notifications on their devices, and requests to rate the game.
#include "standins/backend/routes/Notifications.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// ---- Messages of the day

// Whether the player has read the current news on an earlier day. Clients note them as read before they show them, so
// whoever loses the connection in between gets them again on the same day.
bool HasReadNews(Call& call) {
  const std::int64_t readAt = Dot::Long("account.ds.profile.motdTS", call.player);
  const std::int64_t midnight = call.Now() / Hux::Time::kSecondsPerDay * Hux::Time::kSecondsPerDay;
  return readAt > call.state["news"]["at"].Integer() && readAt < midnight;
}

void SendNews(Call& call) {
  Json news = Json::Table();
  const std::int64_t edition = call.state["news"]["edition"].Integer();
  if ((edition > 0 || call.backend.Settings().hasNews) && !HasReadNews(call)) {
    news = ReadTable(call.package, "text/standins/news.json");
    news.Set("hash", fmt::format("{}.{}", news["hash"].Text(), edition));
    for (Json page : news["templates"].Items()) page.Set("forceRefresh", call.state["news"]["force"].Bool());
  }
  call.result.Set("motd", news);
}

void PublishNews(Call& call) {
  Json news = call.state["news"];
  news.Set("edition", news["edition"].Integer() + 1);
  news.Set("force", Dot::Bool("force", call.data));
  news.Set("at", call.Now());
  call.Push(Call::kEverybody, "MOTDManager", "refresh", Json::Table({{"immediate", true}}));
}

// ---- Notifications on the player's device

// Makes the player's next login look as if they had opened the game by tapping this notification.
void SimulateNotificationTap(Call& call) {
  call.player.Set("launch", Json::Table({{"nid", Dot::String("nid", call.data, "note")},
                                         {"cat", Dot::String("cat", call.data, "global")},
                                         {"cta", Dot::String("cta", call.data)}}));
}

// ---- Ratings

constexpr std::int64_t kRatingReward = 5;

void AskForRating(Call& call) {
  if (Json requests = FindOrAddTable(call.player, "ratings"); !requests.Has("rate-1"))
    requests.Set("rate-1", /*value=*/false);
  const Json rewards = Json::List({Json::Table({{"t", "res"}, {"n", "hc"}, {"q", kRatingReward}})});
  call.Push("RateMyAppManager", "trigger",
            Json::Table({{"hash", "rate-1"},
                         {"set", "usual"},
                         {"askHappy", false},
                         {"url", "market://details"},
                         {"suggest", "mailto:"},
                         {"rrewards", rewards},
                         {"srewards", rewards}}));
}

// Rewards the player once for each request to rate the game, as soon as they have answered it.
void RewardRating(Call& call) {
  Json requests = FindOrAddTable(call.player, "ratings");
  const std::string hash = Dot::String("hash", call.data);
  const bool isAnswer = call.pathSuffix == "rate/complete" || call.pathSuffix == "nothappy";
  if (!isAnswer || !requests.Has(hash) || requests[hash].Bool()) return;
  requests.Set(hash, /*value=*/true);
  Give(call, {{"res", "hc", kRatingReward}});
  call.result.Set("awarded", Json::List({Json::Table({{"t", "res"}, {"n", "hc"}, {"q", kRatingReward}})}));
}

void IgnoreNotificationSettings(Call&) {}  // clients only need a reply

const Routes routes({{"DATA motd", SendNews},
                     {"SCRIPT news", PublishNews},
                     {"SCRIPT notify", SimulateNotificationTap},
                     {"SCRIPT rate", AskForRating},
                     {"POST /ratemyapp/*", RewardRating},
                     {"POST /notifications/registertoken", IgnoreNotificationSettings},
                     {"POST /notifications/adjust_filters", IgnoreNotificationSettings},
                     {"POST /attribution/appsflyer", IgnoreNotificationSettings}});

}  // namespace

Json TakeNotificationData(Call& call) {
  const auto category = [](const char* name) { return Json::Table({{"n", name}, {"e", true}}); };
  Json notes =
      Json::Table({{"categories", Json::List({category("global"), category("battle")})},
                   {"stackingGroups",
                    Json::List({Json::Table(
                        {{"name", "battles"}, {"summaryText", "Battles"}, {"categories", Json::List({"battle"})}})})}});
  if (call.player.Has("launch")) {
    notes.Set("launch", call.player["launch"]);
    call.player.Remove("launch");
  }
  return notes;
}

}  // namespace standins
