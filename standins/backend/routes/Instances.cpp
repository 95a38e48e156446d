/*
 * Starts the raids of an alliance, lets players join them, and stores and sends their data. The
 * state keeps the runs of an alliance in one entry and each squad's map in another, together with
 * the time of its last push and the settings of its run. `FindSquad` reads both into one copy, and
 * `SaveSquad` writes both back and pushes what differs. A copy that is not saved has no effect,
 * which is how refused requests leave a squad unchanged. A run is first Active, may then be Ending
 * while last fights finish, and is finally Resolved, after which `FindSquad` no longer returns it.
 */
#include "standins/backend/routes/Instances.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/region/BuildingRules.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/GameStore.h"
#include "standins/backend/routes/InstanceMaps.h"
#include "standins/backend/routes/InstanceMates.h"
#include "standins/backend/routes/Marches.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr std::int64_t kMinPushIntervalMS = 1000;  // between two pushes of a map
constexpr std::int32_t kMarksPerMember = 3;        // marks that each member can set

std::string RunsPart(std::int64_t aid) { return fmt::format("ave-{}", aid); }
std::string MapPart(std::string_view id) { return fmt::format("ave-map-{}", id); }

const AvERules::Info& IslandRules() { return BalanceDataFacade::Instance().ave(); }

// Sends a push to members who are online. Others fetch everything when they sign in. A client that has only lost its
// connection does not, so the end of a run is kept for it: otherwise, it would show the player's commanders as away.
void NotifyOnlineMembers(Call& call, std::int64_t aid, std::string_view message, const Json& payload) {
  for (const std::int64_t uid : MembersOf(call, aid)) {
    // The player who makes the request gets the push even without a connection. Copies of a Json
    // value share their data, so each push gets a deep copy of its own.
    if (uid == call.Uid() || call.backend.IsConnected(uid) || message == "AvEResolved") {
      call.Push(uid, "AvEManager", message, payload.DeepCopy());
    }
  }
}

void SendLateMap(Call& call);

void SendChangedMap(Call& call, const std::string& id, SendTime when) {
  Json entry = call.state[MapPart(id)];
  const std::int64_t sinceLastPush = call.NowMS() - entry["told"].Integer();
  // If the clock is behind the last push, the difference is negative and the map is sent
  // immediately. Otherwise, changes would have to wait until the clock has caught up.
  if (when == SendTime::Soon && sinceLastPush >= 0 && sinceLastPush < kMinPushIntervalMS) {
    // A push is already scheduled, and it will read the map from the state when it is due, so it
    // includes this change as well.
    if (entry["isLate"].Bool()) return;
    entry.Set("isLate", /*value=*/true);
    const ActingFor nobody(call, {});
    // Waits for the rest of the interval. If the last push was at 5000 ms and this change comes at
    // 5300 ms, the next push is due at 5300 + 1000 - 300 = 6000 ms.
    call.AtMS(call.NowMS() + kMinPushIntervalMS - sinceLastPush, SendLateMap, Json::Table({{"id", id}}));
    return;
  }
  entry.Set("told", call.NowMS());
  // Without this, the next change within the interval would take a push for scheduled that has
  // already been sent, and would not be sent itself.
  entry.Remove("isLate");
  const auto map = engine::ReadRecord<AvE::InstanceData>(entry["map"]);
  NotifyOnlineMembers(call, map.aid, "InstanceUpdated", VisibleMapData(map));
}

void SendLateMap(Call& call) {
  const std::string id(call.data["id"].Text());
  // The run may have been removed since the push was scheduled, and its map with it. The push uses
  // Now because Soon could put it off once more.
  if (call.state.Has(MapPart(id))) SendChangedMap(call, id, SendTime::Now);
}

// ---- Boarding

