// The goals and bonuses of the day, and what the goals count.

#include "standins/backend/routes/Goals.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RulesIndexer.h"
#include "client/rules/region/BuildingRules.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Bundles.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

class GoalBook : public Service {
 public:
  void Load(Call& call) override {
    if (plan.IsNull()) plan = ReadTable(call.package, "text/standins/stats.json");
  }
  Json plan;
};

bool IsOfTheDay(const Json& stat) { return stat["r_interval"].Integer() > 0; }

std::int64_t LocalTimeOf(const Call& call, const Json& player) { return call.Now() + Dot::Long("user.tz", player); }

// Returns the player's counts, and what they have claimed today. Starts a new day if one has begun for the player.
// Changing the time zone never leads back to an earlier day.
Json GoalsOf(Call& call, const Json& player) {
  Json progress = call.world[fmt::format("goals-{}", Uid(player))];
  const std::int64_t day = LocalTimeOf(call, player) / Hux::Time::kDay;
  if (progress["day"].Integer() < day) {
    progress.Set("day", day);
    progress.Set("claimed", Json::Table());
    for (const auto& [id, stat] : call.Get<GoalBook>().plan["setData"].Members()) {
      if (IsOfTheDay(stat)) TableAt(progress, "counts").Remove(id);
    }
  }
  return progress;
}

void AddToCounts(Call& call, const Json& player, const std::vector<std::string>& ids, std::int64_t amount) {
  Json counts = CountsOf(call, player);
  Json changes = Json::Table({{"gamestats_ts", call.Now()}});
  for (const std::string& id : ids) {
    counts.Set(id, counts[id].Integer() + amount);
    changes.Set(id, counts[id]);
  }
  call.Push(Uid(player), "StatsManager", "stats-updated", Json::Table({{"result", changes}}));
}

// Whether all buildings that the build menu offers stand, and none of the player's buildings has a next level.
bool IsAllBuilt(const Facts& player) {
  const auto& menus = RulesFacade::Instance().rulesIndexer->firstBuildingCache;
  // There is none for players who have yet to choose a side.
  const auto* menu = engine::FindByKey(menus, player.Faction());
  return menu &&
         std::ranges::all_of(*menu,
                             [&](const auto& offer) { return BuildingRules::HasBuilding(offer.first, 0, player); }) &&
         std::ranges::all_of(player.Buildings(), [](const auto& each) { return each.config->UpgradesTo.empty(); });
}

// Whether the player has troops, and none of them has a next rank or level of training.
bool IsAllTrained(const Json& player) {
  const Json& units = player["account"]["playerData"]["ud"];
  const RulesIndexer& index = *RulesFacade::Instance().rulesIndexer;
  return units.Size() > 0 && std::ranges::none_of(units.Members(), [&index](const auto& unit) {
           const auto& [id, data] = unit;
           return index.unitRankConfigsCache.contains({id, Dot::Integer("rank", data) + 1}) ||
                  index.unitTrainingConfigsCache.contains({id, Dot::Integer("trainingLevel", data) + 1});
         });
}

// Counts the day's building or training as done if nothing is left to build or to train. Otherwise, players who have
// everything could never again reach all goals of the day.
void CountFinishedWork(Call& call, const Json& player) {
  const ActingFor acting(call, player);
  const Facts facts(call);
  const Json counts = CountsOf(call, player);
  if (counts["db"].Integer() == 0 && IsAllBuilt(facts)) AddToCounts(call, player, {"db"}, 1);
  if (counts["dt"].Integer() == 0 && IsAllTrained(player)) AddToCounts(call, player, {"dt"}, 1);
}

// Called when a member claims a daily goal: gives the alliance tokens for its next run into the mist, up to a limit.
void PayForRuns(Call& call) {
  // Clients read the same limit in the "res" of their players.
  constexpr std::int64_t kTokensPerGoal = 10, kMaxTokens = 1000;
  const Json alliance = AllianceOf(call, call.Uid());
  if (alliance.IsNull()) return;
  const std::int64_t room = kMaxTokens - alliance["res"][kRunCurrency]["v"].Integer();
  AddToAlliance(call, alliance, kRunCurrency, std::clamp<std::int64_t>(room, 0, kTokensPerGoal));
  AddToCounts(call, call.player, {"davec"}, kTokensPerGoal);
}

// Returns the prizes of a goal that the player of the call has reached and not claimed yet; otherwise null.
Json PrizesOf(Call& call, std::string_view id) {
  const Json goal = call.Get<GoalBook>().plan["achievementData"][id];
  const Json progress = GoalsOf(call, call.player);
  const std::string faction = Dot::String("user.faction", call.player);
  const std::string goalFaction = Dot::String("faction", goal);
  const bool isReached = goal.IsTable() && (goalFaction.empty() || goalFaction == faction) &&
                         progress["counts"][goal["stat"].Text()].Integer() >= goal["threshold"].Integer();
  return isReached && !progress["claimed"].Has(id) ? goal["prizes"] : Json();
}

