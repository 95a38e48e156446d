/*
 * Tests a harvester's pile of bundles and the scenery around it by running frames of a simulated
 * home base. Gathering time is faked by backdating the building's last harvest, and drags are
 * given as screen points that a camera above the pile maps onto it. The tests then check bundle
 * counts, inventory and animation states. Where a harvest is collected, HarvestingManager raises
 * OnHarvest, and that event sets the scenery in motion.
 */
#include "client/fx/FadePrefabMaterialComponent.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/region/harvest/HarvestPileView.h"
#include "client/region/harvest/HarvestSpots.h"
#include "client/region/HomeBaseTest.h"
#include "engine/core/Screen.h"
#include "engine/render/Camera.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

struct HarvestPileTest : HomeBaseTest {
  void SetUp() override {
    Login();
    // The camera hangs 20 above the origin and looks straight down, so the middle of this screen,
    // (100, 100), falls on the pile. The drag coordinates in all tests depend on this size.
    engine::screen::SetSize(200, 200);
    SceneObject* camera = SceneObject::Create("Camera");
    camera->tag = "MainCamera";
    camera->SetLocalPosition({0, 20, 0});
    camera->SetLocalRotation(engine::AngleAxis(90, {1, 0, 0}));
    camera->Add<engine::Camera>();
    // The box is 2 high and centred at y = -1, so its top lies at y = 0. A bundle 0.4 high
    // therefore rests with its centre at y = 0.2, the height the physics test expects.
    SceneObject* floor = SceneObject::Create("Floor");
    floor->SetLocalPosition({0, -1, 0});
    floor->Add<engine::BoxCollider>()->SetSize({50, 2, 50});

    SceneObject* bundle = SceneObject::CreateTemplate("Bundle");
    bundle->Add<engine::BoxCollider>()->SetSize({1, 0.4f, 0.4f});
    bundle->Add<PhysicsStickBundle>();
    SceneObject* object = SceneObject::Create("Pile");
    auto* collider = object->Add<engine::BoxCollider>();
    collider->SetSize({3, 2, 3});
    collider->isTrigger = true;
    pile = object->Add<ResourcePileAnimationController>();
    pile->StickBundlePrefab = bundle;
    pile->StickContainer = SceneObject::Create("Container", object);
    // The slots run along z from -1 to 1.5 in steps of 0.5. With six of them, a harvest of 7 units
    // is still cleared by six strokes.
    for (int i = 0; i < 6; ++i) {
      pile->StickPositions.emplace_back(SceneObject::Create("Slot", object));
      pile->StickPositions.back()->SetLocalPosition({0, 0.3f, 0.5f * static_cast<float>(i - 2)});
    }
    pile->SmackForce = pile->HarvestForce = 0.1f;
    pile->SmackForceUp = pile->HarvestForceUp = 1;
  }
  void GatherFor(int seconds) {  // one unit per 10 seconds
    // Replaces the whole harvest record, so fields other than lastHarvestTime fall back to their
    // defaults. GatherFor(30) stands for 3 units and GatherFor(0) for a harvest collected just
    // now.
    At("grove")->harvestData = RegionHarvestData{.lastHarvestTime = Hux::Time::NowMS() - seconds * 1000LL};
  }
  // Draws one line across the middle of the screen in three joined drags, with a frame after each
  // so that the world can react. The tests count all three together as one stroke, worth at most
  // one bundle.
  void Stroke() {
    for (const auto& [from, to] : {std::pair(20, 100), {100, 110}, {110, 180}}) {
      pile->DragInput({from, 100}, {to, 100});
      world.RunFrames(1);
    }
  }
  engine::Ref<ResourcePileAnimationController> pile;
};