void AddToSquad(Squad& squad, std::int64_t uid, const std::vector<std::string>& commanders) {
  // A member needs an entry under the same uid in both the run and the map, because
  // `FindSquadMember` pairs the two. This function is where both are filled.
  AvE::AvEParticipantData& standing = squad.run.participants[uid];
  standing.uid = uid;
  standing.instanceId = squad.map._id;
  // Action points are counted from the start of the run, not from the moment of joining.
  standing.actionPointTS = AvERules::FirstActionPointTS(IslandRules(), squad.run.startTS);
  standing.commanders = commanders;
  AvE::InstanceParticipantData& participant = squad.map.participants[uid];
  participant.uid = uid;
  participant.bm = kMarksPerMember;
  if (const AvE::NodeData* start = AvERules::FindStart(squad.map)) participant.pos = start->pos;
  // Commanders start at full health, with an empty deck that `ReplaceDeckSlot` fills when the
  // player first changes it.
  for (const std::string& commander : commanders) participant.commanders[commander].commanderHealth = 1;
}

void AddComputerPlayers(Call& call, Squad& squad, std::vector<std::int64_t>& computerPlayers, std::int64_t count) {
  // Takes computer players from the front of the list and removes them, so that none can join two
  // squads of a run. Ends early if the list runs out, and adds nobody if the count is zero or
  // less.
  for (; count > 0 && !computerPlayers.empty(); --count) {
    const Json computerPlayer = FindOrCreatePlayer(call, computerPlayers.front());
    std::vector<std::string> commanders;
    for (const Json& commander : computerPlayer["account"]["commanders"].Items()) {
      if (std::ssize(commanders) < squad.Difficulty().maxCommanders)
        commanders.emplace_back(commander["commanderId"].Text());
    }
    AddToSquad(squad, computerPlayers.front(), commanders);
    computerPlayers.erase(computerPlayers.begin());
  }
}

// ---- Requests

void SendRuns(Call& call) {
  call.result = Json::List();
  for (const AvE::AvEData& run : RunsOf(call, OwnAid(call))) {
    call.result.Append(engine::WriteRecord(run));
    // Fetching the runs also schedules the next steps of the computer players, who rest while
    // nobody is connected.
    ScheduleMateSteps(call, run);
  }
}

// Returns an empty text if the run may start. In that case, the cost has already been taken from
// the alliance, so this must be called just once, right before `BeginRun`, and the payment must
// stay the last of the checks.
std::string_view WhyNotStart(Call& call, const Json& alliance, const AvERules::Kind& kind) {
  const std::int64_t uid = call.Uid();
  // Checks the player's buildings, not their unlocks, because clients never request this unlock, which is free.
  const auto* unlock = WorldRulesFacade::Instance().GetUnlocksConfig(fmt::format("AvE{}", FactionOf(call, uid)));
  if (!unlock || !BuildingRules::MeetsRequirements(*unlock, Facts(call))) return "ID_AVE_FEATURE_LOCKED";
  if (alliance.IsNull()) return "ID_AVE_NOT_IN_ALLIANCE";
  const Json& stats = alliance["gamestats"];
  // The statistic holds the highest difficulty reached so far, and the next one is open as well: a
  // value of 2 allows indexes up to 3. An alliance without the statistic can only start index 0.
  const std::int64_t highest = stats.Has(kind.type->unlockStat) ? stats[kind.type->unlockStat].Integer() + 1 : 0;
  if (kind.index > highest || kind.difficulty->disabled) return "ID_AVE_DIFFICULTY_LOCKED";
  // Any member may start a run unless the alliance has turned this off. An alliance without the
  // setting counts as having it on.
  if (!alliance["aveTog"].Bool(true) && !HasRight(call, uid, "officers_chat"))
    return "ID_AVE_NEED_HIGHER_RANK_TO_START";
  // A run that is Ending still blocks a new one.
  const auto isUnderWay = [](const AvE::AvEData& run) { return run.status != AvE::AvEStatus::Resolved; };
  if (std::ranges::any_of(RunsOf(call, Aid(alliance)), isUnderWay)) return "ID_AVE_UNDER_WAY";
  const std::int64_t cost = kind.difficulty->startCost.quantity;
  return AddAllianceResource(call, alliance, kind.difficulty->startCost.data, -cost) ? "" : "nsf";
}

