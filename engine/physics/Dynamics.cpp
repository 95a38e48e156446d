/*
 * Simulates rigid bodies with Bullet and reports when their contacts begin and end. Step takes
 * over changes made to the objects, applies gravity and drag, gathers obstacles around the active
 * bodies, lets Bullet simulate, and moves the objects. A body's shape is built from the colliders
 * of its object and the objects below it; other colliders become obstacles, which stay in the
 * world from step to step while they are in range. Version numbers show which objects have changed
 * since they were last read.
 */
#include "engine/physics/Dynamics.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btSphereShape.h>

#include <algorithm>
#include <utility>

#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/ToBullet.h"
#include "engine/scene/FrameHook.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

const FrameHook moveBodies(FrameHook::When::PhysicsStep, "physics", [] { Dynamics::Instance().Step(); });

const std::uint32_t kWidgetLayers = layers::Mask({"UI", "GUI", "GUIDisabled", "GUI3D", "GUI_Rear"});

btTransform TransformOf(const SceneObject& object) {
  const Quaternion rotation = object.Rotation();
  // The scale is left out, because Bullet's transforms only rotate and move; CreateShape puts it
  // into the size of the shape instead.
  return btTransform({rotation.x, rotation.y, rotation.z, rotation.w}, ToBullet(object.Position()));
}

// Creates the shape of a collider and sets its position. A mesh is replaced by the box around it.
std::unique_ptr<btCollisionShape> CreateShape(const Collider& collider, btTransform& transform) {
  const SceneObject& object = collider.Owner();
  const Vector3 scale = glm::abs(object.LossyScale());
  transform = TransformOf(object);
  if (const auto* sphere = dynamic_cast<const SphereCollider*>(&collider)) {
    transform.setOrigin(ToBullet(object.ToWorld(sphere->Center())));
    // A Bullet sphere cannot be stretched, so the largest scale counts: radius 0.5 at scale (1, 3,
    // 2) becomes 1.5.
    return std::make_unique<btSphereShape>(sphere->Radius() * std::max({scale.x, scale.y, scale.z}));
  }
  if (const auto* box = dynamic_cast<const BoxCollider*>(&collider)) {
    transform.setOrigin(ToBullet(object.ToWorld(box->Center())));
    return std::make_unique<btBoxShape>(ToBullet(box->Size() * scale * 0.5f));
  }
  const Bounds bounds = collider.WorldBounds();
  // World bounds are aligned with the world's axes, so the box must not be rotated with the
  // object.
  transform = btTransform(btQuaternion::getIdentity(), ToBullet(bounds.center));
  return std::make_unique<btBoxShape>(ToBullet(bounds.size * 0.5f));
}

bool IsObstacle(const Collider& collider) {
  // The shift comes before the &, so this reads the bit of the object's layer: layer 5 tests bit
  // 5.
  if (collider.isTrigger || kWidgetLayers >> collider.Owner().Layer() & 1) return false;
  // A collider under an enabled body is part of that body's shape. As an obstacle too, it would
  // collide with its own body.
  const auto* body = collider.Owner().GetInParents<Rigidbody>();
  return !body || !body->IsActiveAndEnabled();
}

}  // namespace

// ---- A body and its object

bool Rigidbody::Body::FollowObject(const SceneObject& object) {
  const std::uint32_t objectVersion = object.PlacementVersion();
  if (!SetIfChanged(placementVersion, objectVersion)) return false;
  // Bullet places a body by its center of mass, so the offset of the center is applied here, and
  // undone with its inverse in MoveObject.
  body.setCenterOfMassTransform(TransformOf(object) * centerOfMass);
  return true;
}

void Rigidbody::Body::MoveObject(SceneObject& object) {
  const btTransform transform = body.getWorldTransform() * centerOfMass.inverse();
  const btQuaternion rotation = transform.getRotation();
  object.SetPosition(FromBullet(transform.getOrigin()));
  // The quaternion starts with w here, while Bullet's ends with it.
  object.SetRotation({rotation.w(), rotation.x(), rotation.y(), rotation.z()});
  // Without this, FollowObject would take the two changes above for a move made by the scene, and
  // copy the placement back into the body.
  placementVersion = object.PlacementVersion();
}

// ---- All bodies

static btDefaultCollisionConstructionInfo SmallPools() {
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 256;  // they can grow
  return info;
}

Dynamics::Dynamics()
    : configuration_(SmallPools()),
      dispatcher_(&configuration_),
      world_(&dispatcher_, &broadphase_, &solver_, &configuration_) {
  world_.setGravity({0, 0, 0});  // Step applies gravity to each body
  // Bullet then refreshes only the bounds of active objects, which is why moved bodies and
  // obstacles call updateSingleAabb.
  world_.setForceUpdateAllAabbs(false);
}

Dynamics& Dynamics::Instance() {
  static Dynamics dynamics;
  return dynamics;
}

