#pragma once

#include <cstddef>
#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Material;
}

// Finds and changes objects in a tree of scene objects. Names must match exactly, except where a comment says
// "containing". Components can be found by a base class or an interface, too. Null objects are allowed: the functions
// then do nothing or find nothing. Inactive objects are included. Main thread.
namespace Hux::Util {

using engine::Component;
using engine::Ref;
using engine::SceneObject;
using Objects = std::vector<SceneObject*>;

// ---- Objects by name
// Searches below `obj`, level by level. In "A/B", B may be any number of levels below A.
SceneObject* GetObjectExactMatch(const Ref<SceneObject>& obj, std::string_view name);
SceneObject* GetObjectBreadthFirstExactMatch(const Ref<SceneObject>& obj, std::string_view name);  // accepts no paths
// Searches `obj` itself, then each child's tree in turn. An empty name finds nothing.
SceneObject* GetObjectContainingName(const Ref<SceneObject>& obj, std::string_view name);
// Calls one of the functions above, depending on `bExactMatch`.
SceneObject* GetObject(const Ref<SceneObject>& obj, std::string_view name, bool bExactMatch = false);

Objects GetObjects(const Ref<SceneObject>& obj);                         // `obj` and all its descendants
Objects GetObjects(const Ref<SceneObject>& obj, std::string_view name);  // objects whose names contain `name`
Objects GetObjectsExactMatch(const Ref<SceneObject>& obj, std::string_view name);
// Returns the children "prefix7", "prefix12" and so on, sorted by number. A missing number counts as 0.
Objects GetSortedChildren(const Ref<SceneObject>& container, std::string_view prefix);
SceneObject* Ascend(std::string_view ancestorName, const Ref<SceneObject>& child);  // nearest ancestor of that name

// ---- Components
template <class T>
T* FindComponent(const Ref<SceneObject>& obj) {  // searches `obj`, then each child's tree in turn
  return obj ? obj->GetInChildren<T>(engine::Inactive::Included) : nullptr;
}
template <class T>
T* FindComponent(const Ref<SceneObject>& obj, std::string_view name) {  // starts at the descendant called `name`
  return FindComponent<T>(GetObjectExactMatch(obj, name));
}
template <class T>
T* FindComponentUnder(const Ref<SceneObject>& obj, std::string_view containerName) {
  return FindComponent<T>(GetObjectExactMatch(obj, containerName));
}
template <class T>
T* FindComponentUpwards(const Ref<SceneObject>& obj) {  // searches `obj`, then its ancestors
  return obj ? obj->GetInParents<T>() : nullptr;
}
template <class T>
void FindAllComponents(const Ref<SceneObject>& obj, std::vector<T*>& list) {  // replaces the contents of `list`
  if (obj) obj->GetAllInChildren(list, engine::Inactive::Included);
}
template <class T>
std::vector<T*> FindAllComponents(const Ref<SceneObject>& obj) {
  std::vector<T*> found;
  FindAllComponents(obj, found);
  return found;
}
Component* FindComponent(const Ref<SceneObject>& obj, const engine::Class& type);
Component* FindComponentUpwards(const Ref<SceneObject>& obj, const engine::Class& type);
std::vector<Component*> FindAllComponents(const Ref<SceneObject>& obj, const engine::Class& type);

// Finds components below `start`, level by level, but does not search below objects that have one. `owners` receives
// the objects of the components.
template <class T>
void FindNestedComponents(const Ref<SceneObject>& start, std::vector<T*>& results, Objects* owners = nullptr);
template <class T>
std::vector<T*> FindNestedComponents(const Ref<SceneObject>& start) {
  std::vector<T*> results;
  FindNestedComponents(start, results);
  return results;
}

// Returns the renderers' own materials on the object and its descendants, or only those whose names contain `name`.
std::vector<engine::Material*> GatherMaterials(const Ref<SceneObject>& obj, std::string_view name = {});

// ---- Changes
// Calls `fnObj` with the object and, if that returns true, does the same for each child.
void RecursiveOp(const Ref<SceneObject>& obj, const std::function<bool(SceneObject&)>& fnObj);
void SetActiveRecursive(const Ref<SceneObject>& obj, bool active);
// Changes the descendant called `name`, and everything below it.
void SetActiveRecursive(const Ref<SceneObject>& obj, std::string_view name, bool active);
void SetLayerRecursive(const Ref<SceneObject>& obj, int layer);
// Skips objects on layers other than `checkLayer`, and everything below them.
void SetLayerRecursive(const Ref<SceneObject>& obj, int layer, int checkLayer);
// Changes the first object whose name contains `name`, and everything below it.
void SetLayerRecursive(const Ref<SceneObject>& obj, std::string_view name, int layer);
// Like SetLayerRecursive, but these do nothing if `root` or `obj` itself is on the layer already.
void SetLayerRecursiveCheckRoot(const Ref<SceneObject>& root, int layer);
void SetLayerRecursiveCheckRoot(const Ref<SceneObject>& obj, std::string_view name, int layer);

// Copies the template below `parent`, with position 0, no rotation and scale 1, and entirely on the parent's layer.
// Without a parent, the copy stays at the top level and keeps its transform and layers.
SceneObject* AddChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& source);
// Moves `child` below `parent`. It keeps its local transform.
void Parent(const Ref<SceneObject>& parent, const Ref<SceneObject>& child);
void Parent(const Ref<SceneObject>& parent, std::string_view name, const Ref<SceneObject>& child);

// Destroys the object at the end of the frame. A scene object leaves its parent immediately, so that the
// parent's list of children is correct.
void Destroy(const Ref<engine::Object>& obj);

// Sends a message by name to every active object.
void BroadcastMessage(std::string_view message, const engine::Value& value = {});

template <class T>
void FindNestedComponents(const Ref<SceneObject>& start, std::vector<T*>& results, Objects* owners) {
  if (!start) return;
  Objects level = {start.Get()};
  Objects next;
  for (; !level.empty(); level.swap(next), next.clear()) {
    for (const SceneObject* object : level) {
      for (const auto& child : object->Children()) {
        const std::size_t before = results.size();
        child->AppendAll(results);
        if (results.size() == before) {
          next.push_back(child.get());
        } else if (owners) {
          owners->push_back(child.get());
        }
      }
    }
  }
}

}  // namespace Hux::Util
