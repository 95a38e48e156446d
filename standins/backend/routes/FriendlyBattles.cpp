/*
 * Keeps at most one open challenge per player in the shared state and turns it into a battle once
 * somebody accepts. Creating a challenge stores it under the challenger's uid and schedules a
 * delayed event; a request by another member or that event then starts the battle and removes the
 * entry. Both ways compare the fbId with the stored one, so an event left over from a replaced or
 * accepted challenge does nothing. The same id becomes the battle's knob id, which lets chat
 * entries, pushes and battles refer to each other.
 */
#include "standins/backend/routes/FriendlyBattles.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Fights.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Each player's latest challenge, by uid, in the format that clients read.
constexpr std::string_view kChallenges = "friendly-battles";
constexpr double kComputerReplyDelaySeconds = 20;

// The challenger is a member too and gets the message as well. The recipients come from the
// alliance that the challenger is in at the moment of the call.
void NotifyAllianceOf(Call& call, std::int64_t challenger, std::string_view message, const Json& payload) {
  for (const std::int64_t uid : MembersOf(call, Aid(AllianceOf(call, challenger)))) {
    call.Push(uid, "FriendlyBattlesManager", message, payload.DeepCopy());
  }
}

// The challenger becomes player 0 and thereby the attacker, whose uid later tells
// EndFriendlyBattle which alliance to notify.
void BeginFriendlyBattle(Call& call, Json challenge, const Json& opponent, std::string_view commander,
                         std::string_view deck) {
  const std::string id(challenge["fbId"].Text());
  // A Json value shares its tree with its copies, so these fields also appear in the stored
  // challenge until it is removed below.
  challenge.Set("chaluid", Uid(opponent));
  challenge.Set("chalSelectedCommanderId", commander);
  challenge.Set("chalSelectedDeckId", deck);
  CombatInstanceData battle = NewBattle(call);
  // NotifyOfFriendlyBattles looks battles up by the challenge's id, so it has to replace the id
  // that NewBattle chose.
  battle.BattleKnobId = battle.WorldData->battleKnobId = id;
  battle.CombatType = CombatType::FBPvP;
  battle.WorldData->combatType = WorldCombatType::PVP;
  battle.MapName = SelectDuelMap(id);
  SetUpParticipant(call, battle.Players[0], FindOrCreatePlayer(call, challenge["cbuid"].Integer()),
                   challenge["cbSelectedCommanderId"].Text(), challenge["cbSelectedDeckId"].Text());
  SetUpParticipant(call, battle.Players[1], opponent, commander, deck);
  // The powers are computed from the participants, so both must be set up first.
  for (const CombatInstanceData::Player* fighter : {&battle.Players[0], &battle.Players[1]}) {
    battle.WorldData->armyPowers[fighter->ArmyId] = PowerOf(*fighter);
  }
  battle.AttackerUid = battle.Players[0].Uid;
  RunOnBackend(call, battle);
  BeginBattle(call, battle);
  NotifyAllianceOf(call, battle.AttackerUid, "FBStart", challenge);
  // With the entry gone, a second acceptance finds null and is refused, and a pending event stops.
  call.state[kChallenges].Remove(KeyOf(battle.AttackerUid));
}

// Has a computer player in the alliance accept the challenge, if no player has done so.
void AcceptAsComputerPlayer(Call& call) {
  const Json challenge = call.state[kChallenges][KeyOf(call.Uid())];
  if (challenge.IsNull() || !(challenge["fbId"] == call.data["fbId"])) return;
  // With an ally online, a challenge made at second 1000 is looked at again every 20 seconds; at
  // 1300 the difference is no longer below 300 and a computer player accepts. Passing on the same
  // data keeps the original start time.
  if (call.Now() - call.data["since"].Integer() < kReservedForAlliesSeconds &&
      !OnlineAllies(call, call.Uid()).empty()) {
    call.Later(kComputerReplyDelaySeconds, AcceptAsComputerPlayer, call.data);
    return;
  }
  // The first computer player in the member list accepts. If there is none, no further event is
  // scheduled and the challenge stays open for players.
  for (const std::int64_t uid : MembersOf(call, OwnAid(call))) {
    if (!call.Get<ComputerPlayers>().Find(uid)) continue;
    const Json computerPlayer = FindOrCreatePlayer(call, uid);
    return BeginFriendlyBattle(call, challenge, computerPlayer,
                               computerPlayer["account"]["commanders"][0]["commanderId"].Text(), "0");
  }
}

