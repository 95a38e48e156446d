/*
 * Checks that effects driven by a progress value change materials, shadows, scale, particles and
 * meshes as expected. The tests build a small scene under the fixture's site, set the effect's
 * fields, let its startup hook run, and then call Sync() with chosen values. The fade effect looks
 * up its materials in OnCreate(), so its tests add it while the site is inactive and activate the
 * site once the fields are set. The other effects start in OnStart(), which RunFrames(1) triggers.
 */
#include "client/fx/VFXSync.h"

#include <gtest/gtest.h>

#include "client/fx/VFXManager.h"
#include "engine/app/Driver.h"
#include "engine/scene/SceneObject.h"

namespace VFXSync {
namespace {

using engine::Material;
using engine::MeshRenderer;
using engine::SceneObject;

struct VFXSyncTest : testing::Test {
  VFXSyncTest() { material->SetRenderQueue(2100); }
  MeshRenderer& AddMesh(const char* name) {
    auto* mesh = SceneObject::Create(name, site)->Add<MeshRenderer>();
    mesh->SetSharedMaterial(material);
    return *mesh;
  }

  // Members are constructed in the order of declaration, so the engine runs before the site and
  // the material are made.
  engine::Headless game;
  SceneObject* site = SceneObject::Create("Site");
  engine::Held<Material> material = engine::MakeAsset<Material>(engine::Shader::Find("World/Transition"));
};

TEST_F(VFXSyncTest, FadesOnlyChildrenThatMatchItsFilter) {
  MeshRenderer& leaf = AddMesh("Leaf_01");
  MeshRenderer& trunk = AddMesh("Trunk");
  site->SetActive(false);
  auto* fade = site->Add<VFXSyncFadeMaterial>();
  fade->AffectChildren = true;
  fade->Filter = {"Leaf"};
  site->SetActive(true);
  // The null entry stands for a destroyed effect, which both calls below must skip.
  const VFXSyncUtils::List<IVFXSync> effects{fade, nullptr};
  VFXSyncUtils::Sync(effects, 0.25f);
  VFXSyncUtils::UpdateMaterials(engine::Vector3(1, 2, 3), "_FadeCenter", effects);
  EXPECT_EQ(leaf.SharedMaterial()->GetFloat("_FadeAmount"), 0.25f);
  EXPECT_EQ(leaf.SharedMaterial()->GetVector("_FadeCenter"), engine::Vector4(1, 2, 3, 0));
  EXPECT_EQ(trunk.SharedMaterial(), material.Get());
  EXPECT_EQ(material->GetFloat("_FadeAmount"), 1);
}

TEST_F(VFXSyncTest, ShadowsAppearWhenHalfVisible) {
  MeshRenderer& trunk = AddMesh("Trunk");
  MeshRenderer& ring = AddMesh("Ring");
  ring.castShadows = engine::Renderer::Shadows::Off;
  site->SetActive(false);
  auto* fade = site->Add<VFXSyncFadeMaterial>();
  fade->AffectChildren = true;
  site->SetActive(true);
  fade->Sync(0.4f);
  EXPECT_EQ(trunk.castShadows, engine::Renderer::Shadows::Off);
  fade->Sync(0.6f);
  EXPECT_EQ(trunk.castShadows, engine::Renderer::Shadows::On);
  EXPECT_EQ(ring.castShadows, engine::Renderer::Shadows::Off);
}

TEST_F(VFXSyncTest, ChangingShaderKeepsBlending) {
  // The comma operator runs these steps in order. Veil gets its own material first, so that its
  // blend mode does not reach the material that Solid uses.
  auto* fade = (AddMesh("Solid"), AddMesh("Veil").OwnMaterial()->SetInt("_BlendMode", VFXSyncFadeMaterial::Fade),
                site->SetActive(false), site->Add<VFXSyncFadeMaterial>());
  fade->AffectChildren = true;
  site->SetActive(true);
  fade->UpdateShader(*engine::Shader::Find("Lit"));
  const Material* solid = site->Child(0)->Get<MeshRenderer>()->SharedMaterial();
  const Material* veil = site->Child(1)->Get<MeshRenderer>()->SharedMaterial();
  EXPECT_EQ(solid->GetShader()->Name(), "Lit");
  EXPECT_EQ(solid->RenderQueue(), 2100);
  EXPECT_EQ(veil->RenderQueue(), 3000);
  EXPECT_EQ(veil->GetInt("_DstBlend"), 10);
}

TEST_F(VFXSyncTest, KeyTimesOfCurveRescaleProgress) {
  auto* size = site->Add<VFXSyncScalar>();
  size->ScaleMultipler = 4;
  game.RunFrames(1);
  const auto at = [&](engine::Curve curve, float time) {
    size->ScaleCurve = std::move(curve);
    size->Sync(time);
    return site->LocalScale().x;
  };
  // The keys span 0 to 2, so progress 0.5 is read at 0.25, and 0.25 * 4 = 1.
  EXPECT_EQ(at(engine::Curve::Linear(0, 0, 2, 2), 0.5f), 1);
  EXPECT_EQ(at(engine::Curve::Constant(3), 0.5f), 12) << "a curve with a single key must give its value";
}

TEST_F(VFXSyncTest, ParticlesStopUntilReset) {
  auto* dust = site->Add<engine::ParticleSystem>();
  dust->rate = 100;
  dust->radius = 2;
  dust->bursts = {{0, 100}};
  auto* sync = site->Add<VFXSyncParticle>();
  sync->StartRadius = 1;
  sync->EndRadius = -1;
  sync->EmissionEndTime = 0.9f;
  VFXManager::SetLOD(VFXLOD::Low);
  game.RunFrames(1);
  EXPECT_EQ(dust->bursts[0].count, 33);
  const auto rateAt = [&](float time) {
    sync->Sync(time);
    return dust->rate;
  };
  // The radius factor at 0.25 is 1 + (-1 - 1) * 0.25 = 0.5. It scales the rate as well as the
  // radius, which becomes 2 * 0.5 = 1.
  EXPECT_NEAR(rateAt(0.25f), 100 * 0.33f * 0.5f, 0.01f);
  EXPECT_EQ(dust->radius, 1);
  EXPECT_EQ(rateAt(0.75f), 0) << "the emission rate must not fall below zero";
  EXPECT_EQ(rateAt(0.95f), 0);
  // Going back before the end time must not restart the emission; only Reset() does.
  EXPECT_EQ(rateAt(0.25f), 0);
  sync->Reset();
  VFXManager::SetLOD(VFXLOD::High);
  EXPECT_NEAR(rateAt(0.25f), 50, 0.01f);
  // The level is set through a static call, so it could otherwise carry over into later tests.
  VFXManager::SetLOD(VFXLOD::Medium);
}

TEST_F(VFXSyncTest, MeshesToggleAtTheirTime) {
  auto* mesh = site->Add<MeshRenderer>();
  auto* sync = site->Add<VFXSyncMeshRender>();
  sync->ToggleTime = 0.4f;
  game.RunFrames(1);
  // The mesh is already hidden at exactly 0.4, and returning to 0.2 shows it again, because the
  // effect depends on the progress alone.
  for (const auto& [time, isShown] : {std::pair(0.39f, true), {0.4f, false}, {1, false}, {0.2f, true}}) {
    sync->Sync(time);
    EXPECT_EQ(mesh->IsEnabled(), isShown) << time;
  }
}

}  // namespace
}  // namespace VFXSync
