/*
 * Tests the views and rules of map objects against small templates and balance tables written for
 * this purpose. The fixture puts records into a context, renders a view of them synchronously and
 * lists the names of its active children, which most tests compare with the expected parts. Tests
 * change a record after storing it and then show it again, so the order of steps within a test
 * matters.
 */
#include <gmock/gmock.h>

#include "client/army/map/ArmyEntityView.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/RulesForTest.h"
#include "client/sdk/hub/Config.h"
#include "client/session/NoxTimeManager.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/BaseViewComponent.h"
#include "client/world/map/objects/GarrisonTowersView.h"
#include "client/world/map/objects/ObjectViewComponent.h"
#include "client/world/map/objects/WorldMapConfig.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/PathUtils.h"
#include "client/world/map/SectorView.h"
#include "engine/assets/ContentTest.h"
#include "engine/core/Time.h"
#include "engine/render/MeshFilter.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::ObjectType;
using WorldShared::ParticipantState;

constexpr std::int64_t kSomebody = 55;
// Times on either side of the present, whatever the clock says, so that marches are under way and
// cooldowns are clearly over or still running.
constexpr std::int64_t kLongAgo = 1, kFarAhead = 9'000'000'000'000;

struct MapObjectsTest : engine::ContentTest {
  MapObjectsTest() {
    for (const char* name :
         {"pce_tl_base_01_pre", "pce_tl_cmdTent_01_pre", "pce_tl_cmdTent_Rally_01_pre", "pce_hexNPCLevel_pre",
          "pce_hextier_pre", "pce_tehlani_npc_crate_01_pre", "env_world_dirt_1hex_pre", "env_world_dirt_7hex_pre",
          "ui3d_shield_01_pre", "pce_hexNewBaseLevel_pre", "vfx_walker_explosion_pre", "Walker", "Rider"}) {
      // Each template has the Level_loc that BaseViewComponent binds its level model to.
      Write(std::string("templates/") + name + ".json", R"({"kids": {"Level_loc": {}, "Camp": {}}})");
    }
    // The stages must come before Level_loc, since BaseViewComponent switches the first four
    // children by index.
    Write("templates/pce_tl_npc_rally.json", R"({"kids": {"S0": {}, "S1": {}, "S2": {}, "S3": {}, "Level_loc": {}}})");
    Write("templates/Grove.json", R"({"kids": {"active": {}, "inactive": {}, "cooldown": {}}})");
  }

  std::shared_ptr<EntityData> Put(EntityType type, std::string eid, HexPos pos, std::int64_t uid = kSomebody) {
    auto entity = EntityForTest(type, std::move(eid), pos, uid);
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  std::shared_ptr<WorldShared::ObjectData> Put(ObjectType type, std::string row, HexPos pos) {
    auto object = ObjectForTest(type, "object", pos);
    // The row serves as both ids, so that the same helper works for camps, whose commander is
    // looked up, and for harvestables.
    object->configId = object->commanderId = std::move(row);
    context->caches().AddOrUpdate(object);
    return object;
  }

  // Renders a view under the fixture's parent and returns its object. Prefabs are loaded
  // synchronously, so the models can be examined right away. The name is the same each time, and a
  // later call updates the view already there: the sector test goes on reading the pointer from
  // its first call.
  template <class View>
  SceneObject* Show(typename View::Properties props) {
    ViewContext::RenderHierarchy(ViewContext::Element<View>("View", std::move(props), View::Flags::LoadPrefabSync),
                                 parent, {{"continentContext", context}});
    return parent->Find("View");
  }
  // Lists active direct children in their order. Deeper ones need a call of their own, as for the
  // parts of a model.
  static std::vector<std::string> ShownIn(const SceneObject& object) {
    std::vector<std::string> names;
    for (const auto& child : object.Children()) {
      if (child->IsActive()) names.push_back(child->Name());
    }
    return names;
  }

  // Numbers that the tests depend on: bases below level 3 are shielded, garrisons grow at 2, 4 and
  // 6 defenders, and bonus loot needs commander levels 5, 10 and 10. As members are initialized in
  // order of declaration, these tables are in place before the context is created.
  const DataForTest rules{{"Commanders.json", R"({"bandit": {"faction": "RTehlani", "worldPrefab": "Walker"},
                              "scout": {"travelPrefab": "Rider"}})"},
                          {"WorldHarvestables.json", R"({
          "grove": {"factionData": {"Tehlani": {"reward": {}, "prefab": "Grove"}, "Kovant": {"reward": {}, "prefab": "Grove"},
                                    "": {"reward": {}, "prefab": "Grove"}}},
          "bare": {"factionData": {"Tehlani": {"reward": {}}, "Kovant": {"reward": {}}}}})"},
                          {"CommonsToObjectLevelConfig.json",
                           R"({"1": {"wmBasePrefabTehlani": "pce_tl_base_01_pre", "wmShieldScale": 1.5}})"},
                          {"global_values.json", R"({"MinLvToBeAtkd": 3, "WMPlayersPerGarrisonLevel": [2, 4, 6]})"},
                          {"sacred_sites.json", "{}"},
                          {"world_harvesting.json", R"({"minCommanderLevels": [5, 10, 10]})"}};
  std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  SceneObject* parent = SceneObject::Create("Map");
};

