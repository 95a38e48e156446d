/*
 * Checks path finding on its own and then the life of a home base in a simulated world.
 * TownLifeTest writes small templates, opens a region for a Tehlani player and creates the
 * manager; the tests then place villagers and jobs, run frames and compare positions, states and
 * the links between villager and job. RunSeconds also advances animations, while loops that call
 * world.RunFrames directly can look at the town after each frame. The last tests use the same
 * fixture for vendors, harvesters, houses and ground objects.
 */
#include <gmock/gmock.h>

#include "client/region/BuildingStore.h"
#include "client/region/HomeBaseTest.h"
#include "client/region/life/Decorations.h"
#include "client/region/life/GatheringPoints.h"
#include "client/region/life/GroundObjectManager.h"
#include "client/region/life/TehlaniHarvester.h"
#include "client/region/life/VendorZoom.h"
#include "client/region/life/VillagerNav.h"
#include "client/region/life/VillagerNavManager.h"
#include "client/region/RegionActions.h"
#include "client/region/scene/GroundCoverManager.h"
#include "client/region/scene/TownGround.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/assets/ContentTest.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using jobType = VillagerJob::jobType;
using VillagerState = VillagerNav::VillagerState;

// ---- The ground

TEST(NavGroundTest, PathsLeadAroundObstacles) {
  struct Case {
    const char* about;
    std::vector<engine::Rect> taken;
    Vector3 from, to, end;
    bool isComplete;
  };
  // Rectangles count tiles and positions count world units, two to a tile, so tile 4 has its
  // centre at 9. The house of tiles 3 to 5 covers 6 to 12; a walk to its middle ends beside it at
  // z 5 and still counts as complete. The walls that touch leave only a diagonal step from tile
  // (3, 3) to (4, 4), which is not allowed, so that path stops at (7, 7) and is incomplete.
  for (const Case& it : {
           Case{"free ground", {}, {1, 0, 1}, {17, 0, 12}, {17, 0, 12}, true},
           Case{"a wall with a gap in the north", {{4, 0, 1, 8}}, {1, 0, 1}, {17, 0, 1}, {17, 0, 1}, true},
           Case{"a destination inside a house", {{3, 3, 3, 3}}, {9, 0, 17}, {9, 0, 9}, {9, 0, 5}, true},
           Case{"a start that was built over", {{0, 0, 3, 3}}, {3, 0, 3}, {17, 0, 17}, {17, 0, 17}, true},
           Case{"two walls that touch at a corner",
                {{0, 4, 4, 1}, {4, 3, 5, 1}},
                {1, 0, 1},
                {9, 0, 9},
                {7, 0, 7},
                false},
           Case{"a destination beyond the shore", {}, {1, 0, 1}, {9, 0, -50}, {9, 0, 1}, true},
       }) {
    const NavGround ground({0, 0}, {9, 9}, it.taken);
    const NavGround::Path path = ground.FindPath(it.from, it.to);
    ASSERT_FALSE(path.points.empty()) << it.about;
    EXPECT_EQ(path.points.back(), it.end) << it.about;
    EXPECT_EQ(path.isComplete, it.isComplete) << it.about;
    // A start on taken ground has no free first leg, so the check then begins at the first corner
    // of the path.
    Vector3 last = ground.IsFree(it.from) ? it.from : path.points.front();
    for (const Vector3& corner : path.points) {
      // About a hundred samples on each leg catch a path that has free corners but cuts across a
      // taken tile.
      for (float fraction = 0; fraction < 1; fraction += 0.01f) {
        EXPECT_TRUE(ground.IsFree(engine::Lerp(last, corner, fraction))) << it.about << fraction;
      }
      last = corner;
    }
  }
  EXPECT_TRUE(
      NavGround({0, 0}, {2, 2}, std::vector<engine::Rect>{{0, 0, 2, 2}}).FindPath({}, {1, 0, 1}).points.empty());
}

// ---- Villagers. The hall covers 20 to 26 along x and z, the grove 4 to 8. A frame takes a tenth of a second.

