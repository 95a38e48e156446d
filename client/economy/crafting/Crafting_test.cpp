/*
 * Tests crafting from the queue arithmetic up to the commands that change the player's data. The
 * fixture logs in a player whose home base has one kiln, with a small set of rules, and each test
 * puts the cord queue into the state it needs. The first two tests pass fixed times to CraftQueue
 * and are exact; those that run commands use the real clock and allow a tolerance where time
 * matters. Expected numbers follow from the rules in the fixture, so a change there affects
 * several tests.
 */
#include <gmock/gmock.h>

#include "client/core/runtime/Time.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/economy/crafting/RecipeViewUtils.h"
#include "client/region/data/BaseData.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/session/commands/CraftingCommands.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "engine/core/Class.h"

namespace {

using namespace Zindle::Crafting;

// A kiln of level 2 makes cord, a minute each, and nets; lamps come with level 3.
struct CraftingTest : PlayerTest {
  // Both queues start idle. The bases and the inventory must be set before Login().
  CraftingTest() {
    loginData.Set("bases", Hux::JSON::Parse(R"([{"baseId": "b1", "uid": 7, "buildingData": [
        {"entityId": "kiln", "buildingConfigId": "kiln_02", "level": 2,
         "craftList": [{"craftRecipeId": "cord"}, {"craftRecipeId": "net"}]}]}])"));
    loginData.Set("inventory", Hux::JSON::Parse(R"({"wood": 9, "cord": 6, "bellows": 1, "scroll": 1})"));
    Login();
  }
  // Looks the record up on each call, because pointers to queues must not be kept. Cord() depends
  // on cord being the first queue in the login data.
  static BuildingData& Kiln() { return *LocalPlayerUtils::HomeBase()->BuildingDataForEntityId("kiln"); }
  static CraftData& Cord() { return Kiln().craftList->front(); }
  static int Count(const char* item) { return LocalPlayerUtils::GetInventoryCount(item); }
  static CraftQueue::Workshop At(std::int64_t now) { return {*Kiln().Config(), LocalPlayer(), now}; }
  // Writes the whole base, the counts of the items used here and the balance into one string, so
  // that a single comparison shows whether a refused command changed any of them.
  static std::string DescribeAllQueues() {
    std::string all = engine::WriteRecord(*LocalPlayerUtils::HomeBase()).ToText();
    for (const char* item : {"wood", "cord", "net", "bellows", "scroll"}) all += fmt::format(" {}", Count(item));
    return all + fmt::format(" {}", LocalPlayerUtils::hc());
  }
  template <class Command, class... Args>
  static bool Do(Args&&... args) {
    return ZindleManager::TryCommand(std::make_shared<Command>(std::forward<Args>(args)...));
  }

  // As a member, this is initialized before the constructor's body runs, so the rules are in place
  // at Login(). Cord can be stored up to 12 times by its rarity, while net has its own limit of 4.
  const DataForTest rules{
      {"Items.json", R"({
        "wood": {"id": "wood", "type": 1, "rarity": 1, "calculatedValue": 2, "isBuyable": true},
        "cord": {"id": "cord", "type": 2, "rarity": 1, "faction": "Tehlani", "spriteName": "cord"},
        "net": {"id": "net", "type": 2, "rarity": 1}, "lamp": {"id": "lamp", "type": 2, "rarity": 1},
        "bellows": {"id": "bellows", "type": 5, "rarity": 1}, "scroll": {"id": "scroll", "type": 5, "rarity": 1}
      })"},
      {"Consumables.json", R"({
        "bellows": {"id": "bellows", "methods": "craft_upgrade_speedup", "dataValue": 75},
        "scroll": {"id": "scroll", "methods": "tech_upgrade_speedup", "dataValue": 75}})"},
      {"CraftRecipes.json", R"({
        "cord": {"id": "cord", "duration": 60, "result": {"type": "inv", "data": "cord", "quantity": 1},
                 "craftReqs": [{"type": "inv", "data": "wood", "quantity": 2}]},
        "net": {"id": "net", "duration": 90, "result": {"type": "inv", "data": "net", "quantity": 1},
                "inventoryMax": 4, "requiredBuffId": "bld_buff_unlock"},
        "lamp": {"id": "lamp", "duration": 90, "result": {"type": "inv", "data": "lamp", "quantity": 1}}})"},
      {"StorageConfig.json", R"({"Processed": {"id": "Processed", "byRarity": [{"max": 0}, {"max": 12}]}})"},
      {"BuildingConfigs.json", R"({
        "kiln_00": {"id": "kiln_00", "BuildOption": 1, "BuildingType": "Kiln", "Faction": "Tehlani", "UpgradesTo": "kiln_01"},
        "kiln_01": {"id": "kiln_01", "Level": 1, "BuildingType": "Kiln", "Faction": "Tehlani",
                    "UnlockOptions": "cord", "MaxCraftCounts": [2], "UpgradesTo": "kiln_02"},
        "kiln_02": {"id": "kiln_02", "Level": 2, "BuildingType": "Kiln", "Faction": "Tehlani", "BuildingClass": "crafting",
                    "UnlockOptions": "cord|net", "MaxCraftCounts": [5, 5], "UpgradesTo": "kiln_03"},
        "kiln_03": {"id": "kiln_03", "Level": 3, "BuildingType": "Kiln", "Faction": "Tehlani",
                    "UnlockOptions": "cord|net|lamp", "MaxCraftCounts": [9, 9, 9]}})"},
      {"client_config.json", R"({"MaxCraftAmount": 4})"},
      {"rush_costs.json", R"({"CostCurves": {"Crafting": [{"t": 0, "cost": 0}, {"t": 600, "cost": 600}]}})"},
      {"escalating_costs.json", "{}"},
      {"global_values.json", "{}"}};
};