TEST_F(MapObjectsTest, OnlyHexOwnerIsVisibleAmongRestingArmies) {
  const auto firstArmy = Put(EntityType::Army, "first", {3, 3});
  const auto second = Put(EntityType::Army, "second", {3, 3});
  const auto base = Put(EntityType::Base, "base", {8, 8});
  // The first army arrived one tick earlier and therefore holds the hex, which hides the second.
  firstArmy->pos.prevTS = firstArmy->pos.nextTS = kLongAgo;
  second->pos.prevTS = second->pos.nextTS = kLongAgo + 1;
  EXPECT_TRUE(WorldViewUtils::IsVisible(*context, *firstArmy));
  EXPECT_FALSE(WorldViewUtils::IsVisible(*context, *second));
  // A previous position other than the next one turns the resting army into a marching one.
  second->pos.prev = {4, 4};
  EXPECT_TRUE(WorldViewUtils::IsVisible(*context, *second)) << "a marching army must be visible";
  // An army has size 0, so an empty hex needs a different answer, -1.
  EXPECT_EQ(WorldViewUtils::GetObjectSizeAt(*context, {3, 3}), 0);
  EXPECT_EQ(WorldViewUtils::GetObjectSizeAt(*context, {8, 8}), 1);
  EXPECT_EQ(WorldViewUtils::GetObjectSizeAt(*context, {1, 1}), -1);
}

TEST_F(MapObjectsTest, BattleStatusFollowsThePhases) {
  const CombatStateConfig phases{
      .PreviewSeconds = 10, .Combat1Seconds = 60, .Combat2Seconds = 60, .OvertimeSeconds = 30};
  // The phases end at 10, 70, 130 and 160 seconds, and a boundary belongs to the phase that
  // follows: 9 is still the preview, 10 is already combat, 130 is overtime, and at 160 no status
  // is left.
  const auto status = [&](int elapsed) { return WorldViewUtils::GetCombatStatus(phases, elapsed); };
  EXPECT_EQ(status(9), "ID_UI_BATTLE_DETAILS_STATUS_STARTS_IN");
  EXPECT_EQ(status(10), "ID_UI_BATTLE_DETAILS_STATUS_ENDS_IN");
  EXPECT_EQ(status(130), "ID_UI_BATTLE_DETAILS_STATUS_OVERTIME");
  EXPECT_EQ(status(160), "");
  EXPECT_EQ(WorldViewUtils::GetCombatStatus(""), "ID_PENDING");
}

TEST_F(MapObjectsTest, RewardsAreCountedAndSortedForDisplay) {
  EntityData army;
  const RedeemerObject any;
  const std::vector<const RedeemerObject*> bonus{nullptr, &any, &any, &any};
  // The counts fit the limits 5, 10 and 10 paired with the list in order. Level 9 reaches just the
  // first, whose bonus is null; level 10 reaches all three, two of which have a bonus. The fourth
  // entry has no limit and isn't counted.
  for (const auto& [level, count] : {std::pair{9, 0}, {10, 2}, {4, 0}}) {
    army.level = level;
    EXPECT_EQ(WorldViewUtils::GetBonusLootDisplayCount(army, bonus), count) << level;
  }
  // Listed out of display order, so that the sort has to move them.
  std::vector<RedeemerObject> goods{{"inv", "nail", 1}, {"res", "pvp", 1}, {"inv", "sc", 1}, {"inv", "base_wood", 1}};
  // The comparison returns a negative number if the first comes before the second, whereas sort
  // expects a bool.
  std::ranges::sort(goods,
                    [](const auto& a, const auto& b) { return WorldViewUtils::CompareStealableGoods(a, b) < 0; });
  std::string order;
  for (const RedeemerObject& good : goods) order += good.data + " ";
  EXPECT_EQ(order, "sc base_wood pvp nail ");
}