struct TownLifeTest : HomeBaseTest, engine::OwnContentForTest {
  // The content has to be written before Reload, and the login must come before the first
  // villager, because VillagerNav::OnCreate asks for the faction to decide whether spear and
  // basket are required.
  void SetUp() override {
    Write("text/preferences_key.txt", "key");
    // Lying is entered from any state by LayDown and left only when Sleep is false, so a test can
    // count sleepers by the name of the state.
    Write("data/People.json", R"({"AnimatorController": {"start": "chr_tl_villager_Idle_01_anm", "states": {
        "chr_tl_villager_Idle_01_anm": {}, "Lying": {"transitions": [
          {"to": "chr_tl_villager_Idle_01_anm", "when": ["!Sleep"]}]}},
        "fromAny": [{"to": "Lying", "when": ["LayDown"]}]}})");
    Write("templates/Villager.json", R"({"NavAgent": {}, "Animator": "People",
        "VillagerNav": {"animator": ".", "basketMesh": "Basket", "basketFilledMesh": "Basket/Load", "spearMesh": "Spear"},
        "kids": {"Basket": {"kids": {"Load": {}}}, "Spear": {}}})");
    engine::resources::Reload();
    BuildingStore::EnsureInstance();
    Login();
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    ReactiveViewLayer::Dispatcher::Dispatch(RegionInitialized{"b1"});
    manager = SceneObject::Create("Life")->Add<VillagerNavManager>();
  }
  void TearDown() override { ReactiveViewLayer::Dispatcher::Dispatch(RegionShutdown()); }

  VillagerNav* AddVillager(const Vector3& at) {
    auto* villager =
        engine::resources::LoadTemplate("Villager")->Instantiate(at, engine::kNoRotation)->Get<VillagerNav>();
    manager->AddVillager(*villager);
    return villager;
  }
  VillagerJob* AddJob(jobType type, const Vector3& at) {
    auto* job = SceneObject::Create("Job")->Add<VillagerJob>();
    job->Owner().SetPosition(at);
    job->JobType = type;
    VillagerNavManager::AddJob(*job);
    return job;
  }
  // With a main camera in place, IsSeen in VillagerNav can be true, which keeps stuck villagers
  // from being teleported. The small z keeps the view direction from being parallel to the up
  // axis, where a look rotation is undefined.
  SceneObject* Watch() {  // adds a camera that sees the whole town
    SceneObject* eye = SceneObject::Create("Eye");
    eye->tag = "MainCamera";
    eye->SetPosition({22, 80, 22});
    eye->SetRotation(engine::LookRotation({0, -1, 0.01f}));
    eye->Add<engine::Camera>();
    return eye;
  }
  // Ten frames make a second, and a fraction of a frame is dropped: 2.5 seconds are 25 frames.
  void RunSeconds(float seconds) {
    for (int frames = static_cast<int>(seconds * 10); frames > 0; --frames) {
      world.RunFrames(1);
      engine::Animated::AdvanceAll();
    }
  }

  VillagerNavManager* manager = nullptr;
};

TEST_F(TownLifeTest, VillagerDeliversBasketAndIsFreeAgain) {
  const VillagerNav* villager = AddVillager({6, 0, 30});
  const VillagerJob* job = AddJob(jobType::UnloadHere, {6, 0, 6});  // in the grove
  const SceneObject* basket = villager->Owner().Find("Basket");
  const SceneObject* load = basket->Find("Load");
  world.RunFrames(2);
  EXPECT_FALSE(basket->IsActive());
  RunSeconds(2);
  EXPECT_EQ(job->OccupiedBy, villager);
  EXPECT_TRUE(basket->IsActive() && load->IsActive());
  // Allows at most 20 seconds for the walk. The grove covers the job itself, so the villager has
  // to stop beside it.
  for (int i = 0; i < 200 && villager->villagerState() != VillagerState::DoJob; ++i) {
    world.RunFrames(1);
    EXPECT_TRUE(NavGround::Current()->IsFree(villager->Owner().Position()));
  }
  EXPECT_TRUE(load->IsActive());
  RunSeconds(2.5f);
  EXPECT_TRUE(basket->IsActive() && !load->IsActive()) << "the basket must be empty after unloading";
  // The job is not free as soon as the work ends: the villager first idles for more than a second,
  // and only StartWaitForNextJob clears OccupiedBy.
  RunSeconds(1.8f);
  EXPECT_FALSE(job->OccupiedBy);
}

