// Events: competitions that repeat as text/standins/events.json plans them. They begin and end by the clock alone, so
// nothing is scheduled, and moving the clock just works. Computer players take part in all but personal ones.

#include "standins/backend/routes/Events.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Bundles.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Goals.h"
#include "standins/backend/routes/Stats.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr std::int64_t kFinalizingSeconds = 60;  // from the end until the results are final
// An event with unclaimed prizes stays for this time, or for this many further runs of its plan if that is longer. If
// it ended during a long absence, the time begins with the player's return.
constexpr std::int64_t kMinRetentionSeconds = Hux::Time::kSecondsPerDay, kRunsKept = 7;
constexpr std::int64_t kLongAbsenceSeconds = 7 * Hux::Time::kSecondsPerDay;
constexpr std::size_t kPageSize = 25;

class EventPlans : public Service {
 public:
  void Load(Call& call) override {
    if (plans.IsNull()) plans = ReadTable(call.package, "text/standins/events.json");
  }
  Json plans;
};

// One occurrence of a plan.
struct Run {
  std::string id, planName;
  Json plan;
  std::int64_t start = 0, end = 0;

  std::int64_t Final() const { return end + kFinalizingSeconds; }
  bool IsOfAlliances() const { return plan["comptype"].Text() == "alliances"; }
  bool IsPersonal() const { return plan.Has("personal"); }
};

Run MakeRun(std::string_view name, const Json& plan, std::int64_t number) {
  const std::int64_t start = plan["from"].Integer() + number * plan["every"].Integer();
  return {fmt::format("{}-{}", name, number), std::string(name), plan, start, start + plan["open"].Integer()};
}

std::int64_t RunNumberAt(const Json& plan, std::int64_t time) {
  return (time - plan["from"].Integer()) / plan["every"].Integer();
}

std::optional<Run> FindRun(Call& call, std::string_view id) {
  const std::string_view name = engine::TakeUntil('-', id);
  const Json plan = call.Get<EventPlans>().plans[name];
  const auto number = engine::TextToInteger<std::int64_t>(id);
  if (!plan.IsTable() || !number || *number < 0) return {};
  return MakeRun(name, plan, *number);
}

// Returns the player's "points", the alliance "for" which they were earned, and "claimed" prizes, each by event id; the
// time "since" which they see events; and their last long "absence".
Json EventRecordOf(Call& call, std::int64_t uid) { return call.state[fmt::format("events-{}", uid)]; }

double PointsOf(Call& call, std::int64_t uid, const Run& run) {
  return EventRecordOf(call, uid)["points"][run.id].Number();
}

void SetPoints(Call& call, std::int64_t uid, const Run& run, double points) {
  const Json record = EventRecordOf(call, uid);
  FindOrAddTable(record, "points").Set(run.id, points);
  if (run.IsOfAlliances()) FindOrAddTable(record, "for").Set(run.id, Aid(AllianceOf(call, uid)));
}

// Returns the id of the alliance for which the player competes, or 0. Players who leave or join an alliance after the
// event's end still compete for the alliance for which they earned their last points.
std::int64_t CompetingAllianceId(Call& call, std::int64_t uid, const Run& run) {
  const Json alliance = AllianceOf(call, uid);
  const std::int64_t joined = alliance["members"][KeyOf(uid)]["joined"].Integer(call.Now());
  const std::int64_t last = EventRecordOf(call, uid)["for"][run.id].Integer();
  return joined > run.end && last != 0 ? last : Aid(alliance);
}

// Returns the points that players have brought to their alliances: for each alliance's id, a table by uid.
std::map<std::int64_t, Json> PointsByAlliance(Call& call, const Run& run) {
  std::map<std::int64_t, Json> pointsByAlliance;
  for (const Json& player : call.players.All()) {
    const std::int64_t uid = Uid(player);
    const double points = IsHumanPlayer(uid) ? PointsOf(call, uid, run) : 0;
    if (points <= 0) continue;
    Json& contributions =
        pointsByAlliance.try_emplace(CompetingAllianceId(call, uid, run), Json::Table()).first->second;
    contributions.Set(KeyOf(uid), points);
  }
  return pointsByAlliance;
}

// ---- Rankings