TEST_F(MapObjectsTest, CampsShowTheirLootAndCanBeTapped) {
  const auto camp = Put(ObjectType::Attackable, "bandit", {3, 3});
  const SceneObject* view = Show<ObjectViewComponent>({.data = camp});
  EXPECT_THAT(ShownIn(*view), ElementsAre("LevelIndicator", "Model", "Dirt", "LootCrate"));
  const SceneObject* model = view->Find("Model");
  // The offset is chosen by the faction in the commander's row, here the bandit's.
  EXPECT_EQ(model->Position(), HexGrid::HexToWorld({3, 3}) + WorldViewUtils::GetNPCModelOffset("RTehlani"));
  EXPECT_EQ(model->Get<WorldObjectComponent>()->id, "object");

  // With an unknown commander the camp still has a model and a level, but neither dirt nor loot,
  // and the problem is logged.
  camp->commanderId = "nobody";
  EXPECT_THAT(ShownIn(*Show<ObjectViewComponent>({.data = camp})), ElementsAre("LevelIndicator", "Model"));
  EXPECT_THAT(log.TakeText(), testing::EndsWith("Failed to find commanderId=nobody\n"));
}

TEST_F(MapObjectsTest, HarvestablesShowWorkersAndCooldown) {
  const auto grove = Put(ObjectType::Harvestable, "grove", {3, 3});
  const SceneObject* view = Show<ObjectViewComponent>({.data = grove});
  EXPECT_THAT(ShownIn(*view), ElementsAre("Model", "Dirt", "QuantityIndicator"));
  // The children of the Grove template stand for its states, of which one at a time is active.
  // Nobody works here yet.
  EXPECT_THAT(ShownIn(*view->Find("Model")), ElementsAre("inactive"));

  // An army on the same hex is enough to make the harvestable active; nothing else links the two.
  const auto army = Put(EntityType::Army, "army", {3, 3});
  view = Show<ObjectViewComponent>({.data = grove});
  EXPECT_THAT(ShownIn(*view), IsSupersetOf({"CommanderHarvestBldg"}));
  EXPECT_THAT(ShownIn(*view->Find("Model")), ElementsAre("active"));

  // The cooldown takes precedence: the army is still there, yet the model no longer looks active.
  grove->refreshTS = kFarAhead;
  // Even an empty group makes this a rally, which has a different building.
  army->groupData.emplace();
  view = Show<ObjectViewComponent>({.data = grove});
  EXPECT_THAT(ShownIn(*view), IsSupersetOf({"CommanderHarvestRallyBldg"}));
  EXPECT_THAT(ShownIn(*view->Find("Model")), ElementsAre("cooldown"));
  grove->refreshTS = kLongAgo;
  // The view isn't shown again here, so the tick by itself must notice that the cooldown is over.
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_THAT(ShownIn(*view->Find("Model")), ElementsAre("active"));
}

TEST_F(MapObjectsTest, HarvestableWithoutAModelKeepsItsOtherParts) {
  const auto bare = Put(ObjectType::Harvestable, "bare", {3, 3});
  // A missing prefab must cost the view its model and nothing more.
  EXPECT_THAT(ShownIn(*Show<ObjectViewComponent>({.data = bare})), IsSupersetOf({"Dirt"}));
  EXPECT_EQ(log.TakeText(), "No WM prefab found for harvestable id= bare\n");
}