void StartRunIfAllowed(Call& call) {
  const AvERules::Kind kind = AvERules::FindKind(IslandRules(), call.pathSuffix);
  if (!kind) return call.Refuse();
  const Json alliance = AllianceOf(call, call.Uid());
  if (const std::string_view refusal = WhyNotStart(call, alliance, kind); !refusal.empty()) return call.Refuse(refusal);
  const AvE::AvEData run = BeginRun(call, alliance, kind, {kind.difficulty->duration, {}});
  call.result = Json::Table({{"aveId", run.aveId}, {"instanceId", run.instanceIds.front()}});
}

bool CanCommanderJoin(Call& call, const AvERules::Difficulty& difficulty, std::string_view commanderId) {
  const Json commander = FindCommander(call, commanderId);
  // An empty list in the difficulty means that it admits every commander.
  const bool isAllowed = difficulty.commanders.empty() || engine::Contains(difficulty.commanders, commanderId);
  return isAllowed && commander["health"].Number() >= 1 && commander["recoveryEndTS"].Integer() == 0 &&
         !ArmyLedBy(call, commanderId);
}

std::string_view WhyNotJoin(Call& call, const Squad& squad, const std::vector<std::string>& commanders) {
  const auto isParticipant = [&](const auto& each) { return each.second.instanceId == squad.map._id; };
  // The participants of all squads are stored in the run, so this also refuses players who are in
  // another squad of it.
  if (squad.run.participants.contains(call.Uid())) return "ID_ZENTRO_ERROR_UNKNOWN";
  // Players who leave their alliance keep their share of its run, so they must not join another one at the same time.
  if (FindSquad(call, call.player["squad"].Text())) return "ID_AVE_NEW_MEMBER_PROBATION_WARNING";
  if (std::ranges::count_if(squad.run.participants, isParticipant) >= squad.Difficulty().participantCount) {
    return "ID_AVE_TEAM_FULL";
  }
  // A set drops duplicates, so naming the same commander twice gives a size of 1 against 2 and
  // makes the request invalid.
  const std::set<std::string> uniqueCommanders(commanders.begin(), commanders.end());
  const bool isValid = !commanders.empty() && std::ssize(commanders) <= squad.Difficulty().maxCommanders &&
                       uniqueCommanders.size() == commanders.size();
  const auto canCome = [&](const std::string& id) { return CanCommanderJoin(call, squad.Difficulty(), id); };
  return isValid && std::ranges::all_of(commanders, canCome) ? "" : "ID_AVE_NO_VALID_COMMANDERS";
}

// Whether players can still join and act. While the last fights of a run are being finished, they cannot.
bool IsOpen(const std::optional<Squad>& squad) { return squad && squad->run.status == AvE::AvEStatus::Active; }

void JoinSquad(Call& call) {
  // The path has the form "R5/R5-1", of which only the squad's id is used. Without a slash, `find`
  // returns npos, adding 1 gives 0, and the whole path is taken as the id.
  auto squad = FindSquad(call, call.pathSuffix.substr(call.pathSuffix.find('/') + 1));
  if (!IsOpen(squad)) return call.Refuse("ID_AVE_HAS_ENDED_TITLE");
  if (squad->map.aid != OwnAid(call)) return call.Refuse();
  const std::vector<std::string> commanders = Dot::StringList("commanderIds", call.data);
  if (const std::string_view refusal = WhyNotJoin(call, *squad, commanders); !refusal.empty())
    return call.Refuse(refusal);
  AddToSquad(*squad, call.Uid(), commanders);
  // Only players who join by request get the extra points of the run's settings. Computer players
  // join through `AddToSquad` alone.
  squad->run.participants[call.Uid()].extraActions =
      static_cast<std::int32_t>(ConfigOverridesOf(call, squad->map._id)["extraActions"].Integer());
  SaveSquad(call, *squad, SendTime::Now);
  // `WhyNotJoin` reads this to keep the player out of a second run.
  call.player.Set("squad", squad->map._id);
  GiveEntitlement(call, "first_ave_joined");
  GiveEntitlement(call, "first_troop_unlocked_ave");  // no lesson covers new troops, so the client asks about each
  call.Push("ChatManager", "token", Json::Table());   // so that the client learns of the squad's chat room
}