void Dynamics::Add(Rigidbody& rigidbody) {
  bodies_.push_back(&rigidbody);
  RebuildShape(rigidbody);
  ++step_;  // drops all obstacles, because the body's own colliders may be among them
  DropObstacles();
}

void Dynamics::Remove(Rigidbody& rigidbody) {
  std::erase(bodies_, &rigidbody);
  // NotifyCollisions reads the bodies of stored contacts, so none may remain for a removed body.
  // Its contacts end without onCollisionExit.
  std::erase_if(contacts_, [&](const Contact& contact) { return contact.body == &rigidbody; });
  world_.removeRigidBody(&rigidbody.body_->body);
  // Makes all obstacles outdated, because the colliders of this body may now count as obstacles
  // themselves.
  ++step_;
  DropObstacles();
}

void Dynamics::RebuildShape(Rigidbody& rigidbody) {
  Rigidbody::Body& state = *rigidbody.body_;
  const SceneObject& object = rigidbody.Owner();
  state.treeVersion = object.TreeVersion();
  // The body leaves the world while its shape is replaced; addRigidBody at the end enters it again
  // with the new one.
  if (state.body.isInWorld()) world_.removeRigidBody(&state.body);
  while (state.compound.getNumChildShapes()) state.compound.removeChildShapeByIndex(0);
  // The compound refers to these shapes by plain pointers, so its children had to be removed
  // first.
  state.shapes.clear();

  std::vector<Collider*> colliders;
  object.GetAllInChildren(colliders);
  const btTransform worldToObject = TransformOf(object).inverse();
  std::vector<btTransform> transforms;
  btVector3 center(0, 0, 0);
  for (const Collider* collider : colliders) {
    if (collider->isTrigger || !collider->IsActiveAndEnabled()) continue;
    btTransform transform;
    state.shapes.push_back(CreateShape(*collider, transform));
    transforms.push_back(worldToObject * transform);
    center += transforms.back().getOrigin();
  }
  btCollisionShape* shape = &state.compound;
  if (transforms.size() == 1) {
    shape = state.shapes.front().get();
    // A single shape is used directly, without the compound, so its whole transform, rotation
    // included, becomes the offset of the center.
    state.centerOfMass = transforms.front();
  } else if (!transforms.empty()) {
    // The plain average of the shape centers, whatever their sizes: shapes at x = 0 and x = 4 give
    // 2, and become children at -2 and 2.
    state.centerOfMass = btTransform(btQuaternion::getIdentity(), center / static_cast<float>(transforms.size()));
    for (std::size_t i = 0; i < transforms.size(); ++i) {
      state.compound.addChildShape(state.centerOfMass.inverse() * transforms[i], state.shapes[i].get());
    }
  }
  // Without colliders, this is the empty compound, and centerOfMass keeps its previous value.
  state.body.setCollisionShape(shape);
  if (!transforms.empty()) {  // a body without a shape keeps its inertia
    btVector3 inertia;
    shape->calculateLocalInertia(rigidbody.mass, inertia);
    state.body.setMassProps(rigidbody.mass, inertia);
  }
  state.body.setCenterOfMassTransform(TransformOf(object) * state.centerOfMass);
  state.placementVersion = object.PlacementVersion();
  world_.addRigidBody(&state.body);
}

void Dynamics::Step() {
  // Also true without bodies. step_ is not raised, so the obstacles stay as they are.
  if (std::ranges::all_of(bodies_, &Rigidbody::IsSleeping)) return;
  ++step_;
  btVector3 low(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT), high = -low;
  for (Rigidbody* rigidbody : bodies_) {
    Rigidbody::Body& state = *rigidbody->body_;
    // Goes before FollowObject, because it also stores the placement version, which saves copying
    // the placement twice.
    if (state.treeVersion != rigidbody->Owner().TreeVersion()) RebuildShape(*rigidbody);
    if (state.FollowObject(rigidbody->Owner())) world_.updateSingleAabb(&state.body);
    if (!state.body.isActive()) continue;
    // Limited to 0, so that a strong drag stops the body instead of reversing it. If a step lasted
    // 0.02 seconds, a drag of 2 would keep 0.96 of the speed.
    const auto dragFactor = [](float drag) { return std::max(1 - drag * kPhysicsStepSeconds, 0.0f); };
    const btVector3 gravityChange(0, rigidbody->useGravity ? -9.81f * kPhysicsStepSeconds : 0, 0);
    state.body.setLinearVelocity((state.body.getLinearVelocity() + gravityChange) * dragFactor(rigidbody->drag));
    state.body.setAngularVelocity(state.body.getAngularVelocity() * dragFactor(rigidbody->angularDrag));
    btVector3 bodyLow, bodyHigh;
    state.body.getAabb(bodyLow, bodyHigh);
    low.setMin(bodyLow);
    high.setMax(bodyHigh);
  }
  const Vector3 from = FromBullet(low);
  const Vector3 to = FromBullet(high);
  // The added 1 widens the space by half a unit on each side, for obstacles that bodies may reach
  // during this step.
  FindObstacles({(from + to) * 0.5f, to - from + Vector3(1)});
  // With 0 substeps, Bullet simulates exactly the given time in one go, instead of dividing it
  // into fixed steps of its own.
  world_.stepSimulation(kPhysicsStepSeconds, 0);
  for (Rigidbody* rigidbody : bodies_) {
    if (rigidbody->body_->body.isActive()) rigidbody->body_->MoveObject(rigidbody->Owner());
  }
  NotifyCollisions();
}

