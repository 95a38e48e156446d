/*
 * Runs the town and repair commands against a small test town and checks both the local data and
 * the requests that go out. Each test logs in afresh, queues commands with Do, and reads the names
 * of the sent ones with Sent, which also keeps the body of the latest in `last`. Refusals are
 * checked by comparing a text of everything the player owns before and after. The expected numbers
 * follow from the starting stock of 50 wood, 99 "hc" and two "hour" items.
 */
#include "client/session/commands/RegionCommands.h"

#include <gmock/gmock.h>

#include "client/progression/quests/model/QuestUtils.h"
#include "client/region/HomeBaseTest.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/world/ContinentForTest.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/session/commands/CommandErrorForTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "engine/core/Class.h"

namespace Zindle::Region {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct RegionCommandsTest : HomeBaseTest {
  // The callback is shared by all tests and may capture this fixture, so it must be cleared before
  // the fixture is gone.
  ~RegionCommandsTest() override { QuestUtils::OnQuestProgress = {}; }
  void SetUp() override {
    Login();
    // Drops the calls made by the login, so that Sent sees only those of the test.
    TakeCalls();
  }
  // Queues a command. Returns false if it throws.
  template <class Command, class... Args>
  bool Do(Args&&... args) {
    return QueueAndGetError<Command>(std::forward<Args>(args)...).empty();
  }
  std::vector<std::string> Sent(std::size_t count) {  // waits for `count` commands, then briefly for more
    std::vector<std::string> names;
    const auto take = [&] {
      for (const Call& call : TakeCalls()) {
        constexpr std::string_view kPath = "/world/zindleCommand/Region/";
        // Calls to other paths are dropped, so only commands for the region are counted.
        if (!call.path.starts_with(kPath)) continue;
        names.push_back(call.path.substr(kPath.size()));
        // The command is itself a JSON text inside the body, so it has to be parsed a second time.
        last = Hux::JSON::Parse(call.body["cmd"].Text());
      }
      return names.size() >= count;
    };
    EXPECT_TRUE(Until(world, take));
    // The extra frames let surplus commands arrive, so a test also fails if too many are sent.
    // With a count of 0 the wait above ends at once, and these frames are the only wait.
    world.RunFrames(10);
    take();
    return names;
  }
  // Writes the whole base and the stock as one text, so a change to any recorded field of a
  // building shows up without a check of its own.
  static std::string Possessions() {
    std::string all = engine::WriteRecord(*LocalPlayerUtils::HomeBase()).ToText();
    for (const char* item : {"sc", "wood", "hour", "horn", "crate"}) {
      all += fmt::format(" {} {}", item, LocalPlayerUtils::GetInventoryCount(item));
    }
    return all + fmt::format(" hc {}", LocalPlayerUtils::hc());
  }
  static int Wood() { return LocalPlayerUtils::GetInventoryCount("wood"); }