TEST_F(HarvestPileTest, EachStrokeSendsOneBundleAway) {
  GatherFor(30);
  pile->Initialize(At("grove"));
  EXPECT_EQ(pile->BundleCount(), 3u);
  pile->LockHarvesting();
  Stroke();
  EXPECT_EQ(pile->BundleCount(), 3u) << "a locked pile must lose no bundle";
  pile->UnlockHarvesting();
  Stroke();
  EXPECT_EQ(pile->BundleCount(), 2u);
  // Same direction as a stroke, but along the edge of the screen at y = 199, far from the pile in
  // the middle.
  pile->DragInput({20, 199}, {180, 199});
  EXPECT_EQ(pile->BundleCount(), 2u) << "a stroke beside the pile must take no bundle";
  Stroke();
  // The yield drops to nothing while a bundle is still lying there; after one more stroke the pile
  // must be empty.
  GatherFor(0);  // as if the harvest had just been collected
  Stroke();
  EXPECT_EQ(pile->BundleCount(), 0u);
  GatherFor(20);
  world.RunFrames(3);
  EXPECT_EQ(pile->BundleCount(), 2u) << "the next harvest must refill the pile";
  Stroke();
  EXPECT_EQ(pile->BundleCount(), 2u) << "a stroke must take no bundle during the harvest's cooldown";
}

TEST_F(HarvestPileTest, CollectsWithLastBundleOrByTap) {
  SceneObject* model = SceneObject::Create("Model");
  model->SetActive(false);  // activated once it is complete
  auto* view = model->Add<HarvestPileView>();
  view->Pile = pile;
  model->SetActive(true);
  GatherFor(40);
  view->SetBuildingData(At("grove"));
  EXPECT_EQ(pile->BundleCount(), 4u);
  const auto isFor = [view](Vector2 from, Vector2 to) { return HarvestPileView::FindCollectible(from, to) == view; };
  EXPECT_FALSE(isFor({100, 100}, {110, 100})) << "strokes must not count before the harvest is ready";
  // Both ways of collecting must give the same result. The stroke pass comes first, and
  // GatherFor(70) at the top of the loop renews the harvest that the pass before it used up.
  for (const bool isTapped : {false, true}) {
    GatherFor(70);
    view->SetBuildingData(At("grove"));
    EXPECT_TRUE(isFor({100, 100}, {110, 100}));
    // Neither end of this drag has reached the middle at x = 100, so its direction decides: 80 to
    // 84 approaches the pile, 80 to 76 leaves it.
    EXPECT_TRUE(isFor({80, 100}, {84, 100})) << "a stroke from beside the pile toward it must count";
    EXPECT_FALSE(isFor({80, 100}, {76, 100})) << "a stroke away from the pile must be left to the camera";
    // Heads for the middle too, but starts too far out to count.
    EXPECT_FALSE(isFor({190, 190}, {186, 186}));
    const auto before = LocalPlayerUtils::GetInventoryCount("wood");
    if (isTapped) {
      HarvestingManager::Instance().Collect(At("grove"));
    } else {
      for (int i = 0; i < 6; ++i) {
        // Checked before each stroke: the first five may move bundles but must not touch the
        // inventory. The sixth brings in all 7 units at once.
        EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("wood"), before);
        Stroke();
      }
    }
    EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("wood"), before + 7);
    EXPECT_EQ(pile->BundleCount(), 0u);
  }
}

TEST_F(HarvestPileTest, BundlesRestUntilPushedAndSettleAgain) {
  auto* stick = pile->StickBundlePrefab->Instantiate({0, 0.2f, 0}, engine::kNoRotation)->Get<PhysicsStickBundle>();
  world.RunFrames(5);
  EXPECT_TRUE(stick->Rigidbody()->IsSleeping());
  EXPECT_EQ(stick->Rigidbody()->drag, 100);
  // VelocityChange sets the speed regardless of mass. The push has to wake the bundle and lift the
  // drag of 100 that holds it at rest, or it would hardly leave the floor.
  stick->AddForce({0, 4, 0}, engine::ForceMode::VelocityChange);
  world.RunFrames(10);
  EXPECT_GT(stick->Owner().Position().y, 0.4f);
  EXPECT_EQ(stick->Rigidbody()->drag, 0);
  world.RunFrames(300);
  EXPECT_TRUE(stick->Rigidbody()->IsSleeping());
  EXPECT_NEAR(stick->Owner().Position().y, 0.2f, 0.05f);
  stick->RespawnIfFar = true;
  // Far from the origin and in the air; with RespawnIfFar set, a single frame must bring the
  // bundle back above the pile.
  stick->Owner().SetPosition({11, 5, 0});
  world.RunFrames(1);
  EXPECT_LT(glm::distance(stick->Owner().Position(), Vector3(0, 1.2f, 0)), 0.1f);
}

