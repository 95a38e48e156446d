/*
 * Checks which menu entries a selected hex offers, in which order, and whether they are enabled.
 * The fixture logs a player in, builds a small continent with a base and makes it the current one.
 * Each test then puts armies, bases or objects on hexes, selects a hex through the dispatcher as
 * the game does, and compares the names of the entries. Entering a continent again starts from an
 * empty one with a new base, so whatever a test needs there must be put in afterwards.
 */
#include "client/ui/hud/radial/MenuUtils.h"

#include <gmock/gmock.h>

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/session/PlayerTest.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/map/ContinentHUD.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using WorldShared::EntityType;
using WorldShared::ObjectType;
using DisableType = MenuItemData::DisableType;

// A base, and what the player finds around it.
struct MenuUtilsTest : PlayerTest {
  void SetUp() override {
    Login();
    // The faction is one of the two keys in the factionData of the grove below.
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    // The store has to be there before At dispatches its first selection.
    SelectionStore::EnsureInstance();
    tracker.Push(ReactiveViewLayer::ViewStateTracker::GameMode::World);
    Enter(false);
  }
  // Dispatches the change without a context, so that the continent of one test does not stay
  // current for the next. The members still exist here, as they are destroyed after this body.
  ~MenuUtilsTest() override { Dispatcher::Dispatch(ContinentContextChanged()); }

  // Replaces both context and base. Pointers from an earlier Put still work but belong to the old
  // continent.
  void Enter(bool isInstanced) {
    context = ClientContinentForTest(32, 4, isInstanced);
    // The base goes in before the dispatch, so whoever reacts to the new context already finds it.
    base = Put(EntityType::Base, "base", {8, 8}, uid);
    Dispatcher::Dispatch(ContinentContextChanged{context});
  }
  // The returned entity is the one in the caches. Tests change it after this call and expect the
  // menu to follow, as with harvestData or the shield.
  std::shared_ptr<WorldShared::EntityData> Put(EntityType type, std::string eid, HexPos pos, std::int64_t owner) {
    const auto entity = EntityForTest(type, std::move(eid), pos, owner);
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  std::shared_ptr<WorldShared::ObjectData> PutObject(ObjectType type, const char* config, HexPos pos) {
    const auto object = ObjectForTest(type, config, pos);
    object->configId = config;
    context->caches().AddOrUpdate(object);
    return object;
  }
  // The entries of the menu for a hex; disabled ones end in a question mark.
  std::vector<std::string> At(HexPos pos) {
    // Starts from no selection, because tests ask for the same hex again after they change the
    // data.
    Dispatcher::Dispatch(ClearSelectionAction());
    Dispatcher::Dispatch(SelectAndCenterOnHex{pos});
    std::vector<std::string> actions;
    for (const MenuItemData& item : ContinentHUD::GetMenuItems(*context)) {
      // A disabled attack reads "AttackObject?", so one list covers names, order and state.
      actions.push_back(item.actionName + (item.enabled ? "" : "?"));
    }
    return actions;
  }

  // Members are set up before SetUp runs, so these rules are in place at login. They come first
  // among the members and are therefore destroyed last. The commons has level 3, between
  // EncampMinCommonsLv 2 and RelocateRandomMinCommonsLv 4, which fits an enabled "EncampHex" and a
  // disabled "TeleportBaseToRandom?" in the first test.
  const DataForTest rules{
      {"RadialMenu.json", R"({"MoveHomeBase": {"id": "MoveHomeBase"}, "WoodObject": {"id": "WoodObject"},
                              "ArmyGoHome": {"id": "ArmyGoHome"}, "HarvestGoHome": {"id": "HarvestGoHome"}})"},
      {"BuildingConfigs.json", R"({"wood_02": {"id": "wood_02", "BuildingClass": "harvester"},
                                   "commons_03": {"id": "commons_03", "Level": 3, "BuildingType": "Commons",
                                                  "BuildingClass": "commons"}})"},
      {"WorldHarvestables.json", R"({
          "grove": {"id": "grove", "factionData": {"Tehlani": {"type": "Wood", "reward": {"type": "inv"}},
                                                   "Kovant": {"type": "Salvage", "reward": {"type": "inv"}}}}})"},
      {"global_values.json", R"({"RelocateRandomMinCommonsLv": 4, "EncampMinCommonsLv": 2, "MinLvToAtk": 1})"},
      {"world_harvesting.json", "{}"},
      {"audio.json", "{}"},
      {"client_config.json", "{}"}};
  ReactiveViewLayer::ViewStateTracker& tracker =
      *engine::SceneObject::Create("Views")->Add<ReactiveViewLayer::ViewStateTracker>();
  std::shared_ptr<ClientContinentContext> context;
  std::shared_ptr<WorldShared::EntityData> base;
};