TEST_F(MapObjectsTest, LowLevelBasesHaveAShield) {
  const auto base = Put(EntityType::Base, "base", {3, 3});
  // A new base has no level attribute and no shield of its own, so this shield comes from the
  // minimum level. Its scale is that of level 1 in the table.
  const SceneObject* view = Show<BaseViewComponent>({.data = base});
  EXPECT_THAT(ShownIn(*view), ElementsAre("Model", "Garrisons", "Shield"));
  EXPECT_EQ(view->Find("Shield")->LocalScale(), engine::Vector3(1.5f));
  EXPECT_TRUE(view->Find("Model/Level_loc/LevelModel"));
  // Level 3 equals the minimum, which is enough to be attacked, so the shield goes.
  WorldShared::Give(*base, WorldShared::EntityAttribute::COMMONS_LEVEL, 3);
  EXPECT_THAT(ShownIn(*Show<BaseViewComponent>({.data = base})), Not(testing::Contains("Shield")));

  using State = BaseViewComponent::BaseHealthState;
  // Neither health nor damage is set yet. The two must not count as equal, which would be Zeroed.
  EXPECT_EQ(BaseViewComponent::GetState(*context, *base), State::Healthy);
  WorldShared::Give(*base, WorldShared::EntityAttribute::BASE_MAX_HEALTH, 100);
  // The damage values replace each other: if they added up, the last would be 101 rather than the
  // maximum of 100, and the state would be Damaged.
  for (const auto& [damage, state] : {std::pair{0, State::Healthy}, {1, State::Damaged}, {100, State::Zeroed}}) {
    WorldShared::Give(*base, WorldShared::EntityAttribute::BASE_DAMAGE, damage);
    EXPECT_EQ(BaseViewComponent::GetState(*context, *base), state) << damage;
  }
}

TEST_F(MapObjectsTest, OutpostsCrumbleAsTheirDefendersFall) {
  // The owner's id makes this a base of the computer, the kind whose model has stages.
  const auto outpost = Put(EntityType::Base, "outpost", {3, 3}, WorldShared::CombatUtils::kNPCUID);
  outpost->groupData.emplace().participants.resize(9);
  // With nine defenders a third is 3, so 2 is the last count of the intact stage, and 3, 6 and 9
  // are the first counts of the others.
  for (const auto& [done, part] : {std::pair{2, "S0"}, {3, "S1"}, {6, "S2"}, {9, "S3"}}) {
    // Defeated participants stay so from one round to the next, which works because the counts
    // rise.
    for (int i = 0; i < done; ++i) {
      outpost->groupData->participants[i].state = ParticipantState::Defeated;
    }
    const SceneObject* view = Show<BaseViewComponent>({.data = outpost});
    // Level_loc is the fifth child and must stay active at each stage.
    EXPECT_THAT(ShownIn(*view->Find("Model")), ElementsAre(part, "Level_loc"));
  }
  WorldShared::EntityData fresh;
  // A third of two rounds down to 0, and any count reaches twice that. Without its own check for
  // 0, this outpost would look badly damaged.
  fresh.groupData.emplace().participants.resize(2);
  EXPECT_EQ(BaseViewComponent::GetNPCBaseVisualState(fresh), 0) << "an outpost with two defenders must look intact";
}

TEST_F(MapObjectsTest, MoreDefendersHaveStrongerTowers) {
  using WorldShared::EntityFaction;
  EXPECT_EQ(GarrisonTowersView::GetGarrisonPrefab(EntityFaction::Tehlani, 3), "pce_tl_baseReinforcements_Light");
  EXPECT_EQ(GarrisonTowersView::GetGarrisonPrefab(EntityFaction::Kovant, 9), "pce_kovant_baseReinforcements_Heavy");
  // One defender is below the first threshold, so there is no model, and the error is logged.
  EXPECT_EQ(GarrisonTowersView::GetGarrisonPrefab(EntityFaction::Tehlani, 1), "");
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("No prefabs for garrison level: 0"));
}