  Json last;                               // the latest command that was sent
  std::vector<std::string> questProgress;  // quest id, building type and new level, such as "hall Hall 2"
};

TEST_F(RegionCommandsTest, RefusedCommandsLeaveTheTownUnchanged) {
  const std::int64_t now = Hux::Time::NowMS();
  BuildingData& grove = *At("grove");
  // Harvested just now, so there is nothing to collect and the harvest below must be refused.
  grove.harvestData->lastHarvestTime = now;
  At("hall")->ts = now + 7'200'000;  // finishing it costs 120, and the player has 99
  // New buildings also ask for builder 0 by default, so this makes the mill fail for want of a
  // builder.
  At("hall")->builderIndex = 0;
  // Taken after the setup above, so that only the commands can cause a difference.
  const std::string before = Possessions();

  Do<StartBuildingUpgrade>("b1", "nowhere", false);
  Do<StartBuildingUpgrade>("b1", "hall", false);   // already being upgraded
  Do<StartBuildingUpgrade>("b1", "grove", false);  // too expensive
  Do<FinalizeBuildingUpgrade>("b1", "hall");
  Do<FinalizeBuildingUpgrade>("b1", "grove");
  Do<AddNewBuilding>("b1", "mill", "mill_00", RegionPos(15, 15), false);  // the builder is busy
  Do<UseItemOnBuildingUpgrade>("b1", "grove", "hour", false);
  Do<UseItemOnBuildingUpgrade>("b1", "hall", "horn", false);
  Do<UseItemOnBuildingUpgrade>("b1", "hall", "horn", true);
  Do<UseItemOnBuildingUpgrade>("b1", "hall", "moon", true);
  Do<HarvestBuilding>("b1", "grove");
  Do<HarvestBuilding>("b1", "hall");
  Do<MoveBuilding>("b1", "hall", RegionPos(2, 2));
  Do<SetBuildingLevel>("b1", "hall", -1);
  Do<SetBuildingLevel>("b1", "hall", 9);
  Do<UseItemPack>("crate");  // the player has none
  Do<UseItemPack>("wood");   // not a pack
  EXPECT_EQ(Possessions(), before);

  // Ends the upgrade, so that the builder is free and the occupied place is the reason for the
  // next refusal.
  At("hall")->ts = 0;
  EXPECT_FALSE(Do<AddNewBuilding>("b1", "mill", "mill_00", RegionPos(10, 10), true))
      << "a building must not be placed on top of the hall";
  At("hall")->buildingConfigId = "hall_02";
  Do<StartBuildingUpgrade>("b1", "hall", true);  // already at the last level
  // Still only the hall and the grove.
  EXPECT_EQ(LocalPlayerUtils::HomeBase()->buildingData.size(), 2u);
  EXPECT_FALSE(At("hall")->IsUpgrading());
  EXPECT_EQ(Wood(), 50);
  EXPECT_THAT(Sent(0), IsEmpty());
}

TEST_F(RegionCommandsTest, UpgradeIsPaidOnceAndCanBeFinishedAtOnce) {
  int changes = 0;
  Of<BaseManager>().onBaseUpdated += [&](const auto&) { ++changes; };
  EXPECT_TRUE(Do<StartBuildingUpgrade>("b1", "hall", false));
  // The second attempt is refused because the hall is already being upgraded, so the price of 30
  // wood is taken once: 50 - 30 = 20.
  Do<StartBuildingUpgrade>("b1", "hall", false);
  EXPECT_EQ(Wood(), 20);
  EXPECT_EQ(changes, 1);
  EXPECT_THAT(Sent(1), ElementsAre("StartBuildingUpgrade"));
  // The end of the upgrade is counted from the time in the request, not from a second reading of
  // the clock. 5,400,000 ms are 90 minutes.
  EXPECT_EQ(At("hall")->ts, last["nowMS"].Integer() + 5'400'000);

  EXPECT_TRUE(Do<FinalizeBuildingUpgrade>("b1", "hall"));
  EXPECT_THAT(Sent(1), ElementsAre("FinalizeBuildingUpgrade"));
  EXPECT_EQ(last["expectedLevel"].Integer(), 2);
  // The price is about 1 "hc" per minute left, and the tolerance allows for the time that passes
  // between the two commands.
  EXPECT_NEAR(last["expectedCost"].Number(), 90, 9) << "the price must be that of the remaining hour and a half";
  EXPECT_EQ(LocalPlayerUtils::hc(), 99 - last["expectedCost"].Integer());
  EXPECT_EQ(At("hall")->buildingConfigId, "hall_02");
}

TEST_F(RegionCommandsTest, ItemsCanFinishAnUpgrade) {
  LocalPlayerUtils::QuestLog().active = {{.questId = "hall", .giverId = "", .requirements = {}}};
  QuestUtils::OnQuestProgress = [this](const std::string& questId, const std::string& item, std::int32_t level,
                                       std::int32_t) {
    questProgress.push_back(fmt::format("{} {} {}", questId, item, level));
  };
  ASSERT_TRUE(Do<StartBuildingUpgrade>("b1", "hall", false));
  // Takes the start command out of the way, so that the next check lists only the item command.
  Sent(1);
  // One hour off the 90 minutes leaves 30, so the upgrade goes on.
  ASSERT_TRUE(Do<UseItemOnBuildingUpgrade>("b1", "hall", "hour", false));
  EXPECT_TRUE(At("hall")->IsUpgrading());
  EXPECT_THAT(Sent(1), ElementsAre("UseItemOnBuildingUpgrade"));
  ASSERT_TRUE(Do<UseItemOnBuildingUpgrade>("b1", "hall", "hour", true))
      << "a missing item must be bought and used immediately";
  // The second hour exceeds the remaining 30 minutes, so the item command is followed by one that
  // finishes the upgrade at no cost.
  EXPECT_THAT(Sent(2), ElementsAre("UseItemOnBuildingUpgrade", "FinalizeBuildingUpgrade"));
  EXPECT_EQ(last["expectedCost"].Integer(), 0);
  EXPECT_EQ(At("hall")->level, 2);
  EXPECT_THAT(questProgress, ElementsAre("hall Hall 2")) << "quests must count an upgrade that an item has ended";
  // The player starts with two. The first use takes one, and the second use buys its own for 5
  // "hc", so one is left and 99 - 5 = 94.
  EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("hour"), 1);
  EXPECT_EQ(LocalPlayerUtils::hc(), 94);
}

