// Daily goals and bonuses, and the player's counts on which the goals depend.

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

class GoalConfig : public Service {
 public:
  void Load(Call& call) override {
    if (data.IsNull()) data = ReadTable(call.package, "text/standins/stats.json");
  }
  Json data;
};

bool IsDailyStat(const Json& stat) { return stat["r_interval"].Integer() > 0; }

std::int64_t LocalTimeOf(const Call& call, const Json& player) { return call.Now() + Dot::Long("user.tz", player); }

// Returns the player's counts, and what they have claimed today. Resets the day's counts and claims when a new day has
// begun for the player. Changing the time zone never leads back to an earlier day.
Json GoalProgressOf(Call& call, const Json& player) {
  Json progress = call.state[fmt::format("goals-{}", Uid(player))];
  const std::int64_t day = LocalTimeOf(call, player) / Hux::Time::kSecondsPerDay;
  if (progress["day"].Integer() < day) {
    progress.Set("day", day);
    progress.Set("claimed", Json::Table());
    for (const auto& [id, stat] : call.Get<GoalConfig>().data["setData"].Members()) {
      if (IsDailyStat(stat)) FindOrAddTable(progress, "counts").Remove(id);
    }
  }
  return progress;
}

void AddToCounts(Call& call, const Json& player, const std::vector<std::string>& ids, std::int64_t amount) {
  Json counts = GoalCountsOf(call, player);
  Json changes = Json::Table({{"gamestats_ts", call.Now()}});
  for (const std::string& id : ids) {
    counts.Set(id, counts[id].Integer() + amount);
    changes.Set(id, counts[id]);
  }
  call.Push(Uid(player), "StatsManager", "stats-updated", Json::Table({{"result", changes}}));
}

// Whether the player has all buildings of the build menu, and none of their buildings has a next level.
bool IsAllBuilt(const Facts& player) {
  const auto& menus = RulesFacade::Instance().rulesIndexer->firstBuildingCache;
  // Players who have yet to choose a side have no menu.
  const auto* menu = engine::FindByKey(menus, player.Faction());
  return menu &&
         std::ranges::all_of(*menu,
                             [&](const auto& offer) { return BuildingRules::HasBuilding(offer.first, 0, player); }) &&
         std::ranges::all_of(player.Buildings(), [](const auto& each) { return each.config->UpgradesTo.empty(); });
}

// Whether the player has troops, and none of them has a next level of training. Ranks don't matter: collecting the
// shards for one can take weeks.
bool IsAllTrained(const Json& player) {
  const Json& units = player["account"]["playerData"]["ud"];
  const RulesIndexer& index = *RulesFacade::Instance().rulesIndexer;
  return units.Size() > 0 && std::ranges::none_of(units.Members(), [&index](const auto& unit) {
           const auto& [id, data] = unit;
           return index.unitTrainingConfigsCache.contains({id, Dot::Integer("trainingLevel", data) + 1});
         });
}

// Counts the day's building or training as done if nothing is left to build or to train. Otherwise, players who have
// everything could never again reach all goals of the day.
void CountFinishedWork(Call& call, const Json& player) {
  const ActingFor acting(call, player);
  const Facts facts(call);
  const Json counts = GoalCountsOf(call, player);
  if (counts["db"].Integer() == 0 && IsAllBuilt(facts)) AddToCounts(call, player, {"db"}, 1);
  if (counts["dt"].Integer() == 0 && IsAllTrained(player)) AddToCounts(call, player, {"dt"}, 1);
}

// Called when a member claims a daily goal: gives the alliance tokens for its next run into the mist, up to a limit.
void AddRunTokens(Call& call) {
  // Clients read the maximum from the player's "res", which must contain the same number.
  constexpr std::int64_t kTokensPerGoal = 10, kMaxTokens = 1000;
  const Json alliance = AllianceOf(call, call.Uid());
  if (alliance.IsNull()) return;
  const std::int64_t room = kMaxTokens - alliance["res"][kRunCurrency]["v"].Integer();
  AddAllianceResource(call, alliance, kRunCurrency, std::clamp<std::int64_t>(room, 0, kTokensPerGoal));
  AddToCounts(call, call.player, {"davec"}, kTokensPerGoal);
}

// Returns the prizes of a goal that the player of the call has reached and not claimed yet; otherwise null.
Json UnclaimedPrizesOf(Call& call, std::string_view id) {
  const Json goal = call.Get<GoalConfig>().data["achievementData"][id];
  const Json progress = GoalProgressOf(call, call.player);
  const std::string faction = Dot::String("user.faction", call.player);
  const std::string goalFaction = Dot::String("faction", goal);
  const bool isReached = goal.IsTable() && (goalFaction.empty() || goalFaction == faction) &&
                         progress["counts"][goal["stat"].Text()].Integer() >= goal["threshold"].Integer();
  return isReached && !progress["claimed"].Has(id) ? goal["prizes"] : Json();
}

