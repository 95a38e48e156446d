/*
 * Runs lobbies for battles of three against three, from opening to result. Each lobby is JSON in
 * the backend's state, and its "frayLifecycle" says how far it has come. Requests pass through
 * Reply, which finds the named lobby, calls a handler and writes its payload or refusal. Between
 * requests, delayed events bring in computer players, start the battle and remove old lobbies;
 * they look the lobby up again and check its stage, because it can have moved on. BeginScuffle
 * turns the slots into a battle, and EndScuffle closes the lobby after it.
 */
#include "standins/backend/routes/Frays.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/memos/FrayMemos.h"
#include "client/rules/army/BattleBuffs.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/world/EntityUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Guid.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/battle/BattleRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/FriendlyBattles.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/Marches.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr int kLobbyVersion = 15, kSummaryVersion = 6;
// Marks a free slot, and is also the answer when no computer player is idle.
constexpr std::int64_t kNobody = -1;
// A lobby that has not started is canceled after 15 minutes. Computer players come one by one
// until the fill time has passed, then take all slots that are not reserved.
constexpr double kLobbyLifetimeSeconds = 900, kFillSeconds = 60;
// Ended lobbies stay in the list for this long. WhyNotOpen counts them against their sponsor.
constexpr double kEndedLobbyLifetimeSeconds = 600;
constexpr double kCancelledLobbyLifetimeSeconds = 120;  // long enough for everybody in the lobby to see it
// The first is how long a computer player takes to get ready, the second how long a computer
// sponsor waits once everybody is.
constexpr double kReadyDelaySeconds = 5, kSponsorStartDelaySeconds = 4;
constexpr double kBattleStartDelaySeconds = 10;  // long enough for every client to show that the battle is starting
constexpr double kReplacementDelaySeconds = 20;  // until a computer player takes the slot of a player who has left
// How long a lobby waits for players who are online, but do something else. Counts from when the last player joined.
constexpr std::int64_t kMaxWaitSeconds = 300;

constexpr std::size_t kOpenComputerLobbies = 2;  // how many lobbies of computer players can be joined at any time

// The numbers are stored in lobbies and sent to clients, so the order is fixed. Code here also
// compares them: anything above Mayhem is over. MemoOf has a list of names in the same order.
enum Stage { Forming, Starting, Mayhem, Finished, Rejected, Cancelled };

// These are keys in the lobby's JSON. PartiesOf combines them with the three names below into six
// slots.
constexpr const char* kSquads[] = {"squadEastmarch", "squadWestmarch"};
constexpr const char* kParties[] = {"partyA", "partyB", "partyC"};

// Names of the maps: in clients, and in the rules.
constexpr std::pair<std::string_view, std::string_view> kMaps[] = {
    {"Jungle", "Jungle"}, {"Twist", "Twist"},   {"Lanes", "4Lane"},      {"Mountain", "Mountain"},
    {"River", "River"},   {"Plains", "Plains"}, {"Playground", "Blank"}, {"Classic", "JungleClassic"}};

// The quick setting shortens the waits before computer players join and get ready, and picks
// another combat configuration in BeginScuffle.
bool HasQuickFrays(const Call& call) { return call.backend.Settings().fray == "quick"; }
std::string LobbyPart(std::string_view id) { return fmt::format("fray-{}", id); }
// Events carry only the id. The lobby can change or disappear before they run, so their handlers
// have to find it again.
Json LobbyEventData(const Json& lobby) { return Json::Table({{"fray", lobby["uuidFrayId"]}}); }

// Returns null if there is no such lobby.
Json FindFray(Call& call, std::string_view id) {
  // The id can come from a request, so it must be a GUID and the part must exist before it is
  // read. OpenLobby uses the same access to create a new part.
  const std::string part = LobbyPart(id);
  return engine::Guid::Parse(id) && call.state.Has(part) ? call.state[part] : Json();
}

// Lobbies come in the order in which they were opened. Ids whose lobby cannot be found are
// dropped, so callers need not check for null.
std::vector<Json> AllFrays(Call& call) {
  std::vector<Json> all;
  for (const Json& id : call.state["frays"]["ids"].Items()) all.push_back(FindFray(call, id.Text()));
  std::erase_if(all, [](const Json& fray) { return fray.IsNull(); });
  return all;
}

bool IsAt(const Json& lobby, Stage stage) { return lobby["frayLifecycle"].Integer() == stage; }
bool IsComputerPlayer(Call& call, std::int64_t uid) { return call.Get<ComputerPlayers>().Find(uid) != nullptr; }

// ---- Slots

// Returns all slots in the order of the battle's players, in which the sides alternate.
std::vector<Json> PartiesOf(const Json& lobby) {
  // Slot i belongs to squad i % 2 and party i / 2, so index 3 is partyB of squadWestmarch. MemoOf
  // and BeginScuffle depend on this order.
  std::vector<Json> parties;
  for (const char* party : kParties) {
    for (const char* squad : kSquads) parties.push_back(lobby[squad][party]);
  }
  return parties;
}

bool IsFree(const Json& party) { return party["uidPlayer"].Integer() == kNobody; }

// Takes the Json by value, but a copy refers to the same table, so this changes the lobby itself.
// The other functions here that change a lobby or a slot rely on that too.
void ClearSlot(Json party) {
  party.Set("uidPlayer", kNobody);
  for (const char* text : {"playerName", "commanderId", "armyDeckId"}) party.Set(text, {});
  party.Set("commanderLevel", -1);
  // A free slot is never ready, so IsReady can be true only for a full lobby.
  party.Set("flagIsReady", /*value=*/false);
}

// Returns null if the player has no slot. Free slots are skipped, so looking for kNobody finds
// nothing.
Json FindParty(const Json& lobby, std::int64_t uid) {
  for (Json party : PartiesOf(lobby)) {
    if (!IsFree(party) && party["uidPlayer"].Integer() == uid) return party;
  }
  return {};
}

// Tries the slots from partyA to partyC, and returns null if the squad is full.
Json FindFreeParty(const Json& lobby, std::string_view squad) {
  for (const char* name : kParties) {
    if (IsFree(lobby[squad][name])) return lobby[squad][name];
  }
  return {};
}

std::int64_t CountFree(const Json& lobby) { return std::ranges::count_if(PartiesOf(lobby), IsFree); }

// Since ClearSlot resets the flag, this also means that no slot is free. The starts of a battle
// rely on it instead of counting slots.
bool IsReady(const Json& lobby) {
  return std::ranges::all_of(PartiesOf(lobby), [](const Json& party) { return party["flagIsReady"].Bool(); });
}

// Leaves the other fields alone, so the slot must be free. It becomes ready only through
// MakeReady.
void AssignSlot(Call& call, Json party, std::int64_t uid) {
  party.Set("uidPlayer", uid);
  party.Set("playerName", NameOf(call, uid));
}

