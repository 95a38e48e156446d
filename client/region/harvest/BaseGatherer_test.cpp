/*
 * Checks the phase a gatherer reports right after its harvest is planned with a given time already
 * elapsed.
 */
#include "client/region/harvest/BaseGatherer.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace {

TEST(BaseGathererTest, ChoosesPhaseByTime) {
  engine::World world;
  auto* gatherer = engine::SceneObject::Create("Gatherer")->Add<BaseGatherer>();
  using Phase = BaseGatherer::GatherAnimationPhase;
  struct Case {
    int bundles;
    float cooldown, time;
    Phase phase;
  };
  // Two bundles in 120 seconds make 60-second trips, so 76 is 16 seconds into the second. Travel,
  // turns and unloading default to 19 seconds, so a 10-second trip starts on the way home.
  for (const Case& it : {Case{1, 60, 14, Phase::TravelOut},
                         {1, 60, 16, Phase::Gather},
                         {1, 60, 26.5f, Phase::TurnBack},
                         {1, 60, 56, Phase::TravelBack},
                         {1, 60, 58, Phase::Unload},
                         {1, 60, 60, Phase::TravelOut},
                         {2, 120, 76, Phase::Gather},
                         {1, 10, 0, Phase::TravelBack},
                         {1, 10, 9.5f, Phase::TurnOut}}) {
    gatherer->InitializeFromHarvestable(it.bundles, it.cooldown, it.time, 0, 0);
    EXPECT_EQ(gatherer->AnimationPhase(), it.phase) << it.bundles << " in " << it.cooldown << " at " << it.time;
  }
}

}  // namespace
