/*
 * Taps buildings in a simulated home base and checks what follows: which popup opens and which
 * commands go out. The fixture logs a player in, announces the region and drops the calls made so
 * far. A test then dispatches a click through Tap, and TakeOutcome turns the effects into a list
 * of names. Tests steer the outcome by editing building data, sending baseUpdated messages or
 * blocking game elements. The amounts they expect follow from the rules and the inventory in
 * HomeBaseTest.
 */
#include <gmock/gmock.h>

#include "client/region/BuildingStore.h"
#include "client/region/harvest/HarvesterPopup.h"
#include "client/region/HomeBaseTest.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/startup/UiSetup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;

struct BuildingTapsTest : HomeBaseTest {
  BuildingTapsTest() { Hux::SetUpWindows(); }
  // The manager is a singleton, so an element blocked by one test would stay blocked in the next
  // without this.
  ~BuildingTapsTest() override { FeatureBlockerManager::Instance().ClearAllFlags(); }

  void SetUp() override {
    Login();
    // The login data dates the last harvest at 0, which would leave plenty to collect. Starting
    // from now leaves nothing, so a tap on the grove opens its window. This must follow Login,
    // which provides the building that At looks up.
    At("grove")->harvestData->lastHarvestTime = Hux::Time::NowMS();
    Dispatcher::Dispatch(RegionInitialized{"b1"});
    // Drops the calls made by the login and the region's start, so that the first outcome holds
    // only what the test causes.
    TakeCalls();
  }
  void TearDown() override { Dispatcher::Dispatch(RegionShutdown{}); }

  // Returns the effects of a tap: the window that opens, and the commands that are sent.
  std::vector<std::string> Tap(const char* entityId) {
    Dispatcher::Dispatch(BuildingClicked{entityId});
    return TakeOutcome();
  }
  // Lists the window before the commands, whatever their order in time. Only the popup that Peek
  // returns is named, and it must be open on entry: one that opens during the waits below is not
  // reported.
  std::vector<std::string> TakeOutcome() {
    std::vector<std::string> outcome;
    if (const auto window = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup())) {
      outcome.push_back(window->name);
      Hux::WindowManager::Instance()->CloseAllImmediately();
    }
    // Commands may go out some frames after the tap. Reading the calls too early would miss them
    // here and count them in the next outcome.
    WaitFrames(world, 20);
    EXPECT_TRUE(Until(world, [] { return Hub::Instance()->ApiEndPoint()->IsIdle(); }));
    for (const Call& call : TakeCalls()) {
      constexpr std::string_view kCommands = "/world/zindleCommand/";
      // Keeps the last segment of the path, such as HarvestBuilding, and skips calls that are not
      // commands.
      if (call.path.starts_with(kCommands)) outcome.push_back(call.path.substr(call.path.rfind('/') + 1));
    }
    return outcome;
  }
};

TEST_F(BuildingTapsTest, TapDoesWhatBuildingNeeds) {
  const std::int64_t now = Hux::Time::NowMS();
  EXPECT_THAT(Tap("nowhere"), IsEmpty());
  EXPECT_THAT(Tap("hall"), ElementsAre("AspirationalPopup")) << "an idle hall must open the popup about its levels";
  EXPECT_THAT(Tap("grove"), ElementsAre("HarvesterPopup"));

  // 100 seconds at a TimePerUnit of 10 make 10 wood, which is past the TimeUntilPick of 60 and
  // below the BasketCapacity of 40. The player starts with 50 wood, hence the 60 expected below.
  At("grove")->harvestData->lastHarvestTime = now - 100'000;
  // The blocked tap must also leave the harvest in place, because the same tap collects it once
  // the flags are cleared.
  FeatureBlockerManager::Instance().ToggleGameElement(GameElement::BUILDING_TAP, /*value=*/false);
  EXPECT_THAT(Tap("grove"), IsEmpty());
  FeatureBlockerManager::Instance().ClearAllFlags();
  EXPECT_THAT(Tap("grove"), ElementsAre("HarvestBuilding"));
  EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("wood"), 60);

  // The hall's upgrade takes 5400 seconds, far above the FreeRushSecondsBuilding of 300, so a tap
  // only opens the popup. The 100 seconds set below are under that limit, so the next tap finishes
  // the upgrade.
  At("hall")->StartUpgrade(now, 0);
  EXPECT_THAT(Tap("hall"), ElementsAre("AspirationalPopup"));
  At("hall")->ts = now + 100'000;  // speeding up the last minutes is free
  EXPECT_THAT(Tap("hall"), ElementsAre("FinalizeBuildingUpgrade"));
  EXPECT_EQ(At("hall")->level, 2);
}

