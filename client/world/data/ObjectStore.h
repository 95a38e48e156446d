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

  std::shared_ptr<ClientContinentContext> context;  // null while the map is closed
  // Those in view, as they are at the time of the call.
  std::vector<std::shared_ptr<ObjectData>> Objects() const;
};

// What there is to harvest and to attack on the continent. It fetches what somebody asks for and is not known yet.
class ObjectStore : public ReactiveViewLayer::Store<ObjectStore, ObjectStoreState> {
 public:
  using Object = std::shared_ptr<WorldShared::ObjectData>;
  using OnFetchComplete = Hux::Action<const Object&>;

  ObjectStore();

  // Null while the object is on its way; then the callback gets it. Of several that wait for one object, the first does.
  Object GetObject(const std::string& oid, const OnFetchComplete& onFetchComplete = {});

 private:
  struct PendingObjectRequest {
    std::string oid;
    OnFetchComplete onFetchComplete;
  };
  struct Fetch {
    OnFetchComplete onFetchComplete;
    float askedAt = 0;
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
  std::vector<PendingObjectRequest> pendingObjectRequests;  // from before there was a continent
  WorldShared::ById<Fetch> fetchesInProgress;
  std::vector<std::string> toFetch;  // with the next frame
};
