/*
 * Tests the home base scene from building data and dispatched actions to the objects that the
 * player sees. The fixture writes small templates and rules, logs in and starts the region;
 * ShowTown then renders the whole view, while some tests add just one component instead. Positions
 * follow from a grid whose cells are 2 units wide. Changes reach rendered views after some frames,
 * so most checks on them run frames first.
 */
#include <gmock/gmock.h>

#include "client/progression/campaign/CampaignActions.h"
#include "client/region/BuildingPlacementButtons.h"
#include "client/region/data/LocalGateUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/HomeBaseTest.h"
#include "client/region/RegionControllerView.h"
#include "client/region/scene/BuildingBlockerManager.h"
#include "client/region/scene/CraftEntityInfo.h"
#include "client/region/scene/GateBehavior.h"
#include "client/region/scene/GroundCoverManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/region/scene/TownGround.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "engine/assets/ContentTest.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "toolkit/controls/Button.h"
#include "toolkit/text/Label.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;
using testing::UnorderedElementsAre;

// Counts how often a model was given its building's data.
struct UpdateCounter : BuildingViewBehaviour {
  // Shared by all models and never reset, so a test must compare it with an earlier value and not
  // with zero.
  static inline int updates = 0;
  void SetBuildingData(const std::shared_ptr<BuildingData>&) override { ++updates; }
};
REGISTER_CLASS(UpdateCounter, BuildingViewBehaviour);

// Members such as the rules are set up before the constructor's body, and both come before SetUp
// logs in.
struct TownSceneTest : HomeBaseTest, engine::OwnContentForTest {
  TownSceneTest() {
    // Has to be in the list before the login in SetUp, since the test of gate repairs uses this
    // manager.
    config.GameComponents.push_back(Hux::Zentro::CreateManager<WorldManager>);
    Write("text/preferences_key.txt", "key");
    // Both buildings use this model. The collider lets a test see whether the model can be hit,
    // and the container's offset of 1 along x shows up in the position of the level badge.
    Write("templates/Hut.json",
          R"({"BoxCollider": {}, "UpdateCounter": {}, "kids": {"UpgradeIndicatorContainer": {"pos": [1, 0, 0]}}})");
    Write("templates/Scaffold.json", "{}");
    Write("templates/ui3d_LevelIndicator_02_pre.json",
          R"({"kids": {"UpgradeGreen": {}, "UpgradeYellow": {}, "Number": {"Label": ""}}})");
    // The two ship templates have no child names in common, so a child's name reveals which of
    // them was used.
    Write("templates/Ship_01.json",
          R"({"kids": {"ActiveContainer": {"MeshRenderer": {}}, "InactiveContainer": {"MeshRenderer": {}}}})");
    Write("templates/Ship_02.json", R"({"kids": {"Sails": {}}})");
    Write("templates/Perch.json", R"({"MeshRenderer": {}, "kids": {"Light": {}}})");
    // Defines the buff with a value of 1 as part of the login data; the perch test later turns it
    // on and off by its id.
    loginData.Set("buffs_set",
                  Hux::JSON::Parse(R"({"userBuffs": {"max_marches_C1": {"valueType": "abs", "value": 1}}})"));
    Write("templates/Prefabs/Region/RegionGridPrefab.json", "{}");
    Write(
        "templates/Prefabs/Region/RegionGridCursor.json",
        R"({"kids": {"inner": {"kids": {"GridCursor": {}}}, "outer": {"kids": {"GridCursor": {}}}, "arrowGroup": {}}})");
  }
  void SetUp() override {
    BuildingStore::EnsureInstance();
    Login();
    // Comes after the login, which supplies the buildings that the region shows.
    Dispatcher::Dispatch(RegionInitialized{"b1"});
  }
  void TearDown() override {
    // Clears a selection that a test left open, so that it can't affect the next test.
    Dispatcher::Dispatch(SetBuildingSelectState{});
    Dispatcher::Dispatch(RegionShutdown());
  }

