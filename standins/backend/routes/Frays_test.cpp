/*
 * Drives the lobby routes as clients do, from opening a lobby to the rewards after its battle.
 * Requests go through one helper that wraps the query, runs the route's handler in a transaction
 * and unpacks the reply. Two pieces of state steer the helpers: the current player's uid, which
 * signs requests, and the id of the lobby that they address. Tests reassign either one to act as
 * somebody else or to look at another lobby, so the order of these assignments matters. Time
 * passes only where a test advances the backend's clock, which lets computer players, countdowns
 * and expiry be checked at chosen moments.
 */
#include "client/core/memos/FrayMemos.h"
#include "standins/backend/battle/BattleRooms.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// A player who gathers others for a battle of six.
struct FraysTest : RoutesTest {
  // Returns the payload of the reply, or a table with the "refusal".
  Json SendFrayRequest(const std::string& name, Json query = Json::Table()) {
    query.Set("queryHeader", Json::Table({{"verApi", 20180103}, {"uidSender", uid}}));
    query.Set("whistlestop", Json::Table({{"tsQuerySentMillis", 5}}));
    // Requests are about their sender unless a test names another player, as the sponsor does to
    // remove a guest.
    if (!query.Has("uidPlayer")) query.Set("uidPlayer", uid);
    Json result;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = Json::Table({{"query", query.ToText()}});
      Routes::Find("POST /fray_routes/" + name)->handler(call);
      // The copy keeps the reply usable after the transaction, when the call that produced it is
      // gone.
      result = call.result.DeepCopy();
    });
    EXPECT_EQ(Hux::JSON::Parse(result["queryHeader"].Text()), query["queryHeader"]);
    EXPECT_EQ(Hux::JSON::Parse(result["whistlestop"].Text())["tsQuerySentMillis"].Integer(), 5);
    if (result.Has("errFrayReply")) return Json::Table({{"refusal", result["errFrayReply"]}});
    // Routes for JSON answer with an object as text, which is parsed here. Memo routes answer with
    // encoded text that doesn't start with a brace, and this is handed on as it is, for SendMemo
    // to return.
    const std::string payload(result["replyPayload"].Text("{}"));
    return payload.starts_with('{') ? Hux::JSON::Parse(payload) : Json(payload);
  }
  std::string SendMemo(const std::string& name, const char* member, const std::string& memo) {
    return std::string(SendFrayRequest(name, Json::Table({{member, memo}})).Text());
  }
  bool IsAccepted(const std::string& name, Json query = Json::Table()) {
    // Always overwrites the lobby's id, so a test that wants to address another lobby must change
    // `id` rather than pass one in the query.
    query.Set("uuidFrayId", id);
    return !SendFrayRequest(name, query).Has("refusal");
  }
  void Sponsor() {
    const Json query = Json::Table({{"uidSponsor", uid}, {"cidContinent", "c1"}});
    // When no lobby comes back, the missing member reads as empty text and `id` becomes "", which
    // a later test relies on to recognize a refused sponsor.
    id = SendFrayRequest("fray_sponsor", query)["lobbyInfo"]["uuidFrayId"].Text();
  }
  Json Lobby() { return SendFrayRequest("fray_lobby_getInfo", Json::Table({{"uuidFrayId", id}}))["lobbyInfo"]; }
  // The tests see 0 while players gather, 1 once the start is decided, 2 when the battle runs, 3
  // after its end and 5 after a cancellation. A reply without a lobby gives -1, so it can't be
  // mistaken for an open one.
  std::int64_t Stage() { return Lobby()["frayLifecycle"].Integer(-1); }
  std::int64_t TakenIn(const char* squad) {
    const Json parties = Lobby()[squad];
    // Computer players count too, as they have positive uids; a full lobby therefore has three in
    // each squad.
    return std::ranges::count_if(parties.Members(),
                                 [](const Json::Member& party) { return party.value["uidPlayer"].Integer() > 0; });
  }
  bool Join(const char* squad) { return IsAccepted("fray_lobby_addFrayer", Json::Table({{"squadDesired", squad}})); }
  bool ChooseArmy(Json commander = {}) {
    // Without an argument, the current player's own commander is chosen, which is the valid case.
    if (commander.IsNull()) commander = Commander()["commanderId"];
    return IsAccepted("fray_lobby_setArmy", Json::Table({{"idCommander", commander}, {"idArmyDeck", "0"}}));
  }
  // From now on, another player sends the requests.
  void SwitchPlayer() {
    // Leaves `id` alone, so that the new player's requests go to the lobby that the previous one
    // opened.
    backend.Transact([&](Call& call) { uid = Uid(call.players.Create("device", "other")); });
  }

  // The lobby that IsAccepted and Lobby address.
  std::string id;
};