// ---- Stages

void ExpireLobby(Call& call);
void RemoveLobby(Call& call);
void StartComputerLobby(Call& call);
void BeginScuffle(Call& call);

// Whoever sends the current request may have nothing to do with the later event, so it is
// scheduled on behalf of nobody. `nobody` has to stay in scope until call.Later has returned.
void ScheduleWithoutPlayer(Call& call, double seconds, Call::Handler event, const Json& data) {
  const ActingFor nobody(call, {});
  call.Later(seconds, event, data);
}

// Returns the table around the lobby. Only "lobby" is sent to clients as a whole; the sponsor's
// name and the times for computer players are kept beside it. The sponsor gets no slot here and
// has to join like the others.
Json OpenLobby(Call& call, std::int64_t sponsor, std::string_view map) {
  const std::string id = engine::Guid::New().ToString();
  Json squads[] = {Json::Table(), Json::Table()};
  for (const Json& squad : squads) {
    for (const char* party : kParties) ClearSlot(FindOrAddTable(squad, party));
  }
  // The "EpochSecs" fields hold milliseconds, as they are set from NowMS. AgeSecondsOf divides by
  // 1000 for this reason.
  const Json lobby = Json::Table({{"verLobby", kLobbyVersion},
                                  {"uuidFrayId", id},
                                  {"uidSponsor", sponsor},
                                  {"cidContinent", World::kContinent},
                                  {"tymCreatedEpochSecs", call.NowMS()},
                                  {"tymAcquiredEpochSecs", 0},
                                  {"tymCompletedEpochSecs", 0},
                                  {"flagAcquireTimedout", false},
                                  {"flagAllianceOnly", false},
                                  {"biomeRootName", map},
                                  {"squadEastmarch", squads[0]},
                                  {"squadWestmarch", squads[1]},
                                  {"frayLifecycle", Forming},
                                  {"uuidSimAppID", ""},
                                  {"uuidBattleKnobId", ""},
                                  {"blobCombatInitData", ""}});
  Json fray = call.state[LobbyPart(id)];
  fray.Set("lobby", lobby);
  fray.Set("sponsor", NameOf(call, sponsor));
  // AllFrays goes through this list, so a lobby that is not in it cannot be joined from the list
  // or expire its sponsor's other lobbies. RemoveLobby must clear both places.
  FindOrAddList(call.state["frays"], "ids").Append(id);
  ScheduleWithoutPlayer(call, kLobbyLifetimeSeconds, ExpireLobby, LobbyEventData(lobby));
  return fray;
}

// Only marks the lobby as over and leaves its slots as they are, so clients can still show it. It
// is deleted by the event: after 120 seconds if it was canceled, otherwise after 600.
void EndLobby(Call& call, Json lobby, Stage stage) {
  lobby.Set("frayLifecycle", stage);
  lobby.Set("tymCompletedEpochSecs", call.NowMS());
  ScheduleWithoutPlayer(call, stage == Cancelled ? kCancelledLobbyLifetimeSeconds : kEndedLobbyLifetimeSeconds,
                        RemoveLobby, LobbyEventData(lobby));
}

// For a lobby that was created 90500 milliseconds ago, this is 90.5. SendLobby can set the time of
// creation anew, so the age can drop back to 0.
double AgeSecondsOf(const Call& call, const Json& lobby) {
  return static_cast<double>(call.NowMS() - lobby["tymCreatedEpochSecs"].Integer()) / 1000;
}

// The age can have been reset since this event was scheduled. If that happened 800 seconds after
// opening, the lobby is 100 seconds old when the event comes at 900, and the event is scheduled
// again for 800 seconds later. Lobbies that have started are left alone.
void ExpireLobby(Call& call) {
  const Json lobby = FindFray(call, call.data["fray"].Text())["lobby"];
  if (lobby.IsNull() || !IsAt(lobby, Forming)) return;
  const double secondsLeft = kLobbyLifetimeSeconds - AgeSecondsOf(call, lobby);
  if (secondsLeft > 0) {
    ScheduleWithoutPlayer(call, secondsLeft, ExpireLobby, LobbyEventData(lobby));
  } else {
    EndLobby(call, lobby, Cancelled);
  }
}

// Clears the lobby's part of the state first, then its id in the list.
void RemoveLobby(Call& call) {
  const Json id = call.data["fray"];
  call.state[LobbyPart(id.Text())] = {};
  Json ids = call.state["frays"]["ids"];
  // Goes backwards because removing an entry moves the later ones down.
  for (std::size_t i = ids.Size(); i-- > 0;) {
    if (ids[i] == id) ids.Remove(i);
  }
}

// Callers must have checked that the lobby is forming and that everybody is ready. From now on,
// requests that would change the slots are refused.
void StartLobby(Call& call, Json lobby) {
  lobby.Set("frayLifecycle", Starting);
  lobby.Set("tymAcquiredEpochSecs", call.NowMS());
  ScheduleWithoutPlayer(call, kBattleStartDelaySeconds, BeginScuffle, LobbyEventData(lobby));
}

// Used for people and computer players alike. If the sponsor is a computer player, nobody will
// press start, so the last slot to become ready schedules it. Choosing another army in the
// meantime schedules a second event, which does nothing once the lobby has started.
void MakeReady(Call& call, const Json& lobby, Json party, const Json& commander, std::string_view deck) {
  party.Set("commanderId", commander["commanderId"]);
  party.Set("commanderLevel", commander["level"].Integer(1));
  party.Set("armyDeckId", deck);
  party.Set("flagIsReady", /*value=*/true);
  const bool hasComputerSponsor = IsComputerPlayer(call, lobby["uidSponsor"].Integer());
  if (hasComputerSponsor && IsReady(lobby))
    ScheduleWithoutPlayer(call, kSponsorStartDelaySeconds, StartComputerLobby, LobbyEventData(lobby));
}

// Checks everything again, since a player may have left during the delay. The lobby then waits
// until it is full and ready once more.
void StartComputerLobby(Call& call) {
  const Json lobby = FindFray(call, call.data["fray"].Text())["lobby"];
  if (!lobby.IsNull() && IsAt(lobby, Forming) && IsReady(lobby)) StartLobby(call, lobby);
}

// ---- Computer players

Json FirstCommander(Call& call, std::int64_t uid) { return FindOrCreatePlayer(call, uid)["account"]["commanders"][0]; }

