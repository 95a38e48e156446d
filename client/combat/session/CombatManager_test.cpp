/*
 * Checks how CombatManager keeps its list of battles in step with logins, pushes, fetches and
 * stored results. The fixture answers each route with a fixed reply, and Enter logs in with a
 * given list of battles. Tests then push messages through Async or wait with Until for a reply,
 * and compare the ids in the list. Results are stored in preferences under a key that ends with
 * the player's uid, so they outlast a disconnect and must be there before the login that is to
 * send them.
 */
#include "client/combat/session/CombatManager.h"

#include <gmock/gmock.h>

#include "client/combat/session/KeptResults.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "engine/platform/Preferences.h"

namespace {

using engine::Json;
using testing::ElementsAre;
using testing::IsEmpty;

// The local player's uid is 7. `notifications` holds +id, =id or -id for each battle added, updated or removed.
struct CombatManagerTest : Hux::Zentro::FixedRepliesTest {
  CombatManagerTest() { config.GameComponents = {Hux::Zentro::CreateManager<CombatManager>}; }

  // Starts now and uses the row "short" from `data`, so its length is known. With isLocal the
  // battle is LocalPVE, the kind that a sync leaves in the list.
  static Json Battle(const std::string& id, bool isLocal = false, const std::string& commanderId = "scout") {
    const auto type = isLocal ? WorldCombatType::LocalPVE : WorldCombatType::PVP;
    return Json::Table({{"BattleKnobId", id},
                        {"CombatStateConfigId", "short"},
                        {"StartTimestamp", Hux::Time::NowMS()},
                        {"Players", Json::List({Json::Table({{"Uid", 7}, {"CommanderId", commanderId}})})},
                        {"WorldData", Json::Table({{"combatType", static_cast<int>(type)}})}});
  }
  CombatManager& Enter(const Json& battles) {
    loginData.Set("combats", battles);
    Login();
    auto& combats = *Hux::Zentro::Hub::Find<CombatManager>();
    // Attached after the login, so battles from the login data leave no entry in `notifications`.
    combats.OnCombatAdded = [this](const auto& combat) { notifications.push_back("+" + combat->BattleKnobId); };
    combats.OnCombatUpdated = [this](const auto& combat) { notifications.push_back("=" + combat->BattleKnobId); };
    combats.OnCombatRemoved = [this](const std::string& id) { notifications.push_back("-" + id); };
    return combats;
  }
  // Puts a space after each id, hence the space at the end of the expected texts.
  static std::string Ids(const CombatManager& combats) {
    std::string ids;
    for (const auto& combat : combats.Combats()) ids += combat->BattleKnobId + " ";
    return ids;
  }

