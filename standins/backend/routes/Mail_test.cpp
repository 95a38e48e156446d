/*
 * Checks through a test backend how the inbox request treats mail: it drops pending pushes for
 * mail that it lists, and it holds back season mail until the player has left the island.
 */
#include "standins/backend/routes/Mail.h"

#include <algorithm>

#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

TEST_F(RoutesTest, MailIsNotPushedOnceTheInboxIncludesIt) {
  Connect();
  const auto countPushes = [&] {
    std::ptrdiff_t count = 0;
    backend.Transact([&](Call& call) {
      count = std::ranges::count(call.players.Pushes(uid), "new_message",
                                 [](const Json& push) { return push["message"].Text(); });
    });
    return count;
  };
  backend.Transact([&](Call& call) { SendMail(call, uid, Json::Table({{"mtype", "mass_basic"}, {"subject", "S"}})); });
  // SendMail queues one push. Mail that fills a newly created inbox goes through AddMessage alone,
  // which pushes no "new_message", so it can't raise this count.
  EXPECT_EQ(countPushes(), 1);
  // SendMessages acknowledges the pending "new_message" pushes before it lists the inbox, so the
  // count falls from 1 to 0.
  ASSERT_TRUE(SendRequest("DATA message", {}));
  EXPECT_EQ(countPushes(), 0);
}

struct IslandMailTest : RoutesTest {
  IslandMailTest() : RoutesTest("island") {}
};

TEST_F(IslandMailTest, SeasonMailArrivesOnceThePlayerCanOpenTheRankings) {
  const auto hasSeasonMail = [&] {
    bool isFound = false;
    backend.Transact([&](Call& call) {
      // The handler is called directly here and reads the inbox from `call.player`, so the player
      // must be set first.
      call.player = call.players.Find(uid);
      Routes::Find("DATA message")->handler(call);
      isFound = std::ranges::any_of(call.result["message"]["messages"].Items(),
                                    [](const Json& message) { return message["mtype"].Text() == "seasons_start"; });
    });
    return isFound;
  };
  // SendMessages filters only its answer: mail held back now stays in the inbox for a later
  // request.
  EXPECT_FALSE(hasSeasonMail());
  backend.Transact([&](Call& call) { call.players.BeginSession(call.players.Find(uid)); });
  ASSERT_TRUE(SendRequest("POST /world/migrateOffNUEIsland", Json::Table()));
  backend.Transact([&](Call& call) {
    const auto isRefresh = [](const Json& push) {
      return push["component"].Text() == "MessageManager" && push["message"].Text() == "refresh";
    };
    EXPECT_TRUE(std::ranges::any_of(call.players.Pushes(uid), isRefresh)) << "the client must ask for its mail again";
  });
  EXPECT_TRUE(hasSeasonMail());
}

}  // namespace
}  // namespace standins
