/*
 * Tests how a camera maps points between world and screen, how long a set projection lasts, and
 * which camera is the main one. The fixture gives each test a world, a screen of 200 x 100 pixels
 * and a camera at height 10, so the expected positions can be worked out by hand.
 */
#include "engine/render/Camera.h"

#include <gtest/gtest.h>

#include "engine/core/Screen.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

struct CameraTest : testing::Test {
  CameraTest() {
    screen::SetSize(200, 100);
    camera->Owner().SetLocalPosition({0, 10, 0});
    camera->fieldOfView = 90;
  }
  World world;
  Camera* camera = SceneObject::Create("Camera")->Add<Camera>();
};

void ExpectNear(const Vector3& actual, const Vector3& expected) {
  EXPECT_LT(glm::length(actual - expected), 0.01f) << actual.x << ", " << actual.y << ", " << actual.z;
}

TEST_F(CameraTest, ConvertsBetweenWorldAndScreen) {
  ExpectNear(camera->WorldToScreen({0, 10, 5}), {100, 50, 5});
  // At distance 5, a field of 90 degrees reaches 5 up and 10 sideways from the center, so 5 right
  // gives x = 100 + 50 and 5 up gives y = 50 + 50.
  ExpectNear(camera->WorldToScreen({5, 15, 5}), {150, 100, 5});  // right and up
  ExpectNear(camera->WorldToScreen({5, 15, -5}), {50, 0, -5});   // behind: mirrored
  ExpectNear(camera->ScreenToWorld({150, 100, 5}), {5, 15, 5});

  camera->Owner().SetLocalRotation(FromEuler({90, 0, 0}));  // the camera looks down
  const Ray ray = camera->ScreenToRay({100, 50});
  ExpectNear(ray.At(Plane::Through({0, 0, 0}, {0, 1, 0}).Intersect(ray).distance), {0, 0, 0});

  camera->isOrthographic = true;
  camera->orthographicSize = 10;
  // The right half of the screen is 100 x 100 pixels, so size 10 reaches 10 to each side. As the
  // camera looks down, +z is up on the screen.
  camera->viewport = {0.5f, 0, 0.5f, 1};
  ExpectNear(camera->WorldToScreen({10, 0, 10}), {200, 100, 10});
  ExpectNear(camera->ScreenToWorld({200, 100, 10}), {10, 0, 10});
}

TEST_F(CameraTest, KeepsAProjectionThatWasSet) {
  Matrix wide = camera->Projection();
  // Half the x scale shows twice the width: 10 to the right now lands where 5 did.
  wide[0][0] /= 2;
  camera->SetProjection(wide);
  ExpectNear(camera->WorldToScreen({10, 10, 5}), {150, 50, 5});
  Camera* copy = SceneObject::Create("Copy")->Add<Camera>();
  copy->CopySettings(*camera);
  camera->ResetProjection();
  ExpectNear(camera->WorldToScreen({5, 10, 5}), {150, 50, 5});
  ExpectNear(copy->WorldToScreen({10, 10, 5}), {150, 50, 5});
}

TEST_F(CameraTest, MainCameraIsTheFirstEnabledOneWithTheTag) {
  EXPECT_EQ(Camera::Main(), nullptr);
  Camera* other = SceneObject::Create("Other")->Add<Camera>();
  other->Owner().tag = camera->Owner().tag = "MainCamera";
  EXPECT_EQ(Camera::Main(), camera);
  camera->SetEnabled(false);
  EXPECT_EQ(Camera::Main(), other);
}

}  // namespace
}  // namespace engine
