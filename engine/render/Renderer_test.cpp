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

  Material* own = renderer->OwnMaterial();
  own->SetFloat("_Fade", 1);
  EXPECT_NE(own, shared);
  EXPECT_EQ(renderer->OwnMaterial(), own);
  EXPECT_EQ(renderer->SharedMaterial(), own);
  EXPECT_EQ(shared->GetFloat("_Fade"), 0.5f);

  auto* copy = renderer->Owner().Instantiate()->Get<MeshRenderer>();
  EXPECT_EQ(copy->SharedMaterial(), own);
  EXPECT_NE(copy->OwnMaterial(), own) << "a copy must not keep the original's own material";
}

}  // namespace
}  // namespace engine