TEST_F(BuildingTapsTest, ArmyBuildingsOpenTheirWindows) {
  const DataForTest rows{{"BuildingConfigs.json", R"({
                        "ring_01": {"id": "ring_01", "Level": 1, "BuildingType": "Ring", "BuildingClass": "training"},
                        "post_01": {"id": "post_01", "Level": 1, "BuildingType": "Post", "BuildingClass": "order"},
                        "tent_01": {"id": "tent_01", "Level": 1, "BuildingType": "Tent", "BuildingClass": "commander"},
                        "mast_01": {"id": "mast_01", "Level": 1, "BuildingType": "Mast", "BuildingClass": "buffactivator"}
                      })"},
                         {"global_values.json", "{}"},
                         {"escalating_costs.json", "{}"},
                         {"rush_costs.json", "{}"}};
  Of<BaseManager>().Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1", "uid": 7, "buildingData": [
      {"entityId": "ring", "buildingConfigId": "ring_01", "level": 1},
      {"entityId": "post", "buildingConfigId": "post_01", "level": 1},
      {"entityId": "tent", "buildingConfigId": "tent_01", "level": 1},
      {"entityId": "mast", "buildingConfigId": "mast_01", "level": 1}]})"));
  EXPECT_THAT(Tap("ring"), ElementsAre("ArmyLoadoutUI"));
  EXPECT_THAT(Tap("tent"), ElementsAre("CommanderListPopup"));
  EXPECT_THAT(Tap("mast"), ElementsAre("ItemSelectorPopup"));
  // Blocking an element has two possible results: the ring falls back to its upgrade window, while
  // the post opens nothing at all.
  FeatureBlockerManager::Instance().ToggleGameElement(GameElement::ARMY, /*value=*/false);
  EXPECT_THAT(Tap("ring"), ElementsAre("BuildingUpgradePopup"));
  FeatureBlockerManager::Instance().ToggleGameElement(GameElement::TRADING, /*value=*/false);
  EXPECT_THAT(Tap("post"), IsEmpty());
}

TEST_F(BuildingTapsTest, WorkshopTapCollectsFinishedCraftsFirst) {
  const auto finishCrafts = [] {
    // A ready time of 5 is long past, so both queued crafts are finished. Each gives 1 wood, which
    // takes the player from 50 to 52.
    Of<BaseManager>().Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1", "uid": 7, "buildingData": [
        {"entityId": "mill", "buildingConfigId": "mill_01", "level": 1,
         "craftList": [{"craftRecipeId": "saw", "numQueued": 2, "curDurationMS": 60000, "craftReadyTimestamp": 5}]}]})"));
  };
  finishCrafts();
  EXPECT_THAT(Tap("mill"), ElementsAre("CollectBuildingCrafts")) << "a tap must first collect what is finished";
  EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("wood"), 52);
  EXPECT_THAT(Tap("mill"), ElementsAre("ParallelCraftUI2"));
  // Puts finished crafts back, since the first tap collected them. TapCraftBuilding must then do
  // both things at once, where a plain tap only collects.
  finishCrafts();
  BuildingStore::Instance().TapCraftBuilding("mill");
  EXPECT_THAT(TakeOutcome(), ElementsAre("ParallelCraftUI2", "CollectBuildingCrafts"))
      << "the tutorial also needs the window";
  FeatureBlockerManager::Instance().ToggleGameElement(GameElement::CRAFTING, /*value=*/false);
  EXPECT_THAT(Tap("mill"), IsEmpty());
}

TEST_F(BuildingTapsTest, HarvesterWindowClosesWhenBuildingIsGone) {
  HarvesterPopup::Open(At("grove"));
  ASSERT_TRUE(Until(world, [] { return HarvesterPopup::IsOpen(); }));
  Of<BaseManager>().Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1", "buildingData": []})"));
  EXPECT_TRUE(Until(world, [] { return !HarvesterPopup::IsOpen(); }));
}

TEST_F(BuildingTapsTest, RefusedCommandsChangeNothing) {
  int changes = 0;
  // Kept in a variable so that the same action can be removed again. It refers to a local counter,
  // so it must not stay registered after the test.
  const Hux::Action<> count = [&] { ++changes; };
  BuildingStore::Instance().onChanged += count;
  Dispatcher::Dispatch(StartBuildingUpgrade{"grove", false});  // not enough wood
  Dispatcher::Dispatch(FinalizeBuildingUpgrade{"grove"});      // no upgrade is running
  BuildingStore::Instance().onChanged -= count;
  EXPECT_FALSE(At("grove")->IsUpgrading());
  EXPECT_EQ(At("grove")->level, 1);
  EXPECT_EQ(changes, 2) << "each refusal must refresh the views";
}

TEST_F(BuildingTapsTest, UpgradesWorkBeforeTheTownIsDisplayed) {
  // Makes the store know no buildings, as on the map before the first visit to the town.
  auto& bases = Of<BaseManager>();
  bases.Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1", "buildingData": []})"));
  Dispatcher::Dispatch(RegionInitialized{"elsewhere"});
  // The base has its buildings again, but the store was last set up for another region and must
  // not pick them up. The assertion below stops the test if it does, as the rest would then prove
  // nothing.
  bases.Async("baseUpdated", loginData["bases"][0]);
  ASSERT_FALSE(BuildingStore::Instance().Valid("hall"));

  Dispatcher::Dispatch(ShowBuildingUpgradeUI{"hall"});
  EXPECT_THAT(TakeOutcome(), ElementsAre("BuildingUpgradePopup"));
  // The upgrade costs 30 of the player's 50 wood, so it is accepted although the store does not
  // know the hall.
  Dispatcher::Dispatch(StartBuildingUpgrade{"hall", false});
  EXPECT_THAT(TakeOutcome(), ElementsAre("StartBuildingUpgrade"));
  At("hall")->ts = Hux::Time::NowMS() + 100'000;  // speeding up the last minutes is free
  Dispatcher::Dispatch(FinalizeBuildingUpgrade{"hall"});
  EXPECT_THAT(TakeOutcome(), ElementsAre("FinalizeBuildingUpgrade"));
  EXPECT_EQ(At("hall")->level, 2);
}

}  // namespace
