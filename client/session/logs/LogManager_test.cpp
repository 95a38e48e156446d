/*
 * Tests LogManager against a fake backend, from login through pushes, fetches and claims. The
 * fixture puts a log into the login data, so Login fills the manager without a fetch. Push then
 * calls Async directly, while claims and fetches go through the fake server and need Until to wait
 * for their answers.
 */
#include "client/session/logs/LogManager.h"

#include <gmock/gmock.h>

#include "client/combat/reports/log/CombatLogData.h"
#include "client/session/PlayerTest.h"

namespace {

using engine::Json;
using testing::ElementsAre;

struct LogTest : PlayerTest {
  LogTest() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<LogManager>);
    // Entry "?" has a type with a capital letter, which matches no known kind, and "torn" has a
    // number where a reward belongs. Both must be dropped. The entries b1 and b2 share a battle
    // id, to show which one a search returns.
    loginData.Set("Log", Hux::JSON::Parse(R"({"uid": 7, "logs": [
      {"_id": "h", "type": "harvest", "added": "12", "hexPos": {"q": 3}, "rewards": [{"t": "inv", "n": "wood", "q": 4}]},
      {"_id": "?", "type": "Reward"},
      {"_id": "torn", "type": "reward", "rewards": [7]},
      {"_id": "b1", "type": "combat", "combatData": {"battleId": "k", "combatWon": true}},
      {"_id": "b2", "type": "combat", "combatData": {"battleId": "k"}},
      {"_id": "r", "type": "reward", "expireAt": "2030-01-31T12:00:00.5+02:00", "rewardData": {"aid": 5}}]})"));
  }
  std::string Ids() {
    std::string ids;
    // Each id is followed by a space, so the expected texts end with one.
    for (const auto& entry : Log().Data().logEntries) ids += entry->id + " ";
    return ids;
  }
  static LogManager& Log() { return Of<LogManager>(); }
  void Push(const char* message, const char* result) {
    Log().Async(message, Json::Table({{"result", Hux::JSON::Parse(result)}}));
  }
};

TEST_F(LogTest, UnreadableEntriesAreSkipped) {
  Login();
  EXPECT_EQ(Ids(), "h b1 b2 r ");
  const LogEntryData& harvest = *Log().Data().logEntries[0];
  EXPECT_EQ(harvest.addedTime, 12);
  // The JSON has only "q", so the missing "r" reads as 0.
  EXPECT_EQ(harvest.location, (HexPos{3, 0}));
  EXPECT_EQ(harvest.rewards, (std::vector<RedeemerObject>{{"inv", "wood", 4}}));
  EXPECT_EQ(harvest.expireAt, 0);
  EXPECT_FALSE(harvest.CanClaim(nullptr));
  const auto battle = Log().GetCombatLog("k");
  ASSERT_TRUE(battle && battle->id == "b1");
  // The result tells how the attacker fared. This entry has no "attacking" tag, so the player was
  // the defender.
  EXPECT_EQ(battle->result, 1);
  EXPECT_FALSE(battle->WasVictorious()) << "an attacker's victory must be a defeat for the player who defended";
  // Noon at +02:00 is 10:00 UTC, which is 1896084000 seconds since 1970. The half second is
  // dropped.
  EXPECT_EQ(Log().Data().logEntries[3]->expireAt, 1896084000'000);
}

TEST_F(LogTest, PushesAddAndReplaceEntries) {
  Login();
  std::vector<std::string> heard;
  Log().OnLogAdded = [&](const auto& entry) { heard.push_back("+" + entry->id); };
  Log().OnLogEntryUpdated = [&](const auto& entry, int index) { heard.push_back(entry->id + std::to_string(index)); };
  Log().OnLogChanged = [&](const LogData&) { heard.push_back("changed"); };
  Push("log-add", R"({"_id": "p", "type": "progress"})");
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre("+p", "changed"));
  // Holds the old object of entry r, to check later that the push put a new one in its place.
  const LogData::Entry shownEntry = Log().Data().logEntries[3];
  Push("log-claimed", R"({"_id": "r", "type": "reward", "rewardData": {"claimed": true}})");
  Push("log-multi-claim", R"([{"_id": "p", "type": "progress"}, {"_id": "new", "type": "reward"}])");
  // Entry r is at index 3 and p, added last, at 4. Entry "new" isn't in the log, so it is reported
  // with index 0.
  EXPECT_THAT(heard, ElementsAre("r3", "p4", "new0"));
  EXPECT_EQ(Ids(), "h b1 b2 r p ");
  EXPECT_FALSE(Log().Data().logEntries[3]->CanClaim(nullptr));
  EXPECT_TRUE(shownEntry->CanClaim(nullptr)) << "a push must not change an entry that is being shown";
}

TEST_F(LogTest, FailedFetchKeepsTheLog) {
  Login();
  ReplyWithError("/user_logs/fetch", "^Not now.");
  int fetches = 0;
  Log().OnFetchedLogComplete = [&](const LogData&) { ++fetches; };
  // Fetches only because Login has brought the manager to the Connected state.
  Log().OnEnteredForeground();
  EXPECT_TRUE(Until(world, [&] { return fetches > 0; }));
  EXPECT_EQ(Ids(), "h b1 b2 r ");
}

TEST_F(LogTest, SecondTapDuringAClaimIsIgnored) {
  Login();
  int answers = 0;
  // Both calls are made before any answer can arrive, so the second sends nothing and its callback
  // isn't run.
  for (int tap = 0; tap < 2; ++tap) Log().ClaimReward("r", [&](bool) { ++answers; });
  Until(world, [&] { return answers > 0; });
  // The first answer has freed the id, so this third call does send a request. That makes two
  // requests from three calls.
  Log().ClaimReward("r", [&](bool) { ++answers; });
  Until(world, [&] { return answers > 1; });
  EXPECT_EQ(Calls("/user_logs/claimReward").size(), 2u);
}

TEST_F(LogTest, ClaimInterruptedByTheEndOfASessionCanBeRepeated) {
  Login();
  HoldReplies("/user_logs/fetch");
  Log().OnEnteredForeground();
  Log().ClaimReward("r", {});  // waits for the fetch
  // Ends the session while the claim is still unanswered, so its id is freed by Disconnect and not
  // by an answer.
  Hux::Zentro::Hub::Instance()->Disconnect(false);
  HoldReplies("");
  Login();
  bool isAnswered = false;
  Log().ClaimReward("r", [&](bool) { isAnswered = true; });
  // If the id were still listed as pending, the new claim would be ignored and this wait would
  // fail.
  EXPECT_TRUE(Until(world, [&] { return isAnswered; }));
}

TEST_F(LogTest, EntriesAreMarkedAsSeenOneByOne) {
  Login();
  LogEntryData& harvest = *Log().Data().logEntries[0];
  EXPECT_FALSE(harvest.HasSeen());
  harvest.MarkSeen();
  EXPECT_TRUE(harvest.HasSeen());
  EXPECT_FALSE(Log().Data().logEntries[1]->HasSeen());
}

}  // namespace