TEST_F(TownLifeTest, VillagerWalksAroundNewBuilding) {
  const VillagerNav* villager = AddVillager({4, 0, 31});
  AddJob(jobType::GatherHere, {40, 0, 31});
  RunSeconds(3);
  const float before = villager->Owner().Position().x;
  EXPECT_GT(before, 5);
  At("hall")->pos = {10, 14};  // from 28 to 34, across the villager's path
  Of<BaseManager>().Notify();
  for (int i = 0; i < 200 && villager->villagerState() == VillagerState::Moving; ++i) {
    world.RunFrames(1);
    ASSERT_TRUE(NavGround::Current()->IsFree(villager->Owner().Position()));
  }
  // The hall ends at x 26, so a villager beyond 30 has passed it and not merely stopped in front
  // of it.
  EXPECT_GT(villager->Owner().Position().x, 30);
}

TEST_F(TownLifeTest, VillagersWhoMeetDodgeOnce) {
  VillagerNav* one = AddVillager({4, 0, 28});
  VillagerNav* other = AddVillager({40, 0, 28});
  one->sight = other->sight = {{0, 0, 1.28f}, {0.76f, 5, 1.85f}};
  other->agent->avoidancePriority = 1;
  // Calling TakeJob directly skips the idle second and the manager's choice, so both set out
  // together and their ways cross halfway.
  one->TakeJob(*AddJob(jobType::GatherHere, {40, 0, 34}));
  other->TakeJob(*AddJob(jobType::GatherHere, {4, 0, 34}));
  int meetings = 0;
  for (int i = 0; i < 110; ++i) {
    const VillagerState before = one->villagerState();
    world.RunFrames(1);
    // Counts entries into the dodge and not frames in it, as one dodge of 1.4 seconds lasts about
    // 14 frames.
    meetings += before != VillagerState::DodgeCollision && one->villagerState() == VillagerState::DodgeCollision;
  }
  EXPECT_EQ(meetings, 1);
  EXPECT_GT(one->Owner().Position().x, 30);
  EXPECT_LT(other->Owner().Position().x, 10);
}

TEST_F(TownLifeTest, TrucksStayApartWithoutDeadlock) {
  constexpr float kLength = 5;
  constexpr int kDay = 1200, kNight = 400, kMaximum = 120;  // seconds; kMaximum: how long trucks may stand still by day
  std::vector<VillagerNav*> trucks;
  for (int i = 0; i < 5; ++i) {
    VillagerNav& truck = *trucks.emplace_back(AddVillager({}));
    truck.sight = {{0, 0, 4}, {3, 5, 8}};
    truck.agent->radius = 1.7f;
    truck.agent->TeleportNear({12, 0, 38});
  }
  for (const auto& [x, z] : {std::pair(6, 6), {23, 23}, {38, 12}, {23, 38}, {12, 30}, {32, 4}, {38, 30}, {4, 20}}) {
    AddJob(jobType::UnloadHere, {x, 0, z});
  }
  SceneObject* bed = SceneObject::Create("Bed");
  bed->SetPosition({12, 0, 30});
  manager->SetSleepingPoint(bed);
  std::vector<Vector3> positions(trucks.size());
  // Looks at the trucks once a second. stood counts the seconds in a row without movement and
  // starts at zero with each call, while positions carries over between calls. The inner loop
  // visits each pair once.
  const auto live = [&](int seconds, int longest) {
    std::vector<int> stood(trucks.size());
    for (int second = 0; second < seconds; ++second) {
      RunSeconds(1);
      for (std::size_t i = 0; i < trucks.size(); ++i) {
        const Vector3 before = std::exchange(positions[i], trucks[i]->Owner().Position());
        stood[i] = before == positions[i] ? stood[i] + 1 : 0;
        ASSERT_LT(stood[i], longest) << "truck " << i << " stood still too long, in second " << second;
        for (std::size_t j = 0; j < i; ++j) ASSERT_GT(glm::distance(positions[i], positions[j]), kLength) << second;
      }
    }
  };
  for (const int hall : {14, 10}) {
    live(kDay, kMaximum);
    manager->AddSleepJobs();
    // The night lasts 400 seconds and the limit is 401, so trucks may stand still throughout,
    // while their distances are still checked.
    live(kNight, kNight + 1);
    manager->WakeVillagersUp();
    manager->RemoveSleepJobs();
    // Moves the hall to z 28 to 34 after the first night and back to 20 to 26 after the second.
    // The job at (23, 23) lies inside the hall at first and on free ground after the first move.
    At("hall")->pos = {10, hall};
    Of<BaseManager>().Notify();
  }
  live(kDay, kMaximum);
}