TEST_F(MapObjectsTest, RestingArmyHasATentAndMarchingArmyARider) {
  const auto army = Put(EntityType::Army, "army", {3, 3});
  // The scout's row has a travel model, which the march below needs.
  army->configId = "scout";
  EXPECT_THAT(ShownIn(*Show<StaticArmyEntityView>({.entityData = army})), ElementsAre("CommanderHarvestBldg"));

  // Departure lies in the past and arrival far ahead, so the army is on its way at any time the
  // test runs.
  army->pos = {{0, 0}, {10, 0}, kLongAgo, kFarAhead};
  army->groupData.emplace().participants.resize(8);
  const SceneObject* rider = Show<ArmyEntityView>({.entityData = army})->Find("PlayerCommander");
  // Eight armies take part, but no more than five ride along with the leader.
  EXPECT_EQ(rider->Find("RallyMembers")->ChildCount(), 5u);
  EXPECT_EQ(rider->Get<WorldObjectComponent>()->id, "army");
  // The exact point depends on the clock, so the test checks that it lies strictly between the two
  // hexes.
  const engine::Vector3 halfwayPoint = PathUtils::CalcCurrentWorldPosition(*context, *army);
  EXPECT_GT(halfwayPoint.x, 0);
  EXPECT_LT(halfwayPoint.x, HexGrid::HexToWorld({10, 0}).x);
  EXPECT_EQ(halfwayPoint.y, 0);
  // The rider was placed slightly before the point was calculated, so the two are compared with a
  // tolerance.
  EXPECT_TRUE(engine::Near(rider->Position(), halfwayPoint));
  // Both hexes lie in one row, which runs along the world's x axis.
  EXPECT_TRUE(engine::Near(rider->Forward(), {1, 0, 0}));
}

TEST_F(MapObjectsTest, RallyMembersRideWithTheirOwnCommanders) {
  // The guide has a mesh but no row among the commanders, so a rider has to be found by the name
  // of the mesh.
  for (const char* rider : {"scout", "guide"})
    Write("meshes/Riders/" + std::string(rider) + ".json", R"([{"shape": "Cube"}])");
  Write("templates/Rider.json", R"({"kids": {"Saddle": {"CommanderRider": {}}}})");
  // The fixture has already written a Rider template without a saddle. Reloading makes the new one
  // and the meshes take effect.
  engine::resources::Reload();
  const auto riderOf = [](const SceneObject& mount) {
    const auto* filter = mount.Find("Saddle")->Get<engine::MeshFilter>();
    // A saddle without a mesh is an expected outcome, not an error, so it gets a name that can be
    // compared.
    return filter->mesh ? filter->mesh->Name() : "nobody";
  };
  const auto leader = Put(EntityType::Army, "leader", {3, 3});
  const auto mate = Put(EntityType::Army, "mate", {3, 3});
  leader->configId = "scout";
  mate->configId = "guide";
  leader->pos = {{0, 0}, {10, 0}, kLongAgo, kFarAhead};
  auto& members = leader->groupData.emplace().participants;
  // The group includes the leader itself, as well as an army that isn't in the caches.
  for (const char* eid : {"leader", "mate", "unknown"})
    members.emplace_back(eid, kSomebody, kLongAgo, ParticipantState::Waiting);
  const SceneObject* mount = Show<ArmyEntityView>({.entityData = leader})->Find("PlayerCommander");
  EXPECT_EQ(riderOf(*mount), "scout");
  const SceneObject* others = mount->Find("RallyMembers");
  // The leader isn't repeated among the others. The count is asserted because the next lines
  // access both children.
  ASSERT_EQ(others->ChildCount(), 2u);
  EXPECT_EQ(riderOf(*others->Child(0)), "guide");
  // An army that can't be found still has a mount, but nobody rides it.
  EXPECT_EQ(riderOf(*others->Child(1)), "nobody");
}

