/*
 * Checks when rewards in the log can be claimed, when they are lost and what makes room in a full
 * log. The tests move the backend's clock and set "lastLogin" by hand, since a reward's fate
 * depends on both.
 */
#include "standins/backend/routes/Logs.h"

#include <gmock/gmock.h>

#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct LogsTest : RoutesTest {
  LogsTest() : RoutesTest("city") {}
  // The town's first entries have ids made of a name and the player's uid.
  bool Claim(const char* entry) {
    return SendRequest("POST /user_logs/claimReward",
                       Json::Table({{"rewardId", fmt::format("log-{}-{}", entry, uid)}}));
  }
};

TEST_F(LogsTest, RewardIsGrantedOnceAndOnlyBeforeItExpires) {
  const double coins = AccountValue("inventory.sc");
  const double wood = AccountValue("inventory.base_wood");
  EXPECT_TRUE(Claim("reward"));
  EXPECT_FALSE(Claim("reward"));
  EXPECT_FALSE(Claim("missed"));
  EXPECT_FALSE(Claim("harvest"));
  // Exactly one payment of 100 and 50 shows that the refused claims gave nothing.
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 100);
  EXPECT_EQ(AccountValue("inventory.base_wood"), wood + 50);
}

TEST_F(LogsTest, NewEntriesStayEvenIfTheLogIsFullOfRewards) {
  const auto add = [this](const Json& entry) {
    // AddToLog writes an id and times into the entry, so it gets a copy of its own.
    backend.Transact([&](Call& call) { AddToLog(call, uid, entry.DeepCopy()); });
  };
  const auto entries = [this] { return backend.State(uid)["account"]["Log"]["logs"]; };
  for (int i = 0; i < 100; ++i) add(Json::Table({{"rewardData", Json::Table()}}));
  // On the first day only the older raid can make way for the new one. After eight days the
  // rewards can go as well.
  for (const int days : {0, 0, 8}) {  // rewards expire after seven days
    backend.AddTime(days * 86400);
    add(Json::Table({{"type", "raid"}}));
    const Json all = entries();
    EXPECT_EQ(all[all.Size() - 1]["type"].Text(), "raid");
  }
  EXPECT_EQ(entries().Size(), 100u) << "expired rewards must make room";
}

TEST_F(LogsTest, SignInDropsOnlyMissedRewards) {
  const auto types = [this] {
    std::string all;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      RemoveExpiredRewards(call);
      for (const Json& entry : call.player["account"]["Log"]["logs"].Items())
        all += fmt::format("{} ", entry["type"].Text());
    });
    return all;
  };
  EXPECT_EQ(types(), "harvest combat rally reward progress ") << "entries without an end must stay";
  backend.SetState(uid, "account.Log.logs.4.expireAt", "2025-01-08T00:00:00Z");
  EXPECT_EQ(types(), "harvest combat rally reward ");

  const auto signInAfter = [&](int days) {
    // Cleans up before it records the sign-in, because the cleanup needs the time of the previous
    // one.
    backend.AddTime(days * 86400);
    const std::string all = types();
    backend.SetState(uid, "lastLogin", backend.Now());
    return all;
  };
  signInAfter(0);
  backend.AddTime(1);
  backend.Transact([&](Call& call) {
    AddToLog(call, uid, Json::Table({{"type", "gift"}, {"rewardData", Json::Table()}}));
  });
  // The gift expires on day 7. The sign-in on day 8 extends it to day 15, so it is there on day 14
  // but gone on day 16.
  EXPECT_THAT(signInAfter(8), testing::EndsWith("gift ")) << "the player was not there to claim it";
  EXPECT_THAT(signInAfter(6), testing::EndsWith("gift "));
  EXPECT_THAT(signInAfter(2), testing::Not(testing::HasSubstr("gift")));
}

TEST_F(LogsTest, RewardsFromALongAbsenceCanStillBeClaimed) {
  backend.SetState(uid, "lastLogin", backend.Now());
  backend.AddTime(1);
  const Json gift = Json::Table({{"type", "gift"}, {"rewards", Json::List()}, {"rewardData", Json::Table()}});
  // The gift is passed without a copy, so its new "_id" can be read for the claim below.
  backend.Transact([&](Call& call) { AddToLog(call, uid, gift); });
  backend.AddTime(8 * 86400);
  // These raids overfill the log, yet they must push out each other rather than the older gift.
  for (int i = 0; i < 100; ++i) {
    backend.Transact([&](Call& call) { AddToLog(call, uid, Json::Table({{"type", "raid"}})); });
  }
  EXPECT_TRUE(SendRequest("POST /user_logs/claimReward", Json::Table({{"rewardId", gift["_id"]}})));
}

}  // namespace
}  // namespace standins