TEST_F(TownLifeTest, TruckAvoidsGardensAndPeople) {
  constexpr float kHalfAsWide = 0.7f, kHalfAsLong = 2;
  SceneObject* garden = SceneObject::Create("Garden", SceneObject::Create("GO_GroundCover"));
  garden->SetPosition({14, 0, 32});
  auto* cover = garden->Add<GroundCover>();
  cover->size = {3.8f, 3.8f};
  cover->isObstacle = true;
  SceneObject::Create("Region")->Add<GroundCoverManager>()->Initialize();
  SceneObject* gardener = SceneObject::Create("Gardener");
  gardener->SetPosition({24, 0, 32});
  gardener->Add<NavAgent>();
  const VillagerNav* truck = AddVillager({4, 0, 32});
  truck->agent->radius = 1.7f;
  // Distance from a square that reaches 2 units from the garden's centre to each side. A truck at
  // (17, 0, 36) is 3 and 4 away from the centre, so 1 and 2 remain and the result is about 2.24;
  // inside the square it is 0.
  const auto fromGarden = [&] {
    const Vector3 beyond = glm::abs(truck->Owner().Position() - garden->Position()) - Vector3(2, 0, 2);
    return glm::length(glm::max(beyond, 0.0f));
  };
  const VillagerJob* there = AddJob(jobType::WalkToHere, {38, 0, 32});
  for (int i = 0; i < 200 && truck->villagerState() != VillagerState::DoJob; ++i) {
    world.RunFrames(1);
    ASSERT_GT(fromGarden(), kHalfAsWide) << i;
    ASSERT_GT(glm::distance(truck->Owner().Position(), gardener->Position()), kHalfAsLong) << i;
  }
  EXPECT_EQ(there->OccupiedBy, truck);
  EXPECT_GT(truck->Owner().Position().x, 30);
  // After a teleport the truck may point in any direction, so half its length has to fit and not
  // only half its width.
  truck->agent->TeleportNear(garden->Position());
  EXPECT_GT(fromGarden(), kHalfAsLong);
}

TEST_F(TownLifeTest, TruckKeepsToPathsAndWaitsForThem) {
  Watch();
  auto* ground = SceneObject::Create("Ground")->Add<TownGround>();
  ground->ends = {{3, 14}, {41, 14}};
  ground->area = {0, 0, 44, 44};
  // This truck is 3 units from the path, less than the 3.4 that two radii of 1.7 need, so it
  // blocks the path near its start.
  SceneObject* other = SceneObject::Create("Other truck");
  other->SetPosition({8, 0, 17});
  other->Add<NavAgent>()->radius = 1.7f;
  const VillagerNav* truck = AddVillager({4, 0, 14});
  truck->agent->radius = 1.7f;
  AddJob(jobType::WalkToHere, {38, 0, 14});
  // The 80 seconds lie beyond the 45 after which an unseen villager could be moved, and below the
  // 90 during which CalculateDestination marks the agent as patient.
  RunSeconds(80);
  EXPECT_EQ(truck->Owner().Position(), Vector3(4, 0, 14));
  engine::Destroy(other);
  // Each step adds its length to one of these, by the ground at the step's end.
  float onPaths = 0, onGrass = 0;
  for (int i = 0; i < 300 && truck->villagerState() != VillagerState::DoJob; ++i) {
    const Vector3 before = truck->Owner().Position();
    world.RunFrames(1);
    const Vector3 at = truck->Owner().Position();
    (ground->IsPath({at.x, at.z}) ? onPaths : onGrass) += glm::distance(before, at);
  }
  EXPECT_GT(truck->Owner().Position().x, 32);
  EXPECT_LT(onGrass, 0.1f * onPaths);
}

TEST_F(TownLifeTest, EnclosedVillagerIsOnlyMovedWhileUnseen) {
  SceneObject* eye = Watch();
  SceneObject* hedge = SceneObject::Create("Hedge", SceneObject::Create("GO_GroundCover"));
  hedge->SetPosition({22, 0, 32});  // from one shore to the other
  auto* cover = hedge->Add<GroundCover>();
  // The hedge covers z 30.1 to 33.9, between the villager at z 40 and the job at z 6.
  cover->size = {39.8f, 3.8f};
  cover->isObstacle = true;
  SceneObject::Create("Region")->Add<GroundCoverManager>()->Initialize();
  const VillagerNav* villager = AddVillager({12, 0, 40});
  AddJob(jobType::GatherHere, {12, 0, 6});
  RunSeconds(100);
  EXPECT_EQ(villager->Owner().Position(), Vector3(12, 0, 40));
  // A camera that looks at the sky sees neither place. The 45 seconds without work have long
  // passed, so the next attempt may teleport.
  eye->SetRotation(engine::LookRotation({0, 1, 0.01f}));
  RunSeconds(10);
  EXPECT_LT(villager->Owner().Position().z, 30);
}

