#pragma once

#include <memory>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// A pool of scene objects that show the entries of a list. Each is either free or bound to the index of an entry.
class SceneObjectItemPool {
 public:
  struct Item {
    engine::Ref<engine::SceneObject> sceneObject;
    engine::Value data;  // the entry that the object shows
    int index = -1;
    bool inUse = false;
  };

  std::vector<std::unique_ptr<Item>> poolItems;
  bool skipSceneObjectActiveToggle = false;  // false: objects are active only while they are in use

  int useCount() const { return useCount_; }
  int resourceCount() const { return static_cast<int>(poolItems.size()); }

  // Binds a free item to an index. Logs an error and returns null if there is none.
  Item* UseItem(int index);
  // Frees the item with this index. Logs an error and returns null if there is none.
  Item* ReleaseItem(int index);
  void ReleaseAll(const Action<Item&>& onReleaseCallback = {});  // the callback gets each item that was in use

  Item& AddResource(engine::SceneObject& object);
  bool RemoveResource(const engine::SceneObject* object);
  void DestroyAll();
  std::vector<engine::SceneObject*> GetResources() const;
  void UpdateActiveResources();

 private:
  void SetActive(const Item& item) const;

  int useCount_ = 0;
};

}  // namespace Hux
