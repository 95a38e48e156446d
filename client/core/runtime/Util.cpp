/*
 * Walks trees of scene objects to find, collect or change them. Exact lookups go level by level,
 * while lookups by partial name or by class go depth-first through FirstInTree. Changes to whole
 * trees go through RecursiveOp. Functions that take a name look up the object first and pass the
 * result on, even if it is null, so a failed lookup ends in doing nothing. The pointers returned
 * are raw and don't keep objects alive.
 */
#include "client/core/runtime/Util.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

namespace Hux::Util {
namespace {

bool Contains(const SceneObject& object, std::string_view name) { return engine::ContainsText(object.Name(), name); }

// Returns the first match, depth-first: the object itself, then each child's tree in turn.
template <class Predicate>
SceneObject* FirstInTree(SceneObject& object, const Predicate& predicate) {
  if (predicate(object)) return &object;
  for (const auto& child : object.Children()) {
    if (SceneObject* found = FirstInTree(*child, predicate)) return found;
  }
  return nullptr;
}

// Appends to `found` with each parent before its children, in the order of the tree.
template <class Predicate>
void AllInTree(SceneObject& object, const Predicate& predicate, Objects& found) {
  if (predicate(object)) found.push_back(&object);
  for (const auto& child : object.Children()) AllInTree(*child, predicate, found);
}

template <class Predicate>
Objects AllInTree(const Ref<SceneObject>& object, const Predicate& predicate) {
  Objects found;
  if (object) AllInTree(*object, predicate, found);
  return found;
}

}  // namespace

// ---- Objects by name

SceneObject* GetObjectExactMatch(const Ref<SceneObject>& obj, std::string_view name) {
  // Resolves a path one name at a time: for "A/B/C" it finds A, then looks for "B/C" below it. A
  // missing A passes null on and gives null, as does an empty part such as in "A//B". Only the
  // first A is tried, so a B that exists just below a second A is not found.
  const std::size_t slash = name.find('/');
  if (slash == std::string_view::npos) return GetObjectBreadthFirstExactMatch(obj, name);
  return GetObjectExactMatch(GetObjectBreadthFirstExactMatch(obj, name.substr(0, slash)), name.substr(slash + 1));
}

SceneObject* GetObjectBreadthFirstExactMatch(const Ref<SceneObject>& obj, std::string_view name) {
  if (!obj || name.empty()) return nullptr;
  static std::vector<const SceneObject*> visited;  // static to reuse its memory, because this is called all the time
  visited.assign(1, obj.Get());
  // The list doubles as the queue: `i` moves forward while children are appended behind it. It
  // must be an index, because push_back may move the storage and invalidate iterators.
  for (std::size_t i = 0; i < visited.size(); ++i) {
    for (const auto& child : visited[i]->Children()) {
      // Names are compared when a child is first seen, so `obj` itself is never returned and
      // childless objects needn't be queued.
      if (child->Name() == name) return child.get();
      if (child->ChildCount() > 0) visited.push_back(child.get());
    }
  }
  return nullptr;
}

SceneObject* GetObjectContainingName(const Ref<SceneObject>& obj, std::string_view name) {
  // An empty name is contained in every name, so without this check `obj` itself would be the
  // match.
  if (!obj || name.empty()) return nullptr;
  return FirstInTree(*obj, [name](const SceneObject& object) { return Contains(object, name); });
}

SceneObject* GetObject(const Ref<SceneObject>& obj, std::string_view name, bool bExactMatch) {
  return bExactMatch ? GetObjectExactMatch(obj, name) : GetObjectContainingName(obj, name);
}

// The empty name lets all objects through the filter.
Objects GetObjects(const Ref<SceneObject>& obj) { return GetObjects(obj, {}); }

Objects GetObjects(const Ref<SceneObject>& obj, std::string_view name) {
  return AllInTree(obj, [name](const SceneObject& object) { return Contains(object, name); });
}

Objects GetObjectsExactMatch(const Ref<SceneObject>& obj, std::string_view name) {
  return AllInTree(obj, [name](const SceneObject& object) { return object.Name() == name; });
}

Objects GetSortedChildren(const Ref<SceneObject>& container, std::string_view prefix) {
  Objects sorted;
  if (!container) return sorted;
  for (const auto& child : container->Children()) {
    if (child->Name().starts_with(prefix)) sorted.push_back(child.get());
  }
  // Compares numbers, not text, so "Slot2" comes before "Slot10". The sort is stable: children
  // with equal numbers, including those without one, keep their order in the container.
  std::ranges::stable_sort(sorted, {}, [prefix](const SceneObject* child) {
    return engine::TextToInteger(std::string_view(child->Name()).substr(prefix.size())).value_or(0);
  });
  return sorted;
}

SceneObject* Ascend(std::string_view ancestorName, const Ref<SceneObject>& child) {
  // Starts at the parent, so `child` is never its own ancestor. Passing the top level gives null.
  SceneObject* at = child ? child->Parent() : nullptr;
  while (at && at->Name() != ancestorName) at = at->Parent();
  return at;
}

// ---- Components by class description

Component* FindComponent(const Ref<SceneObject>& obj, const engine::Class& type) {
  if (!obj) return nullptr;
  // The search yields the owning object, not the component, so the component is fetched from it
  // again below.
  const SceneObject* owner = FirstInTree(*obj, [&](const SceneObject& object) { return object.Get(type) != nullptr; });
  return owner ? owner->Get(type) : nullptr;
}

Component* FindComponentUpwards(const Ref<SceneObject>& obj, const engine::Class& type) {
  for (const SceneObject* at = obj.Get(); at; at = at->Parent()) {
    if (Component* found = at->Get(type)) return found;
  }
  return nullptr;
}

std::vector<Component*> FindAllComponents(const Ref<SceneObject>& obj, const engine::Class& type) {
  // Collects components of all classes first, then removes those that aren't of `type`. A
  // component without a class description can't be checked and is removed as well.
  std::vector<Component*> all = FindAllComponents<Component>(obj);
  std::erase_if(all, [&](const Component* component) {
    const engine::Class* componentClass = engine::Class::Of(*component);
    return !componentClass || !componentClass->IsA(type);
  });
  return all;
}

std::vector<engine::Material*> GatherMaterials(const Ref<SceneObject>& obj, std::string_view name) {
  std::vector<engine::Material*> materials;
  for (const SceneObject* object : GetObjects(obj)) {
    auto* renderer = object->Get<engine::Renderer>();
    if (!renderer) continue;
    for (const auto& material : renderer->OwnMaterials()) {
      // A renderer's list may have empty entries, which are skipped.
      if (material && engine::ContainsText(material->Name(), name)) materials.push_back(material.Get());
    }
  }
  return materials;
}

// ---- Changes

void RecursiveOp(const Ref<SceneObject>& obj, const std::function<bool(SceneObject&)>& fnObj) {
  // Returning false cuts off only this object's subtree; its siblings are still visited.
  if (!obj || !fnObj(*obj)) return;
  // The callback may change the tree, so `obj` and the child count are checked again before each
  // child.
  for (std::size_t i = 0; obj && i < obj->ChildCount(); ++i) RecursiveOp(obj->Child(i), fnObj);
}

// Sets the flag on each object, not just the top one, so descendants that were switched off
// individually are switched on too.
void SetActiveRecursive(const Ref<SceneObject>& obj, bool active) {
  RecursiveOp(obj, [active](SceneObject& object) {
    object.SetActive(active);
    return true;
  });
}

void SetActiveRecursive(const Ref<SceneObject>& obj, std::string_view name, bool active) {
  // Needs the exact name or a path, unlike the layer function by name below, which accepts a
  // partial name.
  SetActiveRecursive(GetObjectExactMatch(obj, name), active);
}

void SetLayerRecursive(const Ref<SceneObject>& obj, int layer) {
  RecursiveOp(obj, [layer](SceneObject& object) {
    object.SetLayer(layer);
    return true;
  });
}

void SetLayerRecursive(const Ref<SceneObject>& obj, int layer, int checkLayer) {
  RecursiveOp(obj, [layer, checkLayer](SceneObject& object) {
    if (object.Layer() != checkLayer) return false;
    object.SetLayer(layer);
    return true;
  });
}

void SetLayerRecursive(const Ref<SceneObject>& obj, std::string_view name, int layer) {
  SetLayerRecursive(GetObjectContainingName(obj, name), layer);
}

void SetLayerRecursiveCheckRoot(const Ref<SceneObject>& root, int layer) {
  // The root's layer stands for the whole tree. If it matches already, descendants on other layers
  // stay there.
  if (root && root->Layer() != layer) SetLayerRecursive(root, layer);
}

void SetLayerRecursiveCheckRoot(const Ref<SceneObject>& obj, std::string_view name, int layer) {
  // Tests `obj`, not the object called `name`. If `obj` is on the layer already, the named object
  // isn't even looked up.
  if (obj && obj->Layer() != layer) SetLayerRecursive(obj, name, layer);
}

SceneObject* AddChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& source) {
  if (!source) return nullptr;
  const Ref<SceneObject> copy = source->Instantiate(parent.Get());
  // Returns null if copying failed. Without a parent there is no layer to take over, so the copy
  // is left as it is.
  if (!copy || !parent) return copy.Get();
  copy->SetLocalPosition(engine::Vector3(0));
  copy->SetLocalRotation(engine::kNoRotation);
  copy->SetLocalScale(engine::Vector3(1));
  // Comes after the copy has its children, so the layer reaches all of them.
  SetLayerRecursive(copy, parent->Layer());
  return copy.Get();
}

void Parent(const Ref<SceneObject>& parent, const Ref<SceneObject>& child) {
  // Because the local transform is kept, the child's place in the world changes with its new
  // parent.
  if (parent && child) child->SetParent(parent.Get(), SceneObject::Keep::Local);
}

void Parent(const Ref<SceneObject>& parent, std::string_view name, const Ref<SceneObject>& child) {
  // If no descendant has that name, the child stays where it is.
  Parent(GetObjectExactMatch(parent, name), child);
}

void Destroy(const Ref<engine::Object>& obj) {
  // Only scene objects have a parent to leave; other objects go straight to the engine.
  if (auto* object = dynamic_cast<SceneObject*>(obj.Get())) {
    // An inactive object must not become active by moving to the top level.
    if (!object->IsActiveInHierarchy()) object->SetActive(false);
    object->SetParent(nullptr);
  }
  engine::Destroy(obj);
}

void BroadcastMessage(std::string_view message, const engine::Value& value) {
  engine::World::Instance().SendToAll(message, value);
}

}  // namespace Hux::Util