TEST_F(TownLifeTest, FourVillagersSleepAtNightAndWakeUp) {
  std::vector<VillagerNav*> villagers;
  for (int i = 0; i < 6; ++i) villagers.push_back(AddVillager({4 + 3 * i, 0, 34}));
  const auto sleepers = [&] {
    return std::ranges::count_if(villagers, [](const auto* it) { return it->animator->State() == "Lying"; });
  };
  SceneObject* bed = SceneObject::Create("Bed");
  bed->SetPosition({12, 0, 38});
  manager->SetSleepingPoint(bed);
  for (int night = 0; night < 2; ++night) {
    // The second night begins without waking anybody or removing the jobs, and still no more than
    // four may sleep.
    manager->AddSleepJobs();
    RunSeconds(12);
    EXPECT_EQ(sleepers(), 4) << night;
    for (const auto* one : villagers) {
      for (const auto* other : villagers) {
        const float apart = glm::distance(one->Owner().Position(), other->Owner().Position());
        EXPECT_TRUE(one == other || apart > 1.9f * one->agent->radius) << apart;
      }
    }
  }
  manager->WakeVillagersUp();
  RunSeconds(2);
  EXPECT_EQ(sleepers(), 0);
  manager->RemoveSleepJobs();
  RunSeconds(8);
  EXPECT_EQ(sleepers(), 0);
  EXPECT_EQ(villagers[0]->agent->avoidancePriority, 50);
}

TEST_F(TownLifeTest, CelebrationLastsFortySeconds) {
  VillagerNav* villager = AddVillager({4, 0, 34});
  const VillagerJob* job = AddJob(jobType::GatherHere, {4, 0, 36});
  RunSeconds(4);
  manager->EventPointStart({38, 0, 12}, "Celebrate");
  // Must hold before any frame runs. IsStartingEventMove clears only the villager's side of the
  // link, so the manager has to free the job.
  EXPECT_FALSE(job->OccupiedBy);
  RunSeconds(10);
  EXPECT_EQ(villager->villagerState(), VillagerState::EventActive);
  EXPECT_TRUE(villager->animator->Bool("Celebrate"));
  EXPECT_LT(glm::distance(villager->Owner().Position(), {38, 0, 12}), 16);
  // Brings the time since the start to 45 seconds: 40 for the celebration and the rest for idling
  // and taking the job again.
  RunSeconds(35);
  EXPECT_FALSE(villager->animator->Bool("Celebrate"));
  EXPECT_EQ(job->OccupiedBy, villager) << "the villager must return to work after the celebration";
}

// ---- Smaller things

TEST_F(TownLifeTest, VendorSwitchesBetweenNearAndFarLook) {
  // One clip moves x and the other y, so x tells how far Hello got and stays at 1 while Wait
  // repeats.
  Write("animations/Wave.json", R"({"tracks": {".": {"pos.x": [[0, 0], [1, 1]]}}})");
  Write("animations/Nod.json", R"({"tracks": {".": {"pos.y": [[0, 0], [0.5, 1]]}}})");
  Write("templates/Vendor.json", R"({"Animation": {}, "kids": {"Wares": {}, "Sign": {}}, "VendorZoom": {
      "ZoomedInSettings": {"DisplayedObjects": ["Wares"], "ActivatedAnimations": [
        {"Name": "Hello", "Clip": "Wave"}, {"Name": "Broken"}, {"Name": "Wait", "Clip": "Nod", "ShouldLoop": true}]},
      "ZoomedOutSettings": {"DisplayedObjects": ["Sign"]}}})");
  engine::resources::Reload();
  SceneObject* vendor = engine::resources::LoadTemplate("Vendor")->Instantiate();
  const auto isShown = [&](const char* part) { return vendor->Find(part)->IsActive(); };
  EXPECT_TRUE(isShown("Sign") && !isShown("Wares"));
  vendor->Get<VendorZoom>()->ShowStateZoomedIn();
  EXPECT_TRUE(isShown("Wares") && !isShown("Sign"));
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("Broken"));
  RunSeconds(0.5f);
  EXPECT_NEAR(vendor->LocalPosition().x, 0.5f, 0.11f);
  RunSeconds(10);
  EXPECT_TRUE(vendor->Get<engine::Animation>()->IsPlaying()) << "the last animation must loop";
  EXPECT_EQ(vendor->LocalPosition().x, 1);
}

