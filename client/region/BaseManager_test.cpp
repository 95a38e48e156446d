/*
 * Feeds the base manager with server replies and pushes given as JSON text, then checks its
 * records and the events it raises. SetUp logs a player in, whose home base "b1" holds the
 * buildings "hall" and "grove". Push calls Async directly, so its effect can be checked on the
 * next line, while Sync answers later through a callback and needs Until to run the world.
 */
#include "client/region/BaseManager.h"

#include "client/region/BuildingActions.h"
#include "client/region/HomeBaseTest.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct BaseManagerTest : HomeBaseTest {
  void SetUp() override {
    Login();
    bases = &Of<BaseManager>();
  }
  void Push(const char* message, const char* payload) { bases->Async(message, Hux::JSON::Parse(payload)); }

  BaseManager* bases = nullptr;
};

TEST_F(BaseManagerTest, KeepsBasesAfterFailedFetch) {
  int answers = 0;
  const auto count = [&](const BaseManager::BaseList&) { ++answers; };
  // A failed fetch must still call the callback, or a caller waiting for it would hang, and the
  // bases from the login must survive it.
  ReplyWithError("/bases/fetch", "storm");
  bases->Sync(count);
  ASSERT_TRUE(Until(world, [&] { return answers == 1; }));
  EXPECT_TRUE(At("hall"));
  // Of these three entries, "b3" has a number where its list of buildings belongs and 7 is no
  // object at all. Only "b2" can be read, so it becomes the first and thus the home base.
  Reply("/bases/fetch", Hux::JSON::Parse(R"([{"baseId": "b3", "buildingData": 5}, 7, {"baseId": "b2"}])"));
  bases->Sync(count);
  ASSERT_TRUE(Until(world, [&] { return answers == 2; }));
  ASSERT_EQ(bases->Bases().size(), 1u) << "one unreadable town must not affect the others";
  EXPECT_EQ(bases->HomeBase()->baseId, "b2");
}

TEST_F(BaseManagerTest, ForgetsBasesOfPreviousPlayer) {
  Hub::Instance()->Logout();
  world.RunFrames(2);
  // Without bases in the login data and with a failing fetch, nothing can refill the list, so
  // bases found after the second login could only be left over from the first player.
  loginData.Remove("bases");
  ReplyWithError("/bases/fetch", "storm");
  ++uid;
  Login();
  EXPECT_THAT(bases->Bases(), IsEmpty());
  EXPECT_THROW(LocalPlayerUtils::HomeBase(), std::exception);
  // Passes if the push is ignored without an exception while there is no home base.
  Push("base-building-add", R"({"entityId": "hall"})");
}

TEST_F(BaseManagerTest, PushReplacesOnlyKnownBase) {
  std::vector<std::string> updated;
  bases->onBaseUpdated += [&](const auto& base) { updated.push_back(base->baseId); };
  Push("baseUpdated", R"({"baseId": "b9", "buildingData": []})");
  EXPECT_THAT(updated, IsEmpty());
  // The null entry is skipped, which leaves one building, and "b1" keeps its place as the home
  // base.
  Push("baseUpdated", R"({"baseId": "b1", "buildingData": [{"entityId": "hall"}, null]})");
  EXPECT_THAT(updated, ElementsAre("b1"));
  EXPECT_EQ(bases->HomeBase()->buildingData.size(), 1u);
}

TEST_F(BaseManagerTest, ReportsChangesOfBuildings) {
  std::vector<std::string> events;
  const auto record = [&](const char* what) {
    // Copies the pointer "what", because the parameter is gone once record returns, but refers to
    // events, which outlives the pushes.
    return [&events, what](const BaseManager::Building& building) { events.push_back(building->entityId + what); };
  };
  bases->onNewBuilding += [&](const std::string& config, const std::string&) { events.push_back("new " + config); };
  bases->onBuildingFinalized += record(" finalized");
  bases->onAddBuilding += record(" added");
  bases->onBuildingMoved += record(" moved");
  bases->onCraftUpdated +=
      [&](const auto&, const std::string& craft, int count) { events.push_back(craft + std::to_string(count)); };
  Push("base-building-finalized", R"({"entityId": "hall"})");
  Push("base-building-finalized", R"({"entityId": "nowhere"})");
  // With "hall_02" the same push reports only the finalized building, not a new one.
  At("hall")->buildingConfigId = "hall_02";
  Push("base-building-finalized", R"({"entityId": "hall"})");
  Push("base-building-add", R"({"entityId": "grove"})");
  // Neither a move without an entity id nor an unknown message may raise an event.
  Push("base-building-move", "{}");
  Push("base-building-painted", R"({"entityId": "grove"})");
  Push("base-building-collect-craft", R"({"entityId": "grove", "craftId": "plank", "numRedeemed": 3})");
  EXPECT_THAT(events, ElementsAre("new hall_01", "hall finalized", "hall finalized", "grove added", "plank3"));
}

TEST_F(BaseManagerTest, AppliesPushesToBase) {
  int defenders = 0;
  bases->onDefenderChanged += [&] { ++defenders; };
  const auto base = bases->HomeBase();
  Push("base-defender-update", R"({"baseId": "b1", "armyId": "2", "commanderId": "c1"})");
  // An empty army id keeps army "2", whereas the missing commander id below clears the commander.
  Push("base-defender-update", R"({"baseId": "b1", "armyId": "", "commanderId": "c2"})");
  EXPECT_EQ(base->gateArmyId, "2");
  EXPECT_EQ(base->gateCommanderId, "c2");
  Push("base-defender-update", R"({"baseId": "b1"})");
  EXPECT_EQ(base->gateCommanderId, "");
  EXPECT_EQ(defenders, 3);
  Push(
      "base-harvesters-updated",
      R"({"baseId": "b1", "harvesters": [{"entityId": "hall", "lastHarvestTime": 5}, {"entityId": "grove", "lastHarvestTime": 6}]})");
  EXPECT_EQ(At("grove")->harvestData->lastHarvestTime, 6);
  Push(
      "base-crafters-updated",
      R"({"baseId": "b1", "crafters": [{"entityId": "hall", "craftList": [{"craftRecipeId": "plank", "numReady": 2}]}]})");
  EXPECT_EQ(At("hall")->craftList->at(0).numReady, 2);
}

TEST_F(BaseManagerTest, CountsHelpOnce) {
  const char* help = R"({"uid": 7, "eid": "hall", "bid": "b1", "sent": true, "prev": 0, "helps": 1})";
  Push("timer-help", R"({"uid": 8, "eid": "hall", "bid": "b1", "prev": 0, "helps": 1})");
  EXPECT_EQ(At("hall")->timerHelps, 0) << "help for another player must not be counted";
  Push("timer-help", help);
  // Repeats the push with the same "prev" and "helps", so the count must stay at 1.
  Push("timer-help", help);
  EXPECT_EQ(At("hall")->timerHelps, 1);
  EXPECT_TRUE(At("hall")->helpRequested);
}

}  // namespace
