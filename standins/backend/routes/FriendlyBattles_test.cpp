/*
 * Sends requests to the backend as a player in an alliance and checks the resulting state, chat
 * messages and pushes. It covers the course of a friendly battle, the withdrawal of challenges,
 * the sharing of places and battle reports, and the masking of words in chat. Moving the backend's
 * clock lets delayed events and battles run without waiting.
 */
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// An officer in an alliance of computer players.
struct FriendlyBattlesTest : RoutesTest {
  FriendlyBattlesTest() : RoutesTest("city") {
    backend.Transact([&](Call& call) { SetMembership(call, uid, FindAllianceIdByTag(call, "REED"), "officer"); });
  }
  // Returns a deep copy, so the message can be read after the transaction has ended.
  Json LastInChat() {
    Json last;
    backend.Transact([&](Call& call) {
      const Json items = call.state[fmt::format("chat-{}--1", Aid(AllianceOf(call, uid)))]["items"];
      last = items[items.Size() - 1].DeepCopy();
    });
    return last;
  }
};

TEST_F(FriendlyBattlesTest, OnlyOthersAcceptAChallengeAndNobodyIsHurt) {
  const Json before = Commander().DeepCopy();
  const Json commander = before["commanderId"];
  EXPECT_FALSE(SendRequest("GET /ave/createFB", Json::Table({{"commanderId", "somebody else's"}, {"deckId", "0"}})));
  ASSERT_TRUE(SendRequest("GET /ave/createFB", Json::Table({{"commanderId", commander}, {"deckId", "0"}})));
  Json challenge;
  // The copy keeps the change in the next line out of the backend's own challenge.
  backend.Transact([&](Call& call) { challenge = call.state["friendly-battles"][KeyOf(uid)].DeepCopy(); });
  challenge.Set("chalSelectedCommanderId", commander);
  EXPECT_FALSE(SendRequest("GET /ave/startFB", challenge));  // nobody can accept their own challenge

  // One second more than the delay of the computer players' reply. No other player is online, so
  // the first event already starts the battle.
  backend.AddTime(21);
  ASSERT_EQ(Battles().Size(), 1u);
  EXPECT_EQ(Battles()[0]["BattleKnobId"], challenge["fbId"]);
  EXPECT_NE(Battles()[0]["Players"][0]["Buffs"].Text(), "") << "learned skills must count";
  // Long enough for the battle to end and for its log entry to be written.
  backend.AddTime(1200);
  EXPECT_EQ(Battles().Size(), 0u);
  EXPECT_EQ(Commander()["health"], before["health"]);
  const Json entry = LatestLog();
  ASSERT_EQ(entry["type"], "combat");
  EXPECT_TRUE(entry["hexPos"].IsNull()) << "a duel has no place on the map";
  EXPECT_NE(entry["combatData"]["myArmyPower"], 400) << "the power must be the player's own, not the default";
}

TEST_F(FriendlyBattlesTest, MembersHearOfWithdrawnChallenges) {
  std::int64_t friendUid = 0;
  // Creates a second player within the transaction. The call's player must be replaced first,
  // because Uid and the handler then refer to the new one.
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("another device", "d");
    friendUid = call.Uid();
    Routes::Find("GET /world/data")->handler(call);
    call.players.BeginSession(call.player);
    SetMembership(call, friendUid, FindAllianceIdByTag(call, "REED"));
  });
  const auto challenge = [&] {
    EXPECT_TRUE(
        SendRequest("GET /ave/createFB", Json::Table({{"commanderId", Commander()["commanderId"]}, {"deckId", "0"}})));
    return std::string(backend.State("friendly-battles")[KeyOf(uid)]["fbId"].Text());
  };
  const auto endedBattles = [&] {
    std::vector<std::string> ids;
    backend.Transact([&](Call& call) {
      // Collects the payloads of the end messages, which are plain ids, in the order in which they
      // were pushed.
      for (const Json& push : call.players.Pushes(friendUid)) {
        if (push["message"].Text() == "FBEnd") ids.emplace_back(push["payload"].Text());
      }
    });
    return ids;
  };
  const std::string first = challenge();
  const std::string second = challenge();
  // The second challenge replaces the first, so only the first has ended here.
  EXPECT_EQ(endedBattles(), std::vector{first});
  // Leaving must withdraw the challenge while the player still counts as a member; otherwise the
  // friend would not get the second id.
  ASSERT_TRUE(SendRequest("POST /alliances/leave", Json::Table()));
  EXPECT_EQ(endedBattles(), std::vector({first, second}));
}

TEST_F(FriendlyBattlesTest, MembersSeeWhatOthersMayShare) {
  ASSERT_TRUE(
      SendRequest("POST /world/allianceShareHex/*",
                  Json::Table({{"type", "Harvestable"}, {"ownerName", "Old wood"}, {"posq", 12}, {"posr", 7}})));
  EXPECT_EQ(LastInChat()["attributes"]["eventType"].Text(), "alliance-shareHex");
  EXPECT_EQ(LastInChat()["attributes"]["data"]["hexPos"]["q"].Text(), "12");
  // Coordinates this far out are refused.
  EXPECT_FALSE(SendRequest("POST /world/allianceShareHex/*", Json::Table({{"posq", 1'000'000'000}, {"posr", 7}})));
  HexPos outpost;
  backend.Transact([&](Call& call) {
    for (const World::Entity& each : World::OfContinent(call).Context().continent().GetAllEntities()) {
      if (WorldShared::CombatUtils::IsNPCBase(*each)) outpost = each->pos.next;
    }
  });
  // The request brings no name, so the one in the chat must come from the backend.
  ASSERT_TRUE(SendRequest("POST /world/allianceShareHex/*", Json::Table({{"posq", outpost.q}, {"posr", outpost.r}})));
  EXPECT_EQ(LastInChat()["attributes"]["data"]["ownerName"].Text(), "ID_OUTPOST");
  // A blob of 2001 characters is too long to share.
  EXPECT_FALSE(
      SendRequest("POST /world/allianceShareCombat", Json::Table({{"blob", std::string(2001, ' ')}, {"v", "1"}})));
  // The space at the end of the text must be gone in the chat.
  ASSERT_TRUE(
      SendRequest("POST /world/allianceShareCombat", Json::Table({{"blob", "{}"}, {"cd", "We won. "}, {"v", "1.0"}})));
  EXPECT_EQ(LastInChat()["attributes"]["data"]["cd"].Text(), "We won.");
  // After this ban, a request like the one accepted just before must fail.
  backend.SetState(uid, "chat_ban.private", -1);
  EXPECT_FALSE(
      SendRequest("POST /world/allianceShareCombat", Json::Table({{"blob", "{}"}, {"cd", "Again!"}, {"v", "1.0"}})));
}

TEST_F(FriendlyBattlesTest, OffensiveWordsAreMasked) {
  // The first letter takes two bytes in UTF-8, so positions in bytes and in letters differ. The
  // four letters of the word must be masked, and the punctuation around it must stay.
  ASSERT_TRUE(SendRequest("SCRIPT chat", Json::Table({{"uid", 4}, {"text", "İyi değil, Damn!"}})));
  const Json said = backend.State("chat-general--1")["items"];
  EXPECT_EQ(said[said.Size() - 1]["filtered"].Text(), "İyi değil, ****!");
}

}  // namespace
}  // namespace standins