// Returns the map that the request names, even after its run. Returns null if it belongs to another alliance.
Json RequestedMap(Call& call) {
  const std::string name = MapPart(Dot::String("instanceId", call.data));
  const Json map = call.state.Has(name) ? call.state[name]["map"] : Json();
  return map["aid"].Integer() == OwnAid(call) ? map : Json();
}

void FetchMap(Call& call) {
  const Json map = RequestedMap(call);
  if (map.IsNull()) return call.Refuse();
  call.result = VisibleMapData(engine::ReadRecord<AvE::InstanceData>(map));
}

// Resets the price of action points, once a day. Every client that shows a map requests this when the day is over, and
// restarts if it is refused.
void RefreshPurchases(Call& call) {
  constexpr int kDay = Hux::Time::kSecondsPerDay;
  Json map = RequestedMap(call);
  const std::int64_t due = map["purchaseRefreshTS"].Integer();
  const std::int64_t overdue = call.Now() - due;
  // The first request after the date does the reset and moves the date. Requests that come later
  // only fetch the map.
  if (!map.IsNull() && overdue > 0) {
    // Moves the date by whole days until it lies in the future: 90000 seconds late gives (90000 +
    // 86400) / 86400 = 2 days, and exactly 86400 seconds late also gives 2. This writes into the
    // state, and must come before `FindSquad`, which would otherwise read the old date for
    // `SaveSquad` to write back.
    map.Set("purchaseRefreshTS", due + (overdue + kDay) / kDay * kDay);
    if (auto squad = FindSquad(call, map["_id"].Text())) {
      // Resets only the members of this map. The purchases of other squads wait for a request that
      // names their map.
      for (const auto& [uid, participant] : squad->map.participants) squad->run.participants[uid].actionsPurchased = 0;
      SaveSquad(call, *squad);
    }
  }
  FetchMap(call);
}

const Routes routes({{"GET /ave/fetch/", SendRuns},
                     {"GET /ave/start/*", StartRunIfAllowed},
                     {"GET /ave/join/*", JoinSquad},
                     {"GET /ave/fetchInstance/", FetchMap},
                     {"GET /ave/refreshPurchases/", RefreshPurchases},
                     {"EVENT map-is-told", SendLateMap}});

}  // namespace

void IslandConfig::Load(Call& call) {
  // The table is read on the first load and kept after that.
  if (data.IsNull()) data = ReadTable(call.package, "text/standins/ave.json");
}

std::vector<AvE::AvEData> RunsOf(Call& call, std::int64_t aid) {
  std::vector<AvE::AvEData> runs;
  const std::string name = RunsPart(aid);
  if (!call.state.Has(name)) return runs;
  for (const auto& [id, run] : call.state[name]["runs"].Members()) {
    engine::Guarded(name, [&] { runs.push_back(engine::ReadRecord<AvE::AvEData>(run)); });  // one may be damaged
  }
  std::ranges::for_each(runs, AddMissingResults);  // older versions saved some without results
  return runs;
}

void SaveRun(Call& call, std::int64_t aid, const AvE::AvEData& run, std::string_view message) {
  const Json record = engine::WriteRecord(run);
  Json runs = FindOrAddTable(call.state[RunsPart(aid)], "runs");
  // `SaveSquad` comes here even if only the map has changed. Without this check, every such
  // request would also push the run to all members who are online.
  if (runs[run.aveId] == record) return;
  runs.Set(run.aveId, record);
  NotifyOnlineMembers(call, aid, message, record);
}