  // Prefabs load synchronously here, so a fixed number of frames is enough for the tree to be
  // complete.
  void ShowTown() {
    ViewContext::RenderHierarchy(
        ViewContext::Element<RegionControllerView>("Town", {}, ViewContext::Flags::LoadPrefabSync), town);
    world.RunFrames(3);
  }
  SceneObject* Find(const std::string& path) const { return town->Find("Town/" + path); }
  // Lists direct children only, and leaves out inactive ones: a hidden part and a missing part
  // look the same to the caller.
  std::vector<std::string> ShownOf(const std::string& building) const {
    std::vector<std::string> names;
    for (const auto& part : Find("Buildings/" + building)->Children()) {
      if (part->IsActive()) names.push_back(part->Name());
    }
    return names;
  }

  // The hall covers 3 cells along x and 2 along z and can be upgraded; the grove covers 2 by 2 and
  // has no next level. The region objects share the locator `bay`, so their ids differ from the
  // locator's name and the lookup must go through `prefabLocatorId`.
  const DataForTest sceneRules{
      {"Items.json", R"({"wood": {"id": "wood", "type": 1}, "sc": {"id": "sc"}})"},
      {"BuildingConfigs.json", R"({
        "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "BuildingClass": "commons", "Footprint": "3|2",
                    "PrefabId": "Hut", "UpgradePrefabId": "Scaffold", "CanMove": true, "UpgradesTo": "hall_02",
                    "duration": 60, "spends": [{"type": "inv", "data": "wood", "quantity": 30}]},
        "hall_02": {"id": "hall_02", "Level": 2, "BuildingType": "Hall", "BuildingClass": "commons", "Footprint": "3|2",
                    "PrefabId": "Hut"},
        "grove_01": {"id": "grove_01", "Level": 1, "BuildingType": "Grove", "BuildingClass": "storage", "CanMove": true,
                     "Footprint": "2|2", "PrefabId": "Hut"}})"},
      {"client_config.json", R"({"RegionConfig": {"BaseOriginX": 1, "BaseOriginY": 1, "InitialBaseBoundsX": 20,
                                                  "InitialBaseBoundsY": 20}})"},
      {"RegionLocatorConfig.json",
       R"({"bay": {"id": "bay", "position": ["5", "0", "6"], "rotation": ["0", "0", "0"]}})"},
      {"RegionObjects.json", R"({
        "old": {"id": "old", "prefab": "Ship_01", "faction": "Kovant", "unlockId": "gate", "viewType": "CampaignObject",
                "prefabLocatorId": "bay"},
        "new": {"id": "new", "prefab": "Ship_01", "faction": "Kovant", "unlockId": "later", "viewType": "CampaignObject",
                "prefabLocatorId": "bay"},
        "perch4": {"id": "perch4", "prefab": "Perch", "faction": "Kovant", "unlockId": "rental1", "viewType": "SkyreaverPerch",
                   "prefabLocatorId": "bay"}})"}};
  SceneObject* town = SceneObject::Create("Region");
};

TEST_F(TownSceneTest, EachBuildingStandsAtItsPositionWithItsLevel) {
  ShowTown();
  EXPECT_THAT(ShownOf("hall"), UnorderedElementsAre("BuildingModel", "LevelBadge"));
  // A model stands at the center of its cells. The 3 by 2 hall reaches 3 units along x and 2 along
  // z from its corner, so the corner is at (20, 20).
  EXPECT_EQ(Find("Buildings/hall/BuildingModel")->Position(), Vector3(23, 0, 22));
  EXPECT_EQ(Find("Buildings/hall/BuildingModel")->Get<CraftEntityInfo>()->EntityKey, "hall");
  // The store must hold the very object in the scene, as other code finds buildings through it.
  EXPECT_EQ(RegionGameObjectStore::Instance().Get("hall"), Find("Buildings/hall/BuildingModel"));
  const SceneObject* badge = Find("Buildings/hall/LevelBadge");
  // One unit beside the model's center, which is the offset of the container in the template.
  EXPECT_EQ(badge->Position(), Vector3(24, 0, 22));
  EXPECT_EQ(badge->Find("Number")->Get<toolkit::Label>()->Text(), "1");
  EXPECT_TRUE(badge->Find("UpgradeGreen")->IsActive());
  EXPECT_FALSE(badge->Find("UpgradeYellow")->IsActive());

  // Setting `ts` makes the upgrade count as running. The record is changed directly, so the
  // manager has to be told to notify its listeners.
  At("hall")->ts = 1;
  Of<BaseManager>().Notify();
  world.RunFrames(3);
  EXPECT_THAT(ShownOf("hall"), UnorderedElementsAre("BuildingModel", "LevelBadge", "UpgradeScaffold"));
  EXPECT_FALSE(badge->Find("UpgradeGreen")->IsActive()) << "no upgrade may be offered while one is running";
}

