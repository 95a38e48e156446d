// Effects that move by themselves: missiles, celebrations, streaks, ripples.
#include <gtest/gtest.h>

#include "client/fx/AudioEventHandler.h"
#include "client/fx/MissileManager.h"
#include "client/fx/StreakHelper.h"
#include "client/fx/UIVFX_GlowmoteCelebration.h"
#include "client/fx/VectorFieldManager.h"
#include "client/fx/VFXBobController.h"
#include "client/fx/VFXManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/KitTest.h"
#include "engine/core/Time.h"
#include "engine/render/LineRenderer.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

struct EffectsTest : KitTest {
  // The level of detail is a global setting; left changed, it would affect the tests that run
  // afterwards.
  ~EffectsTest() override { VFXManager::SetLOD(VFXLOD::Medium); }

  // 1/32 is exact in binary, so the times add up without rounding: 32 frames are one second, and a
  // fire delay of 0.5 is 16 frames.
  const engine::time::FixedStep step{1.f / 32};
};

// ---- Missiles

struct MissileTest : EffectsTest {
  MissileTest() {
    VFXManager::SetLOD(VFXLOD::High);
    look->Add<engine::TrailRenderer>()->time = 0.25f;
    launcher->FireBone = bone;
    launcher->MissileTemplate = look;
    launcher->MissileSpeed = 32;
    launcher->NumMissiles = 4;
    launcher->MissileFireDelay = 0.5f;
    launcher->MissileCorrectionAmount = 360;
    launcher->TargetRandom = Vector3(0);
    launcher->TargetOffset = {0, 0, 20};
  }
  // Returns all missile objects, in flight or waiting to be reused.
  std::vector<SceneObject*> Missiles() const {
    std::vector<SceneObject*> found;
    // Missiles are found among the roots of the scene, not below the launcher, by the name of
    // their template with "(Clone)" added.
    for (const auto& root : site->GetScene()->Roots()) {
      if (root->Name() == "Missile(Clone)") found.push_back(root.get());
    }
    return found;
  }

  SceneObject* look = SceneObject::CreateTemplate("Missile");
  SceneObject* site = SceneObject::Create("Site");
  SceneObject* bone = SceneObject::Create("Bone", site);
  MissileManager* launcher = SceneObject::Create("Launcher", site)->Add<MissileManager>();
};

TEST_F(MissileTest, SalvoHitsTargetAndObjectsAreReused) {
  launcher->MissileSpeed = 5;  // so slow that all missiles are launched before one can be reused
  launcher->AnimEvent();
  std::vector<int> waits;
  // 128 frames are 4 seconds, the time a missile needs for 20 units at speed 5. The last launch
  // comes 16 + 32 + 48 = 96 frames after the first.
  for (int frame = 0, last = 0; frame < 128; ++frame) {
    const std::size_t before = Missiles().size();
    game.RunFrames(1);
    // A higher count marks a launch, and the frames since the previous launch are stored. waits[0]
    // counts from the start of the loop, so it isn't checked below.
    if (Missiles().size() != before) waits.push_back(frame - std::exchange(last, frame));
  }
  ASSERT_EQ(waits.size(), 4u);
  EXPECT_NEAR(waits[1], 16, 1);  // each wait is 16 frames longer than the one before
  EXPECT_NEAR(waits[2], 32, 1);
  EXPECT_NEAR(waits[3], 48, 1);
  const auto missiles = Missiles();
  game.RunSeconds(5);
  for (const SceneObject* missile : missiles) {
    EXPECT_LT(glm::distance(missile->Position(), Vector3(0, 0, 20)), 1);
    EXPECT_FALSE(missile->IsActive());
  }
  launcher->AnimEvent();
  game.RunSeconds(4);
  // The same four pointers in the same order: the second salvo has created no objects.
  EXPECT_EQ(Missiles(), missiles);
}

TEST_F(MissileTest, MissileThatCannotTurnExplodesInFlight) {
  launcher->NumMissiles = 1;
  launcher->MissileCorrectionAmount = 0;
  launcher->MissileMaxLifeTime = 0.5f;
  launcher->TargetOffset = {0, 0, -20};
  launcher->AnimEvent();
  game.RunSeconds(2);
  ASSERT_EQ(Missiles().size(), 1u);
  // It flies straight on at 32 units per second for its 0.5 seconds of life, so it ends near z =
  // 16, away from the target at -20.
  EXPECT_NEAR(Missiles()[0]->Position().z, 16, 1.5f);
  EXPECT_FALSE(Missiles()[0]->IsActive());
}

TEST_F(MissileTest, FiresFewerAtLowQualityAndNoneWithoutBone) {
  VFXManager::SetLOD(VFXLOD::Low);
  launcher->AnimEvent();
  game.RunSeconds(4);
  EXPECT_EQ(Missiles().size(), 1u);
  engine::DestroyNow(bone);
  launcher->AnimEvent();
  game.RunSeconds(1);
  // The object from the first salvo still exists, so the test can't expect an empty list; it
  // checks that nothing has been activated again.
  for (const SceneObject* missile : Missiles()) EXPECT_FALSE(missile->IsActive());
}