// Returns a random computer player who is in no lobby.
std::int64_t FindIdleComputerPlayer(Call& call) {
  // Starts with all computer players and strikes out those who are taken, so each one is in one
  // lobby or battle at a time.
  std::vector<std::int64_t> idleUids;
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) idleUids.push_back(computerPlayer.uid);
  for (const Json& fray : AllFrays(call)) {
    // Lobbies that are over stay listed for a while, but no longer keep their computer players
    // busy.
    if (fray["lobby"]["frayLifecycle"].Integer() > Mayhem) continue;
    // A sponsor counts as busy even without a slot.
    std::erase(idleUids, fray["lobby"]["uidSponsor"].Integer());
    for (const Json& party : PartiesOf(fray["lobby"])) std::erase(idleUids, party["uidPlayer"].Integer());
  }
  // Each call takes a new id as the seed, so two calls in a row can give different players. The
  // index relies on Range leaving out its upper end: for four idle players it is 0 to 3.
  RandomMC random(call.state.NewId());
  return idleUids.empty() ? kNobody : idleUids[random.Range(0, static_cast<std::int32_t>(idleUids.size()))];
}

// Whether anybody is in the lobby who is not a computer player.
bool HasPlayers(const Json& lobby) {
  // Free slots are passed on as well, so IsHumanPlayer has to be false for kNobody.
  return std::ranges::any_of(PartiesOf(lobby),
                             [](const Json& party) { return IsHumanPlayer(party["uidPlayer"].Integer()); });
}

// Whether the players in a lobby have waited long enough for others. Just before the lobby would be canceled, they
// always have.
bool HasWaitedLong(const Call& call, const Json& fray) {
  constexpr double kLastSeconds = 30;
  // "joinedAt" starts again with each player who joins, but the age of the lobby does not. If
  // somebody joins after 700 seconds, the wait ends at 870 and not at 1000, so that the battle can
  // still start before the lobby expires.
  return call.Now() - fray["joinedAt"].Integer() > kMaxWaitSeconds ||
         AgeSecondsOf(call, fray["lobby"]) > kLobbyLifetimeSeconds - kLastSeconds;
}

// Whether the players in a lobby wait for its sponsor, who is online. If the sponsor has no slot, they only do so for a
// while.
bool IsSponsorExpected(Call& call, const Json& fray) {
  const Json& lobby = fray["lobby"];
  const std::int64_t sponsor = lobby["uidSponsor"].Integer();
  // The player who sends the current request is clearly there, even if the backend has no
  // connection for them.
  const bool isOnline = sponsor == call.Uid() || call.backend.IsConnected(sponsor);
  // A sponsor with a slot is expected for as long as they are online. One without a slot is also
  // expected while no human is in the lobby, because nobody is kept waiting.
  return isOnline && (!FindParty(lobby, sponsor).IsNull() || !HasPlayers(lobby) || !HasWaitedLong(call, fray));
}

// Returns a free slot in the squad with more free slots. Keeps one slot free on each side for a sponsor who is expected
// and has not joined yet.
Json FindPartyForComputerPlayer(Call& call, const Json& fray) {
  const Json& lobby = fray["lobby"];
  const bool hasSponsorJoined = !FindParty(lobby, lobby["uidSponsor"].Integer()).IsNull();
  // While this is 1, a squad with a single free slot gets no computer player, so the sponsor can
  // still choose either side.
  const std::size_t reservedCount = !hasSponsorJoined && IsSponsorExpected(call, fray) ? 1 : 0;
  Json freeParty;
  // A squad must have more free slots than this. With one reserved, 2 free slots against 1 give a
  // slot in the first squad; 1 against 1 gives none. With nothing reserved, 1 against 1 gives the
  // first squad's slot, as a tie does not replace it.
  std::size_t mostFree = reservedCount;
  for (const char* squad : kSquads) {
    const auto isFree = [&](const char* party) { return IsFree(lobby[squad][party]); };
    const auto freeCount = static_cast<std::size_t>(std::ranges::count_if(kParties, isFree));
    if (freeCount <= mostFree) continue;
    mostFree = freeCount;
    freeParty = FindFreeParty(lobby, squad);
  }
  return freeParty;
}

// The computer player can have been removed in the meantime, or the sponsor can have made them
// ready already. In both cases there is nothing left to do.
void MakeComputerPlayerReady(Call& call) {
  const Json lobby = FindFray(call, call.data["fray"].Text())["lobby"];
  const Json party = FindParty(lobby, call.data["uid"].Integer());
  if (party.IsNull() || !IsAt(lobby, Forming) || party["flagIsReady"].Bool()) return;
  MakeReady(call, lobby, party, FirstCommander(call, call.data["uid"].Integer()), "0");
}

// Puts an idle computer player into a free slot. Returns false if there is no such player or slot.
bool AddIdleComputerPlayer(Call& call, const Json& fray) {
  const Json& lobby = fray["lobby"];
  const Json freeParty = FindPartyForComputerPlayer(call, fray);
  // No computer player is looked up if there is no slot for one.
  const std::int64_t uid = freeParty.IsNull() ? kNobody : FindIdleComputerPlayer(call);
  if (uid == kNobody) return false;
  AssignSlot(call, freeParty, uid);
  Json data = LobbyEventData(lobby);
  data.Set("uid", uid);
  // The uid goes along with the event, since by then the slot can belong to somebody else.
  ScheduleWithoutPlayer(call, HasQuickFrays(call) ? 1 : kReadyDelaySeconds, MakeComputerPlayerReady, data);
  return true;
}

void AddComputerPlayersToLobby(Call& call);

void ScheduleNextComputerPlayer(Call& call, Json fray, double seconds) {
  // "next" holds the pending event. Canceling it first keeps a single chain of events per lobby;
  // otherwise every join would start another one, and computer players would come faster and
  // faster.
  call.Cancel(fray["next"].Integer());
  // The id of the event is needed here, so this does the same as ScheduleWithoutPlayer by hand.
  const ActingFor nobody(call, {});
  fray.Set("next", call.Later(seconds, AddComputerPlayersToLobby, LobbyEventData(fray["lobby"])));
}

// Schedules when the next computer player joins. Call this after somebody has opened or joined the lobby.
void ScheduleNextComputerPlayer(Call& call, Json fray) {
  // Set once per lobby, so players who join later do not put off the time at which it is filled.
  if (!fray.Has("fillsAt"))
    fray.Set("fillsAt", call.Now() + static_cast<std::int64_t>(HasQuickFrays(call) ? 15 : kFillSeconds));
  RandomMC random(call.state.NewId());
  // Never less than 5 seconds, even when the time has passed. With 60 seconds left and a random
  // 12, the next one comes after 12; with 8 left, after 8. The quick setting waits at most 3.
  const auto secondsLeft = static_cast<double>(std::max<std::int64_t>(fray["fillsAt"].Integer() - call.Now(), 5));
  ScheduleNextComputerPlayer(call, fray, std::min(secondsLeft, HasQuickFrays(call) ? 3.0 : random.Range(5, 21)));
}

