/*
 * Tests the store from outside: actions are dispatched as the views do it, and the tests count the
 * requests that reach the server and read the resulting state. The fixture logs in a player with
 * three commanders and puts their base on a test continent. Further tests cover the items that
 * shorten the repair of turrets, and the chunk size of the health bar.
 */
#include "client/combat/reports/defense/BaseDefenseConfig.h"
#include "client/combat/reports/defense/BaseDefenseStore.h"
#include "client/combat/reports/defense/TurretHealthISDP.h"
#include "client/region/HomeBaseTest.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/startup/UiSetup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"

namespace BaseDefense {
namespace {

using Attribute = WorldShared::EntityAttribute;
using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityAttributeUtils;

// A player whose gate has 10 health points.
struct BaseDefenseTest : HomeBaseTest {
  BaseDefenseTest() {
    // Everything here must be in place before SetUp calls Login. WorldManager is added because
    // OnRepairGate sends its request through it. The commanders cover full health, a trace of
    // health (0.01, still enough to defend) and none.
    Hux::SetUpWindows();
    config.GameComponents.push_back(Hux::Zentro::CreateManager<WorldManager>);
    loginData.Set("bases", Hux::JSON::Parse(R"([{"baseId": "b1", "uid": 7, "gateCommanderId": "ada", "gateArmyId": "0",
        "buildingData": [{"entityId": "gate", "buildingConfigId": "gate_01", "level": 1}]}])"));
    loginData.Set("commanders", Hux::JSON::Parse(R"([
        {"_id": "1", "commanderId": "ada", "health": 1, "decks": [[]]},
        {"_id": "2", "commanderId": "bo", "health": 0.01, "decks": [[]]},
        {"_id": "3", "commanderId": "cy", "health": 0, "decks": [[]]}])"));
  }
  // The store must exist before ContinentContextChanged is dispatched, or it would miss the
  // action, and the home entity must already be in the caches for UpdateState to find it. The last
  // call discards the requests made so far, so that tests count only their own.
  void SetUp() override {
    BaseDefenseStore::EnsureInstance();
    Login();
    home = EntityForTest(WorldShared::EntityType::Base, "home", {3, 4}, uid);
    continent->caches().AddOrUpdate(home);
    Of<WorldManager>().SetPrimaryContinentContext(continent);
    Dispatcher::Dispatch(ContinentContextChanged{continent});
    TakeCalls();
  }
  // The store outlives the test, so the empty context makes it drop its listener and state before
  // the next one starts.
  void TearDown() override {
    Hux::WindowManager::Instance()->CloseAllImmediately();
    Dispatcher::Dispatch(ContinentContextChanged{});
  }
  // Changes the entity directly, without telling the store, which works because the state reads
  // attributes on each call. With `seconds` 0 the end time is 0; 100 gives now plus 100,000
  // milliseconds. For turret health, `source` is the turret's ID.
  void Set(std::string_view type, double value, int seconds = 0, const char* source = "") {
    const std::int64_t end = seconds == 0 ? 0 : Hux::Time::NowMS() + seconds * 1000LL;
    EntityAttributeUtils::UpdateAttribute(*home,
                                          {std::string(type), value, end, WorldShared::StackType::Add, {}, source});
  }
  int Sent(std::string_view path) {  // waits until all requests are answered, and returns the number of those to `path`
    // Lets some frames pass first, so that a request which starts a little later isn't missed by
    // the idle check. TakeCalls then empties the list, so each result covers only the time since
    // the previous call.
    WaitFrames(world, 20);
    EXPECT_TRUE(Until(world, [] { return Hub::Instance()->ApiEndPoint()->IsIdle(); }));
    return static_cast<int>(std::ranges::count(TakeCalls(), path, &Call::path));
  }
  static bool IsSelectorOpen() {
    const auto window = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup());
    return window && window->name == "ItemSelectorPopup";
  }

  // The numbers fit together: one "hour" item takes 3600 of the 7200 seconds of a turret repair,
  // which is exactly half, and a "horn" only 60.
  const DataForTest rows{
      {"Items.json", R"({"hour": {"id": "hour", "type": 5, "rarity": 1, "calculatedValue": 5, "spriteName": "hour"},
                         "horn": {"id": "horn", "type": 5, "rarity": 1}})"},
      {"Consumables.json", R"({"hour": {"id": "hour", "methods": "turret_speedup", "dataValue": 3600},
                               "horn": {"id": "horn", "methods": "turret_speedup", "dataValue": 60}})"},
      {"BuildingConfigs.json", R"({"gate_01": {"id": "gate_01", "Level": 1, "BuildingType": "Gate",
                                               "BuildingClass": "gate", "BaseHealth": 10}})"},
      {"global_values.json", R"({"BaseTurretFreeRepairSeconds": 7200, "BaseHealthCooldownSeconds": 3600})"},
      {"rush_costs.json", "{}"}};
  const std::shared_ptr<ClientContinentContext> continent = ClientContinentForTest();
  std::shared_ptr<WorldShared::EntityData> home;
};