TEST_F(HarvestPileTest, TreeFallsWhenHarvestIsCollected) {
  GatherFor(70);
  auto* tree = SceneObject::Create("Tree")->Add<HarvestBurnFiber>();
  tree->SetBuildingData(At("grove"));
  // The tree starts out despawned, and its harvest is already past the respawn time, so OnUpdate
  // spawns it within these frames.
  world.RunFrames(2);
  EXPECT_EQ(tree->State(), HuntableVisualState::SpawnSequence);
  // Raises the event directly, without collecting anything, to test the comparison of entity ids.
  HarvestingManager::Instance().OnHarvest(At("hall"));
  EXPECT_EQ(tree->State(), HuntableVisualState::SpawnSequence) << "another building's harvest must not fell the tree";
  HarvestingManager::Instance().Collect(At("grove"));
  EXPECT_EQ(tree->State(), HuntableVisualState::HuntSequence);
  // 485 frames have to outlast the 8 seconds that Hunt waits before it despawns the tree.
  world.RunFrames(8 * 60 + 5);
  EXPECT_EQ(tree->State(), HuntableVisualState::DespawnSequence);
  GatherFor(58);
  // SetState ignores a change to the current state. The detour through Idle makes the second call
  // count, which clears the cached respawn time so that the new harvest time is read.
  tree->SetState(HuntableVisualState::Idle);
  tree->SetState(HuntableVisualState::DespawnSequence);
  world.RunFrames(1);
  EXPECT_EQ(tree->State(), HuntableVisualState::DespawnSequence) << "the tree must not regrow before it is ready";
  // Together with the 58 seconds above, this brackets the respawn time, which lies 1 second before
  // the harvest is ready.
  GatherFor(60);
  tree->SetState(HuntableVisualState::Idle);
  tree->SetState(HuntableVisualState::DespawnSequence);
  world.RunFrames(1);
  EXPECT_EQ(tree->State(), HuntableVisualState::SpawnSequence);
}

TEST_F(HarvestPileTest, SceneryRecoversAfterModelWasHidden) {
  GatherFor(70);
  SceneObject* model = SceneObject::Create("Model");
  auto* gatherer = SceneObject::Create("Gatherer", model)->Add<BaseGatherer>();
  gatherer->InfiniteCycle = true;
  gatherer->InitializeFromHarvestable(1, 60, 0, 0, 0);
  auto* creature = SceneObject::Create("Creature", model)->Add<HarvestTrundler>();
  creature->ArcherPrefab = SceneObject::CreateTemplate("Archer");
  creature->ArrowDelay = 0;
  creature->TrundlerModel = SceneObject::Create("Figure", &creature->Owner());
  creature->SetBuildingData(At("grove"));
  world.RunFrames(2);
  HarvestingManager::Instance().Collect(At("grove"));
  world.RunFrames(75);  // 7.5 seconds: the creature is about to vanish
  EXPECT_TRUE(creature->Owner().Get<FadeMaterialComponent>());
  // The two children are the figure and the archer that Hunt added. Hiding the model must remove
  // the archer and leave the figure.
  EXPECT_EQ(creature->Owner().ChildCount(), 2u);
  model->SetActive(false);  // another building's window is open
  world.RunFrames(2);
  model->SetActive(true);
  EXPECT_EQ(creature->State(), HuntableVisualState::DespawnSequence);
  EXPECT_FALSE(creature->Owner().Get<FadeMaterialComponent>()) << "a creature must not return faded";
  EXPECT_EQ(creature->Owner().ChildCount(), 1u);
  world.RunFrames(100);
  // The gatherer was hidden as well and must have taken up its cycle again.
  EXPECT_EQ(gatherer->AnimationPhase(), BaseGatherer::GatherAnimationPhase::Gather);
}

}  // namespace
