/*
 * Tests the sidebar's slots, and the item providers for marches and rentals, against a small
 * continent with the player's base at {2, 2}. The fixture logs in, creates the store and feeds it
 * the same actions as the game. Tests put armies on the map and read the slots after a tick, while
 * the fixture records the commanders reported as done harvesting. The store is shared between
 * tests, so each test takes its continent away again at the end.
 */
#include <gmock/gmock.h>

#include "client/army/map/ArmyActions.h"
#include "client/army/map/ArmyItems.h"
#include "client/army/map/SidebarStore.h"
#include "client/combat/session/CombatManager.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldActions.h"
#include "engine/core/CountAllocations.h"

namespace {

using enum CmdrDisplayStatus;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;
using WorldShared::EntityType;

// The player's commons has level 3. The map shows their base.
struct SidebarTest : PlayerTest {
  SidebarTest() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<CombatManager>);
    // Describes two buffs worth one slot each. The player starts with neither; Give adds them
    // later.
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
        "max_marches": {"valueType": "abs", "value": 1}, "max_marches_C1": {"valueType": "abs", "value": 1}}})"));
    loginData.Set("buffs", Hux::JSON::Parse("{}"));
  }
  ~SidebarTest() override {
    Dispatcher::UnregisterHandler(this, &SidebarTest::OnStopped);
    // Without a context the store's updates return at once, so later ticks do not touch this
    // test's entities.
    Dispatcher::Dispatch(ContinentContextChanged{});
  }
  void SetUp() override {
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    // The store registers its handlers in its constructor, so it has to exist before the actions
    // below are dispatched.
    SidebarStore::EnsureInstance();
    Put(EntityForTest(EntityType::Base, "home", {2, 2}, 7));
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Dispatcher::Dispatch(WorldReady{});  // another test may have left the map
    // Registered last, so that nothing caused by the setup is recorded.
    Dispatcher::RegisterHandler(this, &SidebarTest::OnStopped);
  }
  void OnStopped(const OnHarvestStopped& action) { stopped.push_back(action.commanderId); }
  void Put(const std::shared_ptr<WorldShared::EntityData>& entity) { context->caches().AddOrUpdate(entity); }
  // The commander's id also serves as the entity's id, so a second call for the same commander
  // updates the army. An empty harvest record is enough to make it count as harvesting.
  void PutArmy(const char* commanderId, HexPos pos, bool isHarvesting) {
    auto army = EntityForTest(EntityType::Army, commanderId, pos, 7, ++changes);
    army->configId = commanderId;
    if (isHarvesting) army->harvestData.emplace();
    Put(army);
  }
  // Ticks first, so the result reflects the latest entities.
  static std::vector<CmdrDisplayStatus> Slots() {
    NoxTimeManager::Instance().OnHuxTick();
    std::vector<CmdrDisplayStatus> slots;
    for (const auto& element : SidebarStore::Instance().GetState()->sidebarElements) slots.push_back(element.status);
    return slots;
  }
  static void Give(const char* buffs) { Hub::Instance()->BuffsManager->Async("add-buffs", Hux::JSON::Parse(buffs)); }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  std::vector<std::string> stopped;
  std::int64_t changes = 0;
  // The commons at level 3 meets the requirement of slot1, which is 3, but not that of slot2,
  // which is 4.
  const DataForTest rules{
      {"BuildingConfigs.json", R"({"commons_03": {"id": "commons_03", "Level": 3, "BuildingType": "Commons"}})"},
      {"CombatStateConfig.json", R"({"short": {"id": "short", "Combat1Seconds": 60}})"},
      {"Unlocks.json", R"({
          "slot1": {"id": "slot1", "RequiredBuildingType": ["Commons"], "RequiredBuildingLevel": [3]},
          "slot2": {"id": "slot2", "RequiredBuildingType": ["Commons"], "RequiredBuildingLevel": [4]}})"}};
};

// Ada takes the one unlocked slot, and Bo takes none because he stands on the base's hex. The
// buffs then raise the counts to 2 unlocked and 1 rented: slots 1 and 2 become idle, slot 3 is for
// rent as 3 < 2 + 2, and slot 4 stays locked.
TEST_F(SidebarTest, ArmiesComeFirstThenFreeThenObtainableSlots) {
  EXPECT_THAT(Slots(), ElementsAre(Idle, Rental, Rental, Unlockable, Locked));
  PutArmy("ada", {5, 5}, /*isHarvesting=*/true);
  PutArmy("bo", {2, 2}, /*isHarvesting=*/false);  // at home
  EXPECT_THAT(Slots(), ElementsAre(Harvesting, Rental, Rental, Unlockable, Locked));
  Give(R"([{"id": "max_marches"}, {"id": "max_marches_C1"}])");
  EXPECT_THAT(Slots(), ElementsAre(Harvesting, Idle, Idle, Rental, Locked));
}