void Dynamics::FindObstacles(const Bounds& space) {
  for (const Collider* collider : ColliderTree::Instance().FindOverlapping(space)) {
    const auto [found, isNew] = obstacles_.try_emplace(collider->InstanceId());
    Obstacle& obstacle = found->second;
    obstacle.lastStep = step_;
    const std::uint32_t placementVersion = collider->Owner().PlacementVersion();
    // SetIfChanged comes first, so that the version of a new entry is stored as well.
    if (!SetIfChanged(obstacle.placementVersion, placementVersion) && !isNew) continue;
    // IsObstacle is asked only once per entry. A collider that is none stays in the map without a
    // shape, which records the answer for as long as it is found.
    if (isNew ? !IsObstacle(*collider) : !obstacle.shape) continue;
    btTransform transform;
    obstacle.shape = CreateShape(*collider, transform);
    obstacle.object.setCollisionShape(obstacle.shape.get());
    obstacle.object.setWorldTransform(transform);
    // Identifies the obstacle in NotifyCollisions, where contacts are told apart by this index.
    obstacle.object.setUserIndex(collider->InstanceId());
    if (isNew) {
      world_.addCollisionObject(&obstacle.object);
    } else {
      world_.updateSingleAabb(&obstacle.object);
    }
  }
  DropObstacles();
}

void Dynamics::DropObstacles() {
  for (auto at = obstacles_.begin(); at != obstacles_.end();) {
    Obstacle& obstacle = at->second;
    // FindObstacles marks what it finds with the current step, so any other entry is out of range
    // or gone. Add and Remove raise step_ first, which drops everything.
    if (obstacle.lastStep == step_) {
      ++at;
      continue;
    }
    // Bullet must let go of the object before erase destroys it. Entries without a shape were
    // never added to the world.
    if (obstacle.shape) world_.removeCollisionObject(&obstacle.object);
    at = obstacles_.erase(at);
  }
}

void Dynamics::NotifyCollisions() {
  std::vector<Contact> currentContacts;
  for (const Contact& contact : contacts_) {  // sleeping bodies keep their contacts
    if (contact.body->IsSleeping()) currentContacts.push_back(contact);
  }
  for (int i = 0; i < dispatcher_.getNumManifolds(); ++i) {
    const btPersistentManifold& manifold = *dispatcher_.getManifoldByIndexInternal(i);
    // Bullet can keep a manifold for a pair that is merely close; only contact points count as
    // touching.
    if (manifold.getNumContacts() == 0) continue;
    const btCollisionObject* one = manifold.getBody0();
    const btCollisionObject* other = manifold.getBody1();
    // Obstacles have no user pointer. When two bodies touch, each gets a contact of its own.
    if (auto* body = static_cast<Rigidbody*>(one->getUserPointer()))
      currentContacts.push_back({body, other->getUserIndex()});
    if (auto* body = static_cast<Rigidbody*>(other->getUserPointer()))
      currentContacts.push_back({body, one->getUserIndex()});
  }
  // The comparison with contacts_, unique and the binary searches below all need sorted lists.
  // Duplicates arise, for example, when a sleeping body's kept contact also has a manifold.
  std::ranges::sort(currentContacts);
  currentContacts.erase(std::ranges::unique(currentContacts).begin(), currentContacts.end());
  if (currentContacts == contacts_) return;
  // Collected before any callback runs, because a callback may remove bodies and so change
  // contacts_. If a and b were touching and now b and c are, c begins and a ends.
  std::vector<std::pair<Ref<Rigidbody>, bool>> events;
  const auto addEvents = [&](const std::vector<Contact>& contacts, const std::vector<Contact>& others, bool begins) {
    for (const Contact& contact : contacts) {
      if (!std::ranges::binary_search(others, contact)) events.emplace_back(contact.body, begins);
    }
  };
  addEvents(currentContacts, contacts_, /*begins=*/true);
  addEvents(contacts_, currentContacts, /*begins=*/false);
  contacts_ = std::move(currentContacts);
  for (const auto& [body, begins] : events) {
    if (body)
      NotifyAll("Rigidbody.onCollisionEnter or onCollisionExit",
                begins ? body->onCollisionEnter : body->onCollisionExit);
  }
}

}  // namespace engine
