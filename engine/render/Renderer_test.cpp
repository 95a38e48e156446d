/*
 * Checks that a renderer draws with a shared material until its own is requested, and that changes
 * to its own leave the shared one alone.
 */
#include "engine/render/Renderer.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace engine {
namespace {

TEST(Renderer, CopiesSharedMaterialsOnFirstAccessToOwnOnes) {
  World world;
  auto* shared = MakeAsset<Material>();
  shared->SetFloat("_Fade", 0.5f);
  auto* renderer = SceneObject::Create("Wall")->Add<MeshRenderer>();
  renderer->SetSharedMaterial(shared);
  EXPECT_EQ(renderer->SharedMaterial(), shared);

  Material* ownMaterial = renderer->OwnMaterial();
  ownMaterial->SetFloat("_Fade", 1);
  EXPECT_NE(ownMaterial, shared);
  EXPECT_EQ(renderer->OwnMaterial(), ownMaterial);
  // The copy has taken the shared material's place in the list.
  EXPECT_EQ(renderer->SharedMaterial(), ownMaterial);
  EXPECT_EQ(shared->GetFloat("_Fade"), 0.5f);

  // The clone starts with the original's material but counts it as shared.
  auto* copy = renderer->Owner().Instantiate()->Get<MeshRenderer>();
  EXPECT_EQ(copy->SharedMaterial(), ownMaterial);
  EXPECT_NE(copy->OwnMaterial(), ownMaterial) << "a copy must not keep the original's own material";
}

}  // namespace
}  // namespace engine