// Covers two things: the template depends on the unlock state, and a locked ship switches its
// signal when the unlock action arrives.
TEST_F(TownSceneTest, ShipsShowWhetherTheyAreUnlocked) {
  // The rows are for this faction, so the user needs it before the town is rendered.
  Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Kovant"})"));
  ShowTown();
  // The row names Ship_01, but only Ship_02 has sails, so the view must have replaced the template
  // for the object that is already unlocked.
  EXPECT_TRUE(Find("RegionObjects/old/RegionObj/Sails"));
  EXPECT_EQ(Find("RegionObjects/old/RegionObj")->Position(), Vector3(5, 0, 6));
  // Looks at the renderer and not at the active flag, because both signals stay in the scene and
  // only their renderers are switched.
  const auto shines = [this](const std::string& signal) {
    return Find("RegionObjects/new/RegionObj/" + signal)->Get<engine::Renderer>()->IsEnabled();
  };
  EXPECT_TRUE(shines("InactiveContainer") && !shines("ActiveContainer"));
  Dispatcher::Dispatch(UnlockCampaignObject());
  // Waits longer than other tests do, as the switch need not be finished after the first few
  // frames.
  world.RunFrames(30);
  EXPECT_TRUE(!shines("InactiveContainer") && shines("ActiveContainer"));
}

// The place is one of the two for rented armies, so it may only be visible while the matching buff
// is active.
TEST_F(TownSceneTest, RentedPerchIsOnlyShownWhileRented) {
  Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Kovant"})"));
  ShowTown();
  const auto* look = Find("RegionObjects/perch4/RegionObj")->Get<engine::Renderer>();
  const SceneObject* light = look->Owner().Find("Light");
  // The object exists even without a rental. Its own renderer and its child are checked apart,
  // because one is disabled and the other deactivated.
  EXPECT_FALSE(look->IsEnabled());
  EXPECT_FALSE(light->IsActive());
  // The order matters: removing the buff only proves something after it was added. No frames run
  // in between, so the perch has to react to the message itself.
  for (const auto& [message, isRented] : {std::pair("add-buffs", true), {"remove-buffs", false}}) {
    Hub::Instance()->BuffsManager->Async(message, Hux::JSON::Parse(R"([{"id": "max_marches_C1"}])"));
    EXPECT_EQ(look->IsEnabled(), isRented);
    EXPECT_EQ(light->IsActive(), isRented);
  }
}

// The hall is the exception: its model stays when the window of another building is open, though
// its badge goes.
TEST_F(TownSceneTest, OpenWindowHidesAllButItsBuildingAndTheHall) {
  ShowTown();
  Dispatcher::Dispatch(SetBuildingSelectState{"grove", true});
  world.RunFrames(3);
  EXPECT_THAT(ShownOf("hall"), UnorderedElementsAre("BuildingModel"));
  EXPECT_THAT(ShownOf("grove"), UnorderedElementsAre("BuildingModel"));
  // With the hall selected, the grove has no exception left and loses its model as well.
  Dispatcher::Dispatch(SetBuildingSelectState{"hall", true});
  world.RunFrames(3);
  EXPECT_THAT(ShownOf("grove"), testing::IsEmpty());
}

