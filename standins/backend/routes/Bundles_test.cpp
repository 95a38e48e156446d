#include "standins/backend/routes/Bundles.h"

#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;

struct BundleRoutesTest : RoutesTest {
  BundleRoutesTest() { SignIn(); }
  void SignIn() {
    backend.Act([&](Call& call) {
      call.player = call.players.Find(uid);
      BeginBundles(call);
    });
  }
  void Do(const char* deed, int times) {
    backend.Act([&](Call& call) { CountDeed(call, uid, deed, times); });
  }
  bool Claim(const char* goal) {
    return Ask("POST /achievements/claimOTASub", Json::Table({{"aid", "raider"}, {"said", goal}}));
  }
  bool ClaimAll() { return Ask("POST /achievements/claimOTA", Json::Table({{"aid", "raider"}})); }
};

TEST_F(BundleRoutesTest, GoalsCountDeedsAndPayOnce) {
  EXPECT_EQ(Has("playerData.otaLog.raider.progress.raider_fight_1.points"), 0);
  Do("fight", 15);
  EXPECT_EQ(Has("playerData.otaLog.raider.progress.raider_fight_1.points"), 15);
  EXPECT_FALSE(Claim("raider_train_1"));
  EXPECT_FALSE(Claim("founder_fight")) << "a goal of another bundle must be refused";
  const double coins = Has("inventory.sc");
  EXPECT_TRUE(Claim("raider_fight_1"));
  EXPECT_FALSE(Claim("raider_fight_1"));
  EXPECT_EQ(Has("inventory.sc"), coins + 200);
  Do("train", 5);
  for (const char* goal : {"raider_fight_2", "raider_train_1"}) EXPECT_TRUE(Claim(goal));
  EXPECT_FALSE(ClaimAll()) << "the main prize must wait for all the others";
  EXPECT_TRUE(Claim("raider_train_2"));
  EXPECT_TRUE(ClaimAll());
  EXPECT_FALSE(ClaimAll());
}

TEST_F(BundleRoutesTest, ClaimsThatBringANewLevelCountForRenown) {
  Do("fight", 2);
  backend.SetState(uid, "account.res.xp.v", 99);  // one less than the next level takes
  ASSERT_TRUE(Ask("POST /achievements/claim/*", Json::Table(), "day_fight"));
  ASSERT_EQ(Has("levelrewards.xp.last_awarded_level"), 2);
  std::int64_t renown = 0;
  backend.Act([&](Call& call) { renown = StatsOf(call, uid)["pcs"].Integer(); });
  EXPECT_EQ(Has("playerData.otaLog.founder.progress.founder_renown.points"), renown);
}

TEST_F(BundleRoutesTest, GoalsReachedInTimeCanBeClaimedLater) {
  Do("fight", 5);
  backend.AddTime(259201);
  Do("fight", 10);
  SignIn();
  EXPECT_FALSE(Claim("raider_fight_2")) << "deeds after the end must not count";
  EXPECT_TRUE(Claim("raider_fight_1"));
  SignIn();
  EXPECT_TRUE(backend.State(uid)["account"]["playerData"]["otaLog"]["raider"]["ended"].Bool());
}

}  // namespace
}  // namespace standins
