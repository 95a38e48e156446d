/*
 * Checks the effect pools in a small world, and in a last test in the whole game without a
 * display. The fixture builds a manager and a template "Spark" with details for two quality
 * levels, and Play starts a copy of it. Each frame lasts 0.25 seconds. Copies return to the pool
 * only when the manager ticks, so the tests run frames between ending an effect and checking it.
 */
#include "client/fx/VFXManager.h"

#include <gtest/gtest.h>

#include "engine/app/Driver.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;

struct VFXManagerTest : testing::Test {
  VFXManagerTest() {
    VFXManager::SetLOD(VFXLOD::Medium);
    auto* sparks = spark->Add<engine::ParticleSystem>();
    // A copy lasts 0 + 0.5 + 0.5 = 1 second, so it has ended after six frames, or 1.5 seconds.
    sparks->duration = 0.5f;
    sparks->lifetime = engine::Vector2(0.5f);
    SceneObject::Create("High", spark);
    SceneObject::Create("Medium", spark);
    world.RunFrame();
  }
  // The quality is static and would otherwise carry over to the next test.
  ~VFXManagerTest() override { VFXManager::SetLOD(VFXLOD::Medium); }
  SceneObject* Play(std::string_view id = {}, int max = 50) {
    return VFXManager::CreateFX(spark, {1, 2, 3}, engine::kNoRotation, engine::Vector3(1), id, max);
  }
  SceneObject* SparklingTower() {
    SceneObject* tower = SceneObject::Create("Tower");
    // The tower stays inactive until the fields are set, because VFXInstance::OnCreate reads them.
    tower->SetActive(false);
    auto* instance = tower->Add<VFXInstance>();
    instance->m_VFXPrefab = spark;
    instance->m_attachHere = true;
    tower->SetActive(true);
    return tower;
  }

  engine::World world;
  SceneObject* spark = SceneObject::CreateTemplate("Spark");
  SceneObject* manager = SceneObject::Create("Effects");
  VFXManagerBehaviour* behaviour = manager->Add<VFXManagerBehaviour>();
  const engine::time::FixedStep step{0.25f};
};

TEST_F(VFXManagerTest, ExpiredCopiesReturnToThePool) {
  SceneObject* first = Play();
  EXPECT_TRUE(first->IsActive());
  EXPECT_EQ(first->Position(), engine::Vector3(1, 2, 3));
  EXPECT_EQ(first->Layer(), VFXManager::defaultLayer);
  EXPECT_TRUE(first->Get<engine::ParticleSystem>()->IsPlaying());
  EXPECT_NE(Play(), first);
  world.RunFrames(6);
  EXPECT_FALSE(first->IsActive());
  SceneObject* again = Play();
  VFXManager::SetVFXDuration("Spark", again, 2);
  // The copy now lasts 1 + 2 = 3 seconds, so it must still play after 1.5.
  world.RunFrames(6);
  EXPECT_TRUE(again->IsActive());
  VFXManager::SetVFXExpired("Spark", again);
  world.RunFrames(1);
  EXPECT_FALSE(again->IsActive());
  EXPECT_EQ(Play(), again);
}

// The smoke is never switched off itself, only the object above it, which tests the walk up
// through the parents.
TEST_F(VFXManagerTest, IgnoresPartsThatAreSwitchedOff) {
  SceneObject* hidden = SceneObject::Create("Hidden", spark);
  auto* smoke = SceneObject::Create("Smoke", hidden)->Add<engine::ParticleSystem>();
  smoke->duration = 10;
  smoke->loop = true;
  bool loop = false;
  EXPECT_GT(VFXManager::GetFXDuration(*spark, loop), 10);
  hidden->SetActive(false);
  EXPECT_EQ(VFXManager::GetFXDuration(*spark, loop), 1);
  spark->SetActive(false);
  EXPECT_EQ(VFXManager::GetFXDuration(*spark, loop), 1) << "Templates never count as active";
}

