#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/scene/Component.h"

namespace engine {

class ComponentList;
class Scene;

enum class Inactive { Excluded, Included };  // whether a search also visits inactive objects

// A named object in space, with components and children. It is owned by its parent, or by its scene.
class SceneObject final : public Object {
 public:
  // Creates an object at the top of the active scene or below `parent`, with local position 0, no rotation, scale 1.
  static SceneObject* Create(std::string name, SceneObject* parent = nullptr);
  // Creates the root of a template: a tree outside of all scenes that is never active. Objects created below it belong
  // to it.
  static SceneObject* CreateTemplate(std::string name);
  ~SceneObject() override;

  // Makes a deep copy of this object, which may be a template: its tree, components and described fields. References to
  // objects in the tree then point to their copies, others stay the same. The copy has this name followed by "(Clone)",
  // and the same local transform.
  SceneObject* Instantiate(SceneObject* parent = nullptr) const;
  SceneObject* Instantiate(const Vector3& position, const Quaternion& rotation, SceneObject* parent = nullptr) const;

  void SetName(std::string name) override;

  // ---- Activity, layer, tag
  bool IsActive() const { return active_; }                        // whether its own flag is set
  bool IsActiveInHierarchy() const { return activeInHierarchy_; }  // active with all its ancestors, in a loaded scene
  void SetActive(bool active);
  int Layer() const { return layer_; }  // 0 to 31; names in engine/scene/Layers.h
  void SetLayer(int layer) { layer_ = layer; }
  std::string tag;
  unsigned hideFlags = 0;   // nonzero: tools ignore the object
  Scene* GetScene() const;  // null for a template
  void KeepAcrossScenes();  // keeps its whole tree, from the root, when other scenes are loaded

  // ---- The tree
  enum class Keep { World, Local };  // which placement survives a change of parent
  SceneObject* Parent() const { return parent_; }
  void SetParent(SceneObject* parent, Keep keep = Keep::World);  // as the last child; null: the top level
  std::span<const std::unique_ptr<SceneObject>> Children() const { return children_; }
  std::size_t ChildCount() const { return children_.size(); }
  SceneObject* Child(std::size_t index) const { return children_.at(index).get(); }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  SceneObject* Find(std::string_view path) const;   // finds a descendant: "A/B" is the child B of the child A
  bool IsBelow(const SceneObject& ancestor) const;  // also true for the object itself
  std::string Path() const;                         // from the top: "Root/Panel/Label"
  // Grows whenever an object below it is added, removed or reordered, and whenever a component on or below it is
  // enabled or disabled, for whatever reason.
  std::uint32_t TreeVersion() const { return treeVersion_; }

  // ---- Placement
  const Vector3& LocalPosition() const { return localPosition_; }
  const Quaternion& LocalRotation() const { return localRotation_; }
  const Vector3& LocalScale() const { return localScale_; }
  void SetLocalPosition(const Vector3& position);
  void SetLocalRotation(const Quaternion& rotation);
  void SetLocalScale(const Vector3& scale);
  Vector3 Position() const { return Vector3(LocalToWorld()[3]); }
  Quaternion Rotation() const;
  Vector3 LossyScale() const;
  void SetPosition(const Vector3& position);
  void SetRotation(const Quaternion& rotation);
  const Matrix& LocalToWorld() const;
  Matrix WorldToLocal() const { return AncestorToLocal(nullptr); }
  // Returns the matrix from this object's space to the space of `other`, or to the world if `other` is null. It is
  // valid even if a common ancestor has scale 0.
  Matrix MatrixTo(const SceneObject* other) const;
  Vector3 ToWorld(const Vector3& localPoint) const;
  Vector3 ToLocal(const Vector3& worldPoint) const;
  Vector3 DirectionToWorld(const Vector3& localDirection) const { return Rotation() * localDirection; }  // not scaled
  Vector3 DirectionToLocal(const Vector3& worldDirection) const { return glm::inverse(Rotation()) * worldDirection; }
  Vector3 Forward() const { return DirectionToWorld({0, 0, 1}); }
  Vector3 Right() const { return DirectionToWorld({1, 0, 0}); }
  Vector3 Up() const { return DirectionToWorld({0, 1, 0}); }
  // Grows whenever this object or an ancestor moves, which makes it cheap to detect movement.
  std::uint32_t PlacementVersion() const {
    LocalToWorld();
    return placementVersion_;
  }