// Returns nothing if the map is missing or damaged, if its run is gone or Resolved, or if the
// configuration no longer knows its kind. A run that is Ending is still returned, so callers that
// need an active one must also check `IsOpen`.
std::optional<Squad> FindSquad(Call& call, std::string_view instanceId) {
  const std::string name = MapPart(instanceId);
  if (!call.state.Has(name)) return {};
  std::optional<Squad> squad(std::in_place);
  const auto readMap = [&] { squad->map = engine::ReadRecord<AvE::InstanceData>(call.state[name]["map"]); };
  if (!engine::Guarded(name, readMap)) return {};  // a damaged map must not keep the run from ending
  const std::vector<AvE::AvEData> runs = RunsOf(call, squad->map.aid);
  const AvE::AvEData* run = engine::Find(runs, squad->map.aveId, &AvE::AvEData::aveId);
  squad->kind = AvERules::FindKind(IslandRules(), squad->map.aveConfigId);
  if (!run || run->status == AvE::AvEStatus::Resolved || !squad->kind) return {};
  squad->run = *run;
  return squad;
}

void UpdateMasterCounts(Squad& squad) {
  // The list is rebuilt from this squad's map, while the lists of the other squads are taken from
  // the run as they are. If three squads have beaten 2, 0 and 1 masters, the first map gets 2 and
  // the run gets 3.
  std::vector<AvE::NodeStatus>& bosses = squad.run.summaries[squad.map._id].bosses;
  bosses.clear();
  for (const AvE::NodeData& node : squad.map.nodes) {
    if (node.type == AvE::NodeType::Boss) bosses.push_back(node.status);
  }
  const auto countBeaten = [](const std::vector<AvE::NodeStatus>& masters) {
    return static_cast<std::int32_t>(std::ranges::count(masters, AvE::NodeStatus::Cleared));
  };
  squad.map.killedBosses = countBeaten(bosses);
  squad.run.killedBosses = 0;
  for (const auto& [id, summary] : squad.run.summaries) squad.run.killedBosses += countBeaten(summary.bosses);
}

void SaveSquad(Call& call, Squad& squad, SendTime when) {
  UpdateMasterCounts(squad);
  Json entry = call.state[MapPart(squad.map._id)];
  const Json record = engine::WriteRecord(squad.map);
  // The comparison must come before the new record is stored, and the push after it, because
  // `SendChangedMap` reads the map from the state.
  const bool hasChanged = !(entry["map"] == record);
  entry.Set("map", record);
  SaveRun(call, squad.map.aid, squad.run, "AvEUpdated");
  if (hasChanged) SendChangedMap(call, squad.map._id, when);
}

Json VisibleMapData(AvE::InstanceData map) {
  // The map is passed by value, so removing the hidden islands does not affect the caller's squad.
  std::erase_if(map.nodes, [](const AvE::NodeData& node) { return node.status == AvE::NodeStatus::Hidden; });
  return engine::WriteRecord(map);
}

std::optional<SquadMember> FindSquadMember(Squad& squad, std::int64_t uid) {
  AvE::InstanceParticipantData* participant = engine::FindByKey(squad.map.participants, uid);
  if (!participant) return {};
  // The result refers to the squad that was passed in, which must outlive it. The lookup in the
  // run would add an empty standing for an unknown uid, so the check above has to come first.
  return SquadMember{squad, squad.run.participants[uid], *participant};
}

void Heal(AvE::CommanderData& commander) {
  commander.commanderHealth = 1;
  commander.buildingHealth = {};
}

void HandleSquadRequest(Call& call, void (*act)(Call& call, const SquadMember& member)) {
  auto squad = FindSquad(call, Dot::String("instanceId", call.data));
  if (!IsOpen(squad)) return call.Refuse("ID_AVE_HAS_ENDED_TITLE");
  const auto member = FindSquadMember(*squad, call.Uid());
  // The second condition refuses participants who have left the alliance. They stay in the squad
  // but can no longer act in it.
  if (!member || squad->map.aid != OwnAid(call)) return call.Refuse();
  act(call, *member);
  // A refusal leaves before `SaveSquad`, which discards whatever the handler has changed in the
  // copy.
  if (!call.error.IsNull()) return;
  SaveSquad(call, *squad);
  ScheduleMateSteps(call, squad->run);
}