// Returns how many slots are reserved for the sponsor's allies who are online. After a while, no slots are reserved.
std::int64_t CountReservedParties(Call& call, const Json& lobby) {
  constexpr double kQuickReservedSeconds = 15;
  if (AgeSecondsOf(call, lobby) > (HasQuickFrays(call) ? kQuickReservedSeconds : kReservedForAlliesSeconds)) return 0;
  // Allies who already have a slot need no other one.
  return std::ranges::count_if(OnlineAllies(call, lobby["uidSponsor"].Integer()),
                               [&](std::int64_t uid) { return FindParty(lobby, uid).IsNull(); });
}

// If somebody is ready and waits, lets the computer choose an army for players who have gone offline or take too long,
// and starts the battle in place of a sponsor who is not expected. They can still choose another army, and fight.
void ContinueWithoutAbsentPlayers(Call& call, const Json& fray) {
  // Both callers make sure that the lobby is still forming, which this does not check itself.
  const Json& lobby = fray["lobby"];
  const auto isOnline = [&](const Json& party) {
    const std::int64_t uid = party["uidPlayer"].Integer();
    // Computer players do not count as online, so their being ready does not mean that somebody is
    // waiting.
    return IsHumanPlayer(uid) && (uid == call.Uid() || call.backend.IsConnected(uid));
  };
  const std::vector<Json> parties = PartiesOf(lobby);
  const bool isAnybodyWaiting =
      std::ranges::any_of(parties, [&](const Json& party) { return party["flagIsReady"].Bool() && isOnline(party); });
  // Even if someone waits, the others have until the fill time to come back and choose.
  if (!isAnybodyWaiting || call.Now() < fray["fillsAt"].Integer()) return;
  for (const Json& party : parties) {
    const std::int64_t uid = party["uidPlayer"].Integer();
    const bool isAbsent = IsHumanPlayer(uid) && (!isOnline(party) || HasWaitedLong(call, fray));
    // Gives absent players their first commander and deck "0", the same choice that computer
    // players get.
    if (isAbsent && !party["flagIsReady"].Bool()) MakeReady(call, lobby, party, FirstCommander(call, uid), "0");
  }
  const bool hasHumanSponsor = IsHumanPlayer(lobby["uidSponsor"].Integer());
  // Comes after the loop, which can have made the last slot ready. For a computer sponsor,
  // MakeReady has scheduled the start instead.
  if (hasHumanSponsor && !IsSponsorExpected(call, fray) && IsReady(lobby)) StartLobby(call, lobby);
}

// Adds one computer player at a time, so that allies find a slot. Once "fillsAt" has passed, fills all slots that are
// not reserved.
void AddComputerPlayersToLobby(Call& call) {
  const Json fray = FindFray(call, call.data["fray"].Text());
  const Json lobby = fray["lobby"];
  if (lobby.IsNull() || !IsAt(lobby, Forming)) return;
  const bool isLate = call.Now() >= fray["fillsAt"].Integer();
  const std::int64_t reservedCount = CountReservedParties(call, lobby);
  // Ends when only reserved slots are left, or when no computer player or suitable slot can be
  // found. With 4 free slots and one ally expected, a late lobby gets up to 3.
  while (CountFree(lobby) > reservedCount && AddIdleComputerPlayer(call, fray)) {
    if (!isLate) break;
  }
  // This can start the battle. The event scheduled below then finds that the lobby is no longer
  // forming, and the chain ends.
  ContinueWithoutAbsentPlayers(call, fray);
  // Continues even if all computer players were busy this time, and while players wait for each other.
  if (HasPlayers(lobby) || !FindPartyForComputerPlayer(call, fray).IsNull()) ScheduleNextComputerPlayer(call, fray);
}

// Frees a player's slot. A computer player takes it after a while, if nobody else does.
void RemoveFromLobby(Call& call, const Json& fray, std::int64_t uid) {
  // The player must have a slot, which the callers check.
  ClearSlot(FindParty(fray["lobby"], uid));
  // Replaces the pending event, so the slot stays open for the whole delay even if a computer
  // player was about to come.
  ScheduleNextComputerPlayer(call, fray, kReplacementDelaySeconds);
}

// Opens a lobby of computer players that has one free slot on each side.
void OpenComputerLobby(Call& call, std::string_view map) {
  // The caller has made sure that somebody is idle, so the sponsor is not kNobody.
  const Json lobby = OpenLobby(call, FindIdleComputerPlayer(call), map)["lobby"];
  std::vector<Json> parties = PartiesOf(lobby);
  // Fills the first four of the six slots, partyA and partyB on both sides, which leaves each
  // partyC for people. If the computer players run out, more slots stay free. No event for further
  // ones is scheduled until somebody joins.
  for (std::size_t i = 0; i + 2 < parties.size(); ++i) {
    const std::int64_t uid = i == 0 ? lobby["uidSponsor"].Integer() : FindIdleComputerPlayer(call);
    if (uid == kNobody) return;
    AssignSlot(call, parties[i], uid);
    MakeReady(call, lobby, parties[i], FirstCommander(call, uid), "0");
  }
}

void KeepComputerLobbiesOpen(Call& call) {
  constexpr std::string_view kComputerLobbyMaps[] = {"River", "Plains", "Classic"};
  // Counts only lobbies that can still be joined, so one that is full or has started is replaced
  // by a new one.
  auto openCount = static_cast<std::size_t>(std::ranges::count_if(AllFrays(call), [&](const Json& fray) {
    const Json& lobby = fray["lobby"];
    return IsAt(lobby, Forming) && CountFree(lobby) > 0 && IsComputerPlayer(call, lobby["uidSponsor"].Integer());
  }));
  // Asks again before each lobby, because opening one makes up to four computer players busy.
  for (; openCount < kOpenComputerLobbies && FindIdleComputerPlayer(call) != kNobody; ++openCount) {
    // The number of listed lobbies picks the map, so that maps take turns: with 4 listed, 4 % 3 is
    // 1, which is Plains.
    OpenComputerLobby(call, kComputerLobbyMaps[call.state["frays"]["ids"].Size() % std::size(kComputerLobbyMaps)]);
  }
}

// ---- Requests

using Refusal = std::string_view;  // why a request is refused; empty on success

// What a handler gets from Reply and what it gives back. `fray` and `lobby` refer to the stored
// tables, so a change to them is a change to the state. The uid is the one that the request names
// and need not be the caller's, so handlers have to compare them.
struct FrayRequest {
  Json query, fray, lobby;  // `fray` and `lobby` are null if the request names no lobby
  Json payload = {};        // what the reply contains
  std::int64_t Uid() const { return Dot::Long("uidPlayer", query); }
};