TEST_F(VFXManagerTest, LimitsCopiesAndPlaysEachIdOnce) {
  EXPECT_NE(Play("fire", 1), nullptr);
  EXPECT_EQ(Play("fire"), nullptr);
  // The limit of 1 comes from the first call. With one copy active, 1 > 1 is false and this one
  // starts; with two, the next is refused.
  EXPECT_NE(Play("smoke"), nullptr);
  EXPECT_EQ(Play(), nullptr) << "no effect may start once the limit is exceeded";
  VFXManager::Dispose("Spark", "fire");
  world.RunFrames(1);
  EXPECT_NE(Play("fire"), nullptr);
}

TEST_F(VFXManagerTest, QualityDeterminesDetails) {
  EXPECT_EQ(Play()->ChildCount(), 1u);
  // Clears the pools, so the next Play builds a template that keeps both children.
  VFXManager::SetLOD(VFXLOD::High);
  world.RunFrames(1);
  EXPECT_TRUE(VFXManager::Active());
  EXPECT_EQ(Play()->ChildCount(), 2u);
  engine::DestroyNow(manager);
  EXPECT_EQ(Play(), nullptr);
}

TEST_F(VFXManagerTest, AttachedEffectsEndWithTheirObject) {
  SceneObject* tower = SparklingTower();
  ASSERT_EQ(tower->ChildCount(), 1u);
  SceneObject* effect = tower->Child(0);
  engine::DestroyNow(tower);
  world.RunFrames(1);
  EXPECT_EQ(effect->Parent(), manager);
  EXPECT_FALSE(effect->IsActive());
}

TEST_F(VFXManagerTest, DestroyedObjectLeavesReusedEffectAlone) {
  SceneObject* tower = SparklingTower();
  world.RunFrames(6);
  // The finished copy remains the tower's child until Play takes it from the pool and moves it
  // below the manager.
  SceneObject* effect = Play();
  ASSERT_EQ(tower->ChildCount(), 0u) << "the finished copy must have left the tower for its next use";
  engine::DestroyNow(tower);
  world.RunFrames(1);
  EXPECT_TRUE(effect->IsActive());
}

TEST_F(VFXManagerTest, EachDisposeEndsAnotherEffect) {
  const SceneObject* first = Play();
  VFXManager::Dispose("Spark", "");
  // The first copy is marked but not yet back in the pool, so this is a different one.
  const SceneObject* second = Play();
  VFXManager::Dispose("Spark", "");
  world.RunFrames(1);
  EXPECT_FALSE(first->IsActive());
  EXPECT_FALSE(second->IsActive());
}

// Building the template and the pooled copy of "Fire" must not start the nested spark; only
// activating the played copy may.
TEST_F(VFXManagerTest, NestedEffectPlaysOnlyWithItsParent) {
  SceneObject* fire = SceneObject::CreateTemplate("Fire");
  fire->Add<VFXInstance>()->m_VFXPrefab = spark;
  VFXManager::CreateFX(fire, {4, 5, 6});
  std::vector<engine::Vector3> sparks;
  for (const auto& effect : manager->Children()) {
    if (effect->Name() == "Spark" && effect->IsActive()) sparks.push_back(effect->Position());
  }
  EXPECT_EQ(sparks, std::vector{engine::Vector3(4, 5, 6)});
}

TEST(VFXManagerInTheGame, WorksFromTheFirstSceneOn) {
  engine::Headless game{{.scene = "Start", .width = 320, .height = 180}};
  const engine::time::FixedStep step{0.25f};
  game.RunFrames(8);
  SceneObject* spark = SceneObject::CreateTemplate("Spark");  // lasts 2 seconds, because it has no particles
  const engine::Ref<SceneObject> effect = VFXManager::CreateFX(spark, {1, 2, 3});
  ASSERT_TRUE(effect);
  EXPECT_TRUE(engine::Camera::Main()->cullingMask & 1u << effect->Layer()) << "the main camera must see the effect";
  const engine::LogForTest log;
  // Two loads with four frames each take 2 seconds, the whole lifetime of the effect. The extra
  // frame below lets the manager tick past its end.
  for (int time = 0; time < 2; ++time) {
    engine::World::Instance().LoadScene("1_loader");
    game.RunFrames(4);
  }
  ASSERT_TRUE(effect);
  game.RunFrames(1);
  EXPECT_FALSE(effect->IsActive()) << "loading a scene must not prolong an effect";
  EXPECT_EQ(VFXManager::CreateFX(spark, {1, 2, 3}), effect.Get());
}

}  // namespace