TEST_F(MapObjectsTest, SectorsRenderAgainOnlyForNewRecordsOrAnotherAlliance) {
  const auto sector = std::make_shared<WorldShared::SectorData>();
  sector->entities["base"] = Put(EntityType::Base, "base", {3, 3});
  sector->entities["army"] = Put(EntityType::Army, "army", {1, 1});
  sector->objects["object"] = Put(ObjectType::Attackable, "bandit", {0, 3});
  const SceneObject* view = Show<SectorView>({.sectorData = sector});
  // The sector's army isn't among the models of the entities.
  EXPECT_THAT(ShownIn(*view->Find("Entities")), ElementsAre("base"));
  EXPECT_THAT(ShownIn(*view->Find("Objects")), ElementsAre("object"));

  Show<SectorView>({.sectorData = sector, .cameraMode = WorldCameraMode::Strategy});
  EXPECT_THAT(ShownIn(*view->Find("Entities")), IsEmpty()) << "from afar, marks must replace the models";
  EXPECT_THAT(ShownIn(*view->Find("Objects")), IsEmpty());
  Show<SectorView>({.sectorData = sector});

  // Copied before the original is cleared, so this record still has the object and differs from
  // the first in identity.
  const auto newer = std::make_shared<WorldShared::SectorData>(*sector);
  // Changes the record in place. The view compares the record itself, so it must go on showing the
  // object it read earlier.
  sector->objects.clear();
  Show<SectorView>({.sectorData = sector});
  EXPECT_THAT(ShownIn(*view->Find("Objects")), ElementsAre("object")) << "a known record must not be read again";
  // The same record with another alliance forces a new reading, which reveals that the object is
  // gone.
  Show<SectorView>({.sectorData = sector, .allianceId = 7});
  EXPECT_THAT(ShownIn(*view->Find("Objects")), IsEmpty()) << "another alliance must change the colors";
  newer->entities.clear();
  Show<SectorView>({.sectorData = newer});
  EXPECT_THAT(ShownIn(*view->Find("Entities")), IsEmpty());
}

TEST_F(MapObjectsTest, PlayersCannotChooseTheColorThatTellsFriendFromFoe) {
  const auto base = Put(EntityType::Base, "base", {3, 3});
  base->playerName = "Ada";
  base->allianceTag = "REED";
  const std::string plainName = WorldViewUtils::GetColoredDisplayName(*base);
  EXPECT_THAT(plainName, testing::HasSubstr("[REED] Ada"));
  // A color code typed into the name must be dropped, so that the result equals that for the plain
  // name, color included.
  base->playerName = "[00AAFF]Ada";
  EXPECT_EQ(WorldViewUtils::GetColoredDisplayName(*base), plainName);
}

TEST_F(MapObjectsTest, CampsExplodeOnlyWhenBeaten) {
  const engine::time::FixedStep step{3};
  const auto sector = std::make_shared<WorldShared::SectorData>();
  const auto empty = std::make_shared<WorldShared::SectorData>();
  const auto camp = Put(ObjectType::Attackable, "bandit", {0, 3});
  // Keeps the camp from expiring, so that its disappearance has no other cause than those tested.
  camp->expireTS = kFarAhead;
  sector->objects["object"] = camp;
  // The order matters: an explosion left over from a beaten camp could otherwise be found in the
  // round that must have none.
  for (const bool isBeaten : {false, true}) {  // false: the camp only goes out of sight
    Show<SectorView>({.sectorData = sector});
    world.RunFrame();
    // Tells the caches that the camp has vanished from an active sector, which counts as a defeat.
    // In the other round the caches still know it when the view drops it.
    if (isBeaten) context->caches().Update(*context, sector.get(), *empty, /*isActive=*/true);
    Show<SectorView>({.sectorData = empty});
    EXPECT_EQ(world.Find("vfx_walker_explosion_pre(Clone)") != nullptr, isBeaten);
  }
}

TEST_F(MapObjectsTest, MarchLineColorDependsOnOwnerAndIntent) {
  WorldMapConfig config;
  // Three different colors, so that a mix-up of owner or intent can't go unnoticed.
  config.EnemyDefaultColor = {1, 0, 0};
  config.LocalIncomingAttackColor = {0, 1, 0};
  config.AllyGoHomeColor = {0, 0, 1};
  using Type = WorldMapConfig::LineType;
  using Owner = WorldMapConfig::LineOwner;
  const auto color = [&](Type type, Owner owner) { return config.GetMarchLineColorAndTexture(type, owner).color; };
  EXPECT_EQ(color(Type::AttackIncomingOnLocal, Owner::Enemy), config.LocalIncomingAttackColor);
  // The player's own line keeps the default color even for a type that is highlighted for enemies.
  EXPECT_EQ(color(Type::AttackIncomingOnLocal, Owner::Local), config.LocalDefaultColor);
  EXPECT_EQ(color(Type::GoHome, Owner::Ally), config.AllyGoHomeColor);
  // A type without a color of its own for enemies falls back to their default.
  EXPECT_EQ(color(Type::RallyAttack, Owner::Enemy), config.EnemyDefaultColor);
}

}  // namespace