// Moves the clock past one, two and then all three orders of a minute each. An order counts as
// done at its exact timestamp, and the timestamp becomes 0 once the queue is empty.
TEST_F(CraftingTest, OrdersAreFinishedOneAfterTheOther) {
  constexpr std::int64_t kFirst = 100'000;  // when the first of three is done
  const struct {
    std::int64_t now;
    int ready;
    std::int64_t next;
  } cases[] = {{kFirst - 1, 0, kFirst},
               {kFirst, 1, kFirst + 60'000},
               {kFirst + 60'000, 2, kFirst + 120'000},
               {kFirst + 9'000'000'000, 3, 0}};
  for (const auto& [now, ready, next] : cases) {
    // The fields are the recipe, ready orders, queued orders, duration of one order in
    // milliseconds, and the time at which the running one is done.
    CraftQueue::Queues queues{{"cord", 0, 3, 60'000, kFirst}, {"net", 1, 0, 0, 0}};
    CraftQueue::CatchUp(queues, At(now));
    EXPECT_EQ(queues[0].numReady, ready) << now;
    EXPECT_EQ(queues[0].numQueued, 3 - ready) << now;
    EXPECT_EQ(queues[0].craftReadyTimestamp, next) << now;
  }
  CraftQueue::Queues long_{{"cord", 0, 40, 86'400'000, kFirst}};  // a day each: a month overflows 32-bit milliseconds
  CraftQueue::CatchUp(long_, At(kFirst + 30 * 86'400'000LL));
  // One order is done at kFirst and one on each of the 30 days after it. The next ends only 60
  // seconds later, because it takes its duration from the rules and not the day stored in the
  // queue.
  EXPECT_EQ(long_[0].numReady, 31);
  EXPECT_EQ(long_[0].craftReadyTimestamp, kFirst + 30 * 86'400'000LL + 60'000) << "the current duration must apply";
  // 20 seconds for the running order and 60 for each of the two behind it.
  EXPECT_EQ(CraftQueue::SecondsLeft({"cord", 0, 3, 60'000, 120'000}, 100'000), 140);
}

// The running order has 10 seconds left, and each later one takes 60. A reduction of 30 seconds
// finishes the first and takes 20 off the second, leaving 40. With 75 seconds, two queued orders
// need only 70 and the rest is dropped, while nine leave the third with 55. A reduction of exactly
// 10 seconds makes the order due now but does not count it as completed.
TEST_F(CraftingTest, TimeReductionFinishesOrdersAndShortensNext) {
  const struct {
    int queued;
    std::int64_t skipped;
    int completed;
    std::int64_t next;  // milliseconds until the next order is done, or -1; 10,000 before the reduction
  } cases[] = {
      {3, 5'000, 0, 5'000}, {3, 10'000, 0, 0}, {3, 30'000, 1, 40'000}, {2, 75'000, 2, -1}, {9, 75'000, 2, 55'000}};
  for (const auto& [queued, skipped, completed, next] : cases) {
    CraftData queue{"cord", 1, queued, 60'000, 1'010'000};
    EXPECT_EQ(CraftQueue::ApplyReduction(queue, skipped, 1'000'000), completed) << skipped;
    EXPECT_EQ(queue.numQueued, queued - completed) << skipped;
    EXPECT_EQ(queue.craftReadyTimestamp, next < 0 ? 0 : 1'000'000 + next) << skipped;
    // Completed orders are returned to the caller and not added to the ready ones.
    EXPECT_EQ(queue.numReady, 1);
  }
}

TEST_F(CraftingTest, RefusedCommandsChangeNothing) {
  // Two ready and two queued orders fill four of the five places.
  Cord() = {"cord", 2, 2, 60'000, Hux::Time::NowMS() + 50'000};
  const std::string before = DescribeAllQueues();
  // Negative and zero amounts are refused, and even 2 would make six orders where five fit.
  for (const int amount : {-3, 0, 2, 5}) Do<StartCraft>("cord", "b1", "kiln", amount, true);
  Do<StartCraft>("lamp", "b1", "kiln", 1, true);  // a recipe of the next level
  // The base has no building "hut".
  Do<StartCraft>("cord", "b1", "hut", 1, false);
  Do<RushCraft>("cord", "b1", "kiln");  // costs 110, but the player has 99
  // The net queue has nothing running and nothing ready, so there is nothing to rush or collect.
  Do<RushCraft>("net", "b1", "kiln");
  Do<CollectCraft>("net", "b1", "kiln");
  // The scroll speeds up "tech_upgrade_speedup" only. The bellows would fit, but the net queue is
  // idle; "moon" is not in the inventory.
  Do<UseItemOnCraft>("cord", "scroll", "b1", "kiln", false);
  Do<UseItemOnCraft>("net", "bellows", "b1", "kiln", false);
  Do<UseItemOnCraft>("cord", "moon", "b1", "kiln", true);
  EXPECT_EQ(DescribeAllQueues(), before);

  // Empties the queue, so that four orders fit; they use 8 of the 9 pieces of wood.
  LocalPlayerUtils::HomeBase()->BuildingDataForEntityId("kiln")->craftList->front() = {"cord"};
  ASSERT_TRUE(Do<StartCraft>("cord", "b1", "kiln", 4, false));
  EXPECT_EQ(Count("wood"), 1);
  EXPECT_FALSE(Do<StartCraft>("cord", "b1", "kiln", 1, false)) << "one piece of wood must not pay for an order";
  // The same order passes with the last argument true: the balance pays 2 for the one missing
  // piece of wood, whose calculatedValue is 2. This fills the queue to its limit of 5.
  ASSERT_TRUE(Do<StartCraft>("cord", "b1", "kiln", 1, true));
  EXPECT_EQ(LocalPlayerUtils::hc(), 97);
  EXPECT_EQ(Cord().numQueued, 5);
}

TEST_F(CraftingTest, RushedOrdersAreCollectedAtOnce) {
  const std::int64_t now = Hux::Time::NowMS();
  Cord() = {"cord", 0, 3, 60'000, now + 30'000};
  // The bellows skip 75 seconds: 30 finish the first order, and 45 of the second order's 60 leave
  // 15. The finished cord goes straight to the inventory, from 6 to 7.
  ASSERT_TRUE(Do<UseItemOnCraft>("cord", "bellows", "b1", "kiln", false));
  EXPECT_EQ(Count("bellows"), 0);
  EXPECT_EQ(Count("cord"), 7);
  // The tolerance covers the time that passes while the test runs.
  EXPECT_NEAR(static_cast<double>(Cord().craftReadyTimestamp - now), 15'000, 9'000);
  const auto rush = std::make_shared<RushCraft>("cord", "b1", "kiln");
  ASSERT_TRUE(ZindleManager::TryCommand(rush));
  // 15 seconds of the running order and 60 of the last one.
  EXPECT_NEAR(rush->timeLeft, 75, 9);
  EXPECT_EQ(LocalPlayerUtils::hc(), 99 - rush->hcCost);
  EXPECT_EQ(Count("cord"), 9);
  EXPECT_EQ(CraftUtils::GetNumPending(Kiln()), 0);

  // With 9 stored, three more reach the storage limit of 12 exactly.
  Cord().numReady = 3;
  Kiln().craftList->push_back({"forgotten", 5, 0, 0, 0});  // a recipe that is no longer in the rules
  ASSERT_TRUE(Do<CollectBuildingCrafts>("b1", "kiln"));
  EXPECT_EQ(Count("cord"), 12);
  // The five "forgotten" orders may remain, but without a recipe they do not count as collectable.
  EXPECT_FALSE(CraftUtils::CanCollectReadyCrafts(Kiln()));
}

TEST_F(CraftingTest, BuildingLevelGoodsAndStorageLimitOrders) {
  using testing::ElementsAre, testing::Field;
  const auto is = [](const char* id, int level) {
    return testing::AllOf(Field(&CraftUtils::Option::recipeId, id), Field(&CraftUtils::Option::level, level));
  };
  // The chain starts at kiln_00, which has no recipes, so cord is reported for level 1.
  EXPECT_THAT(CraftUtils::GetAllCraftOptions("Kiln", "Tehlani"),
              ElementsAre(is("cord", 1), is("net", 2), is("lamp", 3)));
  std::int32_t next = 0;
  EXPECT_THAT(CraftUtils::GetPreviewListAndLevel(Kiln(), next), ElementsAre("lamp"));
  EXPECT_EQ(next, 3);

  Cord().numReady = 1;
  EXPECT_EQ(CraftUtils::GetMaxPossibleCraftTillLimit(Kiln(), "cord"), 4) << "the wood must limit the orders to four";
  bool canQueue = false, canStore = false;
  // Five ready orders fill the queue, but with 6 stored they make 11 of 12, so only the queue
  // refuses.
  Cord().numReady = 5;
  EXPECT_FALSE(CraftUtils::CanCraft(Kiln(), "cord", 1, canQueue, canStore));
  EXPECT_TRUE(!canQueue && canStore);
  Cord().numReady = 3;
  Of<Hux::Zentro::InventoryManager>().UseInGame("cord", -3);  // now 9 of 12 are stored, and 3 are ready
  // Now the queue has room for 4 of 5, but 9 stored and 3 ready reach the limit of 12, so only the
  // storage refuses.
  EXPECT_FALSE(CraftUtils::CanCraft(Kiln(), "cord", 1, canQueue, canStore));
  EXPECT_TRUE(canQueue && !canStore);
  EXPECT_EQ(CraftUtils::GetMaxStorage("net"), 4) << "the recipe's own storage limit must apply";
  EXPECT_TRUE(LocalRecipeUtils::IsUnlocked("net", "kiln"));
  EXPECT_FALSE(LocalRecipeUtils::IsUnlocked("lamp", "kiln"));
}

TEST_F(CraftingTest, ColorsOfRecipesAreReadFromTheRules) {
  // The color parts range up to 255, so 51 becomes 0.2; the optional fourth part is the alpha from
  // 0 to 1 and defaults to 1. Text that is not in this form gives the default color.
  EXPECT_EQ(RecipeViewUtils::GetColorFromConfigString("255|0|51"), (engine::Color{1, 0, 0.2f, 1}));
  EXPECT_EQ(RecipeViewUtils::GetColorFromConfigString("0|0|0|0.5"), (engine::Color{0, 0, 0, 0.5f}));
  EXPECT_EQ(RecipeViewUtils::GetColorFromConfigString("red"), engine::Color());
  EXPECT_EQ(RecipeViewUtils::GetTooltipInfo("cord").count, 6);
  // An unknown recipe falls back to its id as the name.
  EXPECT_EQ(RecipeViewUtils::GetTooltipInfo("ghost").flavorName, "ghost");
}

}  // namespace