TEST_F(RegionCommandsTest, MissingBuildingCostsCanBeBought) {
  // Leaves 5 of the 50 wood. The mill costs 20, so 15 are missing and are bought at 2 "hc" each.
  Of<Hux::Zentro::InventoryManager>().UseInGame("wood", 45);
  EXPECT_FALSE(Do<AddNewBuilding>("b1", "mill", "mill_00", RegionPos(15, 15), false));
  ASSERT_TRUE(Do<AddNewBuilding>("b1", "mill", "mill_00", RegionPos(15, 15), true));
  EXPECT_EQ(Wood(), 0);
  EXPECT_EQ(LocalPlayerUtils::hc(), 99 - 15 * 2);
  EXPECT_TRUE(At("mill")->IsUpgrading());
  EXPECT_EQ(At("mill")->level, 0);
  ASSERT_TRUE(Do<FinalizeBuildingUpgrade>("b1", "mill")) << "finishing the last half minute must be free";
  EXPECT_EQ(At("mill")->craftList->at(1).craftRecipeId, "beam");
}

TEST_F(RegionCommandsTest, HardCurrencyBuysItemsButNoOtherRequirements) {
  const std::string before = Possessions();
  for (const char* id : {"vault_00", "crypt_00"}) {
    EXPECT_FALSE(Do<AddNewBuilding>("b1", "new", id, RegionPos(15, 15), true)) << id;
  }
  EXPECT_EQ(Possessions(), before);

  // Occupies the builder, which "hc" cannot replace, so the mill is refused although its items
  // could be bought.
  ASSERT_TRUE(Do<StartBuildingUpgrade>("b1", "hall", false));
  EXPECT_FALSE(Do<AddNewBuilding>("b1", "mill", "mill_00", RegionPos(15, 15), true));
  EXPECT_THAT(Sent(1), ElementsAre("StartBuildingUpgrade"));
}

