/*
 * Runs the handlers for news, ratings and tapped notifications against a test backend and checks
 * their replies and the player's balance. Script routes set the scene; the handlers then run in
 * transactions whose call is filled by hand with the player and, where needed, data and path. What
 * one step stores is still there in the next, so the order of steps matters.
 */
#include "standins/backend/routes/Notifications.h"

#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

// Only the first rate/complete after the request pays: happy is no answer, and the repeat finds
// rate-1 already true. The second SCRIPT rate leaves that mark alone, so the balance rises by 5,
// not 10.
TEST_F(RoutesTest, PlayersAreRewardedOnceForARequestedRating) {
  const double before = AccountValue("res.hc.v");
  const Json request = Json::Table({{"hash", "rate-1"}});
  const auto answer = [&](const char* what) {
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = request;
      call.pathSuffix = what;
      Routes::Find("POST /ratemyapp/*")->handler(call);
    });
  };
  answer("rate/complete");
  EXPECT_EQ(AccountValue("res.hc.v"), before) << "a rating that was not asked for must not be rewarded";
  ASSERT_TRUE(SendRequest("SCRIPT rate", Json::Table()));
  for (const char* what : {"happy", "rate/complete", "rate/complete"}) answer(what);
  ASSERT_TRUE(SendRequest("SCRIPT rate", Json::Table()));
  answer("rate/complete");
  EXPECT_EQ(AccountValue("res.hc.v"), before + 5);
}

TEST_F(RoutesTest, NewsThatThePlayerHasReadComeOnlyOnThatDay) {
  const auto countPages = [&] {
    std::size_t count = 0;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      Routes::Find("DATA motd")->handler(call);
      count = call.result["motd"]["templates"].Size();
    });
    return count;
  };
  ASSERT_TRUE(SendRequest("SCRIPT news", Json::Table()));
  EXPECT_EQ(countPages(), 3u);
  // One second ahead, because news count as read only if the time of reading is strictly later
  // than their publication.
  backend.SetState(uid, "account.ds.profile.motdTS", backend.Now() + 1);
  EXPECT_EQ(countPages(), 3u) << "the connection may have broken before the client could show them";
  // Two days put the last midnight after the time of reading, whatever the hour at which the test
  // starts.
  backend.AddTime(2 * 86400);
  EXPECT_EQ(countPages(), 0u);
  ASSERT_TRUE(SendRequest("SCRIPT news", Json::Table()));
  EXPECT_EQ(countPages(), 3u);
}

TEST_F(RoutesTest, TappedNotificationIsReportedOnce) {
  ASSERT_TRUE(SendRequest("SCRIPT notify", Json::Table({{"cta", "nox://game/payments/store"}})));
  const auto launch = [&] {
    Json notes;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      notes = TakeNotificationData(call).DeepCopy();
    });
    return notes["launch"];
  };
  EXPECT_EQ(launch()["cta"].Text(), "nox://game/payments/store");
  EXPECT_TRUE(launch().IsNull());
}

}  // namespace
}  // namespace standins
