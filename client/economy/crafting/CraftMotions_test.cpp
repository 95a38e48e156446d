/*
 * Tests the crafting animations by running a number of frames and checking what shows at that
 * moment. The frame counts are tuned to the delays and durations of the animations, so changing
 * one of these means adjusting the other. The icon, ingredient and pool tests share a fixture with
 * player goods, while the unit model has its own with a fixed time step.
 */
#include <gmock/gmock.h>

#include "client/army/loot/LootCard.h"
#include "client/economy/crafting/CraftCostMotionController.h"
#include "client/economy/crafting/CraftIngredientConsume.h"
#include "client/economy/crafting/CraftPoolAnimationController.h"
#include "client/economy/crafting/UnitCraftingUIModel.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "engine/assets/ContentTest.h"
#include "engine/core/Time.h"
#include "engine/render/MeshFilter.h"

namespace {

using engine::Curve;
using engine::Vector3;

struct CraftMotionsTest : PlayerGoodsTest {
  // Dropped cards look up their sprite by item id, so the rules must know the wood used below.
  const DataForTest rules{{"Items.json", R"({"wood": {"id": "wood", "spriteName": "icn_wood_01"}})"}};
};

TEST_F(CraftMotionsTest, CostIconShowsOnlyInFlight) {
  auto& icon = *Show<CraftCostMotionController>("UI/SharedComponents/CostTexture");
  const auto& widget = *icon.Owner().Get<toolkit::Widget>();
  game.RunFrames(1);
  EXPECT_FALSE(widget.IsRendering());
  const Curve line = Curve::Linear(0, 0, 1, 1);
  // The second round also checks that StartMotion wakes a component that has disabled itself.
  for (int flight = 0; flight < 2; ++flight) {  // the icon can be reused
    // The arc curve is constantly 2, so without the clamp the icon would rise to 80 instead of 40.
    icon.StartMotion({.start = {-100, 0, 0},
                      .end = {100, 0, 0},
                      .duration = 1,
                      .delay = 0.5f,
                      .movement = line,
                      .alpha = line,
                      .scale = line,
                      .arc = Curve::Constant(2),
                      .minScale = 1,
                      .maxScale = 3,
                      .height = 40});
    // At 60 frames a second this is about 0.48 seconds, just short of the delay.
    game.RunFrames(29);
    EXPECT_FALSE(widget.IsRendering());
    // Now one second has passed, of which half was delay, so the flight is half over: x is 0 and
    // the scale 1 + 0.5 * 2 = 2.
    game.RunFrames(31);
    EXPECT_TRUE(widget.IsRendering());
    EXPECT_NEAR(icon.Owner().LocalPosition().x, 0, 5);
    EXPECT_EQ(icon.Owner().LocalPosition().y, 40) << "the arc must not exceed its height, whatever the curve says";
    EXPECT_NEAR(icon.Owner().LocalScale().x, 2, 0.1f);
    // Goes just past the end of the flight, at 1.5 seconds.
    game.RunFrames(32);
    EXPECT_FALSE(widget.IsRendering());
  }
}

TEST_F(CraftMotionsTest, IngredientsComeOneAfterTheOther) {
  // Initialize is not called, so the cards head for the center.
  auto* area = Create("Pool")->Add<CraftIngredientConsume>();
  area->CardPrefab = BundleManager::Load("UI/SharedComponents/Doobers/DooberCard");
  area->AddLoot({{"wood", {300, 0, 0}}, {"wood", {-300, 0, 0}}});
  game.RunFrames(1);
  EXPECT_EQ(area->Owner().ChildCount(), 1u);
  // Arrives while the first routine still runs, and must join its queue.
  area->AddLoot({{"wood", {0, 300, 0}}});
  // With 0.2 seconds between drops, all three cards are out after about 0.67 seconds, and none may
  // have vanished yet.
  game.RunFrames(40);
  EXPECT_EQ(area->Owner().ChildCount(), 3u);
  game.RunFrames(60 * 10);
  EXPECT_EQ(area->Owner().ChildCount(), 0u);
}

TEST_F(CraftMotionsTest, PoolCalmsDownAfterCrafting) {
  engine::SceneObject* water = Create("Water");
  // Stays inactive until the renderer, material and mesh are in place, so that the pool starts
  // with its references set.
  water->SetActive(false);
  auto* pool = water->Add<CraftPoolAnimationController>();
  pool->MeshRend = water->Add<engine::MeshRenderer>();
  pool->MeshRend->SetSharedMaterial(engine::MakeAsset<engine::Material>(engine::Shader::Find("Lit")));
  pool->PerlinMesh = water->Add<PerlinAnimateMesh>();
  water->SetActive(true);
  EXPECT_FLOAT_EQ(pool->PerlinMesh->waveHeight, 0.04f);
  pool->SetModeCrafting();
  game.RunFrames(70);
  EXPECT_FLOAT_EQ(pool->PerlinMesh->waveHeight, 0.1f);
  pool->CelebrateAnimation({.water = {1, 0, 0, 1}});
  game.RunFrames(30);
  // The celebration color has no blue, so a falling blue value shows the water turning toward it;
  // later it must be back at 1.
  EXPECT_LT(pool->MeshRend->OwnMaterial()->GetColor("_Color").b, 0.8f);
  game.RunFrames(70);
  EXPECT_FLOAT_EQ(pool->MeshRend->OwnMaterial()->GetColor("_Color").b, 1);
  // Nine tenths of the way from 0.1 to 0.04 is 0.1 - 0.9 * 0.06 = 0.046.
  EXPECT_NEAR(pool->PerlinMesh->waveHeight, 0.046f, 1e-4f) << "the waves must be nine tenths of the way back to calm";
}

struct UnitModelTest : engine::ContentTest {
  const engine::time::FixedStep step{0.02f};
};

TEST_F(UnitModelTest, GrowsToItsFullSize) {
  Write("templates/Characters/Scout.json", "{}");
  auto* unit = engine::SceneObject::Create("Unit")->Add<UnitCraftingUIModel>();
  unit->ModelPrefabName = "Scout";
  world.RunFrames(1);
  engine::SceneObject& model = *unit->Owner().Child(0);
  // This is the size that ScaleUp has to reach again after the scale is set to 0.
  EXPECT_EQ(model.LocalScale(), Vector3(0.5f));
  model.SetLocalScale(Vector3(0));
  unit->StartRoutine(unit->ScaleUp());
  // Five steps of 0.02 seconds make 0.1 seconds, when the model must still be growing; by 0.5
  // seconds it must be done.
  world.RunFrames(5);
  EXPECT_LT(model.LocalScale().x, 0.5f);
  world.RunFrames(20);
  EXPECT_EQ(model.LocalScale(), Vector3(0.5f));
}

}  // namespace