TEST_F(RegionCommandsTest, HarvestKeepsTheFractionForTheNextOne) {
  // 106 seconds at one wood per ten seconds make 10.6: 10 are collected and 0.6 is carried over.
  At("grove")->harvestData->lastHarvestTime = Hux::Time::NowMS() - 106'000;
  ASSERT_TRUE(Do<HarvestBuilding>("b1", "grove"));
  EXPECT_EQ(Wood(), 60);
  EXPECT_THAT(Sent(1), ElementsAre("HarvestBuilding"));
  EXPECT_EQ(last["harvestAmount"].Integer(), 10);
  EXPECT_NEAR(last["leftOver"].Number(), 0.6, 1e-3);
  EXPECT_EQ(last["maxStorage"].Integer(), 100);
  EXPECT_EQ(last["curStorage"].Integer(), 50);
  // The next harvest counts from the time in the request, so the same seconds are not harvested
  // twice.
  EXPECT_EQ(At("grove")->harvestData->lastHarvestTime, last["nowMS"].Integer());
}

TEST_F(RegionCommandsTest, ItemPackGivesItsContents) {
  // A negative use adds one crate, since the player starts with none.
  Of<Hux::Zentro::InventoryManager>().UseInGame("crate", -1);
  ASSERT_TRUE(Do<UseItemPack>("crate"));
  EXPECT_EQ(Wood(), 57);
  EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("crate"), 0);
}

TEST_F(RegionCommandsTest, RepairsTheBaseOnTheMap) {
  using Attribute = WorldShared::EntityAttribute;
  const auto continent = ClientContinentForTest();
  const auto home = EntityForTest(WorldShared::EntityType::Base, "home", {3, 4}, LocalPlayerUtils::uid());
  EXPECT_FALSE(Do<RepairBaseTurrets>(continent)) << "a repair without a base on the map must be refused";
  continent->caches().AddOrUpdate(home);
  // Gives whole minutes, and 0 both for a missing attribute and for less than a minute. The end of
  // a repair is therefore checked with ContainsType.
  const auto left = [&](std::string_view type) {
    std::int64_t ms = 0;
    return WorldShared::EntityAttributeUtils::GetRemainingTime(*continent, *home, type, ms) ? ms / 60'000 : 0;
  };
  constexpr std::int64_t kTwoHours = 7'200'000;
  ASSERT_TRUE(Do<UseItemOnTurretHealth>(continent, kTwoHours, "hour", false));
  EXPECT_NEAR(static_cast<double>(left(Attribute::BASE_TURRET_REPAIR_TS)), 60, 1);
  ASSERT_TRUE(Do<UseItemOnTurretHealth>(continent, kTwoHours / 2, "hour", false));
  EXPECT_FALSE(WorldShared::EntityAttributeUtils::ContainsType(*home, Attribute::BASE_TURRET_REPAIR_TS));
  // Both "hour" items went into the turrets, so this one would have to be bought.
  EXPECT_FALSE(Do<UseItemOnBaseHealth>(continent, kTwoHours, "hour", false))
      << "a repair with an item that the player lacks must be refused";
  ASSERT_TRUE(Do<UseItemOnBaseHealth>(continent, kTwoHours, "hour", true));
  EXPECT_NEAR(static_cast<double>(left(Attribute::BASE_DAMAGE_COOLDOWN)), 60, 1);
  // Two turret commands and one for the base; the refused ones are not sent. Afterwards `last`
  // holds the one for the base.
  Sent(3);
  EXPECT_EQ(last["autoRepair"].Integer(), 0);
  EXPECT_EQ(last["eid"].Text(), "home");
  ASSERT_TRUE(Do<UseItemOnBaseHealth>(continent, kTwoHours / 2, "hour", true));
  Sent(1);
  EXPECT_EQ(last["autoRepair"].Integer(), 1);
  // The inner parentheses keep the commas of the call from splitting the arguments of the macro.
  EXPECT_THAT((QueueAndGetError<UseItemOnBaseHealth>(continent, kTwoHours, "moon", true)),
              HasSubstr("Unable to find Item=moon"));
  EXPECT_THAT((QueueAndGetError<UseItemOnTurretHealth>(continent, kTwoHours, "moon", true)),
              HasSubstr("Unable to find Item=moon"));
}

}  // namespace
}  // namespace Zindle::Region