// Guards the cost of dragging: each step may touch the ghost and its grid, but not the models that
// stay in place.
TEST_F(TownSceneTest, MovingOneBuildingUpdatesNoOthers) {
  ShowTown();
  EXPECT_FALSE(Find("Grids")->ChildCount());
  Dispatcher::Dispatch(SetBuildingGhostState{"hall", true});
  world.RunFrames(3);
  // The original disappears because a separate ghost object takes its place while it is moved.
  EXPECT_THAT(ShownOf("hall"), testing::IsEmpty());
  // With its collider off, the grove can't catch touches that are meant for the dragged building.
  EXPECT_FALSE(Find("Buildings/grove/BuildingModel")->Get<engine::Collider>()->IsEnabled());
  EXPECT_TRUE(Find("Grids/grove")) << "the player must see which buildings are in the way";
  EXPECT_FALSE(Find("Grids/hall"));

  // Taken after the ghost mode has settled, so that updates caused by starting the move don't
  // count.
  const int updates = UpdateCounter::updates;
  // Runs a frame after each step; otherwise the steps could merge into one update and hide
  // needless work.
  for (int x = 2; x <= 10; ++x) {
    Dispatcher::Dispatch(SetGhostBuildingPos{{x, 4}});
    world.RunFrames(1);
  }
  world.RunFrames(1);
  EXPECT_EQ(UpdateCounter::updates, updates);
  // The last cell is {10, 4}: 2 * 10 + 3 = 23 and 2 * 4 + 2 = 10. The ghost floats at height 2,
  // its grid just above the ground.
  EXPECT_EQ(Find("Buildings/GhostBuilding/GhostBuilding")->Position(), Vector3(23, 2, 10));
  EXPECT_EQ(Find("Grids/GhostGrid")->Position(), Vector3(23, 0.15f, 10));

  // Ending the move without placing the building brings back the original and removes the grids.
  Dispatcher::Dispatch(SetBuildingGhostState{"hall", false});
  world.RunFrames(3);
  EXPECT_THAT(ShownOf("hall"), UnorderedElementsAre("BuildingModel", "LevelBadge"));
  EXPECT_FALSE(Find("Grids")->ChildCount());
}

// Checks the same rock through the blocker manager, its stencil and the placement rules.
TEST_F(TownSceneTest, NothingIsBuiltOnRocks) {
  SceneObject* rock = SceneObject::Create("Rock", SceneObject::Create("GO_BuildingBlocker"));
  rock->SetPosition({10, 0, 10.5f});  // covers two cells along x, and one along z
  rock->Add<BuildingBlocker>();
  auto* blockers = SceneObject::Create("Region")->Add<BuildingBlockerManager>();
  blockers->Initialize();
  const BuildingConfig& hall = *RulesFacade::Instance().GetBuildingConfig("hall_01", /*allowInvalid=*/false);
  struct Case {
    RegionPos pos;
    bool isBlocked;
  };
  // The rock lies in cells 4 and 5 along x and in cell 5 along z. A hall at {2, 4} covers x from 2
  // to 4 and z from 4 to 5, so it just touches the rock; at {1, 5} it ends at x = 3 and is free.
  // The last two positions lie far outside the base and must give false without failing.
  for (const Case& it : {Case{{5, 5}, true},
                         {{4, 5}, true},
                         {{2, 4}, true},
                         {{6, 5}, false},
                         {{1, 5}, false},
                         {{3, 6}, false},
                         {{-90, 5}, false},
                         {{90, 90}, false}}) {
    EXPECT_EQ(blockers->IsBuildingIntersectingAnyBlocker(hall, it.pos), it.isBlocked) << it.pos.ToString();
  }
  // Stencil pixels count from the base's origin at {1, 1}, so pixel (4, 4) is the blocked cell {5,
  // 5} and pixel (5, 4) the free cell {6, 5}. Black means blocked.
  EXPECT_EQ(blockers->buildableAreaStencil()->GetPixel(4, 4), (engine::Color{0, 0, 0, 1}));
  EXPECT_EQ(blockers->buildableAreaStencil()->GetPixel(5, 4), (engine::Color{1, 1, 1, 1}));
  EXPECT_TRUE(RegionViewUtils::IsBuildingEncroaching(hall, {4, 5}));
}

// Follows two flowers, one under the standing hall and one under a spot where a hall is about to
// be placed.
TEST_F(TownSceneTest, FlowersMakeWayForBuildings) {
  SceneObject* root = SceneObject::Create("GO_GroundCover");
  const auto grow = [&](float x, float z) {
    SceneObject* flower = SceneObject::Create("Flower", root);
    flower->SetPosition({x, 0, z});
    flower->Add<GroundCover>();
    return flower;
  };
  // Inside the hall, which covers 20 to 26 along x and 20 to 24 along z.
  const SceneObject* below = grow(21, 21);
  const SceneObject* beside = grow(31, 31);
  auto* covers = SceneObject::Create("Region")->Add<GroundCoverManager>();
  covers->Initialize();
  EXPECT_FALSE(below->IsActive());
  EXPECT_TRUE(beside->IsActive());
  // A hall at cell {14, 14} covers 28 to 34 along x and 28 to 32 along z, which includes the
  // flower at (31, 31).
  covers->UpdateVisibility(RulesFacade::Instance().GetBuildingConfig("hall_01", /*allowInvalid=*/false), {14, 14});
  EXPECT_FALSE(beside->IsActive()) << "flowers must hide under a building that is being placed";
  Dispatcher::Dispatch(SetBuildingGhostState{"hall", true});
  // Without arguments no building is being placed, so the second flower must return as well.
  covers->UpdateVisibility();
  EXPECT_TRUE(below->IsActive()) << "flowers must show again while the building on them is being moved";
  EXPECT_TRUE(beside->IsActive());
}