// Opens missing computer lobbies first, so that the list offers them at once. Ended lobbies are
// listed too, until RemoveLobby deletes them.
Refusal SendLobbies(Call& call, FrayRequest& request) {
  KeepComputerLobbiesOpen(call);
  Json rows = Json::List();
  for (const Json& fray : AllFrays(call)) {
    const Json& lobby = fray["lobby"];
    // With two free slots out of six, the summary says that 4 are in use.
    const auto all = static_cast<std::int64_t>(PartiesOf(lobby).size());
    rows.Append(Json::Table({{"verSummary", kSummaryVersion},
                             {"uuidFrayId", lobby["uuidFrayId"]},
                             {"uidSponsor", lobby["uidSponsor"]},
                             {"nameSponsor", fray["sponsor"]},
                             {"frayLifecycle", lobby["frayLifecycle"]},
                             {"tymCreatedEpochSecs", lobby["tymCreatedEpochSecs"]},
                             {"tymFinishedEpochSecs", lobby["tymCompletedEpochSecs"]},
                             {"numSlotsInUse", all - CountFree(lobby)},
                             {"numSlotsTotal", all},
                             {"isAllianceOnly", lobby["flagAllianceOnly"]},
                             {"mapSelected", lobby["biomeRootName"]}}));
  }
  request.payload = Json::Table({{"listFraySummary", rows}});
  return {};
}

// Replies with the lobby. Clients ask for it every few seconds while it is on the screen. They let nobody leave a lobby
// that is older than two minutes. So if a player looks at a lobby with only computer players, its age is reset.
Refusal SendLobby(Call& call, FrayRequest& request) {
  // Well below the two minutes, so that the age is reset in time by one of the regular requests.
  // The reset also makes ExpireLobby wait longer.
  constexpr double kMaxAgeSeconds = 60;
  if (!HasPlayers(request.lobby) && IsComputerPlayer(call, request.lobby["uidSponsor"].Integer()) &&
      AgeSecondsOf(call, request.lobby) > kMaxAgeSeconds && IsAt(request.lobby, Forming)) {
    request.lobby.Set("tymCreatedEpochSecs", call.NowMS());
  }
  // These requests come more often than the events, so a battle held up by an absent player goes
  // on sooner.
  if (IsAt(request.lobby, Forming)) ContinueWithoutAbsentPlayers(call, request.fray);
  request.payload = Json::Table({{"lobbyInfo", request.lobby}});
  return {};
}

// Returns the lobby that this sponsor has open, or null. Nobody has two.
Json FindOpenLobby(Call& call, std::int64_t uid) {
  for (const Json& fray : AllFrays(call)) {
    if (IsAt(fray["lobby"], Forming) && fray["lobby"]["uidSponsor"].Integer() == uid) return fray["lobby"];
  }
  return {};
}

// A repeated request gets the lobby that is already open. A new one starts on the first map,
// Jungle, and its first computer player is scheduled right away, while the sponsor has yet to
// join.
Json FindOrOpenLobby(Call& call, std::int64_t uid) {
  if (Json lobby = FindOpenLobby(call, uid); !lobby.IsNull()) return lobby;
  const Json fray = OpenLobby(call, uid, kMaps[0].first);
  ScheduleNextComputerPlayer(call, fray);
  return fray["lobby"];
}

Refusal WhyNotOpen(Call& call, std::int64_t sponsor, std::string_view cid) {
  constexpr std::ptrdiff_t kMaxEnded = 5;  // ended lobbies stay listed for a while, and must not fill the list
  // Counts the lobbies of this sponsor that are finished or canceled, but not yet removed.
  const auto endedCount = std::ranges::count_if(AllFrays(call), [&](const Json& fray) {
    return fray["lobby"]["uidSponsor"].Integer() == sponsor && fray["lobby"]["frayLifecycle"].Integer() > Mayhem;
  });
  if (sponsor != call.Uid()) return "players can only open lobbies for themselves";
  if (endedCount >= kMaxEnded) return "the player has opened too many lobbies";
  // The empty text at the end means that nothing speaks against it.
  return cid != World::kContinent || World::IsOnIsland(call.player) ? "lobbies can only be opened on the continent"
                                                                    : "";
}

Refusal Sponsor(Call& call, FrayRequest& request) {
  const Refusal refusal =
      WhyNotOpen(call, Dot::Long("uidSponsor", request.query), request.query["cidContinent"].Text());
  if (!refusal.empty()) return refusal;
  request.payload = Json::Table({{"lobbyInfo", FindOrOpenLobby(call, call.Uid())}});
  return {};
}

bool IsSponsor(Call& call, const Json& lobby) { return lobby["uidSponsor"].Integer() == call.Uid(); }

// Players act for themselves; a sponsor also acts for computer players.
bool MayActFor(Call& call, const FrayRequest& request) {
  return request.Uid() == call.Uid() || (IsSponsor(call, request.lobby) && IsComputerPlayer(call, request.Uid()));
}

// All refusals come before the first change, so a refused player keeps the slot they have
// elsewhere.
Refusal Join(Call& call, FrayRequest& request) {
  const std::string_view squad = request.query["squadDesired"].Text();
  if (!MayActFor(call, request)) return "players can only join for themselves";
  if (!IsAt(request.lobby, Forming)) return "the battle has already begun";
  if (!FindParty(request.lobby, request.Uid()).IsNull()) return "the player is already in the lobby";
  Json freeParty;
  // Each named squad rules out the other one. With any other value, the first squad is tried and
  // then the second.
  if (squad != "SQUAD_Right_Westmarch") freeParty = FindFreeParty(request.lobby, kSquads[0]);
  if (squad != "SQUAD_Left_Eastmarch" && freeParty.IsNull()) freeParty = FindFreeParty(request.lobby, kSquads[1]);
  if (freeParty.IsNull()) return "the squad is full";
  std::vector<Json> otherFrays;
  for (const Json& fray : AllFrays(call)) {
    const Json party = FindParty(fray["lobby"], request.Uid());
    // A slot in a lobby that is over does not hold the player back.
    if (party.IsNull() || fray["lobby"]["frayLifecycle"].Integer() > Mayhem) continue;
    if (!IsAt(fray["lobby"], Forming)) return "the player is in another battle";
    otherFrays.push_back(fray);
  }
  // People may move from one lobby to another, but a sponsor may not pull a computer player out of
  // someone else's.
  if (!otherFrays.empty() && request.Uid() != call.Uid()) return "the player is in another lobby";
  for (const Json& fray : otherFrays) RemoveFromLobby(call, fray, request.Uid());  // nobody waits in two lobbies
  // In the player's own lobby, the others would wait for them in vain.
  const Json ownLobby = FindOpenLobby(call, request.Uid());
  // Joining one's own lobby is the usual case and must not cancel it. The comparison is about
  // being the same stored table, not about equal contents.
  if (!ownLobby.IsNull() && !ownLobby.IsSameTree(request.lobby)) EndLobby(call, ownLobby, Cancelled);
  AssignSlot(call, freeParty, request.Uid());
  // Starts the waiting time of HasWaitedLong again, for everybody in the lobby.
  request.fray.Set("joinedAt", call.Now());
  ScheduleNextComputerPlayer(call, request.fray);
  return {};
}

