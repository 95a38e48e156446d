#include "client/kernel/ReflectionEnforcer.h"

#include <gtest/gtest.h>

#include "engine/render/SceneSettings.h"
#include "engine/scene/World.h"

TEST(ReflectionEnforcer, RestoresReflectionsWhenDestroyed) {
  engine::World world;
  float& intensity = engine::SceneSettings::Instance().reflectionIntensity;
  const float before = std::exchange(intensity, 0.7f);
  engine::SceneObject* object = engine::SceneObject::Create("Scene");
  object->Add<ReflectionEnforcer>();
  world.RunFrame();
  EXPECT_EQ(intensity, 0.35f);
  engine::DestroyNow(object);
  EXPECT_EQ(intensity, 0.7f);
  intensity = before;
}