// Adds the painted ground to the test of cover: gardens must avoid paths, and must not stand in
// front of a building that is being placed.
TEST_F(TownSceneTest, GardensMakeWayForPathsAndBuildings) {
  SceneObject* ground = SceneObject::Create("Ground");
  ground->Add<engine::MeshRenderer>()->SetSharedMaterial(engine::MakeAsset<engine::Material>());
  auto* painter = ground->Add<TownGround>();
  // Set before the first frame, because the component paints in OnStart and takes both values from
  // here.
  painter->ends = {{24, 0}};
  painter->area = {0, 0, 50, 50};
  // Lets the ground paint its texture before the cover is initialized and tested against it.
  world.RunFrames(1);
  SceneObject* root = SceneObject::Create("GO_GroundCover");
  const auto lay = [&](float x, float z, int hides) {
    auto* garden = SceneObject::Create("Garden", root)->Add<GroundCover>();
    garden->Owner().SetPosition({x, 0, z});
    garden->isObstacle = true;
    garden->hides = hides;
    return &garden->Owner();
  };
  const SceneObject* free = lay(45, 45, 0);
  // One unit from where the main path enters at (24, 0), and so well within its half width of 2.3.
  const SceneObject* onWay = lay(24, 1, 0);
  const SceneObject* inFront = lay(45, 35, 3);
  auto* covers = SceneObject::Create("Region")->Add<GroundCoverManager>();
  covers->Initialize();
  EXPECT_TRUE(free->IsActive());
  EXPECT_FALSE(onWay->IsActive());
  EXPECT_TRUE(inFront->IsActive());
  // The garden on the path is hidden and doesn't count, which leaves two of the three.
  EXPECT_EQ(covers->Obstacles().size(), 2u) << "villagers must walk around the gardens that are shown";
  // The hall would cover 44 to 50 along x and 38 to 42 along z. The garden at z = 35 is outside it
  // but south of it, so only its `hides` value can make it disappear.
  covers->UpdateVisibility(RulesFacade::Instance().GetBuildingConfig("hall_01", /*allowInvalid=*/false), {22, 19});
  EXPECT_FALSE(inFront->IsActive()) << "a garden must not hide the building that is being placed";
}

// Reads the texture from the material instead of asking TownGround, which also proves that the
// renderer received it.
TEST_F(TownSceneTest, PathsLeadToDoorsOfAllBuildings) {
  SceneObject* ground = SceneObject::Create("Ground");
  auto* renderer = ground->Add<engine::MeshRenderer>();
  renderer->SetSharedMaterial(engine::MakeAsset<engine::Material>());
  auto* painter = ground->Add<TownGround>();
  painter->ends = {{24, 0}};
  painter->area = {0, 0, 50, 50};
  // Fetches the texture on each call, because painting destroys the old one and sets a new one.
  // Dividing by 50 turns a position into texture coordinates for this area.
  const auto isWay = [&](float x, float z) {
    return renderer->OwnMaterial()->GetTexture("_MainTex")->Sample(x / 50, z / 50).r >= 0.5f;
  };
  world.RunFrames(1);
  EXPECT_TRUE(isWay(24, 1));
  EXPECT_TRUE(isWay(6, 3)) << "a path must lead to the grove";
  // Ground away from the paths must stay unpainted, or the checks above would also pass with a
  // texture that is red all over.
  EXPECT_FALSE(isWay(6, 14));
  Dispatcher::Dispatch(SetBuildingGhostState{"grove", true});
  // No frame runs after the action, so the ground has to be repainted during the dispatch.
  EXPECT_FALSE(isWay(6, 3)) << "a building that is being moved must have no path";
}