Json ConfigOverridesOf(Call& call, std::string_view instanceId) {
  const std::string name = MapPart(instanceId);
  return call.state.Has(name) ? call.state[name]["pace"] : Json();
}

static std::string SquadRoom(std::int64_t aid, std::string_view instanceId) {
  // Alliance 20000000001 and squad "R5-1" give "20000000001aveR5-1". Events, the list of a
  // player's rooms and their removal all depend on the same name.
  return fmt::format("{}ave{}", aid, instanceId);
}

void ReportToSquad(Call& call, const SquadMember& member, const AvE::NodeData& island, std::string_view event) {
  const Json hex = Json::Table({{"q", std::to_string(island.pos.q)}, {"r", std::to_string(island.pos.r)}});
  call.Get<ChatRooms>().Report(call, SquadRoom(member.squad.map.aid, member.squad.map._id), member.Uid(), event,
                               Json::Table({{"pos", hex}, {"nt", AvE::Extensions::GetCachedString(island.type)}}));
}

// Returns the player's standings in all runs that are under way; with `isOpen`, only in those in which players can
// still act. Skips damaged runs, which never end and would keep the player's commanders away permanently.
std::vector<Json> ActiveStandingsOf(Call& call, std::int64_t uid, bool isOpen) {
  std::vector<Json> standings;
  const std::string name = RunsPart(Aid(AllianceOf(call, uid)));
  if (!call.state.Has(name)) return standings;
  for (const auto& [id, run] : call.state[name]["runs"].Members()) {
    const Json& standing = run["participants"][KeyOf(uid)];
    if (run["status"] == Json(AvE::AvEStatus::Resolved) || standing.IsNull()) continue;
    if (isOpen && run["status"] == Json(AvE::AvEStatus::Ending)) continue;
    // The record is read only to find out whether it can be read. The result is dropped, and the
    // standing is returned in its stored form.
    if (engine::Guarded(name, [&] { engine::ReadRecord<AvE::AvEData>(run); })) standings.push_back(standing);
  }
  return standings;
}

std::vector<std::string> SquadRoomsOf(Call& call, std::int64_t uid) {
  std::vector<std::string> rooms;
  for (const Json& standing : ActiveStandingsOf(call, uid, /*isOpen=*/false)) {
    rooms.push_back(SquadRoom(Aid(AllianceOf(call, uid)), standing["instanceId"].Text()));
  }
  return rooms;
}

bool IsOnIslands(Call& call, std::string_view commanderId) {
  if (!IsHumanPlayer(call.Uid())) return false;  // computer players can be everywhere at the same time
  // Commanders count as back as soon as their run is Ending, even though its last fights are not
  // finished yet.
  return std::ranges::any_of(ActiveStandingsOf(call, call.Uid(), /*isOpen=*/true), [&](const Json& standing) {
    const auto& all = standing["commanders"].Items();
    return std::ranges::any_of(all, [&](const Json& each) { return each.Text() == commanderId; });
  });
}

void RemoveRun(Call& call, std::int64_t aid, AvE::AvEData run) {
  // The run is passed by value because giving the rewards needs results that can be changed.
  for (AvE::ParticipantResultsData& results : run.results) GiveUnclaimedRewards(call, results);
  FindOrAddTable(call.state[RunsPart(aid)], "runs").Remove(run.aveId);
  for (const std::string& id : run.instanceIds) {
    // An empty value removes the entry, which is what `SendLateMap` checks for when a push comes
    // due after the removal.
    call.state[MapPart(id)] = {};
    ChatRooms::RemoveRooms(call, SquadRoom(aid, id));
  }
  NotifyOnlineMembers(call, aid, "AvERemoved", Json::Table({{"aveId", run.aveId}}));
}