TEST_F(FraysTest, ComputerPlayersFillALobbyAndFightOnceAllAreReady) {
  Sponsor();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  EXPECT_FALSE(Join("SQUAD_Left_Eastmarch")) << "a player must not join a second squad";
  EXPECT_FALSE(ChooseArmy("somebody else's"));
  EXPECT_TRUE(ChooseArmy());
  EXPECT_FALSE(IsAccepted("fray_lobby_enterScuffle")) << "the battle must not start until everyone is ready";
  EXPECT_FALSE(IsAccepted("fray_lobby_setBiome", Json::Table({{"biomeRootName", "Moon"}})));
  EXPECT_TRUE(IsAccepted("fray_lobby_setBiome", Json::Table({{"biomeRootName", "Classic"}})));
  // Long enough for computer players to take the five slots that are still free.
  backend.AddTime(70);
  EXPECT_EQ(TakenIn("squadEastmarch") + TakenIn("squadWestmarch"), 6);
  ASSERT_TRUE(IsAccepted("fray_lobby_enterScuffle"));
  EXPECT_EQ(Stage(), 1);
  EXPECT_FALSE(IsAccepted("fray_lobby_disband"));
  // The start is followed by a short countdown: the stage is 1 right after the request and 2 ten
  // seconds later.
  backend.AddTime(10);
  EXPECT_EQ(Stage(), 2);
  backend.Transact([&](Call& call) {
    EXPECT_TRUE(call.Get<BattleRooms>().HasRunningRoom(id)) << "the battle must not wait until somebody enters it";
  });

  const Json battle = Battles()[0];
  EXPECT_EQ(battle["BattleKnobId"].Text(), id);
  ASSERT_EQ(battle["Players"].Size(), 7u);
  for (std::size_t i = 0; i < 6; ++i) {
    const Json& player = battle["Players"][i];
    // Players of both sides alternate: 0, 2 and 4 fight on side 0, and 1, 3 and 5 on side 1. The
    // only human joined the right squad first and is thus expected at index 1 below.
    EXPECT_EQ(player["Side"].Integer(), static_cast<std::int64_t>(i % 2));
    EXPECT_EQ(player["Layout"].Text().empty(), i >= 2) << "only the first player of each side must bring a base";
    EXPECT_FALSE(player["Loadout"].Text().empty());
    EXPECT_EQ(player["CommanderLevel"], Commander()["level"])
        << "computer players must have the player's commander level";
  }
  EXPECT_EQ(battle["Players"][1]["Uid"].Integer(), uid);
}

TEST_F(FraysTest, BattleRewardsThoseWhoCameAndHurtsNobody) {
  Sponsor();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch") && ChooseArmy());
  backend.AddTime(70);
  ASSERT_TRUE(IsAccepted("fray_lobby_enterScuffle"));
  backend.AddTime(10);

  const double health = Commander()["health"].Number();
  const std::int64_t coins = static_cast<std::int64_t>(AccountValue("inventory.sc"));
  backend.Transact([&](Call& call) {
    // Asking for a token is what marks the player as having taken part. The next test leaves out
    // this step and expects no reward.
    FindOrCreateToken(call, id, uid);  // enters the battle
    CombatParticipantResultData result;
    standins::EndBattle(call, id, {{uid, result}});
  });
  EXPECT_EQ(Stage(), 3);
  EXPECT_EQ(LatestLog()["combatData"]["tags"].Text(), "defending") << "computer players must not count as raiders";
  EXPECT_EQ(Commander()["health"].Number(), health);
  EXPECT_GT(AccountValue("inventory.sc"), coins);
  EXPECT_EQ(Victories(), 1);
  // A finished lobby stays readable for a while, as the stage above shows, but is gone after this
  // time.
  backend.AddTime(601);
  EXPECT_FALSE(IsAccepted("fray_lobby_getInfo"));
}