  // ---- Components
  template <class T>
  T* Add() {
    auto component = std::make_unique<T>();
    T* added = component.get();
    Attach(std::move(component));
    return added;
  }
  template <class T>
  T& GetOrAdd() {
    T* existing = Get<T>();
    return existing ? *existing : *Add<T>();
  }
  Component* Add(const Class& type);  // null if `type` is not a component class that can be created
  std::span<const std::unique_ptr<Component>> Components() const { return components_; }
  // Returns the first component that is a T, which may be a base class or an interface; null if there is none.
  template <class T>
  T* Get() const {
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }
  Component* Get(const Class& type) const;
  template <class T>
  void AppendAll(std::vector<T*>& found) const {  // appends its components to `found`
    for (const auto& component : components_) {
      if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    }
  }
  template <class T>
  T* GetInChildren(Inactive inactive = Inactive::Excluded) const {  // itself first, depth-first
    if (inactive == Inactive::Excluded && !IsActiveInHierarchy()) return nullptr;
    return GetBelow<T>(inactive);
  }
  template <class T>
  void GetAllInChildren(std::vector<T*>& found, Inactive inactive = Inactive::Excluded) const {  // clears `found` first
    found.clear();
    if (inactive == Inactive::Included || IsActiveInHierarchy()) CollectBelow(found, inactive);
  }
  template <class T>
  T* GetInParents() const {  // itself first
    for (const SceneObject* at = this; at; at = at->parent_) {
      if (T* found = at->Get<T>()) return found;
    }
    return nullptr;
  }

  // ---- Messages

  // Calls a method by name, on every component that describes it, enabled or not. Returns false if there is none.
  bool Send(std::string_view method, const Value& argument = {});
  // Calls the method on this object and its active descendants, depth-first. Does nothing if this object is inactive.
  void Broadcast(std::string_view method, const Value& argument = {});

  // For the camera on this object: notifies its components of a rendering step.
  void NotifyPreCull();
  void NotifyPreRender();
  void NotifyPostRender();

  void CarryOutDestruction() override;

 private:
  friend class Component;
  friend class NameIndex;
  friend class TreeCopy;
  friend class World;
  using Owned = std::vector<std::unique_ptr<SceneObject>>;

  explicit SceneObject(std::string name);
  void ThrowIfDestroyed() const;  // throws MissingObject
  // Puts a detached tree below `parent`, or at the top of `scene`.
  static SceneObject* AttachTree(std::unique_ptr<SceneObject> tree, SceneObject* parent, Scene* scene);
  std::unique_ptr<SceneObject> Detach();
  Scene* RootScene() const;
  Owned& Siblings() const;  // the list that contains it
  void Attach(std::unique_ptr<Component> component);
  void NotifyEnabled(void (Component::*notice)());
  void MarkMoved() const;
  // Returns the matrix from the space of `ancestor`, or from the world if it is null, to this object's space.
  Matrix AncestorToLocal(const SceneObject* ancestor) const;
  void MarkTreeChanged() {
    for (SceneObject* at = this; at; at = at->parent_) ++at->treeVersion_;
  }

  // Updates which objects of the tree are active, then notifies their components, parents first.
  void UpdateActivity();
  void MarkActivity(bool active, ComponentList& changed);
  void EndLifeOfTree();

  template <class T>
  T* GetBelow(Inactive inactive) const {
    if (T* found = Get<T>()) return found;
    for (const auto& child : children_) {
      if (inactive == Inactive::Excluded && !child->active_) continue;
      if (T* found = child->template GetBelow<T>(inactive)) return found;
    }
    return nullptr;
  }
  template <class T>
  void CollectBelow(std::vector<T*>& found, Inactive inactive) const {
    AppendAll(found);
    for (const auto& child : children_) {
      if (inactive == Inactive::Included || child->active_) child->CollectBelow(found, inactive);
    }
  }

  SceneObject* parent_ = nullptr;
  Scene* scene_ = nullptr;  // only for root objects
  Owned children_;
  std::vector<std::unique_ptr<Component>> components_;
  Vector3 localPosition_{0};
  Quaternion localRotation_ = kNoRotation;
  Vector3 localScale_{1};
  std::uint32_t treeVersion_ = 0;
  int layer_ = 0;
  bool active_ = true;
  bool activeInHierarchy_ = false;
  bool ending_ = false;

  // The matrix is computed on demand. While it is outdated, so are the matrices of all descendants, which MarkMoved
  // then skips.
  mutable bool isMatrixValid_ = false;
  mutable std::uint32_t placementVersion_ = 0;
  mutable Matrix localToWorld_{1};

  // Its neighbors among the objects of the same name, for NameIndex.
  SceneObject* sameNameBefore_ = nullptr;
  SceneObject* sameNameAfter_ = nullptr;
};

}  // namespace engine