TEST_F(TownLifeTest, HarvesterGathersUntilStopped) {
  auto* harvester = SceneObject::Create("Harvester")->Add<TehlaniHarvester>();
  EXPECT_FALSE(harvester->EnterState(TehlaniHarvester::State::Standing)) << "a new harvester must already be standing";
  harvester->StartWalkPhase({1, 0, 1}, {3, 0, 1});
  harvester->StopHarvesting();  // ignored while walking
  RunSeconds(4);
  EXPECT_NEAR(harvester->Owner().Position().x, 3, 0.21f);
  // The reference turns null when the harvester is destroyed, which the plain pointer would not
  // show.
  const engine::Ref<TehlaniHarvester> there = harvester;
  harvester->StopHarvesting();
  RunSeconds(1.5f);
  EXPECT_TRUE(there);
  RunSeconds(1);
  EXPECT_FALSE(there);
}

TEST_F(TownLifeTest, HarvestersHaveTheColorOfWhatTheyGather) {
  auto* house = SceneObject::Create("House")->Add<TehlaniHarvesterController>();
  auto* mesh = SceneObject::Create("bld_tl_resourceSite_01_msh", &house->Owner())->Add<engine::MeshRenderer>();
  house->Red = engine::MakeAsset<engine::Material>();
  house->Blue = engine::MakeAsset<engine::Material>();
  house->MeshAssetLoader = &house->Owner();
  mesh->SetSharedMaterials({engine::MakeAsset<engine::Material>(), nullptr});
  world.RunFrames(1);
  EXPECT_EQ(mesh->SharedMaterials()[1], house->Red);
  house->SetProperties("HarvesterFoodKovant");
  house->ApplyMaterials();
  EXPECT_EQ(mesh->SharedMaterials()[1], house->Blue);
  EXPECT_THROW(house->SetProperties("Hall"), std::exception);
}

TEST_F(TownLifeTest, HousesAreTintedByTheirKind) {
  for (const auto& [config, green] : {std::pair("tl_housingB_02", 0.854f), std::pair("tl_lodge_01", 0.5f)}) {
    SceneObject* house = SceneObject::Create("House");
    house->Add<TintHousingColor>();
    auto* walls = SceneObject::Create("Walls", SceneObject::Create("GeoContainer", house))->Add<engine::MeshRenderer>();
    auto* material = engine::MakeAsset<engine::Material>();
    material->SetColor("_DiffuseColor", {0.5f, 0.5f, 0.5f, 1});
    walls->SetSharedMaterial(material);
    TintHousingColor::UpdateGameObject(*house, config);
    // Reads the material from the renderer again, so the check holds even if the tint is put on a
    // copy. Green rises from 0.5 for the housing and stays the same for the lodge.
    EXPECT_EQ(walls->SharedMaterial()->GetColor("_DiffuseColor").g, green) << config;
  }
}

TEST_F(TownLifeTest, GroundObjectsAreFoundForTheCamera) {
  auto* objects = SceneObject::Create("Ground")->Add<GroundObjectManager>();
  EXPECT_FALSE(objects->GetRandomObject() || objects->GetFurthestObject({}) || objects->GetRandomHut(nullptr));
  objects->Container = SceneObject::Create("Container");
  // The huts at -8 and 8 are equally far from the origin, which makes the tie.
  for (const float x : {3.f, -8.f, 8.f}) {
    SceneObject* hut = SceneObject::Create("Hut", objects->Container.Get());
    hut->SetPosition({x, 0, 0});
    hut->Add(*engine::Class::Find("CameraTargetGuide"));
  }
  objects->Initialize();
  EXPECT_EQ(objects->GetFurthestObject({}), objects->Container->Child(1)) << "a tie must go to the first object";
  // If the given hut were one of three equally likely picks, twenty draws would miss it only about
  // once in 3300 runs.
  for (int i = 0; i < 20; ++i) {
    EXPECT_NE(objects->GetRandomHut(objects->Container->Child(2)), objects->Container->Child(2));
  }
}

}  // namespace