struct Standing {
  std::int64_t id = 0, score = 0;
  std::string name, tag;
};

// Returns the simulated score that a computer player or one of their alliances has by now. It grows towards a final
// score, which is lower the higher `index` is, and varies a little.
std::int64_t SimulatedScore(const Run& run, std::size_t index, std::size_t count, std::string_view name,
                            std::int64_t now) {
  std::uint32_t hash = 2166136261u;  // FNV-1a
  for (const char character : run.id + std::string(name))
    hash = (hash ^ static_cast<unsigned char>(character)) * 16777619u;
  const double strength = 1 - static_cast<double>(index) / static_cast<double>(count);
  const double luck = 0.9 + 0.2 * (hash % 1000) / 1000;
  const double progress =
      std::clamp(static_cast<double>(now - run.start) / static_cast<double>(run.end - run.start), 0., 1.);
  return std::llround(run.plan["top"].Number() * strength * strength * luck * progress);
}

// Returns 0 for alliances that players have founded, because only the points of their members count.
std::int64_t SimulatedAllianceScore(Call& call, const Run& run, std::int64_t aid) {
  const Json& alliances = call.Get<ComputerPlayers>().data["alliances"];
  auto index = static_cast<std::size_t>(RunNumberAt(run.plan, run.start));  // so that each alliance wins in turn
  for (const auto& [tag, alliance] : alliances.Members()) {
    if (alliance["aid"].Integer() == aid) {
      return SimulatedScore(run, index % alliances.Size(), alliances.Size(), tag, call.Now());
    }
    ++index;
  }
  return 0;
}

// Returns an alliance's score: the points that its members have earned for it, and its simulated score.
std::int64_t AllianceScore(Call& call, const Run& run, std::int64_t aid, const Json& pointsOfMembers) {
  auto score = static_cast<double>(SimulatedAllianceScore(call, run, aid));
  for (const Json::Member& points : pointsOfMembers.Members()) score += points.value.Number();
  return static_cast<std::int64_t>(score);
}

std::vector<Standing> RankedStandings(Call& call, const Run& run) {
  std::vector<Standing> standings;
  if (run.IsOfAlliances()) {
    FindAlliance(call, 0);  // creates the first alliances if there are none yet
    const Json summaries = call.state["alliances"];
    std::map<std::int64_t, Json> pointsByAlliance = PointsByAlliance(call, run);
    for (const auto& [key, summary] : summaries.Members()) {
      const std::int64_t aid = IdOf(key);
      const Json alliance = FindAlliance(call, aid);
      standings.push_back({aid, AllianceScore(call, run, aid, pointsByAlliance[aid]),
                           std::string(alliance["name"].Text()), std::string(alliance["tag"].Text())});
    }
  } else if (!run.IsPersonal()) {
    const auto& computerPlayers = call.Get<ComputerPlayers>().all;
    const std::size_t count = std::min(computerPlayers.size(), static_cast<std::size_t>(run.plan["rivals"].Integer()));
    for (std::size_t index = 0; index < count; ++index) {
      // Selects different computer players for each run.
      const ComputerPlayer& computerPlayer = computerPlayers[(index * 7 + run.start % 11) % computerPlayers.size()];
      standings.push_back({computerPlayer.uid, SimulatedScore(run, index, count, computerPlayer.name, call.Now()),
                           computerPlayer.name, computerPlayer.alliance});
    }
    for (const Json& player : call.players.AllActive()) {
      const std::int64_t uid = Uid(player);
      const std::int64_t score = static_cast<std::int64_t>(PointsOf(call, uid, run));
      if (IsHumanPlayer(uid) && score > 0) {
        standings.push_back({uid, score, NameOf(call, uid), std::string(AllianceOf(call, uid)["tag"].Text())});
      }
    }
  }
  std::ranges::sort(standings, [](const Standing& a, const Standing& b) {
    return a.score != b.score ? a.score > b.score : a.id < b.id;
  });
  return standings;
}

Json LeaderboardRow(const std::vector<Standing>& standings, std::size_t index) {
  const Standing& standing = standings[index];
  return Json::Table(
      {{"_id", standing.id}, {"n", standing.name}, {"tag", standing.tag}, {"s", standing.score}, {"r", index + 1}});
}

