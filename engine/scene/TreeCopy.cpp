/*
 * Makes a detached deep copy of a tree in two passes. CopyObject first builds the objects and
 * components and records each source with its copy in copies_; CopyFields then fills the
 * components and uses that record to redirect references. The caller owns the result and has to
 * attach it to a parent or scene.
 */
#include "engine/scene/TreeCopy.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {

std::unique_ptr<SceneObject> TreeCopy::Create(const SceneObject& tree) {
  TreeCopy copying;
  auto copy = copying.CopyObject(tree);
  copying.CopyFields();  // last, because fields may refer to any part of the tree
  return copy;
}

std::unique_ptr<SceneObject> TreeCopy::CopyObject(const SceneObject& source) {
  std::unique_ptr<SceneObject> copy(new SceneObject(source.Name()));
  copies_.emplace_back(&source, copy.get());
  copy->tag = source.tag;
  copy->hideFlags = source.hideFlags;
  copy->layer_ = source.layer_;
  // The state activeInHierarchy_ is not copied, because it depends on the ancestors and the scene
  // that the copy gets later.
  copy->active_ = source.active_;
  copy->localPosition_ = source.localPosition_;
  copy->localRotation_ = source.localRotation_;
  copy->localScale_ = source.localScale_;
  for (const auto& component : source.components_) CopyComponent(*component, *copy);
  copy->children_.reserve(source.children_.size());
  for (const auto& child : source.children_) {
    copy->children_.push_back(CopyObject(*child));
    copy->children_.back()->parent_ = copy.get();
  }
  return copy;
}

void TreeCopy::CopyComponent(const Component& source, SceneObject& owner) {
  const Class* type = Class::Of(source);
  std::unique_ptr<Object> instance = type ? type->CreateObject() : nullptr;
  if (!instance) {
    log::Error("{} cannot be copied: its class is not registered", source.DescribeForLog());
    return;
  }
  auto* copy = static_cast<Component*>(instance.release());
  owner.Attach(std::unique_ptr<Component>(copy));
  copies_.emplace_back(&source, copy);
  components_.push_back({type, &source, copy});
}

void TreeCopy::CopyFields() {
  // Sorting by source address allows the binary search below, so no pair may be added from here
  // on.
  std::ranges::sort(copies_, {}, &std::pair<const Object*, Object*>::first);
  const RefMapper toCopy = [this](Object* object) {
    const auto found = std::ranges::lower_bound(copies_, object, {}, &std::pair<const Object*, Object*>::first);
    const bool isInTree = found != copies_.end() && found->first == object;
    // A reference that is null or leads out of the tree has no pair and stays as it is.
    return isInTree ? found->second : object;
  };
  for (const auto& [type, source, copy] : components_) {
    const void* from = type->Self(const_cast<Component*>(source));
    void* to = type->Self(copy);
    for (const Field& field : type->Fields()) {
      // A field that is not stored keeps the value that a new instance of the class has.
      if (!field.stored) continue;
      Guarded([&] { return source->DescribeForLog() + "." + field.name; }, [&] { field.Copy(from, to, toCopy); });
    }
  }
}

}  // namespace engine
