/*
 * Implements the tree of objects in a scene: ownership, names, activity, placement and messages. A
 * parent owns its children and a scene owns its roots; trees are put in by AttachTree and taken
 * out by Detach. Activity in the hierarchy and world matrices are stored results, so changes to
 * the tree or to a placement must update or invalidate them for everything below. Callbacks may
 * change the tree, so the components are collected in a ComponentList before they are called.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentList.h"
#include "engine/scene/TreeCopy.h"
#include "engine/scene/World.h"

namespace engine {

// ---- Creation and destruction

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
  return AttachTree(std::unique_ptr<SceneObject>(new SceneObject(std::move(name))), parent, World::Instance().active_);
}

SceneObject* SceneObject::CreateTemplate(std::string name) {
  return AttachTree(std::unique_ptr<SceneObject>(new SceneObject(std::move(name))), nullptr,
                    &World::Instance().templates_);
}

SceneObject::SceneObject(std::string name) {
  // Not SceneObject::SetName, which would first remove the object from the name index, where it
  // has not been entered yet.
  Object::SetName(std::move(name));
  World::Instance().names_.Add(*this);
}

SceneObject::~SceneObject() {
  // EndLifeOfTree has already removed a destroyed object from the index. This is for objects that
  // are freed without it.
  if (IsAlive()) World::Instance().names_.Remove(*this);
}

SceneObject* SceneObject::Instantiate(SceneObject* parent) const {
  auto copy = TreeCopy::Create(*this);
  copy->SetName(Name() + "(Clone)");
  return AttachTree(std::move(copy), parent, World::Instance().active_);
}

SceneObject* SceneObject::Instantiate(const Vector3& position, const Quaternion& rotation, SceneObject* parent) const {
  auto copy = TreeCopy::Create(*this);
  copy->SetName(Name() + "(Clone)");
  // Placement is set before the tree is attached, so components that become active there already
  // find it. Below an unrotated, unscaled parent at x = 10, position x = 12 becomes local x = 2.
  copy->localPosition_ = parent ? parent->ToLocal(position) : position;
  copy->localRotation_ = parent ? glm::inverse(parent->Rotation()) * rotation : rotation;
  return AttachTree(std::move(copy), parent, World::Instance().active_);
}

// Takes ownership and returns a plain pointer to the same object. Siblings needs parent_ and
// scene_, so they are set first. Activity comes last, because it may run callbacks, which should
// find the object in its place.
SceneObject* SceneObject::AttachTree(std::unique_ptr<SceneObject> tree, SceneObject* parent, Scene* scene) {
  if (parent) parent->ThrowIfDestroyed();
  SceneObject* object = tree.get();
  object->parent_ = parent;
  // Only roots store their scene. Others find it through their root, so moving a tree to another
  // scene changes one pointer.
  object->scene_ = parent ? nullptr : scene;
  object->Siblings().push_back(std::move(tree));
  object->MarkMoved();
  object->MarkTreeChanged();
  object->UpdateActivity();
  return object;
}

void SceneObject::ThrowIfDestroyed() const {
  if (!IsAlive()) throw MissingObject(Name() + " was destroyed");
}

// Leaves parent_ and scene_ as they were; whoever takes the tree has to set them or end its life.
std::unique_ptr<SceneObject> SceneObject::Detach() {
  MarkTreeChanged();
  Owned& siblings = Siblings();
  const auto entry = siblings.begin() + SiblingIndex();
  auto self = std::move(*entry);
  siblings.erase(entry);
  return self;
}

void SceneObject::CarryOutDestruction() {
  // Returns at once if a callback destroys the same object again while its destruction is in
  // progress.
  if (ending_ || !IsAlive()) return;
  ending_ = true;
  // With ending_ set, this deactivates the whole tree before any component hears of its
  // destruction.
  UpdateActivity();
  bool hasNotified;
  do {  // callbacks may add components below this object
    // Each pass collects the tree anew and skips components that are already marked as destroyed.
    // The loop ends after a pass that found no one to notify.
    hasNotified = false;
    ComponentList components;
    components.AddTree(*this);
    components.ForEach([&](Component& component) {
      // A callback may have moved the component's object out of the tree.
      if (component.destroyed_ || !component.owner_->IsBelow(*this)) return;
      component.NotifyDestroyed();
      hasNotified = true;
    });
  } while (hasNotified);
  if (!IsAlive()) return;  // a callback may have destroyed the parent
  // Detach must come before EndLifeOfTree, because Siblings throws for an object that is no longer
  // alive. The world holds the memory meanwhile, as the next call still uses this object.
  World::Instance().FreeAtEndOfFrame(Detach());
  EndLifeOfTree();
}

void SceneObject::EndLifeOfTree() {
  for (const auto& component : components_) component->EndLife();
  for (const auto& child : children_) child->EndLifeOfTree();
  World::Instance().names_.Remove(*this);
  scene_ = nullptr;
  EndLife();
}

void SceneObject::SetName(std::string name) {
  if (name == Name()) return;
  ThrowIfDestroyed();
  NameIndex& names = World::Instance().names_;
  // Remove finds the list by the current name, so it must run before the change. Add then puts the
  // object last among those with the new name.
  names.Remove(*this);
  Object::SetName(std::move(name));
  names.Add(*this);
}

// ---- Activity

void SceneObject::SetActive(bool active) {
  if (active == active_) return;
  active_ = active;
  UpdateActivity();
}

void SceneObject::UpdateActivity() {
  // A root is active only in a scene other than that of the templates, and only while the world is
  // open.
  const bool isParentActive = parent_ ? parent_->activeInHierarchy_ : GetScene() && !World::Instance().isClosed_;
  const bool active = active_ && !ending_ && isParentActive;
  if (active == activeInHierarchy_) return;
  ComponentList changed;
  // First the whole tree is marked, then the components are told. A callback therefore never sees
  // a tree that is only partly switched.
  MarkActivity(active, changed);
  changed.ForEach([](Component& component) { component.UpdateActivity(); });
}

void SceneObject::MarkActivity(bool active, ComponentList& changed) {
  activeInHierarchy_ = active;
  changed.Add(*this);
  for (const auto& child : children_) {
    // A child that is switched off itself, or is being destroyed, stays inactive whatever its
    // parent does, and so does everything below it.
    if (child->active_ && !child->ending_) child->MarkActivity(active, changed);
  }
}

Scene* SceneObject::RootScene() const {
  const SceneObject* root = this;
  while (root->parent_) root = root->parent_;
  return root->scene_;
}

// Null for templates, which is what keeps them inactive in UpdateActivity.
Scene* SceneObject::GetScene() const {
  Scene* scene = RootScene();
  return scene == &World::Instance().templates_ ? nullptr : scene;
}

void SceneObject::KeepAcrossScenes() {
  // Only roots belong to a scene, so the whole tree is kept, not just this object.
  if (parent_) return parent_->KeepAcrossScenes();
  World& world = World::Instance();
  if (scene_ == &world.templates_ || scene_ == &world.kept_) return;
  // Detach looks in the old scene, so scene_ may change only afterwards.
  auto self = Detach();
  scene_ = &world.kept_;
  scene_->roots_.push_back(std::move(self));
}

// ---- The tree

SceneObject::Owned& SceneObject::Siblings() const {
  ThrowIfDestroyed();
  return parent_ ? parent_->children_ : scene_->roots_;
}

// Returns the scale in a matrix by undoing its rotation.
static Vector3 ScaleOf(const Matrix& matrix, const Quaternion& rotation) {
  // The matrix is rotation times scale, so the inverse rotation leaves the scale on the diagonal.
  // A rotated object below unequal scales also gets skew; those other elements are dropped.
  const glm::mat3 scale = glm::mat3_cast(glm::inverse(rotation)) * glm::mat3(matrix);
  return {scale[0][0], scale[1][1], scale[2][2]};
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
  if (parent == parent_) return;
  // IsBelow is also true for the object itself, so this refuses an object as its own parent too.
  if (parent && parent->IsBelow(*this)) {
    log::Error("{} cannot be put below {}, which is part of it", Name(), parent->Name());
    return;
  }
  ThrowIfDestroyed();
  if (parent) parent->ThrowIfDestroyed();
  // These values must be computed while the object still has its old parent. Otherwise the local
  // values stay, and the object may move in the world.
  if (keep == Keep::World) {
    const Quaternion rotation = Rotation();
    const Matrix matrix = parent ? parent->WorldToLocal() * LocalToWorld() : LocalToWorld();
    localPosition_ = Vector3(matrix[3]);
    localRotation_ = parent ? glm::inverse(parent->Rotation()) * rotation : rotation;
    localScale_ = ScaleOf(matrix, localRotation_);
  }
  // Read before parent_ changes: without a new parent, the object becomes a root of the scene it
  // is in now.
  Scene* scene = RootScene();
  AttachTree(Detach(), parent, scene);
}

int SceneObject::SiblingIndex() const {
  const Owned& siblings = Siblings();  // searched from the end: the newest objects are usually destroyed first
  const auto found =
      std::find_if(siblings.rbegin(), siblings.rend(), [this](const auto& it) { return it.get() == this; });
  // For the last of three siblings the search stops at once, which gives 3 - 0 - 1 = 2.
  return static_cast<int>(siblings.rend() - found) - 1;
}

void SceneObject::SetSiblingIndex(int index) {
  Owned& siblings = Siblings();
  const auto from = siblings.begin() + SiblingIndex();
  const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  // Moves this object and shifts those between by one place. In A B C D, moving A to index 2 gives
  // B C A D.
  if (from < to) std::rotate(from, from + 1, to + 1);
  if (to < from) std::rotate(to, from, from + 1);
  MarkTreeChanged();
}

SceneObject* SceneObject::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  SceneObject* child = engine::Find(children_, name, [](const auto& child) { return std::string_view(child->Name()); });
  // "Arm/Hand" looks for "Arm" among the direct children and then for "Hand" below it. A path
  // without a slash ends with the child itself.
  return child && slash != std::string_view::npos ? child->Find(path.substr(slash + 1)) : child;
}

std::string SceneObject::Path() const { return parent_ ? parent_->Path() + "/" + Name() : Name(); }

bool SceneObject::IsBelow(const SceneObject& ancestor) const {
  const SceneObject* at = this;
  while (at && at != &ancestor) at = at->parent_;
  return at != nullptr;
}

// ---- Placement

void SceneObject::SetLocalPosition(const Vector3& position) {
  if (position == localPosition_) return;
  localPosition_ = position;
  MarkMoved();
}

void SceneObject::SetLocalRotation(const Quaternion& rotation) {
  if (rotation == localRotation_) return;
  localRotation_ = rotation;
  MarkMoved();
}

void SceneObject::SetLocalScale(const Vector3& scale) {
  if (scale == localScale_) return;
  localScale_ = scale;
  MarkMoved();
}

void SceneObject::MarkMoved() const {
  // If this matrix is invalid, all below are too, because LocalToWorld validates the ancestors
  // first. So repeated moves between two reads do not walk the tree again.
  if (!std::exchange(isMatrixValid_, false)) return;
  for (const auto& child : children_) child->MarkMoved();
}

const Matrix& SceneObject::LocalToWorld() const {
  if (!isMatrixValid_) {
    const Matrix local = Compose(localPosition_, localRotation_, localScale_);
    localToWorld_ = parent_ ? parent_->LocalToWorld() * local : local;
    isMatrixValid_ = true;
    // Counts recalculations, not moves: several moves before the next read raise it once.
    ++placementVersion_;
  }
  return localToWorld_;
}

// Divides by a scale. Where the scale is 0, the result is 0 instead of infinity.
static Vector3 Unscale(const Vector3& value, const Vector3& scale) {
  return {scale.x == 0 ? 0 : value.x / scale.x, scale.y == 0 ? 0 : value.y / scale.y,
          scale.z == 0 ? 0 : value.z / scale.z};
}

// Multiplies the rotations alone rather than taking them from the matrix, where scales are mixed
// in.
Quaternion SceneObject::Rotation() const { return parent_ ? parent_->Rotation() * localRotation_ : localRotation_; }

Vector3 SceneObject::LossyScale() const { return ScaleOf(LocalToWorld(), Rotation()); }

void SceneObject::SetPosition(const Vector3& position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

void SceneObject::SetRotation(const Quaternion& rotation) {
  SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * rotation : rotation);
}

Vector3 SceneObject::ToWorld(const Vector3& localPoint) const {
  return Vector3(LocalToWorld() * Vector4(localPoint, 1));
}

// Goes from the root down, undoing position, rotation and scale at each level. Below an unrotated
// root at x = 10 with scale 2, world x = 14 becomes (14 - 10) / 2 = 2. No matrix is inverted, so a
// scale of 0 gives 0.
Vector3 SceneObject::ToLocal(const Vector3& worldPoint) const {
  const Vector3 pointInParent = parent_ ? parent_->ToLocal(worldPoint) : worldPoint;
  return Unscale(glm::inverse(localRotation_) * (pointInParent - localPosition_), localScale_);
}

// The ancestor must be above this object; null stands for the world. The parent's matrix is on the
// right, because it applies to a point first.
Matrix SceneObject::AncestorToLocal(const SceneObject* ancestor) const {
  const Quaternion inverseRotation = glm::inverse(localRotation_);
  Matrix matrix(glm::mat3_cast(inverseRotation));
  matrix[3] = Vector4(inverseRotation * -localPosition_, 1);
  for (int column = 0; column < 4; ++column) {
    // Dividing the rows of every column applies the inverse scale after the rotation and the
    // offset. The last element is no coordinate and stays.
    matrix[column] = Vector4(Unscale(Vector3(matrix[column]), localScale_), matrix[column].w);
  }
  return parent_ != ancestor ? matrix * parent_->AncestorToLocal(ancestor) : matrix;
}

Matrix SceneObject::MatrixTo(const SceneObject* other) const {
  Matrix matrix(1);
  const SceneObject* ancestor = this;
  // Climbs to the nearest object that has both in its tree, so scales above it do not matter. For
  // two siblings that is their parent. Without a common ancestor, or if the other is null, it ends
  // at null, the world.
  for (; ancestor && !(other && other->IsBelow(*ancestor)); ancestor = ancestor->parent_) {
    matrix = Compose(ancestor->localPosition_, ancestor->localRotation_, ancestor->localScale_) * matrix;
  }
  return ancestor == other ? matrix : other->AncestorToLocal(ancestor) * matrix;
}

// ---- Components and messages

void SceneObject::Attach(std::unique_ptr<Component> component) {
  Component& attached = *component;
  // The owner must be set before UpdateActivity, which may run callbacks of the component.
  attached.owner_ = this;
  components_.push_back(std::move(component));
  attached.UpdateActivity();
}

Component* SceneObject::Add(const Class& type) {
  std::unique_ptr<Object> instance = type.CreateObject();
  // Checked before release, so an instance of another type is still owned here and is freed on
  // return.
  if (!dynamic_cast<Component*>(instance.get())) return nullptr;
  auto* component = static_cast<Component*>(instance.release());
  Attach(std::unique_ptr<Component>(component));
  return component;
}

Component* SceneObject::Get(const Class& type) const {
  for (const auto& component : components_) {
    const Class* componentClass = Class::Of(*component);
    // The first match in the list wins; a component without a registered class is passed over.
    if (componentClass && componentClass->IsA(type)) return component.get();
  }
  return nullptr;
}

static bool SendTo(const ComponentList& components, std::string_view name, const Value& argument) {
  bool isReceived = false;
  components.ForEach([&](Component& component) {
    const Class* type = Class::Of(component);
    const Method* method = type ? type->FindMethod(name) : nullptr;
    if (!method) return;
    // Having the method counts as receiving, even if the call then fails.
    isReceived = true;
    const auto context = [&] { return fmt::format("{}.{} on {}", type->Name(), name, component.ObjectName()); };
    Guarded(context, [&] {
      // Caught inside the guarded call, so a wrong argument is logged here, and the remaining
      // components still get the message.
      try {
        (*method)(type->Self(&component), argument);
      } catch (const Value::Mismatch& error) {  // the sender's mistake, not the component's
        log::Error("{}: {}", context(), error.what());
      }
    });
  });
  return isReceived;
}

bool SceneObject::Send(std::string_view method, const Value& argument) {
  ComponentList components;
  components.Add(*this);
  return SendTo(components, method, argument);
}

void SceneObject::Broadcast(std::string_view method, const Value& argument) {
  // Unlike Send, does nothing on an inactive object, and leaves out inactive ones below it.
  if (!activeInHierarchy_) return;
  ComponentList components;
  components.AddTree(*this, Inactive::Excluded);
  SendTo(components, method, argument);
}

void SceneObject::NotifyPreCull() { NotifyEnabled(&Component::OnPreCull); }
void SceneObject::NotifyPreRender() { NotifyEnabled(&Component::OnPreRender); }
void SceneObject::NotifyPostRender() { NotifyEnabled(&Component::OnPostRender); }

void SceneObject::NotifyEnabled(void (Component::*notice)()) {
  ComponentList components;
  components.Add(*this);
  components.ForEach([notice](Component& component) {
    // Read just before each call, so a component that an earlier one has just switched off is
    // skipped.
    if (component.on_) component.SendNotice(notice);
  });
}

}  // namespace engine
