/*
 * Checks how a march is divided into animation states, using marches that have already been under
 * way for 4 s. Only the length of the march varies, so the three cases cover a flight, a march too
 * short for one and an arrival.
 */
#include "client/army/map/ArmyEntityAnimationController.h"

#include <gtest/gtest.h>

#include "client/world/data/ClientContinentForTest.h"
#include "engine/scene/World.h"

namespace {

using AnimationState = ArmyEntityAnimationController::AnimationState;

TEST(ArmyEntityAnimationControllerTest, FliesOnlyIfTheMarchIsLongEnough) {
  engine::World world;
  const auto continent = ClientContinentForTest();
  const auto army = EntityForTest(WorldShared::EntityType::Army, "a1", {1, 1}, 1);
  engine::SceneObject& model = *engine::SceneObject::Create("Model");
  auto& controller = *model.Add<ArmyEntityAnimationController>();
  // With no flying form, the model itself serves for all states.
  controller.Init(nullptr, model);
  const auto march = [&](std::int64_t before, std::int64_t duration) {
    const std::int64_t departure = continent->clock().GetTime() - before;
    army->pos = WorldShared::EntityPosData({1, 1}, {5, 1}, departure, departure + duration);
    controller.UpdateState(*continent, *army);
  };
  // The fixed states take 7.07 s of the 10 s, leaving 2.93 s of flight. Packup and Pickup end
  // after 3.8 s, so the flight is 0.2 s old.
  march(4000, 10000);
  EXPECT_EQ(controller.State(), AnimationState::Flying_Idle);
  EXPECT_NEAR(controller.GetStateDuration(AnimationState::Flying_Idle), 2.93f, 0.001f);
  EXPECT_NEAR(controller.GetAnimationState(*continent, *army).time, 0.2f, 0.1f);
  // 5 s is less than 7.07 s, so the flight shrinks to 0 and Dropoff follows Pickup directly.
  march(4000, 5000);
  EXPECT_EQ(controller.GetStateDuration(AnimationState::Flying_Idle), 0);
  EXPECT_EQ(controller.State(), AnimationState::Dropoff);
  march(4000, 3000);
  EXPECT_EQ(controller.State(), AnimationState::Tower_Idle) << "an army that has arrived must be idle";
}

}  // namespace