void CreateChallenge(Call& call) {
  constexpr std::ptrdiff_t kMaxAtOnce = 3;  // limits the battles that the backend has to play if nobody joins
  const std::string commander = Dot::String("commanderId", call.data);
  const auto underWay = std::ranges::count_if(call.player["account"]["combats"].Items(), [](const Json& battle) {
    return battle["CombatType"].Integer() == static_cast<int>(CombatType::FBPvP);
  });
  if (AllianceOf(call, call.Uid()).IsNull() || FindCommander(call, commander).IsNull() || underWay >= kMaxAtOnce) {
    return call.Refuse();
  }
  // Comes after the checks, so a refused request leaves the earlier challenge open, and before the
  // new entry is stored, which would overwrite the old id before members heard of its end.
  WithdrawChallenge(call, call.Uid());
  // Only the id of this battle is used; BeginFriendlyBattle makes another one and gives it this
  // id.
  const std::string id = NewBattle(call).BattleKnobId;
  const Json challenge = Json::Table({{"fbId", id},
                                      {"cbuid", call.Uid()},
                                      {"cbSelectedCommanderId", commander},
                                      {"cbSelectedDeckId", ValidDeckNumber(Dot::String("deckId", call.data))}});
  call.state[kChallenges].Set(KeyOf(call.Uid()), challenge);
  call.Push("FriendlyBattlesManager", "FBCreated", challenge.DeepCopy());
  call.Later(kComputerReplyDelaySeconds, AcceptAsComputerPlayer, Json::Table({{"fbId", id}, {"since", call.Now()}}));
  call.result = id;
}

// Accepts a challenge by another member of the alliance.
void AcceptChallenge(Call& call) {
  const std::int64_t challenger = Dot::Long("cbuid", call.data);
  const Json challenge = call.state[kChallenges][KeyOf(challenger)];
  const Json alliance = AllianceOf(call, call.Uid());
  const std::string id = Dot::String("fbId", call.data);
  const std::string commander = Dot::String("chalSelectedCommanderId", call.data);
  // IsSameTree asks whether both players have the very same alliance table, not one with equal
  // contents.
  if (challenge.IsNull() || challenge["fbId"].Text() != id || challenger == call.Uid() || alliance.IsNull() ||
      !alliance.IsSameTree(AllianceOf(call, challenger)) || FindCommander(call, commander).IsNull()) {
    return call.Refuse();
  }
  BeginFriendlyBattle(call, challenge, call.player, commander,
                      ValidDeckNumber(Dot::String("chalSelectedDeckId", call.data)));
  call.result.Set("battleKnobId", id);
}

const Routes routes({{"GET /ave/createFB", CreateChallenge},
                     {"GET /ave/startFB", AcceptChallenge},
                     {"EVENT neighbour-accepts-battle", AcceptAsComputerPlayer}});

}  // namespace

// Removes the player, computer players and members without a connection from the member list, so
// an empty result means that nobody needs to be waited for.
std::vector<std::int64_t> OnlineAllies(Call& call, std::int64_t uid) {
  std::vector<std::int64_t> friends = MembersOf(call, Aid(AllianceOf(call, uid)));
  std::erase_if(friends, [&](std::int64_t member) {
    return member == uid || call.Get<ComputerPlayers>().Find(member) || !call.backend.IsConnected(member);
  });
  return friends;
}

// Goes through the messages in the alliance's chat room and skips challenges that are still open.
// Of the others, a battle that can still be found has begun, and one that can't is over.
void NotifyOfFriendlyBattles(Call& call, std::int64_t uid) {
  const std::string room = fmt::format("{}{}", Aid(AllianceOf(call, uid)), ChatRooms::kPostfix);
  const auto isOpen = [&](std::string_view id) {
    return std::ranges::any_of(call.state[kChallenges].Members(),
                               [&](const Json::Member& challenge) { return challenge.value["fbId"].Text() == id; });
  };
  for (const Json& item : ChatRooms::MessagesIn(call, room)) {
    const Json& attributes = item["attributes"];
    const Json& battle = attributes["data"];
    const std::string_view id = battle["fbId"].Text();
    if (!attributes.Has("friendlyBattles") || isOpen(id)) continue;
    const bool isOver = FindBattle(call, id).IsNull();
    // The end needs only the id, while the start repeats the challenge as the chat message holds
    // it.
    call.Push(uid, "FriendlyBattlesManager", isOver ? "FBEnd" : "FBStart", isOver ? Json(id) : battle.DeepCopy());
  }
}

Json ChallengeOf(Call& call, std::int64_t uid) { return call.state[kChallenges][KeyOf(uid)]; }

// Call this while the player is still a member, or the alliance that saw the challenge won't hear
// of its end.
void WithdrawChallenge(Call& call, std::int64_t uid) {
  const Json challenge = ChallengeOf(call, uid);
  if (challenge.IsNull()) return;
  NotifyAllianceOf(call, uid, "FBEnd", challenge["fbId"]);
  call.state[kChallenges].Remove(KeyOf(uid));
}

void EndFriendlyBattle(Call& call, const CombatInstanceData& battle) {
  NotifyAllianceOf(call, battle.AttackerUid, "FBEnd", battle.BattleKnobId);
}

}  // namespace standins