// Returns the id of who competes: the player, or the player's alliance. 0 if the player has none.
std::int64_t CompetitorOf(Call& call, const Run& run) {
  return run.IsOfAlliances() ? CompetingAllianceId(call, call.Uid(), run) : call.Uid();
}

// ---- Prizes

// Ranks that get the same prizes. "2-3" means these ranks. "11-50%" begins after the previous group, and ends at the
// middle of the ranking.
struct RankGroup {
  std::string id;
  std::int64_t from = 0, to = 0;
  Json prizes;
};

std::vector<RankGroup> RankGroupsOf(const Run& run, std::size_t competitorCount) {
  std::vector<RankGroup> groups;
  for (const auto& [name, prizes] : run.plan["ranks"].Members()) {
    std::string_view rest = name;
    const bool isPercentage = rest.ends_with('%');
    if (isPercentage) rest.remove_suffix(1);
    const auto from = engine::TextToInteger<std::int64_t>(engine::TakeUntil('-', rest)).value_or(1);
    std::int64_t to = engine::TextToInteger<std::int64_t>(rest).value_or(from);
    if (isPercentage) to = static_cast<std::int64_t>(competitorCount) * to / 100;
    const std::int64_t first = isPercentage && !groups.empty() ? groups.back().to + 1 : from;
    if (to >= first) groups.push_back({fmt::format("r{}", from), first, to, prizes});
  }
  return groups;
}

Json PrizesData(Call& call, const Json& lines) { return engine::WriteRecord(ReadGoods(call, lines)); }

Json AwardData(Call& call, const Run& run, const std::string& prize) {
  const Json claimed = EventRecordOf(call, call.Uid())["claimed"][run.id];
  return Json::Table({{"b", prize}, {"curl", "/events/claim/" + run.id + "/" + prize}, {"c", claimed.Has(prize)}});
}

// Which prizes the player has reached. Both tables list all prizes, because they replace the client's.
struct Awards {
  Json milestones = Json::Table();
  Json ranked = Json::Table();
  bool hasContributed = false;  // enough to claim them
  std::size_t unclaimed = 0;
};

struct EventPlacement {
  std::int64_t score = 0;
  std::size_t rank = 0;  // 0: none
};

Awards AwardsOf(Call& call, const Run& run, const EventPlacement& placement, std::size_t competitorCount) {
  Awards awards;
  const double ownPoints = PointsOf(call, call.Uid(), run);
  awards.hasContributed = ownPoints >= run.plan["least"].Number();
  const auto add = [&](Json& table, const std::string& prize, bool isReached) {
    table.Set(prize, isReached ? AwardData(call, run, prize) : Json::Table());
    if (isReached && awards.hasContributed && !table[prize]["c"].Bool()) ++awards.unclaimed;
  };
  for (const auto& [points, prizes] : run.plan["milestones"].Members()) {
    const auto needed = engine::TextToInteger<std::int64_t>(points).value_or(0);
    add(awards.milestones, fmt::format("m{}", points), placement.score >= needed);
  }
  // A claimed prize for a rank excludes all others: the rank changes if the player switches alliances, or if others get
  // points when they sign in.
  const auto isForRank = [](std::string_view prize) { return prize.starts_with('r'); };
  const Json claimed = EventRecordOf(call, call.Uid())["claimed"][run.id];
  const bool hasRankPrize = std::ranges::any_of(claimed.Members(), isForRank, &Json::Member::name);
  for (const RankGroup& group : RankGroupsOf(run, competitorCount)) {
    const auto rank = static_cast<std::int64_t>(placement.rank);
    const bool isReached =
        awards.hasContributed && ownPoints > 0 && call.Now() > run.Final() && rank >= group.from && rank <= group.to;
    add(awards.ranked, group.id, hasRankPrize ? claimed.Has(group.id) : isReached);
  }
  return awards;
}

// ---- Data for clients