void ClaimGoal(Call& call) {
  const std::string id = call.rest;
  const Json prizes = PrizesOf(call, id);
  if (prizes.IsNull()) return call.Refuse();
  TableAt(GoalsOf(call, call.player), "claimed").Set(id, true);
  Give(call, GoodsFor(call, prizes));
  call.Push("StatsManager", "claimed-achievements-updated", Json::Table({{"result", Json::Table({{id, true}})}}));
  const Json plan = call.Get<GoalBook>().plan;
  if (IsOfTheDay(plan["setData"][plan["achievementData"][id]["stat"].Text()])) PayForRuns(call);
  const std::string claimedGoals = "dac";  // the stat that counts claimed goals
  if (call.Get<GoalBook>().plan["achievementData"][id]["stat"].Text() != claimedGoals)
    AddToCounts(call, call.player, {claimedGoals}, 1);
  GrowBundles(call);  // the prizes may have raised the player's renown
}

// ---- Bonuses, each of which is open once a day: from "tod", for "duration" seconds

void FetchBonuses(Call& call) {
  Json bonuses = Json::Table();
  for (const auto& [id, each] : call.Get<GoalBook>().plan["dailyBonus"].Members()) {
    Json bonus = each.DeepCopy();
    bonus.Set("id", id);
    bonus.Set("prizes", engine::WriteRecord(GoodsFor(call, each["prizes"])));
    bonuses.Set(id, bonus);
  }
  call.result =
      Json::Table({{"bonus_list", bonuses}, {"claimed_bonus", GoalsOf(call, call.player)["bonuses"].DeepCopy()}});
}

void ClaimBonus(Call& call) {
  const std::string id(call.data["bonus_id"].Text());
  const Json bonus = call.Get<GoalBook>().plan["dailyBonus"][id];
  std::string_view minutes = bonus["tod"].Text();
  const auto hour = engine::TextToInteger<std::int64_t>(engine::TakeUntil(':', minutes)).value_or(0);
  const std::int64_t start = hour * 3600 + engine::TextToInteger<std::int64_t>(minutes).value_or(0) * 60;
  const std::int64_t time = LocalTimeOf(call, call.player);
  const std::int64_t day = time / Hux::Time::kDay;
  const std::int64_t since = time % Hux::Time::kDay - start;  // seconds since the bonus opened
  const Json progress = GoalsOf(call, call.player);
  Json claimed = TableAt(progress, "bonuses");
  Json days = TableAt(progress, "bonusDays");
  const bool isOpen = bonus.IsTable() && since >= 0 && since < bonus["duration"].Integer();
  // Each day counts once, whatever the time zone. Claims saved by older versions have a time, but no day.
  const bool isClaimed = day <= days[id].Integer() || call.Now() - claimed[id].Integer() <= since;
  const std::string_view previous = bonus["prereq_bonus"].Text();  // has to be claimed first; may be empty
  const bool isPreviousClaimed = previous.empty() || call.Now() - claimed[previous].Integer() < Hux::Time::kDay;
  if (!isOpen || isClaimed || !isPreviousClaimed) return call.Refuse();
  claimed.Set(id, call.Now());
  days.Set(id, day);
  Give(call, GoodsFor(call, bonus["prizes"]));
  call.result = Json::Table({{"claimTime", call.Now()}});
}

const Routes routes({{"POST /achievements/claim/*", ClaimGoal},
                     {"GET /daily_bonus/fetch", FetchBonuses},
                     {"POST /daily_bonus/claim", ClaimBonus},
                     {"GET /gamestats/get-login-data", [](Call& call) { call.result = GoalsLogin(call); }}});

}  // namespace

Json CountsOf(Call& call, const Json& player) { return TableAt(GoalsOf(call, player), "counts"); }

void SetCountOf(Call& call, const Json& player, std::string_view id, std::int64_t count) {
  AddToCounts(call, player, {std::string(id)}, count - CountsOf(call, player)[id].Integer());
}

void CountForGoals(Call& call, std::int64_t uid, std::string_view action, std::int64_t amount) {
  const Json player = call.players.Find(uid);
  if (player.IsNull()) return;
  const std::string first(action.substr(0, 1));  // "df" counts the day's fights, "tf" those of all time
  AddToCounts(call, player, {"d" + first, "t" + first}, amount);
  CountFinishedWork(call, player);  // a new day may have begun since the login
}

Json GoalsLogin(Call& call) {
  CountFinishedWork(call, call.player);
  const Json plan = call.Get<GoalBook>().plan;
  const Json progress = GoalsOf(call, call.player);
  Json stats = Json::Table();
  Json goals = Json::Table();
  Json counts = Json::Table({{"gamestats_ts", call.Now()}});
  for (const auto& [id, each] : plan["setData"].Members()) {
    Json stat = each.DeepCopy();
    stat.Set("sid", id);
    stats.Set(id, stat);
  }
  for (const auto& [id, each] : plan["achievementData"].Members()) {
    Json goal = each.DeepCopy();
    goal.Set("aid", id);
    goal.Set("prizes", engine::WriteRecord(GoodsFor(call, each["prizes"])));
    goals.Set(id, goal);
  }
  for (const auto& [id, count] : progress["counts"].Members()) counts.Set(id, count);
  return Json::Table({{"setData", stats},
                      {"achievementData", goals},
                      {"userstats", counts},
                      {"claimed_achievements", progress["claimed"].DeepCopy()}});
}

}  // namespace standins
