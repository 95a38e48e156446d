/*
 * Checks the two pure calculations behind the opening view: which hex the camera looks at and
 * which area it may show. Both work on a continent built for the test, without entering the mode.
 */
#include "client/modes/world/WorldMode.h"

#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"

namespace WylGameplay {
namespace {

using WorldShared::EntityType;

struct WorldModeTest : PlayerTest {
  static constexpr std::int64_t kMe = 7;
  static std::string LookAt(const ClientContinentContext& context, const std::string& kind, const std::string& target) {
    return WorldMode::GetInitialLookAtHex(WorldModeInitData{.param1 = kind, .param2 = target}, context).ToString();
  }
};

// The default test map is 16 by 16, so its center is (8,8). Once a base exists, every request that
// cannot be used falls back to it.
TEST_F(WorldModeTest, MapOpensAtTheRequestedHexOrAtHome) {
  Login();
  const auto context = ClientContinentForTest();
  EXPECT_EQ(WorldMode::GetInitialLookAtHex({}, *context), (HexPos{8, 8})) << "a map without a base must open centered";
  context->caches().AddOrUpdate(EntityForTest(EntityType::Base, "b", {3, 5}, kMe));
  EXPECT_EQ(WorldMode::GetInitialLookAtHex({}, *context), (HexPos{3, 5}));
  EXPECT_EQ(LookAt(*context, "hex", std::to_string(HexPos{11, 2}.GetHashCode())), "(11,2)");
  EXPECT_EQ(LookAt(*context, "hex", "there"), "(3,5)");
  // Rows run from 0 to 15, so row 16 is the first one outside.
  EXPECT_EQ(LookAt(*context, "hex", std::to_string(HexPos{11, 16}.GetHashCode())), "(3,5)")
      << "a hex off the map must be ignored";
  EXPECT_EQ(LookAt(*context, "entity", "a"), "(3,5)");
}

TEST_F(WorldModeTest, OnlyTheOwnSectorOfAnIslandIsVisible) {
  Login();
  EXPECT_EQ(WorldMode::GetMinMaxHex(*ClientContinentForTest()), (std::pair{HexPos{0, 0}, HexPos{15, 15}}));
  // Sectors of 4 by 4 put the base at (6,13) into sector (1,3), which covers (4,12) to (7,15). The
  // further inset for the camera is applied elsewhere.
  const auto island = ClientContinentForTest(16, 4, /*isInstancedMap=*/true);
  island->caches().AddOrUpdate(EntityForTest(EntityType::Base, "b", {6, 13}, kMe));
  EXPECT_EQ(WorldMode::GetMinMaxHex(*island), (std::pair{HexPos{4, 12}, HexPos{7, 15}}));
}

}  // namespace
}  // namespace WylGameplay
