#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/region/RegionActions.h"
#include "client/ui/view/Store.h"

struct RegionGameObjectState {
  std::map<std::string, engine::Ref<engine::SceneObject>, std::less<>> lookup;
};

// Finds objects of the home base by id: buildings, quest givers and others. Each adds itself when it appears. Destroyed
// objects are absent.
class RegionGameObjectStore : public ReactiveViewLayer::Store<RegionGameObjectStore, RegionGameObjectState> {
 public:
  RegionGameObjectStore() { RegisterHandler(&RegionGameObjectStore::HandleRegionShutdown); }

  void Set(std::string_view id, engine::SceneObject* go);
  engine::SceneObject* Get(std::string_view id) const;  // or null

 private:
  void HandleRegionShutdown(const RegionShutdown&) { SetState({}); }
};