TEST_F(FraysTest, NoRewardForPlayersWhoNeverCome) {
  Sponsor();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch") && ChooseArmy());
  backend.AddTime(70);
  ASSERT_TRUE(IsAccepted("fray_lobby_enterScuffle"));
  backend.AddTime(10);
  const double coins = AccountValue("inventory.sc");
  backend.Transact([&](Call& call) {
    CombatParticipantResultData result;
    standins::EndBattle(call, id, {{uid, result}});
  });
  EXPECT_EQ(Stage(), 3);
  EXPECT_EQ(AccountValue("inventory.sc"), coins);
  EXPECT_EQ(Victories(), 0);
}

TEST_F(FraysTest, OnlyTheSponsorDecidesForOthers) {
  Sponsor();
  const std::string firstId = id;
  Sponsor();
  EXPECT_EQ(id, firstId) << "a player must not open a second lobby";
  EXPECT_TRUE(Join("SQUAD_Left_Eastmarch"));
  // The second row is a lobby other than the player's own, so its sponsor is a computer player who
  // already has a place there.
  const Json computerPlayer = SendFrayRequest("fray_fetchList")["listFraySummary"][1]["uidSponsor"];
  EXPECT_FALSE(IsAccepted("fray_lobby_addFrayer", Json::Table({{"uidPlayer", computerPlayer}})))
      << "nobody must be taken out of another lobby";
  const std::int64_t sponsor = uid;
  SwitchPlayer();
  for (const char* route : {"fray_lobby_disband", "fray_lobby_enterScuffle"}) EXPECT_FALSE(IsAccepted(route));
  EXPECT_FALSE(IsAccepted("fray_lobby_setBiome", Json::Table({{"biomeRootName", "River"}})));
  const Json forSponsor = Json::Table({{"uidPlayer", sponsor}});
  for (const char* route : {"fray_lobby_dropKickPlayer", "fray_lobby_setArmy", "fray_lobby_addFrayer"})
    EXPECT_FALSE(IsAccepted(route, forSponsor));
  EXPECT_TRUE(Join("SQUAD_Left_Eastmarch"));
  // Without a uid in the query this removes the sender, which is allowed to anyone, while removing
  // the sponsor was refused above.
  EXPECT_TRUE(IsAccepted("fray_lobby_dropKickPlayer"));
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  const Json forOther = Json::Table({{"uidPlayer", uid}});
  uid = sponsor;
  EXPECT_TRUE(IsAccepted("fray_lobby_dropKickPlayer", forOther));
  EXPECT_EQ(TakenIn("squadWestmarch"), 0);
  EXPECT_TRUE(IsAccepted("fray_lobby_disband"));
  EXPECT_FALSE(Join("SQUAD_Right_Westmarch"));
  // A cancelled lobby refuses new players but can still be read, so that clients learn of its end.
  EXPECT_EQ(Stage(), 5);
}

TEST_F(FraysTest, ComputerPlayerReplacesWhoeverLeavesAFullLobby) {
  Sponsor();
  EXPECT_TRUE(Join("SQUAD_Left_Eastmarch"));
  const std::string fullLobby = id;
  SwitchPlayer();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  backend.AddTime(70);
  EXPECT_EQ(TakenIn("squadWestmarch"), 3);
  // Joining a second lobby is how the guest leaves the first one, without an explicit request to
  // leave.
  id = SendFrayRequest("fray_fetchList")["listFraySummary"][1]["uuidFrayId"].Text();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  id = fullLobby;
  EXPECT_EQ(TakenIn("squadWestmarch"), 2);
  backend.AddTime(25);
  EXPECT_EQ(TakenIn("squadWestmarch"), 3);
}

