#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct LogsTest : RoutesTest {
  LogsTest() : RoutesTest("city") {}
  bool Claim(const char* entry) {
    return Ask("POST /user_logs/claimReward", Json::Table({{"rewardId", fmt::format("log-{}-{}", entry, uid)}}));
  }
};

TEST_F(LogsTest, RewardIsGrantedOnceAndOnlyBeforeItExpires) {
  const double coins = Has("inventory.sc"), wood = Has("inventory.base_wood");
  EXPECT_TRUE(Claim("reward"));
  EXPECT_FALSE(Claim("reward"));
  EXPECT_FALSE(Claim("missed"));
  EXPECT_FALSE(Claim("harvest"));
  EXPECT_EQ(Has("inventory.sc"), coins + 100);
  EXPECT_EQ(Has("inventory.base_wood"), wood + 50);
}

}  // namespace
}  // namespace standins