  const DataForTest data{
      {"CombatStateConfig.json", R"({"short": {"id": "short", "PreviewSeconds": 5, "Combat1Seconds": 55}})"}};
  std::vector<std::string> notifications;
};

TEST_F(CombatManagerTest, ListsBattlesFromTheBackend) {
  Json unreadableBattle = Battle("torn");
  // Text in place of the list of players makes this battle unreadable.
  unreadableBattle.Set("Players", "nobody");
  CombatManager& combats =
      Enter(Json::List({Battle("a"), unreadableBattle, Battle("mine", /*isLocal=*/true), Json::Table()}));
  EXPECT_EQ(Ids(combats), "a mine ") << "an unreadable battle must be skipped without harm to the others";

  // The id is known already, so this is an update: "=mine" instead of "+mine", and the commander
  // changes from scout to healer.
  combats.Async("CombatCreated", Json::Table({{"instanceData", Battle("mine", /*isLocal=*/true, "healer")}}));
  combats.Async("CombatCreated", Json::Table({{"instanceData", Battle("b")}}));
  // The exchange empties the list, so the check at the end sees only what happens from here on.
  EXPECT_THAT(std::exchange(notifications, {}), ElementsAre("=mine", "+b"));
  EXPECT_TRUE(combats.IsLocalCommanderInCombat("healer"));

  // The reply names only c, so a and b leave the list.
  Reply("/combat/fetch", Json::List({Battle("c")}));
  bool isDone = false;
  combats.Sync([&](const auto&) { isDone = true; });
  ASSERT_TRUE(Until(world, [&] { return isDone; }));
  EXPECT_EQ(Ids(combats), "mine c ") << "battles fought on this device alone must survive a sync";
  // A failed sync also drops the battles of the backend, here c, and keeps only the local one.
  ReplyWithError("/combat/fetch", "^Busy.");
  isDone = false;
  combats.Sync([&](const auto&) { isDone = true; });
  ASSERT_TRUE(Until(world, [&] { return isDone; }));
  EXPECT_EQ(Ids(combats), "mine ");

  combats.Async("CombatRemoved", Json::Table({{"battleKnobId", "mine"}, {"outcome", 1}}));
  // The syncs dropped a, b and c without a notification; only the push reports a removal.
  EXPECT_THAT(notifications, ElementsAre("+c", "-mine"));
  EXPECT_FALSE(combats.IsLocalCommanderInCombat("healer"));
  // The state can still be asked for after the battle has left the list.
  EXPECT_EQ(combats.GetCombatState("mine"), CombatInstanceState::Ended);
}

TEST_F(CombatManagerTest, CommanderIsFreeOnceTheBattleMustBeOver) {
  CombatManager& combats = Enter(Json::List({Battle("a")}));
  EXPECT_TRUE(combats.IsLocalCommanderInCombat("scout"));
  // The row "short" has 5 seconds of preview and 55 of combat. After 5 + 55 = 60 seconds the
  // commander is free, although no push has ended the battle.
  Hux::Time::SetNow(Hux::Time::Now() + 60);
  EXPECT_FALSE(combats.IsLocalCommanderInCombat("scout"));
}

TEST_F(CombatManagerTest, OnlyBattlesOnTheMapBelongToACommandersArmy) {
  CombatManager& combats = Enter(Json::List({Battle("camp")}));
  // Gives "none" instead of reading through a null battle, so a lost link shows up as a failed
  // comparison.
  const auto battleOfArmy = [&] {
    const auto combat = combats.GetCombatByCommanderId("scout");
    return combat ? combat->BattleKnobId : "none";
  };
  Json duel = Battle("duel");
  // The duel has the same commander and world data as the camp, but its CombatType keeps it from
  // taking the camp's place.
  duel.Set("CombatType", CombatType::FBPvP);
  const Json lobby = Battle("lobby");
  Json fighters = lobby["Players"];
  for (const int uid : {8, 9}) fighters.Append(Json::Table({{"Uid", uid}}));
  for (const Json& battle : {duel, lobby}) {
    const std::string id = combats.AddCombatFromFetch(battle)->BattleKnobId;
    EXPECT_EQ(battleOfArmy(), "camp") << id;
    // Removing the other battle must not cut the link between the commander and the camp, which
    // names the same commander.
    combats.RemoveCombat(id);
    EXPECT_EQ(battleOfArmy(), "camp") << id;
  }
}

TEST_F(CombatManagerTest, RequestsAnUnknownBattleOnlyOnce) {
  CombatManager& combats = Enter(Json::List());
  Reply("/combat/fetchCombat", Battle("a"));
  EXPECT_EQ(combats.GetCombat("a", /*fetch=*/true), nullptr);
  // No reply can have arrived yet, so this is null too. It must rely on the open request, which is
  // why only one call is counted below.
  EXPECT_EQ(combats.GetCombat("a", /*fetch=*/true), nullptr);
  ASSERT_TRUE(Until(world, [&] { return combats.GetCombat("a", /*fetch=*/false) != nullptr; }));
  EXPECT_EQ(Calls("/combat/fetchCombat").size(), 1u);

  const auto expectOneRequest = [&](const std::string& id) {
    int answers = 0;
    // A battle counts 100 and a missing one 1, so an unexpected battle cannot add up to the
    // expected 1 or 2.
    const auto onFetched = [&](const CombatManager::Combat& combat) { answers += combat ? 100 : 1; };
    combats.FetchCombat(id, /*includeDebugCombats=*/false, onFetched);
    ASSERT_TRUE(Until(world, [&] { return answers == 1; })) << id;
    // Answered within the call from the remembered failure, so the count is 1 + 1 = 2 without any
    // waiting.
    combats.FetchCombat(id, /*includeDebugCombats=*/false, onFetched);
    EXPECT_EQ(answers, 2) << id;
  };
  // Three ways to fail are remembered alike: a message that the battle was not found, a reply
  // without a battle, and an error.
  Reply("/combat/fetchCombat", Json::Table({{"message", CombatManager::ERROR_COMBAT_NOT_FOUND}}));
  expectOneRequest("missing");
  Reply("/combat/fetchCombat", Json::Table());
  expectOneRequest("empty");
  ReplyWithError("/combat/fetchCombat", "^Busy.");
  expectOneRequest("refused");
}

TEST_F(CombatManagerTest, UnansweredRequestEndsWithItsSession) {
  CombatManager& combats = Enter(Json::List());
  HoldReplies("/combat/fetchCombat");
  combats.FetchCombat("a", /*includeDebugCombats=*/false, {});
  // The request must have gone out before the disconnect, or there would be no open request to
  // end.
  ASSERT_TRUE(Until(world, [&] { return Calls("/combat/fetchCombat").size() == 1; }));
  Hux::Zentro::Hub::Instance()->Disconnect(false);
  HoldReplies("");
  Login();
  Reply("/combat/fetchCombat", Battle("a"));
  bool isThere = false;
  // Asks for the same id on purpose. If the old request still counted as in progress, this one
  // would not be sent and no answer would come.
  combats.FetchCombat("a", /*includeDebugCombats=*/false,
                      [&](const CombatManager::Combat& combat) { isThere = combat != nullptr; });
  EXPECT_TRUE(Until(world, [&] { return isThere; }));
}

TEST_F(CombatManagerTest, BattleThatEndedElsewhereIsDroppedAtLogin) {
  const CombatManager& combats =
      Enter(Json::List({Battle("mine", /*isLocal=*/true, "guard"), Battle("left", /*isLocal=*/true)}));
  Hux::Zentro::Hub::Instance()->Disconnect(false);
  // The battle "mine" is local, so a sync would keep it; it is the new login that drops it.
  loginData.Set("combats", Json::List({Battle("left", /*isLocal=*/true)}));
  Login();
  EXPECT_EQ(Ids(combats), "left ") << "a battle that the new login does not list must be dropped";
  // The commander must be released along with the battle.
  EXPECT_FALSE(combats.GetCombatByCommanderId("guard"));
}

TEST_F(CombatManagerTest, ResultsAreStoredUntilTheBackendResponds) {
  const Json keptResults = Json::Table({{"cid", "c1"}, {"battleKnobId", "won"}, {"results", Json::Table({{"7", 1}})}});
  // Written before the login, as if an earlier session had ended without a reply from the backend.
  engine::preferences::SetText("combat.keptResults7", keptResults.ToText());
  ReplyText("/combat/end", "");  // an empty response: the results did not arrive
  const CombatManager& combats = Enter(Json::List({Battle("won", /*isLocal=*/true), Battle("b")}));
  EXPECT_EQ(Ids(combats), "b ") << "the player must not be led back into a battle already won";
  ASSERT_TRUE(Until(world, [&] { return Calls("/combat/end").size() == 1; }));
  world.RunFrames(5);
  // A report without an answer must not cost the player the connection.
  EXPECT_TRUE(Hux::Zentro::Hub::Instance()->IsConnected());

  Reply("/combat/end", Json::Table());
  // The next attempt within this session comes only after 5000 ms, so the test logs in again and
  // lets the new session send the results.
  Hux::Zentro::Hub::Instance()->Disconnect(false);
  Login();
  EXPECT_TRUE(Until(world, [] { return !engine::preferences::Has("combat.keptResults7"); }));
  // Covers the attempts before and after the second login: both must carry the results exactly as
  // they were stored.
  for (const Call& call : TakeCalls()) {
    if (call.path == "/combat/end") {
      EXPECT_EQ(call.body["results"], keptResults["results"]);
    }
  }
}

TEST_F(CombatManagerTest, ResultsOfSeveralBattlesAreStored) {
  const CombatManager& combats = Enter(Json::List());
  const Json results = Json::Table({{"7", 1}});
  for (const char* id : {"won", "lost"}) {
    // Keep only stores the record. The sending begins with the next login.
    KeptResults("combat").Keep(id, Json::Table({{"cid", "c1"}, {"battleKnobId", id}, {"results", results}}));
  }
  loginData.Set("combats", Json::List({Battle("won", /*isLocal=*/true), Battle("lost", /*isLocal=*/true)}));
  const auto logInAgain = [&] {
    Hux::Zentro::Hub::Instance()->Disconnect(false);
    // Empties the record of calls, so that the two reports counted below belong to this login.
    TakeCalls();
    Login();
    return Until(world, [&] { return Calls("/combat/end").size() == 2; });
  };
  ReplyText("/combat/end", "");  // an empty response: the results did not arrive
  ASSERT_TRUE(logInAgain());
  // Both battles are in the login data, but their stored results keep them out of the list.
  EXPECT_EQ(Ids(combats), "");

  Reply("/combat/end", Json::Table());
  ASSERT_TRUE(logInAgain());
  EXPECT_TRUE(Until(world, [] { return !engine::preferences::Has("combat.keptResults7"); }));
  std::vector<Json> sentIds;
  for (const Call& call : TakeCalls()) {
    if (call.path == "/combat/end") sentIds.push_back(call.body["battleKnobId"]);
  }
  // Each battle is reported once, in the order in which the results were stored.
  EXPECT_THAT(sentIds, ElementsAre("won", "lost"));
}

TEST_F(CombatManagerTest, BattleStoredWithoutResultsGoesOn) {
  // Without results the record does not show that the battle is over, so the battle stays in the
  // list and the record is deleted because there is nothing to send.
  engine::preferences::SetText("combat.keptResults7", R"({"cid": "c1", "battleKnobId": "left"})");
  EXPECT_EQ(Ids(Enter(Json::List({Battle("left", true)}))), "left ");
  EXPECT_FALSE(engine::preferences::Has("combat.keptResults7"));
}

}  // namespace