// In these tests, nobody is online except for the player who sends requests.
TEST_F(FraysTest, BattleStartsWithoutAnAbsentSponsor) {
  // The second round covers a sponsor who opened the lobby but never took a slot. Its sponsor is
  // the guest of the first round, as `uid` isn't switched back.
  for (const bool hasJoined : {true, false}) {
    Sponsor();
    EXPECT_TRUE(!hasJoined || (Join("SQUAD_Left_Eastmarch") && ChooseArmy()));
    const std::int64_t sponsor = uid;
    SwitchPlayer();
    EXPECT_TRUE(Join("SQUAD_Right_Westmarch") && ChooseArmy());
    backend.AddTime(70);
    // The sponsor has to look first: a request shows that its sender is there and holds back the
    // start. The guest's request then finds the sponsor absent and starts the battle, which
    // couldn't be undone for the other check.
    const std::int64_t guest = std::exchange(uid, sponsor);
    EXPECT_EQ(Stage(), 0) << "a sponsor who is there decides when the battle starts";
    uid = guest;
    EXPECT_EQ(Stage(), 1) << hasJoined;
  }
}

TEST_F(FraysTest, BattleStartsEvenIfNobodyLooksAtTheLobby) {
  Sponsor();
  SwitchPlayer();
  Connect();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch") && ChooseArmy());
  backend.AddTime(90);
  // Had the battle started only with this request, the stage would still be 1, since the countdown
  // would just have begun.
  EXPECT_EQ(Stage(), 2);
}

TEST_F(FraysTest, NobodyWaitsForeverForPlayersWhoAreBusy) {
  Connect();
  for (const bool hasSponsorJoined : {true, false}) {
    Sponsor();
    const std::int64_t sponsor = uid;
    backend.AddTime(400);
    EXPECT_EQ(TakenIn("squadWestmarch"), 2) << "the sponsor must find a slot as long as nobody waits";
    EXPECT_TRUE(!hasSponsorJoined || Join("SQUAD_Left_Eastmarch"));
    SwitchPlayer();
    EXPECT_TRUE(Join("SQUAD_Right_Westmarch") && ChooseArmy());
    // The guest's wait ends between 280 and 320 seconds after joining, so the two checks enclose
    // the limit from both sides.
    backend.AddTime(280);
    EXPECT_EQ(Stage(), 0);
    backend.AddTime(40);
    EXPECT_EQ(Stage(), hasSponsorJoined ? 0 : 1) << "a sponsor in the lobby decides when the battle starts";
    // Holds in both rounds, although the test never chooses an army for this squad.
    EXPECT_TRUE(Lobby()["squadEastmarch"]["partyA"]["flagIsReady"].Bool());
    uid = sponsor;
    // The result is ignored because the request is refused in the second round, where the battle
    // has started. In the first round it's needed, as sponsoring again would otherwise return the
    // old lobby.
    IsAccepted("fray_lobby_disband");
  }
}

TEST_F(FraysTest, WhoeverJoinsLateStillGetsABattle) {
  Connect();
  Sponsor();
  backend.AddTime(700);
  SwitchPlayer();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch") && ChooseArmy());
  // Stops as soon as the stage changes, to tell a start from a cancellation, which would give 5,
  // before the countdown moves it on to 2.
  EXPECT_TRUE(AddTimeUntil(5, [&] { return Stage() != 0; }));
  EXPECT_EQ(Stage(), 1) << "the battle must start before the lobby is canceled";
}

TEST_F(FraysTest, AbsentPlayersGetAnArmy) {
  Sponsor();
  EXPECT_TRUE(Join("SQUAD_Left_Eastmarch") && ChooseArmy());
  const std::int64_t sponsor = uid;
  SwitchPlayer();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  uid = sponsor;
  // Runs as the sponsor, so the guest sends nothing between joining and being ready.
  const auto isGuestReady = [&] { return Lobby()["squadWestmarch"]["partyA"]["flagIsReady"].Bool(); };
  EXPECT_FALSE(isGuestReady());
  backend.AddTime(70);
  EXPECT_TRUE(isGuestReady());
}

