/*
 * Checks the life of one sparkle effect in game time, from its creation over a counter to its
 * removal, and that an unknown path throws.
 */
#include "client/fx/rewards/VFXUI_SparkleBlast.h"

#include "client/ui/kit/KitTest.h"
#include "engine/core/Time.h"

namespace {

struct SparkleTest : KitTest {
  const engine::time::FixedStep step{0.1f};
};

TEST_F(SparkleTest, BurstsOverAnObjectAndDisappears) {
  engine::SceneObject& counter = *Create("Counter");
  engine::Ref<engine::SceneObject> effect =
      VFXUI_SparkleBlast::Play(counter, "UI/SharedComponents/VFXUI_SparkleBlast2");
  const auto* sparks = effect->GetInChildren<engine::ParticleSystem>();
  EXPECT_EQ(sparks->SharedMaterial()->RenderQueue(), 3997);
  game.RunFrames(2);
  EXPECT_TRUE(sparks->IsAlive());
  const engine::SceneObject* target = effect->Find("Target");
  EXPECT_TRUE(target->IsActive());
  // Brings the time to 4.2 s, past the 3.6 s after which Target is hidden by default.
  game.RunFrames(40);
  EXPECT_FALSE(target->IsActive());
  // At 6.7 s the default life of 6 s is over, and the Ref turns false with its object gone.
  game.RunFrames(25);
  EXPECT_FALSE(effect);
  EXPECT_THROW(VFXUI_SparkleBlast::Play(counter, "UI/SharedComponents/Nothing"), std::runtime_error);
}

}  // namespace