EventPlacement PlacementOf(Call& call, const Run& run, const std::vector<Standing>& standings) {
  const std::int64_t competitor = CompetitorOf(call, run);
  const auto at = std::ranges::find(standings, competitor, &Standing::id);
  if (at != standings.end()) return {at->score, static_cast<std::size_t>(at - standings.begin()) + 1};
  if (!run.IsOfAlliances() || competitor == 0) return {static_cast<std::int64_t>(PointsOf(call, call.Uid(), run)), 0};
  // The alliance was deleted when its last member left. It keeps its points and its rank.
  const std::int64_t score = AllianceScore(call, run, competitor, PointsByAlliance(call, run)[competitor]);
  const auto isBetter = [&](const Standing& standing) { return standing.score > score; };
  return {score, static_cast<std::size_t>(std::ranges::count_if(standings, isBetter)) + 1};
}

// Returns the points that each member has earned for the player's alliance. The alliance's simulated score is divided
// among its computer players.
Json ContributionsOf(Call& call, const Run& run) {
  const std::int64_t aid = CompetitorOf(call, run);
  Json contributions = PointsByAlliance(call, run).try_emplace(aid, Json::Table()).first->second;
  std::vector<std::int64_t> computerPlayers = MembersOf(call, aid);
  std::erase_if(computerPlayers, IsHumanPlayer);
  std::int64_t left = SimulatedAllianceScore(call, run, aid);
  for (std::size_t i = 0; i < computerPlayers.size(); ++i) {
    const std::int64_t share = 2 * left / static_cast<std::int64_t>(computerPlayers.size() - i + 1);
    if (share > 0) contributions.Set(KeyOf(computerPlayers[i]), share);
    left -= share;
  }
  return contributions;
}

Json ReportOf(Call& call, const Run& run, const std::vector<Standing>& standings) {
  const EventPlacement placement = PlacementOf(call, run, standings);
  const Awards awards = AwardsOf(call, run, placement, standings.size());
  Json report = Json::Table({{"eid", run.id},
                             {"_id", CompetitorOf(call, run)},
                             {"n", NameOf(call, call.Uid())},
                             {"s", placement.score},
                             {"am", awards.milestones},
                             {"ar", awards.ranked}});
  if (placement.rank > 0) report.Set("r", placement.rank);
  if (placement.score > 0) report.Set("j", run.start);
  if (run.IsOfAlliances()) report.Set("c", ContributionsOf(call, run));
  return report;
}

const char* StateName(const Run& run, std::int64_t now) {
  if (now <= run.start) return "Pending";
  if (now <= run.end) return "Running";
  return now <= run.Final() ? "Finalizing" : "Ended";
}

Json EventData(Call& call, const Run& run) {
  const std::vector<Standing> standings = RankedStandings(call, run);
  const bool isWelcome = run.end < EventRecordOf(call, call.Uid())["since"]["at"].Integer();  // player joined later
  const std::string challengeId(isWelcome ? "welcome" : run.plan["challengeId"].Text());
  const std::string texts = "ID_CHALLENGE_" + engine::ToUpper(challengeId);
  Json milestones = Json::List();
  Json ranks = Json::List();
  Json topRows = Json::List();
  for (const auto& [points, prizes] : run.plan["milestones"].Members()) {
    milestones.Append(Json::Table({{"pgrid", fmt::format("m{}", points)},
                                   {"points", engine::TextToInteger<std::int64_t>(points).value_or(0)},
                                   {"prizes", PrizesData(call, prizes)}}));
  }
  for (const RankGroup& group : RankGroupsOf(run, standings.size())) {
    ranks.Append(Json::Table(
        {{"pgrid", group.id}, {"min", group.from}, {"max", group.to}, {"prizes", PrizesData(call, group.prizes)}}));
  }
  for (std::size_t index = 0; index < std::min<std::size_t>(standings.size(), 3); ++index)
    topRows.Append(LeaderboardRow(standings, index));
  Json event = Json::Table({{"_id", run.id},
                            {"name", run.planName},
                            {"eventtype", "challenge"},
                            {"comptype", run.IsOfAlliances() ? "alliances" : "users"},
                            {"state", StateName(run, call.Now())},
                            {"start", run.start},
                            {"end", run.end},
                            {"final", run.Final()},
                            {"showscores", true},
                            // Before the event begins, nobody leads, and players see what each place will win.
                            {"shownamedleaderboards", run.plan["named"].Bool() && call.Now() > run.start},
                            {"isPersonal", run.IsPersonal()},
                            {"personalDuration", run.plan["personal"].Integer(-1)},
                            {"minContributionForRewards", run.plan["least"].Integer()},
                            {"messaging", Json::Table({{"name", texts + "_NAME"}, {"long", texts + "_DESC"}})},
                            {"challenge", Json::Table({{"challengeId", challengeId}})},
                            {"milestones", Json::Table({{"items", milestones}})},
                            {"rankedprizes", Json::Table({{"items", ranks}})},
                            {"top", topRows},
                            {"total", standings.size()},
                            {"report", ReportOf(call, run, standings)}});
  const Json& tickers = run.plan["tickers"];
  Json timed = Json::Table();
  for (const char* name : {"Display", "Start", "End"}) {
    if (tickers.Has(name)) timed.Set(name, tickers[name]);
  }
  if (timed.Size() > 0) event.Set("timedtickers", timed);
  if (tickers.Has("cadence")) event.Set("cadencetickers", Json::Table({{"cadence", tickers["cadence"]}}));
  if (tickers.Has("countdown")) {
    const Json countdown = Json::Table({{"timeoffset", run.end - run.start}, {"calltoaction", "events"}});
    event.Set("persistenttickers", Json::Table({{"CountdownToEnd", countdown}}));
  }
  return event;
}