Refusal SetArmy(Call& call, FrayRequest& request) {
  const Json party = FindParty(request.lobby, request.Uid());
  if (!MayActFor(call, request) || party.IsNull()) return "the player is not in the lobby";
  if (!IsAt(request.lobby, Forming)) return "the battle has already begun";
  // A sponsor who acts for a computer player does not choose the army: the request's commander and
  // deck are ignored.
  if (request.Uid() != call.Uid()) {
    MakeReady(call, request.lobby, party, FirstCommander(call, request.Uid()), "0");
    return {};
  }
  const std::string_view id = request.query["idCommander"].Text();
  const std::string_view deck = request.query["idArmyDeck"].Text();
  const Json commander = FindCommander(call, id);
  const auto index = engine::TextToInteger<std::size_t>(deck);
  // A commander who leads an army or is on the islands cannot fight here too.
  if (commander.IsNull() || ArmyLedBy(call, id) || IsOnIslands(call, id)) return "the commander is not free";
  // Refuses text that is not a number, and an index without any cards behind it. The army can be
  // changed again until the battle starts.
  if (!index || commander["decks"][*index].Size() == 0) return "unknown army";
  MakeReady(call, request.lobby, party, commander, deck);
  return {};
}

// Both tables must know the map, since MapNameOf uses its entry later without checking.
Refusal SetMap(Call& call, FrayRequest& request) {
  const auto* map = engine::Find(kMaps, request.query["biomeRootName"].Text(), [](auto& each) { return each.first; });
  const auto& biomes = BalanceDataFacade::Instance().Section(&BalanceData::biomes).BiomeMapping;
  if (!IsSponsor(call, request.lobby)) return "only the sponsor can choose the map";
  if (!IsAt(request.lobby, Forming)) return "the battle has already begun";
  if (!map || !biomes.Find(map->second)) return "unknown map";
  // Stores the name that clients use. MapNameOf translates it when the battle begins.
  request.lobby.Set("biomeRootName", map->first);
  return {};
}

// Serves both for leaving and for removing others. A sponsor who leaves this way still is the
// sponsor, and the lobby stays open.
Refusal RemovePlayer(Call& call, FrayRequest& request) {
  const Json party = FindParty(request.lobby, request.Uid());
  if (!IsSponsor(call, request.lobby) && request.Uid() != call.Uid())
    return "only the sponsor can remove other players";
  if (party.IsNull()) return "the player is not in the lobby";
  if (!IsAt(request.lobby, Forming)) return "the battle has already begun";
  RemoveFromLobby(call, request.fray, request.Uid());
  return {};
}

Refusal Disband(Call& call, FrayRequest& request) {
  if (!IsSponsor(call, request.lobby)) return "only the sponsor can disband the lobby";
  if (!IsAt(request.lobby, Forming)) return "the battle has already begun";
  EndLobby(call, request.lobby, Cancelled);
  return {};
}

// Nobody else can start a battle for a sponsor who is present; ContinueWithoutAbsentPlayers does
// so only for one who is not expected.
Refusal Enter(Call& call, FrayRequest& request) {
  if (!IsSponsor(call, request.lobby)) return "only the sponsor can start the battle";
  if (!IsAt(request.lobby, Forming)) return "the battle has already begun";
  if (!IsReady(request.lobby)) return "not all players are ready";
  StartLobby(call, request.lobby);
  return {};
}

Refusal HasMarchSlot(Call& call, FrayRequest& request) {
  return request.Uid() == call.Uid() && HasFreeMarchSlot(call) ? "" : "all armies are away";
}

// Reply adds the times to every answer, which is all that a ping needs.
Refusal Ping(Call&, FrayRequest&) { return {}; }

// ---- The same requests as memos

Refusal PingByMemo(Call& call, FrayRequest& request) {
  // The memo comes back with both times filled in, as text and not as a table. Reply passes such a
  // payload on unchanged.
  auto ping = FrayMemos::PingMemo::Read(request.query["b64FbsFrayPing"].Text());
  if (!ping) return "the memo is damaged";
  ping->tsQueryRecvMillis = ping->tsReplySentMillis = call.NowMS();
  request.payload = ping->Write();
  return {};
}

FrayMemos::LobbyMemo MemoOf(const Json& lobby) {
  // Must have the same order as Stage, because the stored number is the index.
  constexpr const char* kStages[] = {"Forming", "Starting", "Mayhem", "Finished", "Rejected", "Cancelled"};
  FrayMemos::LobbyMemo memo{.uuidFrayId = std::string(lobby["uuidFrayId"].Text()),
                            .uidSponsor = lobby["uidSponsor"].Integer(),
                            .tymCreatedEpochSecs = lobby["tymCreatedEpochSecs"].Integer(),
                            .squads = {},
                            .flagAllianceOnly = lobby["flagAllianceOnly"].Bool(),
                            .frayLifecycle = kStages[lobby["frayLifecycle"].Integer()]};
  const std::vector<Json> parties = PartiesOf(lobby);
  for (std::size_t i = 0; i < parties.size(); ++i) {
    const Json& party = parties[i];
    if (IsFree(party)) continue;
    // Deck ids are text in the lobby and numbers in the memo. Without a valid number, it is 0.
    const auto deck = engine::TextToInteger<std::int32_t>(party["armyDeckId"].Text()).value_or(0);
    // Turns the order of PartiesOf back into squads and parties: slot 3 becomes squads[1][1]. Free
    // slots keep the memo's defaults.
    memo.squads[i % 2][i / 2] = {std::to_string(party["uidPlayer"].Integer()), deck, party["flagIsReady"].Bool()};
  }
  return memo;
}

Refusal SponsorByMemo(Call& call, FrayRequest& request) {
  const auto memo = FrayMemos::SponsorMemo::Read(request.query["b64FbsPayload"].Text());
  if (!memo) return "the memo is damaged";
  const Refusal refusal = WhyNotOpen(call, memo->uidSponsor, World::kContinent);
  if (!refusal.empty()) return refusal;
  // The lobby is the same as for the other kind of request; only the format of the answer differs.
  request.payload = MemoOf(FindOrOpenLobby(call, call.Uid())).Write();
  return {};
}