TEST_F(FraysTest, LobbyEndsWhenItsSponsorJoinsAnother) {
  Sponsor();
  const std::string ownLobby = id;
  id = SendFrayRequest("fray_fetchList")["listFraySummary"][1]["uuidFrayId"].Text();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  id = ownLobby;
  EXPECT_EQ(Stage(), 5);
}

TEST_F(FraysTest, PlayersCanSoonOpenAnotherLobbyAfterCancellingSeveral) {
  for (int i = 0; i < 5; ++i) {
    Sponsor();
    EXPECT_TRUE(IsAccepted("fray_lobby_disband"));
  }
  Sponsor();
  // After five cancelled lobbies the sixth attempt yields none, until some time has passed.
  EXPECT_EQ(id, "") << "cancelled lobbies must not fill the list";
  backend.AddTime(121);
  Sponsor();
  EXPECT_NE(id, "");
}

TEST_F(FraysTest, MemosWorkLikeRequestsButOnlyForTheirSender) {
  const std::string ownMemo = FrayMemos::SponsorMemo{uid}.Write();
  // Names a different player than the one who sends it, which must be refused even though the memo
  // itself is well formed.
  const std::string otherMemo = FrayMemos::SponsorMemo{uid + 1}.Write();
  EXPECT_TRUE(SendFrayRequest("fray_sponsor_fbs", Json::Table({{"b64FbsPayload", otherMemo}})).Has("refusal"));
  EXPECT_TRUE(SendFrayRequest("fray_sponsor_fbs", Json::Table({{"b64FbsPayload", "nonsense"}})).Has("refusal"));
  Sponsor();
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  // The player already has a lobby, so the memo returns that one instead of opening another. Squad
  // 1 is the right one, and its first party is the player who has just joined.
  const auto lobby = FrayMemos::LobbyMemo::Read(SendMemo("fray_sponsor_fbs", "b64FbsPayload", ownMemo));
  ASSERT_TRUE(lobby && lobby->squads[1][0]);
  EXPECT_EQ(lobby->uuidFrayId, id);
  EXPECT_EQ(lobby->squads[1][0]->uuidPlayer, std::to_string(uid));
  const auto ping =
      FrayMemos::PingMemo::Read(SendMemo("fray_ping_fbs", "b64FbsFrayPing", FrayMemos::PingMemo{"me", uid, 3}.Write()));
  ASSERT_TRUE(ping);
  // The client's time comes back unchanged, while the reply's time is taken from the backend and
  // is therefore far larger.
  EXPECT_EQ(ping->tsQuerySentMillis, 3);
  EXPECT_GT(ping->tsReplySentMillis, 3);
}

TEST_F(FraysTest, TwoLobbiesOfComputerPlayersAlwaysHaveRoom) {
  const auto openLobbies = [&] {
    std::vector<std::string> ids;
    for (const Json& row : SendFrayRequest("fray_fetchList")["listFraySummary"].Items()) {
      // Leaves out lobbies that are full or have started, as nobody can join them.
      if (row["frayLifecycle"].Integer() == 0 && row["numSlotsInUse"].Integer() < 6)
        ids.emplace_back(row["uuidFrayId"].Text());
    }
    return ids;
  };
  const std::vector<std::string> first = openLobbies();
  ASSERT_EQ(first.size(), 2u);
  id = first[0];
  backend.AddTime(800);
  const std::int64_t now = backend.Now();
  // Despite its name, the field holds milliseconds, hence the division before it is compared with
  // the clock's seconds.
  EXPECT_GE(Lobby()["tymCreatedEpochSecs"].Integer() / 1000, now) << "an open lobby must always look new";
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  id = first[1];
  EXPECT_TRUE(Join("SQUAD_Right_Westmarch"));
  EXPECT_TRUE(ChooseArmy());
  id = first[0];
  EXPECT_EQ(TakenIn("squadWestmarch"), 2) << "joining another lobby must free the slot in the first";
  backend.AddTime(50);
  id = first[1];
  EXPECT_EQ(Stage(), 2) << "a computer player's lobby must start once everyone is ready";
  // The lobby that has just started no longer passes the filter, so two open ones mean that
  // another has taken its place.
  EXPECT_EQ(openLobbies().size(), 2u);
}

}  // namespace
}  // namespace standins