// Raises low scores in the event that ended last, so that everybody has a prize there.
void GiveWelcomePoints(Call& call, const Run& run) {
  const std::int64_t welcome = run.plan["welcome"].Integer();
  const std::int64_t uid = call.Uid();
  if (PointsOf(call, uid, run) < static_cast<double>(welcome)) SetPoints(call, uid, run, static_cast<double>(welcome));
}

bool HasUnclaimedPrize(Call& call, const Run& run) {
  const std::vector<Standing> standings = RankedStandings(call, run);
  return AwardsOf(call, run, PlacementOf(call, run, standings), standings.size()).unclaimed > 0;
}

// Stores when a personal event began for the player. The client calculates from that how long it is open.
void StorePersonalStart(Call& call, const Run& run, std::int64_t start) {
  FindOrAddTable(call.player, "account.playerData.cLog")
      .Set(run.plan["challengeId"].Text(),
           Json::Table({{"eventId", run.id}, {"challengeStartTS", start}, {"finished", false}}));
}

// Returns when the event ends for the player: a personal one ends a fixed time after their first login, without the
// time on the tutorial's island.
std::int64_t EndFor(Call& call, const Run& run) {
  if (!run.IsPersonal()) return run.end;
  const std::int64_t firstLogin = EventRecordOf(call, call.Uid())["since"]["at"].Integer(call.Now());
  return std::min(run.end, firstLogin + run.plan["personal"].Integer());
}

bool IsVisible(Call& call, const Run& run) {
  if (run.IsOfAlliances()) return CompetitorOf(call, run) != 0;
  const bool isOpen = call.Now() < EndFor(call, run);
  return !run.IsPersonal() || isOpen || HasUnclaimedPrize(call, run);
}

// Returns the events that the player can see now, and ended ones with an unclaimed prize.
std::vector<Run> UpdateVisibleRuns(Call& call) {
  std::vector<Run> runs;
  Json since = FindOrAddTable(EventRecordOf(call, call.Uid()), "since");
  const std::int64_t now = call.Now();
  const std::int64_t firstLogin = World::IsNewcomer(call.player) ? now : since["at"].Integer(now);
  since.Set("at", firstLogin);
  const Json absence = EventRecordOf(call, call.Uid())["absence"];
  for (const auto& [name, plan] : call.Get<EventPlans>().plans.Members()) {
    const std::int64_t current = RunNumberAt(plan, now);
    const std::int64_t previous = std::max<std::int64_t>(current - 1, 0);  // its points may still be counted
    for (std::int64_t number = current + plan["ahead"].Integer(); number >= previous; --number) {
      const Run run = MakeRun(name, plan, number);
      if (now > run.Final() || !IsVisible(call, run)) continue;
      if (run.end < firstLogin) {  // the player came too late, and only sees the event if it has a welcome prize
        GiveWelcomePoints(call, run);
        if (PointsOf(call, call.Uid(), run) == 0) continue;
      }
      if (run.IsPersonal() && number == current) StorePersonalStart(call, run, firstLogin);
      runs.push_back(run);
    }
    for (std::int64_t number = current; number >= 0; --number) {
      const Run run = MakeRun(name, plan, number);
      if (now <= run.Final()) continue;
      const bool isFromAbsence = run.end > absence["from"].Integer() && run.end < absence["to"].Integer();
      const std::int64_t keptFrom = isFromAbsence ? absence["to"].Integer() : run.end;
      if (keptFrom + std::max(kMinRetentionSeconds, kRunsKept * plan["every"].Integer()) < now) break;
      if (number == current - 1) GiveWelcomePoints(call, run);
      if (PointsOf(call, call.Uid(), run) > 0 && HasUnclaimedPrize(call, run)) runs.push_back(run);
    }
  }
  return runs;
}