// Answers requests that clients pass on to the world. There is only one: which computer player could take a slot.
Refusal FindBot(Call& call, FrayRequest& request) {
  if (request.query["cmdWsAction"].Text() != "FRAYCMD_FindABotQuery") return "unknown request";
  const Json& limits = request.query["passthruApiToWs"];
  const std::int64_t min = Dot::Long("lvlBotCommanderMin", limits);
  const std::int64_t max = Dot::Long("lvlBotCommanderMax", limits);
  const std::int64_t uid = FindIdleComputerPlayer(call);
  const std::int64_t level = uid == kNobody ? 0 : FirstCommander(call, uid)["level"].Integer(1);
  // A negative maximum means no upper limit: a level of 12 fits a minimum of 5 and a maximum of
  // -1. If nobody fits, the uid in the reply is 0.
  const bool isFound = uid != kNobody && level >= min && (max < 0 || level <= max);
  request.payload = Json::Table({{"foundBot", isFound}, {"uidBot", isFound ? uid : 0}});
  return {};
}

// Turns a handler into a plain function for the table of routes. The handler only returns a
// refusal and a payload, so the format of replies is decided here alone.
template <Refusal (*handler)(Call&, FrayRequest&)>
void Reply(Call& call) {
  FrayRequest request{Hux::JSON::Parse(Dot::String("query", call.data)), {}, {}};
  // A copy, so that the times added below do not change the query.
  Json times = request.query["whistlestop"].DeepCopy();
  if (!times.IsTable()) times = Json::Table();
  times.Set("tsQueryRecvMillis", call.NowMS());
  times.Set("tsReplySentMillis", call.NowMS());
  const bool namesLobby = request.query.Has("uuidFrayId");
  if (namesLobby) request.fray = FindFray(call, request.query["uuidFrayId"].Text());
  request.lobby = request.fray["lobby"];
  // The handler is not called if the request names a lobby that does not exist. Requests without
  // an id are passed on with a null lobby.
  const Refusal refusal = namesLobby && request.lobby.IsNull() ? "unknown lobby" : handler(call, request);
  call.result = Json::Table({{"queryHeader", request.query["queryHeader"].ToText()}, {"whistlestop", times.ToText()}});
  if (!refusal.empty()) call.result.Set("errFrayReply", refusal);
  if (!request.payload.IsNull())
    call.result.Set("replyPayload", request.payload.IsText() ? request.payload : request.payload.ToText());
}

// ---- The battle

std::string MapNameOf(const Json& lobby) {
  // Translates the client's name first, for example "Lanes" to "4Lane", and then takes the last
  // map that the rules list for it. There is no check for unknown names: lobbies get theirs from
  // kMaps, and SetMap has looked up the rules' entry.
  const auto map = std::ranges::find(kMaps, lobby["biomeRootName"].Text(), [](auto& each) { return each.first; });
  return BalanceDataFacade::Instance().Section(&BalanceData::biomes).BiomeMapping.Find(map->second)->back();
}

// Gives computer players the average levels and buffs of the players in the battle, so that neither side has an
// advantage. The loadouts are lists of cards such as "archer|3,guard|2".
void BalanceComputerPlayers(Call& call, std::vector<CombatInstanceData::Player>& fighters) {
  // Sums over the people in the battle. They become averages further down, with divisions that
  // round down.
  std::int32_t players = 0, commanderLevels = 0, cards = 0, cardLevels = 0;
  BattleBuffs::Levels buffs;
  for (const CombatInstanceData::Player& player : fighters) {
    if (IsComputerPlayer(call, player.Uid)) continue;
    ++players;
    commanderLevels += player.CommanderLevel;
    BattleBuffs::Append(buffs, BattleBuffs::Read(player.Buffs));
    for (std::string_view card : engine::Split(player.Loadout, ',')) {
      // Cuts off the name, so that only the level is left in `card`. A card without a level counts
      // as level 1.
      engine::TakeUntil('|', card);
      ++cards;
      cardLevels += engine::TextToInteger(card).value_or(1);
    }
  }
  // Avoids dividing by zero. The computer players then keep their own levels.
  if (players == 0 || cards == 0) return;
  for (auto& [filter, levels] : buffs) levels /= players;
  for (CombatInstanceData::Player& computerPlayer : fighters) {
    if (!IsComputerPlayer(call, computerPlayer.Uid)) continue;
    // Commanders of levels 10 and 13 give 11.
    computerPlayer.CommanderLevel = commanderLevels / players;
    std::string loadout;
    for (std::string_view card : engine::Split(computerPlayer.Loadout, ',')) {
      // Keeps the computer player's own cards and replaces their levels. If the people's cards add
      // up to 13 levels over 4 cards, "archer|1,guard|1" becomes "archer|3,guard|3".
      loadout += fmt::format("{}{}|{}", loadout.empty() ? "" : ",", engine::TakeUntil('|', card), cardLevels / cards);
    }
    computerPlayer.Loadout = loadout;
    computerPlayer.Buffs = BattleBuffs::Write(buffs);
  }
}

void BeginScuffle(Call& call) {
  Json lobby = FindFray(call, call.data["fray"].Text())["lobby"];
  // Only the first call for a lobby gets through, since it moves the stage on. A script can start
  // the battle before the scheduled event comes.
  if (lobby.IsNull() || !IsAt(lobby, Starting)) return;
  CombatInstanceData battle = NewBattle(call);
  // The battle has the id of its lobby, which is how EndScuffle finds the lobby again.
  battle.BattleKnobId = battle.WorldData->battleKnobId = lobby["uuidFrayId"].Text();
  // IsLobbyBattle recognizes these battles by this type.
  battle.WorldData->combatType = WorldCombatType::Vivu;
  battle.WorldData->pos = HexPos::Invalid;  // not on the map: everybody returns home afterwards
  battle.WorldData->armyPowers = {};
  battle.WorldData->towerLevels = {};
  battle.CombatStateConfigId = HasQuickFrays(call) ? "frayQuick" : "fray";
  battle.MapName = MapNameOf(lobby);
  // Takes out the default players and leaves an empty list. They serve as templates for the six
  // participants.
  const std::vector<CombatInstanceData::Player> defaultPlayers = std::exchange(battle.Players, {});
  for (const Json& party : PartiesOf(lobby)) {
    const std::size_t index = battle.Players.size();
    // Slots alternate between the sides, so an even index copies the first default player and an
    // odd one the second. The reference is valid only until the next participant is added.
    CombatInstanceData::Player& participant = battle.Players.emplace_back(defaultPlayers[index % 2]);
    SetUpParticipant(call, participant, FindOrCreatePlayer(call, party["uidPlayer"].Integer()),
                     party["commanderId"].Text(), party["armyDeckId"].Text());
    participant.ArmyId = fmt::format("fray-{}", participant.Uid);
    // Only indexes 0 and 1, the first player of each side, keep their layout.
    if (index >= std::size(kSquads)) participant.Layout.clear();  // a side has only one base, that of its first player
  }
  // Must come before the loop below, which works out powers and tower levels from the adjusted
  // participants.
  BalanceComputerPlayers(call, battle.Players);
  for (const CombatInstanceData::Player& participant : battle.Players) {
    battle.WorldData->armyPowers[participant.ArmyId] = PowerOf(participant);
    battle.WorldData->towerLevels[participant.ArmyId] = {0, participant.CommanderLevel, participant.CommanderLevel};
  }
  // The last default player goes back to the end of the list. This happens after the loops, so
  // they get no adjusted levels, power or tower levels.
  battle.Players.push_back(defaultPlayers.back());
  battle.AttackerUid = battle.Players[0].Uid;
  RunOnBackend(call, battle);
  // EndScuffle accepts only this stage, so it is set before the battle begins.
  lobby.Set("frayLifecycle", Mayhem);
  lobby.Set("uuidSimAppID", battle.SimId);
  lobby.Set("uuidBattleKnobId", battle.BattleKnobId);
  BeginBattle(call, battle);
  // Starts the battle even if nobody comes. Otherwise, the backend would have to play all of it at once in the end.
  call.Get<BattleRooms>().FindRoom(call.backend, battle.BattleKnobId);
}

