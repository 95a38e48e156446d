/*
 * Checks that contents sharing a cache reuse a released object, and that an asynchronous load
 * gives no object on the first call.
 */
#include "client/ui/kit/Content.h"

#include "client/ui/kit/KitTest.h"

namespace {

using ContentTest = KitTest;

TEST_F(ContentTest, ReusesReleasedObjects) {
  GameObjectCache cache;
  Content left("left", cache, /*loadAsync=*/false), right("right", cache, /*loadAsync=*/false);
  left.PrefabPath = right.PrefabPath = "Kit/Button";
  engine::SceneObject* copy = left.Load();
  ASSERT_TRUE(copy && copy->IsActive());
  EXPECT_EQ(left.Load(), copy);
  left.Destroy();
  // A repeated release must not put the object back twice, or both contents could get the same
  // copy below.
  left.Destroy();
  EXPECT_FALSE(left.IsLoaded() || copy->IsActive());
  EXPECT_EQ(right.Load(), copy);
  EXPECT_TRUE(copy->IsActive());
  // The first copy is now in use by the other content, so a new one is needed.
  EXPECT_NE(left.Load(), copy);
}

TEST_F(ContentTest, LoadReturnsNullUntilTemplateIsLoaded) {
  GameObjectCache cache;
  Content hill("hill", cache, /*loadAsync=*/true);
  hill.PrefabPath = "Kit/CloseButton";
  EXPECT_FALSE(hill.Load() || hill.IsLoaded());
  game.RunFrames(3);
  EXPECT_TRUE(hill.Load() && hill.IsLoaded());
}

}  // namespace