// Returns a string that changes with everything that "report" pushes leave out: which events there are, their states,
// and claimed prizes.
std::string FingerprintOf(Call& call, const std::vector<Run>& runs) {
  std::string fingerprint;
  for (const Run& run : runs) {
    fingerprint += fmt::format("{}{}{}.", run.id, StateName(run, call.Now())[0],
                               EventRecordOf(call, call.Uid())["claimed"][run.id].Size());
  }
  return fingerprint;
}

Json ListEvents(Call& call) {
  const std::vector<Run> runs = UpdateVisibleRuns(call);
  Json events = Json::List();
  for (const Run& run : runs) events.Append(EventData(call, run));
  return Json::Table({{"check", FingerprintOf(call, runs)}, {"events", events}});
}

// Stores when the player was away, if that was long: the client fetches the events again later, when "lastLogin" is the
// time of this login.
void StoreLongAbsence(Call& call) {
  const std::int64_t lastLogin = call.player["lastLogin"].Integer(call.Now());
  if (call.Now() - lastLogin <= kLongAbsenceSeconds) return;
  Json absence = FindOrAddTable(EventRecordOf(call, call.Uid()), "absence");
  absence.Set("from", lastLogin);
  absence.Set("to", call.Now());
}

void SendEvents(Call& call) {
  StoreLongAbsence(call);
  const Json list = ListEvents(call);
  std::int64_t next = call.Now() + Hux::Time::kSecondsPerDay;
  for (const Json& event : list["events"].Items()) {
    for (const char* time : {"start", "end", "final"}) {
      if (event[time].Integer() >= call.Now()) next = std::min(next, event[time].Integer() + 1);
    }
  }
  call.result.Set("events", list);
  call.result.Set("check", list["check"]);
  call.result.Set("refresh", next);
}

void SendLeaderboardPage(Call& call) {
  const auto run = FindRun(call, Dot::String("eid", call.data));
  if (!run) return call.Refuse();
  const std::vector<Standing> standings = RankedStandings(call, *run);
  const std::string direction = Dot::String("dir", call.data);
  std::size_t rank = static_cast<std::size_t>(std::max<std::int64_t>(Dot::Long("rank", call.data), 1));
  if (direction == "middle") {
    const std::size_t ownRank = PlacementOf(call, *run, standings).rank;
    if (ownRank > 0) rank = ownRank;
    rank = rank > kPageSize / 2 ? rank - kPageSize / 2 : 1;
  } else if (direction == "prev") {
    rank = rank > kPageSize ? rank - kPageSize + 1 : 1;
  }
  Json page = Json::List();
  for (std::size_t index = rank - 1; index < std::min(standings.size(), rank - 1 + kPageSize); ++index) {
    page.Append(LeaderboardRow(standings, index));
  }
  call.result.Set("page", page);
}

void PushReport(Call& call, const Run& run) {
  call.Push("EventsManager", "report", ReportOf(call, run, RankedStandings(call, run)));
}

// ---- Claims and points

