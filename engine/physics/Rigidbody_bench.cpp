/*
 * Measures a physics step for a grid of boxes resting on the ground, once through the engine's
 * components and once with Bullet alone. Both versions use the same sizes, positions and step
 * length. Compare the baseline with StepBodies/6, as both wake the same six bodies before each
 * step; StepBodies/0 shows the cost when all sleep.
 */
#include <benchmark/benchmark.h>
#include <BulletCollision/CollisionShapes/btBoxShape.h>

#include "engine/physics/Collider.h"
#include "engine/physics/Dynamics.h"
#include "engine/scene/World.h"

// Compares 30 boxes on the ground, some of them awake, to the same boxes in Bullet alone.
namespace engine {
namespace {

constexpr int kBodies = 30;

// Rows of six, 2 apart, with undersides at y = 0 where the ground ends. Body 13 is in column 1 of
// row 2, at (2, 0.5, 4).
Vector3 BodyPosition(int i) { return {static_cast<float>(i % 6) * 2, 0.5f, static_cast<float>(i / 6) * 2}; }

void StepBodies(benchmark::State& state) {
  World world;
  SceneObject* ground = SceneObject::Create("Ground");
  ground->SetLocalPosition({0, -1, 0});
  ground->Add<BoxCollider>()->SetSize({100, 2, 100});
  std::vector<Rigidbody*> bodies;
  for (int i = 0; i < kBodies; ++i) {
    SceneObject* object = SceneObject::Create("Body");
    object->SetLocalPosition(BodyPosition(i));
    object->Add<BoxCollider>();
    bodies.push_back(object->Add<Rigidbody>());
    bodies.back()->Sleep();
  }
  for (auto _ : state) {
    // Repeated before each step, so that the bodies cannot fall asleep during the measurement. The
    // argument must not exceed 6, since 6 * 5 is already past the last body.
    for (int i = 0; i < state.range(0); ++i) bodies[i * 5]->WakeUp();
    world.PhysicsStep();
  }
}
BENCHMARK(StepBodies)->Arg(0)->Arg(6);

void StepBodiesBaseline(benchmark::State& state) {
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
  // Sleeping bodies then keep their bounds instead of having them computed again in each step.
  world.setForceUpdateAllAabbs(false);
  // Bullet takes half the size: these are a unit cube and a floor of 100 x 2 x 100.
  btBoxShape box({0.5f, 0.5f, 0.5f}), floor({50, 1, 50});
  btCollisionObject ground;
  ground.setCollisionShape(&floor);
  ground.setWorldTransform(btTransform(btQuaternion::getIdentity(), {0, -1, 0}));
  world.addCollisionObject(&ground);
  std::vector<std::unique_ptr<btRigidBody>> bodies;
  btVector3 inertia;
  box.calculateLocalInertia(1, inertia);
  for (int i = 0; i < kBodies; ++i) {
    const Vector3 position = BodyPosition(i);
    bodies.push_back(std::make_unique<btRigidBody>(1, nullptr, &box, inertia));
    // Placed before it is added, because adding computes the bounds, which are not updated while
    // the body sleeps.
    bodies.back()->setCenterOfMassTransform(
        btTransform(btQuaternion::getIdentity(), {position.x, position.y, position.z}));
    world.addRigidBody(bodies.back().get());
    bodies.back()->forceActivationState(ISLAND_SLEEPING);
  }
  for (auto _ : state) {
    for (int i = 0; i < 6; ++i) bodies[i * 5]->activate(true);
    // With 0 substeps, Bullet simulates exactly one step of the given length, without
    // interpolating.
    world.stepSimulation(kPhysicsStepSeconds, 0);
  }
}
BENCHMARK(StepBodiesBaseline);

}  // namespace
}  // namespace engine