TEST_F(BaseDefenseTest, OnlyAvailableCommandersWithHealthCanDefend) {
  ASSERT_EQ(BaseDefenseStore::Instance().GetState()->GateCommander->commanderId, "ada");
  // Always saves deck "1", while the login data has deck "0" at the gate. The first save of "ada"
  // is therefore a change, and the second is not.
  const auto save = [&](const char* commander) {
    Dispatcher::Dispatch(SaveDefense{commander, "1"});
    return Sent("/world/zindleCommand/Region/SetBaseDefender");
  };
  EXPECT_EQ(save(""), 0);
  EXPECT_EQ(save("ada"), 1) << "another deck of the current defender must be saved";
  EXPECT_EQ(save("ada"), 0) << "the current defender must not be saved again with the same deck";
  EXPECT_EQ(save("cy"), 0) << "a commander without health must not become the defender";
  // "bo" has health and is free, so the battle alone causes the refusal.
  home->combatId = "siege";
  EXPECT_EQ(save("bo"), 0) << "the defender must not change while the base is in a battle";
  home->combatId.clear();
  const auto army = EntityForTest(WorldShared::EntityType::Army, "army", {9, 9}, uid);
  // An army on the map whose configId is the commander's ID makes that commander busy.
  army->configId = "bo";
  continent->caches().AddOrUpdate(army);
  EXPECT_EQ(save("bo"), 0) << "a commander who is away must not become the defender";
  continent->caches().Remove("army");
  EXPECT_EQ(save("bo"), 1);
  EXPECT_EQ(BaseDefenseStore::Instance().GetState()->GateCommander->commanderId, "bo");
}

TEST_F(BaseDefenseTest, StateIsClearedWithoutABaseOnTheMap) {
  // This continent has no home entity, so UpdateState returns early and the cleared state stays.
  Dispatcher::Dispatch(ContinentContextChanged{ClientContinentForTest()});
  EXPECT_FALSE(BaseDefenseStore::Instance().GetState()->BaseEntity);
}

TEST_F(BaseDefenseTest, GateRepairIsFreeAfterTheCooldown) {
  constexpr std::string_view kRepair = "/world/repairBase/c1";
  const auto tap = [&] {
    Dispatcher::Dispatch(RepairGate{});
    return Sent(kRepair);
  };
  EXPECT_EQ(tap(), 0) << "an undamaged gate must not be repaired";
  // Only the whole part of the damage counts: 10 - 2 = 8.
  Set(Attribute::BASE_DAMAGE, 2.9);
  EXPECT_EQ(BaseDefenseStore::Instance().GetState()->GateHealth(), 8);
  Reply(std::string(kRepair), Json::Table({{"type", "WorldShared.Response"}}));
  // Doesn't wait for the answer, so isBusy is still set when the next tap comes, and the two
  // together send one request.
  Dispatcher::Dispatch(RepairGate{});
  EXPECT_EQ(tap(), 1) << "a second tap must not send another repair before the answer";
  // The reply leaves the test's entity damaged, so once it has arrived another repair is allowed.
  EXPECT_EQ(tap(), 1);
  EXPECT_FALSE(IsSelectorOpen());
  // Only the end time matters for a cooldown, hence the value 0. The tap must now open the item
  // popup instead of sending a request.
  Set(Attribute::BASE_DAMAGE_COOLDOWN, 0, 100);
  EXPECT_EQ(tap(), 0);
  EXPECT_TRUE(IsSelectorOpen());
}

TEST_F(BaseDefenseTest, OnlyUsableItemsRepairTurrets) {
  constexpr int kTwoHours = 7'200;
  Set(Attribute::BASE_TURRET_HEALTH, 0.5, 0, "103");
  // The whole repair time is still ahead, so the progress starts at 0.
  Set(Attribute::BASE_TURRET_REPAIR_TS, 0, kTwoHours);
  TurretHealthISDP provider(continent);
  ItemSelectorSingleProgress::Progress progress;
  const auto currentPercent = [&] {
    provider.OnProgress(progress);
    return progress.CurrentPercent;
  };
  const Item& hour = *WorldRulesFacade::Instance().GetItemConfig("hour");
  const Item& horn = *WorldRulesFacade::Instance().GetItemConfig("horn");
  EXPECT_ANY_THROW(provider.OnSelected(horn, /*needsBuy=*/false)) << "an item that the player lacks must be refused";
  EXPECT_NEAR(currentPercent(), 0, 0.01);
  // Selecting a card only previews its effect in NextPercent: 3600 / 7200 = 0.5. Using the item
  // below moves CurrentPercent there.
  provider.OnCardSelected(hour);
  provider.OnProgress(progress);
  EXPECT_NEAR(progress.NextPercent, 0.5, 0.01);
  provider.OnSelected(hour, /*needsBuy=*/false);
  EXPECT_NEAR(currentPercent(), 0.5, 0.01);
  EXPECT_EQ(Sent("/world/zindleCommand/Region/UseItemOnTurretHealth"), 1);

  // Half of the time is left, which is just what another "hour" covers, so the preview announces
  // completion.
  provider.OnProgress(progress);
  EXPECT_EQ(progress.NextAmount, "ID_COMPLETE_LOWER");
  provider.OnSelected(hour, /*needsBuy=*/false);
  EXPECT_FALSE(BaseDefenseStore::Instance().GetState()->IsAnyTurretDamaged()) << "the repair must show immediately";
}

TEST(BaseDefenseConfigTest, TooManyChunksDoNotFit) {
  BaseDefenseConfig config;
  config.GateHealthBarWidth = 500;
  config.GateHealthChunkPadding = 4;
  // Each chunk gets 500 / 5 = 100, less the padding of 4. With 600 chunks the share is below 1, so
  // the padding leaves nothing.
  EXPECT_EQ(config.ChunkSize(5), 96);
  EXPECT_LE(config.ChunkSize(600), 0);
  EXPECT_LE(config.ChunkSize(0), 0) << "a gate without health must have no chunks";
}

}  // namespace
}  // namespace BaseDefense