// The army appears while the store is not listening, so it has to be picked up after the return.
TEST_F(SidebarTest, ReturningToTheMapRefreshesSlots) {
  Slots();
  Dispatcher::Dispatch(WorldShutdown{});
  PutArmy("ada", {5, 5}, /*isHarvesting=*/true);
  Dispatcher::Dispatch(WorldReady{});
  EXPECT_EQ(Slots()[0], Harvesting);
}

// The new continent has no armies, which would look like a finished harvest if the store did not
// know that its context is new.
TEST_F(SidebarTest, ArmiesOfThePreviousContinentDisappear) {
  PutArmy("ada", {5, 5}, /*isHarvesting=*/true);
  Slots();
  Dispatcher::Dispatch(WorldShutdown{});
  Dispatcher::Dispatch(ContinentContextChanged{ClientContinentForTest()});
  Dispatcher::Dispatch(WorldReady{});
  EXPECT_EQ(Slots()[0], Idle);
  EXPECT_THAT(stopped, IsEmpty()) << "leaving a continent must not look like the end of a harvest";
}

// Ada goes home and gives up slot 0, and Bo moves up from slot 1. Only Ada may be reported.
TEST_F(SidebarTest, ArmyThatChangesSlotsIsStillHarvesting) {
  PutArmy("ada", {5, 5}, /*isHarvesting=*/true);
  PutArmy("bo", {7, 5}, /*isHarvesting=*/true);
  Slots();
  PutArmy("ada", {2, 2}, /*isHarvesting=*/false);
  EXPECT_EQ(Slots()[0], Harvesting);
  EXPECT_THAT(stopped, ElementsAre("ada"));
}

TEST_F(SidebarTest, BattleCanBeEnteredAsLongAsItIsListed) {
  const auto army = EntityForTest(EntityType::Army, "ada", {5, 5}, 7);
  army->configId = "ada";
  army->combatId = "K-1";
  Put(army);
  const auto battle = std::make_shared<CombatInstanceData>();
  battle->BattleKnobId = army->combatId;
  battle->CombatStateConfigId = "short";
  // The battle began 600 seconds ago, far beyond the 60 seconds of its first phase, yet the slot
  // must show combat while the manager lists it. After its removal the army still carries the
  // combat id, which leaves a potential combat.
  battle->StartTimestamp = Hux::Time::NowMS() - 600'000;
  battle->Players.emplace_back().Uid = 7;
  battle->Players.back().CommanderId = "ada";
  Of<CombatManager>().AddCombat(battle);
  EXPECT_EQ(Slots()[0], Combat);
  Of<CombatManager>().RemoveCombat("K-1");
  EXPECT_EQ(Slots()[0], PotentionalCombat);
}

TEST_F(SidebarTest, UnchangedArmiesCauseNoUpdates) {
  PutArmy("ada", {5, 5}, /*isHarvesting=*/true);
  Slots();
  int notices = 0;
  const engine::Action<> listener([&notices] { ++notices; });
  SidebarStore::Instance().onChanged += listener;
  // A tick without changes must neither allocate nor notify. The reused buffer and the comparison
  // before SetState make this possible.
  EXPECT_EQ(engine::CountAllocations([] { NoxTimeManager::Instance().OnHuxTick(); }), 0);
  EXPECT_EQ(notices, 0);
  // Entities are compared by pointer, so a new record with the same content still causes one
  // notice.
  PutArmy("ada", {5, 5}, /*isHarvesting=*/true);  // another record of the same army
  Slots();
  EXPECT_EQ(notices, 1);
  SidebarStore::Instance().onChanged -= listener;
}

TEST_F(SidebarTest, ArrivedArmyCannotBeSpedUp) {
  PutArmy("ada", {5, 5}, /*isHarvesting=*/false);
  int refusals = 0;
  ArmyMoveSpeedISDP provider("ada", context,
                             [&refusals](const Item* item, const std::string&, bool) { refusals += !item; });
  EXPECT_TRUE(provider.WantsParentClose());
  EXPECT_TRUE(provider.WantsParentClose());
  EXPECT_EQ(refusals, 1);
}

// The item of type A fits rental1 and not rental2. An id that is no rental slot must throw.
TEST_F(SidebarTest, EachRentalSlotHasItsOwnItems) {
  const auto item = engine::ReadRecordText<ConsumableConfigData>(R"({"methods": "consumable_army_slot_rental_A"})");
  EXPECT_TRUE(ArmySlotRentalISDP("rental1").ShouldIncludeItem(item));
  EXPECT_FALSE(ArmySlotRentalISDP("rental2").ShouldIncludeItem(item));
  EXPECT_THROW(ArmySlotRentalISDP("slot1").ShouldIncludeItem(item), std::invalid_argument);
}

}  // namespace
