/*
 * Tests bodies by running physics steps of 0.02 seconds and comparing positions and speeds with
 * values computed by hand. Body makes a unit cube with a Rigidbody, and Box makes a plain
 * obstacle. The cases cover falling and resting, the force modes, moving together with the scene's
 * objects, and bodies that hit each other.
 */
#include "engine/physics/Rigidbody.h"

#include <gmock/gmock.h>

#include "engine/physics/Collider.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

struct RigidbodyTest : testing::Test {
  World world;

  static BoxCollider* Box(const Vector3& position, const Vector3& size) {
    SceneObject* object = SceneObject::Create("Box");
    object->SetLocalPosition(position);
    auto* box = object->Add<BoxCollider>();
    box->SetSize(size);
    return box;
  }
  static Rigidbody* Body(const Vector3& position) { return Box(position, Vector3(1))->Owner().Add<Rigidbody>(); }
  void Steps(int count) {
    for (int i = 0; i < count; ++i) world.PhysicsStep();
  }
};

TEST_F(RigidbodyTest, FallsOntoCollidersAndFallsAsleep) {
  BoxCollider* ground = Box({0, -1, 0}, {10, 2, 10});
  Box({0, 2, 0}, {10, 1, 10})->isTrigger = true;
  Rigidbody* body = Body({0, 4, 0});
  int enters = 0, exits = 0;
  body->onCollisionEnter += [&] { ++enters; };
  body->onCollisionExit += [&] { ++exits; };
  // Half a second of free fall covers 9.81 * 0.25 / 2, or about 1.23. The cube's underside is then
  // inside the trigger, which must neither stop it nor count as a collision.
  Steps(25);
  EXPECT_NEAR(body->Owner().Position().y, 4 - 9.81f / 8, 0.1f);
  Steps(300);
  EXPECT_NEAR(body->Owner().Position().y, 0.5f, 0.05f);
  EXPECT_TRUE(body->IsSleeping());
  EXPECT_EQ(enters, 1);
  EXPECT_EQ(exits, 0);

  // Thrown up at 5 per second, the cube is off the ground after 0.2 seconds. The ground is then
  // turned off before the cube lands again.
  body->AddForce({0, 5, 0}, ForceMode::VelocityChange);
  Steps(10);
  EXPECT_EQ(exits, 1);
  ground->SetEnabled(false);
  Steps(200);
  EXPECT_LT(body->Owner().Position().y, -10);
}

TEST_F(RigidbodyTest, ForcesDependOnTheirMode) {
  struct Case {
    ForceMode mode;
    float speed;  // after one step, for a mass of 2
  };
  // A push of 6 at mass 2: a force gives 6 / 2 * 0.02 = 0.06, an acceleration 6 * 0.02 = 0.12, an
  // impulse 6 / 2 = 3, and a velocity change 6.
  for (const Case& it : {Case{ForceMode::Force, 0.06f},
                         {ForceMode::Acceleration, 0.12f},
                         {ForceMode::Impulse, 3},
                         {ForceMode::VelocityChange, 6}}) {
    Rigidbody* body = Body({0, 0, 0});
    body->useGravity = false;
    body->mass = 2;
    // The new mass takes effect when the body is enabled.
    body->SetEnabled(false);
    body->SetEnabled(true);
    body->AddForce({6, 0, 0}, it.mode);
    Steps(1);
    EXPECT_NEAR(body->Velocity().x, it.speed, 1e-4f) << EnumName(it.mode);
    // Over a step of 0.02 seconds this is twice the whole speed. The body must stop, not turn
    // back.
    body->drag = 100;
    Steps(2);
    EXPECT_EQ(body->Velocity(), Vector3(0));
    DestroyNow(&body->Owner());
  }
}

TEST_F(RigidbodyTest, FollowsItsObjectAndTurnsAboutItsCenter) {
  SceneObject* parent = SceneObject::Create("Parent");
  Rigidbody* body = Body({0, 0, 0});
  body->useGravity = false;
  body->Owner().Get<BoxCollider>()->SetCenter({0, 1, 0});
  body->Owner().SetParent(parent);
  body->SetEnabled(false);
  body->SetEnabled(true);
  // No step runs between this move and the push, so the push itself has to bring the body along.
  // Otherwise its offset from the center would be 50, and the body would spin.
  parent->SetLocalPosition({50, 0, 0});
  body->AddForceAtPosition({0, 0, 3}, {50, 1, 0}, ForceMode::Impulse);  // through its center, so it does not turn
  // One second at 3 per second leads to z = 3.
  Steps(50);
  EXPECT_LT(glm::distance(body->Owner().Position(), Vector3(50, 0, 3)), 0.01f);
  EXPECT_TRUE(Near(body->Owner().Rotation(), kNoRotation));
  body->SetVelocity(Vector3(0));
  body->AddRelativeTorque({0, 0, 1}, ForceMode::Impulse);
  Steps(20);
  // The middle of the cube, 1 above the object's origin, stays in place while the origin circles
  // around it.
  EXPECT_LT(glm::distance(body->Owner().ToWorld({0, 1, 0}), Vector3(50, 1, 3)), 0.01f);
  EXPECT_GT(Angle(body->Owner().Rotation(), kNoRotation), 30);
}

// In 0.6 seconds at 10 per second, the flying cube gets to x = 6 if nothing stops it. With its
// collider on, it meets the sleeping cube at x = 2, wakes it and pushes it on; with the collider
// off, it passes through.
TEST_F(RigidbodyTest, BodiesWakeEachOtherUnlessTheirCollidersAreOff) {
  for (const bool isSolid : {true, false}) {
    Rigidbody* still = Body({3, 0, 0});
    Rigidbody* flying = Body({0, 0, 0});
    for (Rigidbody* body : {still, flying}) body->useGravity = false;
    still->Sleep();
    flying->Owner().Get<Collider>()->SetEnabled(isSolid);
    flying->AddForce({10, 0, 0}, ForceMode::VelocityChange);
    Steps(30);
    EXPECT_EQ(still->IsSleeping(), !isSolid);
    EXPECT_EQ(still->Owner().Position().x > 3.1f, isSolid);
    EXPECT_EQ(flying->Owner().Position().x > 5, !isSolid);
    DestroyNow(&still->Owner());
    DestroyNow(&flying->Owner());
    Steps(1);
  }
}

}  // namespace
}  // namespace engine
