/*
 * Plays a new player's town against a local backend and checks that both sides arrive at the same
 * state. Commands take effect on the client at once, while the backend works through them later,
 * so tests look at the client directly and wait with Until before they compare the two. The cases
 * cover ordinary building, a command that only the backend refuses, and random orders that both
 * sides must draw alike.
 */
#include "client/core/data/Dot.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/commands/TradingPostCommands.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "engine/core/Class.h"

namespace {

// The game's own rules, a new player's town, and the backend that keeps it.
struct TownSessionTest : LocalBackendTest {
  // Puts the id of the home base in front of the arguments, since the commands used here take it
  // first.
  template <class Command, class... Args>
  void Do(Args... args) {
    const std::string baseId = LocalPlayerUtils::HomeBase()->baseId;
    ZindleManager::QueueCommand(std::make_shared<Command>(baseId, args...));
  }
  // Returns whether this client and the backend have the same town and goods.
  bool IsInSync() {
    // Compares two goods, the "hc" and the whole first base. The base is compared as a written
    // record, so a difference in any recorded field counts.
    const engine::Json account = backend.State(LocalPlayerUtils::uid())["account"];
    const auto savedBases = engine::ReadRecord<BaseManager::BaseList>(account["bases"]);
    for (const char* item : {"sc", "base_wood"}) {
      if (account["inventory"][item].Integer() != LocalPlayerUtils::GetInventoryCount(item)) return false;
    }
    return account["res"]["hc"]["v"].Integer() == LocalPlayerUtils::hc() &&
           engine::WriteRecord(*savedBases.front()) == engine::WriteRecord(*LocalPlayerUtils::HomeBase());
  }
};

TEST_F(TownSessionTest, ClientAndBackendBuildTheSameTown) {
  using namespace Zindle::Region;
  LogIn();
  // The rules may arrive after the login, and the commands need them.
  ASSERT_TRUE(Until([] { return !RulesFacade::Instance().GetAllBuildingConfigs().empty(); }));
  ASSERT_TRUE(IsInSync());
  const auto building = [](const char* id) { return LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(id); };
  const std::int32_t wood = LocalPlayerUtils::GetInventoryCount("base_wood");

  Do<HarvestBuilding>("e3");
  EXPECT_GT(LocalPlayerUtils::GetInventoryCount("base_wood"), wood);
  Do<StartBuildingUpgrade>("e1", false);
  Do<MoveBuilding>("e3", RegionPos(30, 30));
  // The three commands above were queued without waiting, so this also checks that the backend
  // applies them in order.
  EXPECT_TRUE(Until([&] { return IsInSync(); }));
  EXPECT_TRUE(building("e1")->IsUpgrading());

  Do<FinalizeBuildingUpgrade>("e1");
  EXPECT_EQ(building("e1")->buildingConfigId, "tl_commons_02");
  Do<AddNewBuilding>("e9", "tl_lodge_00", RegionPos(10, 30), true);
  EXPECT_TRUE(Until([&] { return IsInSync(); }));
  EXPECT_TRUE(building("e9")->IsUpgrading());
}

TEST_F(TownSessionTest, RefusedCommandIsCorrectedByTheBackend) {
  LogIn();
  ASSERT_TRUE(Until([] { return !RulesFacade::Instance().GetAllBuildingConfigs().empty(); }));
  // Changes only the backend, so the client still believes that it can pay and accepts the
  // upgrade.
  backend.SetState(LocalPlayerUtils::uid(), "account.inventory.base_wood", 0);  // this client does not know yet
  const auto building = [](const char* id) { return LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(id); };
  Do<Zindle::Region::StartBuildingUpgrade>("e1", false);
  Do<Zindle::Region::MoveBuilding>("e3", RegionPos(30, 30));
  // Must be checked before the wait below, in which the backend's correction undoes the upgrade.
  EXPECT_TRUE(building("e1")->IsUpgrading());
  EXPECT_TRUE(Until([&] { return IsInSync(); }));
  EXPECT_FALSE(building("e1")->IsUpgrading());
  EXPECT_EQ(building("e3")->pos, RegionPos(30, 30)) << "a command after a refused one must stay in effect";
}

// The boat's first three visits have fixed orders; later orders are random.
TEST_F(TownSessionTest, ClientAndBackendDrawTheSameOrders) {
  using namespace Zindle::TradingPost;
  LogIn();
  ASSERT_TRUE(Until([] { return !RulesFacade::Instance().GetAllBuildingConfigs().empty(); }));
  for (const char* building : {"e1", "e4"}) {
    Do<Zindle::Region::StartBuildingUpgrade>(building, true);
    Do<Zindle::Region::FinalizeBuildingUpgrade>(building);
  }
  // Returns a fresh copy on each call. Every trade replaces the whole post, so a reference kept
  // from before would not be reliable.
  const auto boat = [] { return LocalPlayerUtils::HomeBase()->tradingPostData->caravans.at(0); };
  // Five visits go past the three fixed ones, so the last two depend on both sides drawing the
  // same random orders.
  for (int visit = 0; visit < 5; ++visit) {
    const int orders = static_cast<int>(boat().orders.size());
    for (int order = 0; order < orders; ++order) Do<BuyOrder>("tl_order_01", 0, order);
    Do<RushCaravan>("tl_order_01", 0);
  }
  EXPECT_EQ(boat().startingCaravanId, "");
  Do<TrashCaravan>("tl_order_01", 0);
  EXPECT_TRUE(Until([&] { return IsInSync(); }));
}

}  // namespace