// Checks the visible parts of the gate and the computed state together, so that the two can't
// drift apart.
TEST_F(TownSceneTest, TheGateShowsWhetherItIsDefended) {
  Write("templates/Gate.json", R"({"kids": {"PositionHack": {"kids": {"Defense": {"kids": {
      "BaseState": {}, "Broken": {}, "Defended": {}, "Undefended": {}}}}}}, "GateBehavior": {}})");
  // The gate's template was written after the setup, so the resources must be read again before it
  // can be loaded.
  engine::resources::Reload();
  const auto base = LocalPlayerUtils::HomeBase();
  const auto& commander = LocalPlayerUtils::GetCommanders().front();
  struct Case {
    const char* commander;
    float health;
    std::vector<std::string> shown;
    LocalGateUtils::DefenseState state;
  };
  using enum LocalGateUtils::DefenseState;
  SceneObject* gate = engine::resources::LoadTemplate("Gate")->Instantiate();
  // Having no commander and having an unknown one both leave just the base part. A known commander
  // with no health adds the sign for an undefended gate, though the state is the same in these
  // three cases.
  for (const Case& it : {Case{"", 1, {"BaseState"}, Undefended},
                         {"scout", 0.5f, {"BaseState", "Defended"}, Defended},
                         {"scout", 0, {"BaseState", "Undefended"}, Undefended},
                         {"nobody", 1, {"BaseState"}, Undefended}}) {
    base->gateCommanderId = it.commander;
    commander->health = it.health;
    // The gate reads commander and health when it is given data, so this call must follow the two
    // changes. Which building is passed makes no difference to the expected result.
    gate->Get<GateBehavior>()->SetBuildingData(At("hall"));
    std::vector<std::string> visibleParts;
    for (const auto& part : gate->Find("PositionHack/Defense")->Children()) {
      if (part->IsActive()) visibleParts.push_back(part->Name());
    }
    EXPECT_EQ(visibleParts, it.shown) << it.commander << it.health;
    EXPECT_EQ(LocalGateUtils::GetDefenseState(), it.state);
  }
}

// Walks both states through the same sequence: intact, damaged and ready to repair, then damaged
// with a cooldown running.
TEST_F(TownSceneTest, GateAndBaseCanBeRepairedAfterCooldown) {
  using Utils = LocalGateUtils;
  const auto continent = ClientContinentForTest();
  // The base belongs to the local player's uid, by which it can be recognized as the player's own.
  const auto base = EntityForTest(WorldShared::EntityType::Base, "base", {3, 3}, LocalPlayerUtils::uid());
  continent->caches().AddOrUpdate(base);
  // Must come before the continent is set, as it covers the time in which no map is loaded.
  EXPECT_EQ(Utils::GetTurretState(), Utils::TurretState::Pristine) << "without a map the turrets must look intact";
  Of<WorldManager>().SetPrimaryContinentContext(continent);
  const auto now = Hux::Time::NowMS();
  // Adds to the attributes of the base without removing earlier ones, so each step below builds on
  // those before it.
  const auto give = [&](std::string type, double value, std::int64_t expireTS) {
    WorldShared::EntityAttributeUtils::AddAttribute(
        *base, {std::move(type), value, expireTS, WorldShared::StackType::Add, {}, "battle"});
  };
  EXPECT_EQ(Utils::GetTurretState(), Utils::TurretState::Pristine);
  EXPECT_EQ(Utils::GetVillageState(), Utils::VillageState::Pristine);
  give("bth", 0.5, 0);
  give("bdmg", 2, 0);
  EXPECT_EQ(Utils::GetTurretState(), Utils::TurretState::ReadyToRepair);
  EXPECT_EQ(Utils::GetVillageState(), Utils::VillageState::ReadyToRepair);
  // Both entries expire a minute after `now`, long after the checks, so the cooldown is still
  // running and repair isn't offered yet.
  give("btrts", 0, now + 60'000);
  give("bdmgcl", 0, now + 60'000);
  EXPECT_EQ(Utils::GetTurretState(), Utils::TurretState::DamagedOrDestroyed);
  EXPECT_EQ(Utils::GetVillageState(), Utils::VillageState::Damaged);
}

}  // namespace