// The path ends in an event and one of its prizes, such as "rush-12/m40".
void ClaimPrize(Call& call) {
  std::string_view prize = call.pathSuffix;
  const auto run = FindRun(call, engine::TakeUntil('/', prize));
  if (!run) return call.Refuse();
  const std::vector<Standing> standings = RankedStandings(call, *run);
  const Awards awards = AwardsOf(call, *run, PlacementOf(call, *run, standings), standings.size());
  const Json& award = awards.milestones.Has(prize) ? awards.milestones[prize] : awards.ranked[prize];
  if (award.Size() == 0 || !awards.hasContributed || award["c"].Bool()) return call.Refuse();
  Json lines = run->plan["milestones"][prize.substr(1)];
  for (const RankGroup& group : RankGroupsOf(*run, standings.size())) {
    if (group.id == prize) lines = group.prizes;
  }
  const std::vector<RedeemerObject> goods = ReadGoods(call, lines);
  Give(call, goods);
  FindOrAddTable(EventRecordOf(call, call.Uid()), "claimed." + run->id).Set(prize, call.Now());
  PushReport(call, *run);
  call.result.Set("claimed", Json::List({Json::Table({{"items", engine::WriteRecord(goods)}})}));
}

void AddPoints(Call& call, const Run& run, double points) {
  constexpr std::size_t kMaxRuns = 1000;  // more than can have unclaimed prizes at any time
  const std::int64_t uid = call.Uid();
  SetPoints(call, uid, run, PointsOf(call, uid, run) + points);
  const Json record = EventRecordOf(call, uid);
  if (record["points"].Size() > kMaxRuns) {
    const std::string oldest(record["points"].Members()[0].name);
    for (const char* part : {"points", "for", "claimed"}) FindOrAddTable(record, part).Remove(oldest);
  }
  PushReport(call, run);
  if (!run.IsOfAlliances()) return;
  for (const std::int64_t mate : MembersOf(call, CompetitorOf(call, run))) {  // they share the score and its prizes
    if (mate == uid || !call.backend.IsConnected(mate)) continue;
    const ActingFor member(call, call.players.Find(mate));
    PushReport(call, run);
  }
}

// {"uid": 1001, "event": "spoils", "score": 500, "ago": 1} sets the points in the previous event of this plan.
void SetScoreByScript(Call& call) {
  const std::string name = Dot::String("event", call.data);
  const Json plan = call.Get<EventPlans>().plans[name];
  const Json player = call.players.Find(Dot::Long("uid", call.data));
  if (!plan.IsTable() || player.IsNull()) return call.Refuse();
  const ActingFor acting(call, player);
  const Run run = MakeRun(name, plan, RunNumberAt(plan, call.Now()) - Dot::Long("ago", call.data));
  SetPoints(call, Uid(player), run, Dot::Double("score", call.data));
  PushReport(call, run);
}

// {"uid": 1001, "deed": "fight", "times": 3} counts as if the player had won three fights.
void CountByScript(Call& call) {
  CountForEventsAndGoals(call, Dot::Long("uid", call.data), Dot::String("deed", call.data),
                         Dot::Long("times", call.data, 1));
}

const Routes routes({{"DATA events", SendEvents},
                     {"GET /events/refresh", [](Call& call) { call.result = ListEvents(call); }},
                     {"GET /events/get-leaderboard-page", SendLeaderboardPage},
                     {"POST /events/claim/*", ClaimPrize},
                     {"SCRIPT event", SetScoreByScript},
                     {"SCRIPT deed", CountByScript}});

}  // namespace

void CountForEventsAndGoals(Call& call, std::int64_t uid, std::string_view action, std::int64_t amount) {
  const Json player = IsHumanPlayer(uid) ? call.players.Find(uid) : Json();
  if (player.IsNull() || amount < 1) return;
  CountForGoals(call, uid, action, amount);
  if (action != "harvest") NotifyOfStats(call, uid);  // all other actions also add to the player's renown
  const ActingFor acting(call, player);
  UpdateBundleProgress(call);
  for (const auto& [name, plan] : call.Get<EventPlans>().plans.Members()) {
    const Run run = MakeRun(name, plan, RunNumberAt(plan, call.Now()));
    const auto* challenge = WorldRulesFacade::Instance().GetChallengeConfig(plan["challengeId"].Text());
    if (!challenge || call.Now() > EndFor(call, run) || CompetitorOf(call, run) == 0) continue;
    double points = 0;
    for (const auto& tag : challenge->tags) {
      if (tag.tag == action) points += static_cast<double>(tag.scaler) * static_cast<double>(amount);
    }
    if (points > 0) AddPoints(call, run, points);
  }
}

}  // namespace standins