void ClaimGoal(Call& call) {
  const std::string id = call.pathSuffix;
  const Json prizes = UnclaimedPrizesOf(call, id);
  if (prizes.IsNull()) return call.Refuse();
  FindOrAddTable(GoalProgressOf(call, call.player), "claimed").Set(id, /*value=*/true);
  Give(call, ReadGoods(call, prizes));
  call.Push("StatsManager", "claimed-achievements-updated", Json::Table({{"result", Json::Table({{id, true}})}}));
  const Json config = call.Get<GoalConfig>().data;
  if (IsDailyStat(config["setData"][config["achievementData"][id]["stat"].Text()])) AddRunTokens(call);
  const std::string claimedGoals = "dac";  // the stat that counts claimed goals
  if (call.Get<GoalConfig>().data["achievementData"][id]["stat"].Text() != claimedGoals)
    AddToCounts(call, call.player, {claimedGoals}, 1);
  UpdateBundleProgress(call);  // the prizes may have raised the player's renown
}

// ---- Bonuses

// Each bonus is open once a day: from "tod", for "duration" seconds.
void SendBonuses(Call& call) {
  Json bonuses = Json::Table();
  for (const auto& [id, each] : call.Get<GoalConfig>().data["dailyBonus"].Members()) {
    Json bonus = each.DeepCopy();
    bonus.Set("id", id);
    bonus.Set("prizes", engine::WriteRecord(ReadGoods(call, each["prizes"])));
    bonuses.Set(id, bonus);
  }
  call.result = Json::Table(
      {{"bonus_list", bonuses}, {"claimed_bonus", GoalProgressOf(call, call.player)["bonuses"].DeepCopy()}});
}

void ClaimBonus(Call& call) {
  const std::string id(call.data["bonus_id"].Text());
  const Json bonus = call.Get<GoalConfig>().data["dailyBonus"][id];
  std::string_view minutes = bonus["tod"].Text();
  const auto hour = engine::TextToInteger<std::int64_t>(engine::TakeUntil(':', minutes)).value_or(0);
  const std::int64_t start = hour * 3600 + engine::TextToInteger<std::int64_t>(minutes).value_or(0) * 60;
  const std::int64_t time = LocalTimeOf(call, call.player);
  const std::int64_t day = time / Hux::Time::kSecondsPerDay;
  const std::int64_t since = time % Hux::Time::kSecondsPerDay - start;  // seconds since the bonus opened
  const Json progress = GoalProgressOf(call, call.player);
  Json claimed = FindOrAddTable(progress, "bonuses");
  Json days = FindOrAddTable(progress, "bonusDays");
  const bool isOpen = bonus.IsTable() && since >= 0 && since < bonus["duration"].Integer();
  // A bonus can be claimed once for each day, whatever the time zone. Claims saved by older versions have a time, but
  // no day.
  const bool isClaimed = day <= days[id].Integer() || call.Now() - claimed[id].Integer() <= since;
  const std::string_view previous = bonus["prereq_bonus"].Text();  // id of the bonus to claim first; may be empty
  const bool isPreviousClaimed =
      previous.empty() || call.Now() - claimed[previous].Integer() < Hux::Time::kSecondsPerDay;
  if (!isOpen || isClaimed || !isPreviousClaimed) return call.Refuse();
  claimed.Set(id, call.Now());
  days.Set(id, day);
  Give(call, ReadGoods(call, bonus["prizes"]));
  call.result = Json::Table({{"claimTime", call.Now()}});
}

const Routes routes({{"POST /achievements/claim/*", ClaimGoal},
                     {"GET /daily_bonus/fetch", SendBonuses},
                     {"POST /daily_bonus/claim", ClaimBonus},
                     {"GET /gamestats/get-login-data", [](Call& call) { call.result = GoalsLoginData(call); }}});

}  // namespace

Json GoalCountsOf(Call& call, const Json& player) { return FindOrAddTable(GoalProgressOf(call, player), "counts"); }

void SetGoalCount(Call& call, const Json& player, std::string_view id, std::int64_t count) {
  AddToCounts(call, player, {std::string(id)}, count - GoalCountsOf(call, player)[id].Integer());
}

void CountForGoals(Call& call, std::int64_t uid, std::string_view action, std::int64_t amount) {
  const Json player = call.players.Find(uid);
  if (player.IsNull()) return;
  const std::string first(action.substr(0, 1));  // "df" counts the day's fights, "tf" all fights ever
  AddToCounts(call, player, {"d" + first, "t" + first}, amount);
  CountFinishedWork(call, player);  // a new day may have begun since the login
}

Json GoalsLoginData(Call& call) {
  CountFinishedWork(call, call.player);
  const Json config = call.Get<GoalConfig>().data;
  const Json progress = GoalProgressOf(call, call.player);
  Json stats = Json::Table();
  Json goals = Json::Table();
  Json counts = Json::Table({{"gamestats_ts", call.Now()}});
  for (const auto& [id, each] : config["setData"].Members()) {
    Json stat = each.DeepCopy();
    stat.Set("sid", id);
    stats.Set(id, stat);
  }
  for (const auto& [id, each] : config["achievementData"].Members()) {
    Json goal = each.DeepCopy();
    goal.Set("aid", id);
    // Not replaced by goods for the player's side, because each side has goals of its own, and newcomers, whose clients
    // keep these goals, have no side yet.
    goal.Set("prizes", engine::WriteRecord(ReadGoods(each["prizes"])));
    goals.Set(id, goal);
  }
  for (const auto& [id, count] : progress["counts"].Members()) counts.Set(id, count);
  return Json::Table({{"setData", stats},
                      {"achievementData", goals},
                      {"userstats", counts},
                      {"claimed_achievements", progress["claimed"].DeepCopy()}});
}

}  // namespace standins