// ---- Scripts

// Acts on the lobby that the player has opened or joined.
void ChangeLobbyByScript(Call& call) {
  Json fray;
  for (const Json& each : AllFrays(call)) {
    const bool isTheirs = IsSponsor(call, each["lobby"]) || !FindParty(each["lobby"], call.Uid()).IsNull();
    // If several lobbies fit, the one that was opened last is used.
    if (isTheirs && each["lobby"]["frayLifecycle"].Integer() <= Mayhem) fray = each;
  }
  if (fray.IsNull()) return call.Refuse("the player is in no lobby: \"uid\" is missing or wrong");
  const Json lobby = fray["lobby"];
  const std::string_view action = call.data["do"].Text();
  // BeginScuffle reads the lobby's id from call.data, as if an event had called it. The script's
  // own data is kept in `data`, to which `action` still refers, and is put back at the end.
  const Json data = std::exchange(call.data, LobbyEventData(lobby));
  if (action == "fill") {
    while (AddIdleComputerPlayer(call, fray)) continue;
  }
  // Here "fill" makes just the computer players ready, at once instead of after their delay, while
  // "ready" does so for everybody in a slot.
  if (action == "fill" || action == "ready") {
    for (const Json& party : PartiesOf(lobby)) {
      const std::int64_t uid = party["uidPlayer"].Integer();
      const bool applies = action == "ready" || IsComputerPlayer(call, uid);
      if (!IsFree(party) && applies && !party["flagIsReady"].Bool())
        MakeReady(call, lobby, party, FirstCommander(call, uid), "0");
    }
  } else if (action == "start" && IsAt(lobby, Forming) && IsReady(lobby)) {
    // This also schedules BeginScuffle for later. The direct call gets there first, and the event
    // then finds the stage changed.
    StartLobby(call, lobby);
    BeginScuffle(call);
  } else if (action == "end" && IsAt(lobby, Mayhem)) {
    const std::string id(lobby["uuidFrayId"].Text());
    // Plays the rest of the battle at once and ends it with that result.
    EndBattle(call, id, call.Get<BattleRooms>().MakeSetup(call, FindBattle(call, id)).SimulateToEnd());
  } else if (action == "end" && IsAt(lobby, Forming)) {
    EndLobby(call, lobby, Cancelled);
  }
  call.data = data;
  call.result = lobby;
}

// Handlers that are given to call.Later above also have an "EVENT" row here. Several routes ending
// in "_fbs" have their own handlers for memos, but the list of lobbies is the same for both.
const Routes routes({{"POST /fray_routes/fray_fetchList", Reply<SendLobbies>},
                     {"POST /fray_routes/fray_fetchList_fbs", Reply<SendLobbies>},
                     {"POST /fray_routes/fray_sponsor", Reply<Sponsor>},
                     {"POST /fray_routes/fray_sponsor_fbs", Reply<SponsorByMemo>},
                     {"POST /fray_routes/fray_lobby_getInfo", Reply<SendLobby>},
                     {"POST /fray_routes/fray_lobby_addFrayer", Reply<Join>},
                     {"POST /fray_routes/fray_lobby_setArmy", Reply<SetArmy>},
                     {"POST /fray_routes/fray_lobby_setBiome", Reply<SetMap>},
                     {"POST /fray_routes/fray_lobby_dropKickPlayer", Reply<RemovePlayer>},
                     {"POST /fray_routes/fray_lobby_disband", Reply<Disband>},
                     {"POST /fray_routes/fray_lobby_enterScuffle", Reply<Enter>},
                     {"POST /fray_routes/fray_doesPlayerHaveMarchSlot", Reply<HasMarchSlot>},
                     {"POST /fray_routes/fray_ping", Reply<Ping>},
                     {"POST /fray_routes/fray_ping_fbs", Reply<PingByMemo>},
                     {"POST /fray_routes/fray_clientToFrayWsPassThru", Reply<FindBot>},
                     {"EVENT fray-expires", ExpireLobby},
                     {"EVENT fray-is-forgotten", RemoveLobby},
                     {"EVENT fray-neighbor-starts", StartComputerLobby},
                     {"EVENT fray-neighbor-comes", AddComputerPlayersToLobby},
                     {"EVENT fray-neighbor-is-ready", MakeComputerPlayerReady},
                     {"EVENT fray-begins", BeginScuffle},
                     {"SCRIPT fray", ChangeLobbyByScript}});

}  // namespace

// False for battles without WorldData.
bool IsLobbyBattle(const CombatInstanceData& battle) {
  return battle.WorldData && battle.WorldData->combatType == WorldCombatType::Vivu;
}

Spoils RewardScuffle(Call& call, const CombatInstanceData::Player& player, bool isRewarded) {
  // The army was never on the map, so clients show the reward at the player's base.
  const World::Entity base = WorldShared::EntityUtils::GetHomeBase(World::OfContinent(call).Context(), player.Uid);
  // Without a base, the id stays empty. Players who get no reward still get the place.
  Spoils spoils{base ? base->eid : "", {}, {}};
  if (!isRewarded) return spoils;
  CountForEventsAndGoals(call, player.Uid, "fight");
  // The battle can end during somebody else's request, so the goods must be given on behalf of
  // this player. This lasts until the function returns.
  const ActingFor winner(call, call.players.Find(player.Uid));
  spoils.rewards = ReadGoods(call, ReadTable(call.package, "text/standins/frays.json")["reward"]);
  Give(call, spoils.rewards);
  return spoils;
}

// Does nothing if the lobby has been removed or is not in battle, so a second call is harmless.
// The finished lobby stays listed until its removal event.
void EndScuffle(Call& call, const CombatInstanceData& battle) {
  const Json lobby = FindFray(call, battle.BattleKnobId)["lobby"];
  if (!lobby.IsNull() && IsAt(lobby, Mayhem)) EndLobby(call, lobby, Finished);
}

}  // namespace standins