// ---- Celebrations

TEST_F(EffectsTest, CelebrationShowsForOneSecondWithGivenSound) {
  SceneObject& card = *Create("Card");
  // Held as a Ref because the effect is destroyed while the test runs; the Ref then turns null,
  // which the last check relies on.
  const engine::Ref<SceneObject> effect = UIVFX_GlowmoteCelebration::Play(card, "ui_shield");
  EXPECT_EQ(effect->Get<AudioEventHandler>()->m_audioId, "ui_shield");
  const SceneObject* seen = effect->Get<UIVFX_GlowmoteCelebration>()->VFXContainer.Get();
  EXPECT_TRUE(seen->IsActive());
  EXPECT_EQ(effect->GetInChildren<engine::ParticleSystem>()->SharedMaterial()->RenderQueue(), 3997);
  game.RunSeconds(1.1f);
  EXPECT_FALSE(seen->IsActive());
  game.RunSeconds(3);
  EXPECT_FALSE(effect);
}

// ---- Streaks

TEST_F(EffectsTest, StreakFollowsMotionAndFadesInTenFrames) {
  SceneObject* rider = SceneObject::Create("Rider");
  auto* mesh = rider->Add<engine::MeshRenderer>();
  mesh->SetSharedMaterial(engine::MakeAsset<engine::Material>(engine::Shader::Find(StreakHelper::SHADER_PBR)));
  auto* streak = rider->Add<StreakHelper>();
  const auto ride = [&](int frames) {
    for (; frames > 0; --frames) {
      rider->SetPosition(rider->Position() + Vector3(1, 0, 0));
      game.RunFrames(1);
    }
    return mesh->SharedMaterial()->GetVector("_StreakVector").x;
  };
  rider->Send("StreakHelperUpdateState", /*argument=*/true);
  // Six frames give five steps of 0.1, as the first has no effect yet. The sign is opposite to the
  // motion.
  EXPECT_EQ(ride(6), -0.5f);
  EXPECT_EQ(mesh->SharedMaterial()->GetShader()->Name(), StreakHelper::SHADER_STREAK);
  EXPECT_EQ(ride(20), -1);
  streak->Deinit();
  EXPECT_NEAR(ride(5), -0.5f, 0.001f);
  // A second call during the fade must not restart it: the remaining five frames still bring back
  // the usual shader.
  streak->Deinit();
  ride(5);
  EXPECT_EQ(mesh->SharedMaterial()->GetShader()->Name(), StreakHelper::SHADER_PBR);
}

// ---- Ripples

TEST_F(EffectsTest, GroundGlowsAroundTouchAndComesToRest) {
  auto* field = SceneObject::Create("Field")->Add<VectorFieldManager>();
  game.RunFrames(1);
  const auto glowAt = [&](int x, int y) { return field->Field()->GetPixel(x, y).b; };
  field->OnTouch({1, 0, 1});
  game.RunFrames(1);
  EXPECT_GT(glowAt(3, 3), 0.5f);
  EXPECT_GT(glowAt(2, 2), 0.2f);
  // Pixels 2 and 3 glow while 1 and 4 stay at 0, which limits the spot on both sides.
  EXPECT_EQ(glowAt(4, 3), 0);
  EXPECT_EQ(glowAt(1, 3), 0);
  field->OnTouch({-50, 0, 9.9f});
  game.RunFrames(200);
  EXPECT_TRUE(field->IsAtRest());
  // At rest, the touched pixel equals a distant one, so neither glow nor push is left behind.
  EXPECT_EQ(field->Field()->GetPixel(3, 3), field->Field()->GetPixel(20, 20));
}

// ---- Bobbing

TEST_F(EffectsTest, BobbingPausesWithGameAndEndsAtOrigin) {
  SceneObject* island = SceneObject::Create("Island");
  auto* bob = island->Add<VFXBobController>();
  bob->Period = 0;
  bob->Magnitude = 0.5f;
  game.RunFrames(1);
  EXPECT_EQ(island->LocalPosition(), Vector3(0));
  bob->Period = 1;
  // Chosen so that the next frame, 1/32 second later, has the phase pi / 2: the sine is then 1,
  // and the height equals Magnitude, 0.5.
  bob->TemporalOffset = 1.5707963f - engine::time::Scene() - 1.f / 32;
  bob->RotationMultiplier = {0, 10, 0};
  game.RunFrames(1);
  EXPECT_NEAR(island->LocalPosition().y, 0.5f, 0.001f);
  EXPECT_NE(island->LocalRotation(), engine::kNoRotation);
  TimeUtils::Pause(true);
  const Vector3 position = island->LocalPosition();
  game.RunFrames(10);
  EXPECT_EQ(island->LocalPosition(), position);
  TimeUtils::Pause(false);
  // Disabling must reset the object at once, as no frame runs before the checks.
  bob->SetEnabled(false);
  EXPECT_EQ(island->LocalPosition(), Vector3(0));
  EXPECT_EQ(island->LocalRotation(), engine::kNoRotation);
}

}  // namespace