void RemoveRuns(Call& call, std::int64_t aid) {
  bool isAnyLeft = false;
  for (const AvE::AvEData& run : RunsOf(call, aid)) {
    if (run.status == AvE::AvEStatus::Resolved || run.participants.empty()) {
      RemoveRun(call, aid, run);
    } else {
      isAnyLeft = true;
    }
  }
  // The list can only go once no run is left in it. A run that goes on still needs its record
  // there to be found and ended.
  if (!isAnyLeft) call.state[RunsPart(aid)] = {};
}

AvE::AvEData BeginRun(Call& call, const Json& alliance, const AvERules::Kind& kind, const RunSettings& settings) {
  const Json& config = call.Get<IslandConfig>().data;
  const std::string faction(alliance["faction"].Text());
  // One Squad serves for all squads of the run: its map is replaced in each pass of the loop,
  // while its run collects the participants and summaries of all of them.
  Squad squad{{}, {}, kind};
  AvE::AvEData& run = squad.run;
  run.aveId = fmt::format("R{}", call.state.NewId());
  run.aveConfigId = kind.difficulty->aveId;
  run.startTS = static_cast<std::int32_t>(call.Now());
  run.endTS = static_cast<std::int32_t>(call.Now() + settings.seconds);
  run.startedBy = NameOf(call, call.Uid());
  if (const auto* masters = kind.type->eliteConfigs.Find(faction)) {
    for (const AvE::EliteConfig& master : *masters) {
      // Adds an empty text for a master without archetypes, so that the list keeps one entry for
      // each master in the same order.
      run.archetypes.push_back(master.archetypes.empty() ? "" : master.archetypes.front());
    }
  }
  std::vector<std::int64_t> computerPlayers = MembersOf(call, Aid(alliance));
  // Human players must be counted before the next line removes everyone but the computer players.
  const std::int64_t humanPlayers = std::ranges::count_if(computerPlayers, IsHumanPlayer);
  std::erase_if(computerPlayers, [&](std::int64_t uid) { return !call.Get<ComputerPlayers>().Find(uid); });
  for (int i = 0; i < kind.difficulty->instanceCount; ++i) {
    const std::string id = fmt::format("{}-{}", run.aveId, i + 1);
    run.instanceIds.push_back(id);
    squad.map = MakeIslandMap(config, kind, faction, run, id);
    squad.map.aid = Aid(alliance);
    // The highest reward requires the work of all squads, so the computer players are spread over them. If there are
    // too few, the first squad gets none, and is left to players.
    const std::int64_t share = std::ssize(computerPlayers) / (kind.difficulty->instanceCount - i);
    // The last squad keeps room for all players of the alliance, but gets at least one computer player, because the
    // players may not come.
    const bool isLast = i + 1 == kind.difficulty->instanceCount;
    // If the last squad has 5 places and the alliance has 6 human players, 5 - 6 = -1 is raised to
    // 1. The other squads may be filled completely.
    const std::int64_t room =
        std::max<std::int64_t>(kind.difficulty->participantCount - (isLast ? humanPlayers : 0), 1);
    AddComputerPlayers(call, squad, computerPlayers, std::min({config["boats"][i].Integer(), share, room}));
    // Has to happen in each pass, because the next one replaces the map from which this squad's
    // summary is made.
    UpdateMasterCounts(squad);
    // Stored directly, because `SaveSquad` would push an unfinished run to the members after every
    // squad. They are told once, by the `SaveRun` below.
    call.state[MapPart(id)] = Json::Table({{"map", engine::WriteRecord(squad.map)}, {"pace", settings.overrides}});
  }
  SaveRun(call, Aid(alliance), run, "AvECreated");
  ScheduleRunEnd(call, Aid(alliance), run);
  ScheduleMateSteps(call, run);
  return run;
}

}  // namespace standins
