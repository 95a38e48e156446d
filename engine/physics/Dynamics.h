#pragma once

#include <BulletCollision/BroadphaseCollision/btDbvtBroadphase.h>
#include <BulletCollision/CollisionDispatch/btDefaultCollisionConfiguration.h>
#include <BulletCollision/CollisionShapes/btCompoundShape.h>
#include <BulletDynamics/ConstraintSolver/btSequentialImpulseConstraintSolver.h>
#include <BulletDynamics/Dynamics/btDiscreteDynamicsWorld.h>

#include <compare>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/physics/Rigidbody.h"

// For this folder's sources only.
namespace engine {

struct Rigidbody::Body {
  // If other code has moved the object, moves the body to it and returns true.
  bool FollowObject(const SceneObject& object);
  void MoveObject(SceneObject& object);

  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  btCompoundShape compound;                               // combines the shapes, if there are several
  btTransform centerOfMass = btTransform::getIdentity();  // center of mass, relative to the object
  btRigidBody body{btRigidBody::btRigidBodyConstructionInfo(1, nullptr, &compound, {1, 1, 1})};
  std::uint32_t placementVersion = 0;  // the object's PlacementVersion when the body last matched the object
  std::uint32_t treeVersion = 0;       // the object's TreeVersion when the shape was built
};

// All enabled bodies, and the obstacles around them.
class Dynamics {
 public:
  static Dynamics& Instance();

  void Add(Rigidbody& rigidbody);
  void Remove(Rigidbody& rigidbody);
  void Step();

 private:
  struct Obstacle {
    std::unique_ptr<btCollisionShape> shape;  // null if bodies pass through it
    btCollisionObject object;
    std::uint32_t placementVersion = 0;
    unsigned lastStep = 0;  // last step in which it was near a body
  };
  struct Contact {
    Rigidbody* body;
    int other;  // instance id of a collider or another body
    auto operator<=>(const Contact&) const = default;
  };

  Dynamics();
  void RebuildShape(Rigidbody& rigidbody);
  void FindObstacles(const Bounds& space);
  void DropObstacles();  // drops obstacles that FindObstacles has not found in this step
  void NotifyCollisions();

  btDefaultCollisionConfiguration configuration_;
  btCollisionDispatcher dispatcher_;
  btDbvtBroadphase broadphase_;
  btSequentialImpulseConstraintSolver solver_;
  btDiscreteDynamicsWorld world_;
  std::vector<Rigidbody*> bodies_;
  std::unordered_map<int, Obstacle> obstacles_;  // by instance id of their colliders
  std::vector<Contact> contacts_;                // sorted
  unsigned step_ = 0;
};

}  // namespace engine
