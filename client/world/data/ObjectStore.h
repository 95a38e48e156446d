#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/region/RegionActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldActions.h"

struct ObjectStoreState {
  using ObjectData = WorldShared::ObjectData;

  std::shared_ptr<ClientContinentContext> context;  // may be null while the map is closed
  // Returns the objects that are in view at the time of the call.
  std::vector<std::shared_ptr<ObjectData>> Objects() const;
};

// The objects on the continent that can be harvested or attacked. Fetches unknown ones on request.
class ObjectStore : public ReactiveViewLayer::Store<ObjectStore, ObjectStoreState> {
 public:
  using Object = std::shared_ptr<WorldShared::ObjectData>;
  using OnFetchComplete = Hux::Action<const Object&>;

  ObjectStore();

  // Returns null while the object is being fetched, and calls back when it has arrived. If several callers wait for the
  // same object, only the first one is called back.
  Object GetObject(const std::string& oid, const OnFetchComplete& onFetchComplete = {});

 private:
  struct PendingObjectRequest {
    std::string oid;
    OnFetchComplete onFetchComplete;
  };
  struct Fetch {
    OnFetchComplete onFetchComplete;
    float requestTime = 0;
  };
  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnWorldInitialized(const WorldInitialized&);
  void OnRegionInitialized(const RegionInitialized&) { Init(); }
  void OnWorldShutdown(const WorldShutdown&);
  void Init();
  void Listen();
  void StopListening();
  void UpdateState();
  void Tick();
  void OnObjectsFetched(const std::shared_ptr<ClientContinentContext>& from, const std::vector<Object>& objects);

  std::shared_ptr<ClientContinentContext> context;
  bool initialized = false;
  std::vector<PendingObjectRequest> pendingObjectRequests;  // requests from before the continent was known
  WorldShared::ById<Fetch> fetchesInProgress;
  std::vector<std::string> toFetch;  // object ids to request in the next frame
};
