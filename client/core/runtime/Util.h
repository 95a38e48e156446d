#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Material;
}

// How screens find their parts and change their trees. A name must be equal, or is searched for within the objects'
// names where it says "containing". Every function takes an absent object, and then does nothing or finds nothing.
// Inactive objects count like any other. Main thread.
namespace Hux::Util {

using engine::Component;
using engine::Ref;
using engine::SceneObject;
using Objects = std::vector<SceneObject*>;

// ---- Objects by name
// Somewhere below `obj`, not itself; the nearest level wins. In "A/B" each piece may lie any number of levels below the
// one before.
SceneObject* GetObjectExactMatch(const Ref<SceneObject>& obj, std::string_view name);
SceneObject* GetObjectBreadthFirstExactMatch(const Ref<SceneObject>& obj, std::string_view name);  // without paths
// Itself, then each child's tree in turn. An empty name finds nothing.
SceneObject* GetObjectContainingName(const Ref<SceneObject>& obj, std::string_view name);
SceneObject* GetObject(const Ref<SceneObject>& obj, std::string_view name, bool bExactMatch = false);  // one of the two

Objects GetObjects(const Ref<SceneObject>& obj);                         // itself and all below
Objects GetObjects(const Ref<SceneObject>& obj, std::string_view name);  // those of them containing the name
Objects GetObjectsExactMatch(const Ref<SceneObject>& obj, std::string_view name);
// The children "prefix7", "prefix12" and so on, by their number; one without a number counts as 0.
Objects GetSortedChildren(const Ref<SceneObject>& container, std::string_view prefix);
SceneObject* Ascend(std::string_view ancestorName, const Ref<SceneObject>& child);  // the nearest above of that name

// ---- Components. T may be a base class or an interface.
template <class T>
T* FindComponent(const Ref<SceneObject>& obj) {  // on itself, then in each child's tree in turn
  return obj ? obj->GetInChildren<T>(true) : nullptr;
}
template <class T>
T* FindComponent(const Ref<SceneObject>& obj, std::string_view name) {  // the same on the object of that name below
  return FindComponent<T>(GetObjectExactMatch(obj, name));
}
template <class T>
T* FindComponentUnder(const Ref<SceneObject>& obj, std::string_view containerName) {
  return FindComponent<T>(GetObjectExactMatch(obj, containerName));
}
template <class T>
T* FindComponentUpwards(const Ref<SceneObject>& obj) {  // on itself, then on its parent and so on
  return obj ? obj->GetInParents<T>() : nullptr;
}
template <class T>
void FindAllComponents(const Ref<SceneObject>& obj, std::vector<T*>& list) {  // in place of what the list held
  if (obj) obj->GetAllInChildren(list, true);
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

// Those below `start`, level by level, but none below an object that has one itself. The objects go into `owners`.
template <class T>
void FindNestedComponents(const Ref<SceneObject>& start, std::vector<T*>& results, Objects* owners = nullptr);
template <class T>
std::vector<T*> FindNestedComponents(const Ref<SceneObject>& start) {
  std::vector<T*> results;
  FindNestedComponents(start, results);
  return results;
}

// The own materials of the renderers on the object and all below; only those containing the name, when there is one.
std::vector<engine::Material*> GatherMaterials(const Ref<SceneObject>& obj, std::string_view name = {});

// ---- Changes
// Calls `fnObj` with the object and, when that returns true, does the same for each child.
void RecursiveOp(const Ref<SceneObject>& obj, const std::function<bool(SceneObject&)>& fnObj);
void SetActiveRecursive(const Ref<SceneObject>& obj, bool active);
// On the object of that name below.
void SetActiveRecursive(const Ref<SceneObject>& obj, std::string_view name, bool active);
void SetLayerRecursive(const Ref<SceneObject>& obj, int layer);
void SetLayerRecursive(const Ref<SceneObject>& obj, int layer, int checkLayer);  // goes no further than this layer does
// On the object containing the name.
void SetLayerRecursive(const Ref<SceneObject>& obj, std::string_view name, int layer);
// The same, unless `root` or `obj` is on the layer already.
void SetLayerRecursiveCheckRoot(const Ref<SceneObject>& root, int layer);
void SetLayerRecursiveCheckRoot(const Ref<SceneObject>& obj, std::string_view name, int layer);

// A copy of the template below `parent`: position 0, no rotation, scale 1, all of it on the parent's layer. Without a
// parent the copy stays at the top level as it was made.
SceneObject* AddChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& source);
// Puts `child` below `parent`, with the local placement it had.
void Parent(const Ref<SceneObject>& parent, const Ref<SceneObject>& child);
void Parent(const Ref<SceneObject>& parent, std::string_view name, const Ref<SceneObject>& child);

// Destroys at the end of the frame. A scene object leaves its parent at once, so the children that remain are right.
void Destroy(const Ref<engine::Object>& obj);

// Sends a message by name to every active object.
void BroadcastMessage(std::string_view message, const engine::Value& value = {});

template <class T>
void FindNestedComponents(const Ref<SceneObject>& start, std::vector<T*>& results, Objects* owners) {
  if (!start) return;
  Objects level = {start.Get()}, next;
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