TEST_F(MenuUtilsTest, EntriesDependOnTheSelectedHex) {
  PutObject(ObjectType::Harvestable, "grove", {14, 14});
  PutObject(ObjectType::Attackable, "camp", {20, 20});
  EXPECT_THAT(At({26, 26}), ElementsAre("MoveBase", "EncampHex"));
  EXPECT_THAT(At({14, 14}), ElementsAre("HarvestObject"));
  EXPECT_THAT(At({20, 20}), ElementsAre("AttackObject"));
  EXPECT_THAT(At(base->pos.next),
              ElementsAre("TeleportBaseToRandom?", "EnterBaseRegion", "ActivateAttackShield", "FrayBrowse"));
  Enter(true);
  EXPECT_THAT(At(base->pos.next), ElementsAre("EnterBaseRegion")) << "the first island must offer nothing else";
  // Leaves the island first, so that the short list below can only come from the tutorial step.
  Enter(false);
  // This refers to the manager's own data, so the changes count at once, without a dispatch.
  NUEData& progress = *Of<NUEDataManager>().Data();
  progress.enabled = true;
  progress.currentStep = NUEUtils::NUE_FREE_PAN_STEP_1;
  EXPECT_THAT(At(base->pos.next), ElementsAre("EnterBaseRegion"))
      << "while looking around in the tutorial, the player may only go home";
  // The same kind of empty hex offered two entries before the tutorial step was set.
  EXPECT_THAT(At({26, 26}), IsEmpty());
}

TEST_F(MenuUtilsTest, EntryIsForTheFirstArmyThatCanDoIt) {
  PutObject(ObjectType::Harvestable, "grove", {14, 14});
  Put(EntityType::Army, "idle", {14, 14}, uid);
  // Only these two armies harvest, while "idle" gets no harvestData.
  for (const char* eid : {"one", "two"}) Put(EntityType::Army, eid, {14, 14}, uid)->harvestData.emplace();
  EXPECT_THAT(At({14, 14}), ElementsAre("ArmyGoHome", "BoostHarvestSpeed"));
  // At returns just names, so the targets are read from the items. This uses the selection that At
  // left behind.
  const auto items = MenuUtils::GetValidMenuItemsForArmy(*context);
  ASSERT_EQ(items.size(), 2u);
  EXPECT_EQ(items[0].targetId, "idle");
  // "idle" comes first but has no harvest to boost, so the entry goes to "one", and "two" is not
  // used.
  EXPECT_EQ(items[1].targetId, "one");
}

TEST_F(MenuUtilsTest, ArmyThatWaitsForARallyCannotBeSentHome) {
  const auto leaderArmy = Put(EntityType::Army, "leader", {14, 14}, uid + 1);
  const auto ownArmy = Put(EntityType::Army, "own", {14, 14}, uid);
  // Both armies are in alliance 5, the one that the group names too.
  leaderArmy->aid = ownArmy->aid = 5;
  auto& group = leaderArmy->groupData.emplace(WorldShared::GroupState::Waiting, 0, 5);
  // The player's army is listed only in the leader's group and carries no groupData itself, so the
  // menu has to find it through the other army.
  group.participants.emplace_back(ownArmy->eid, uid, 0, WorldShared::ParticipantState::Waiting);
  EXPECT_THAT(At({14, 14}), Not(Contains("ArmyGoHome")));
  // Counter-check: with nothing else changed, the entry returns, so it was the place in the rally
  // that held the army back.
  group.participants.clear();
  EXPECT_THAT(At({14, 14}), Contains("ArmyGoHome"));
}

TEST_F(MenuUtilsTest, DisabledFeatureIsGrayOrHidden) {
  PutObject(ObjectType::Attackable, "camp", {20, 20});
  auto& switches = Of<FeatureKillManager>();
  switches.DisableFeature("AttackObject");
  EXPECT_THAT(At({20, 20}), ElementsAre("AttackObject?"));
  EXPECT_EQ(ContinentHUD::GetMenuItems(*context)[0].disableType, DisableType::FeatureKilled);
  // The feature is still disabled at this point, so this also shows that hiding wins over graying
  // out.
  switches.HideFeature("AttackObject");
  EXPECT_THAT(At({20, 20}), IsEmpty());
}

TEST_F(MenuUtilsTest, AnEntryTellsWhyAPlayerCannotBeAttacked) {
  const auto other = Put(EntityType::Base, "other", {20, 20}, uid + 1);
  const auto findDisableType = [&] {
    // Called only to select the hex; its list is not needed.
    At({20, 20});
    return ContinentHUD::GetMenuItems(*context)[0].disableType;
  };
  // The shift needs 64 bits, as it would overflow an int. The result, about 1.1e15, lies far ahead
  // of the present in seconds or milliseconds, so the shield cannot run out during the test.
  other->attributes.push_back({.type = "attack_shield", .data = 1, .expireTS = std::int64_t{1} << 50});
  EXPECT_EQ(findDisableType(), DisableType::Shield);
}

}  // namespace
