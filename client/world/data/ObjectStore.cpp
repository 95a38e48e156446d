/*
 * Hands out the continent's objects and fetches unknown ones in batches. GetObject only notes an
 * id in toFetch; Tick sends the collected ids once per frame, and OnObjectsFetched puts the
 * results into the context's caches and calls back. Requests made without a continent wait until
 * OnContinentContextChanged repeats them. The published state follows the caches between
 * WorldInitialized and WorldShutdown.
 */
#include "client/world/data/ObjectStore.h"

#include "client/sdk/hub/Hub.h"
#include "client/session/NoxTimeManager.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

namespace {

constexpr float kObjectRetrySeconds = 10;  // seconds until an object that hasn't arrived is requested again

}  // namespace

std::vector<std::shared_ptr<WorldShared::ObjectData>> ObjectStoreState::Objects() const {
  std::vector<std::shared_ptr<ObjectData>> objects;
  if (!context) return objects;
  for (const std::string& id : context->caches().activeObjects.IDs()) {
    // An id can be in view before its object is known, so ids without data are skipped.
    if (auto object = context->continent().TryGetObjectData(id)) objects.push_back(std::move(object));
  }
  return objects;
}

ObjectStore::ObjectStore() {
  RegisterHandler(&ObjectStore::OnContinentContextChanged);
  RegisterHandler(&ObjectStore::OnWorldInitialized);
  RegisterHandler(&ObjectStore::OnWorldShutdown);
  RegisterHandler(&ObjectStore::OnRegionInitialized);
}

ObjectStore::Object ObjectStore::GetObject(const std::string& oid, const OnFetchComplete& onFetchComplete) {
  if (!context) {
    pendingObjectRequests.push_back({oid, onFetchComplete});
    return nullptr;
  }
  if (Object cached = context->continent().TryGetObjectData(oid)) return cached;
  const float now = engine::time::Game();
  const auto [fetch, isNew] = fetchesInProgress.try_emplace(oid, Fetch{onFetchComplete, now});
  // An object requested at second 100 is not requested again at 105, but is at 110. The entry
  // stays until the object arrives, so one that the server leaves out can be retried.
  if (!isNew && now - fetch->second.requestTime < kObjectRetrySeconds) return nullptr;
  fetch->second.requestTime = now;
  if (!fetch->second.onFetchComplete) fetch->second.onFetchComplete = onFetchComplete;
  toFetch.push_back(oid);
  return nullptr;
}

void ObjectStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  // Must come before the assignment, because it unsubscribes through the old context.
  StopListening();
  fetchesInProgress.clear();
  toFetch.clear();
  context = action.context;
  Listen();
  // The list is emptied before the loop because GetObject appends to it again if the new context
  // is null.
  for (const PendingObjectRequest& request : std::exchange(pendingObjectRequests, {})) {
    GetObject(request.oid, request.onFetchComplete);
  }
}

void ObjectStore::OnWorldInitialized(const WorldInitialized&) {
  Init();
  Listen();
  UpdateState();
}

void ObjectStore::OnWorldShutdown(const WorldShutdown&) {
  // The context itself is kept, so GetObject still works while the map is closed.
  StopListening();
  SetState({});
}

void ObjectStore::Init() {
  // Both the region and the world event lead here, and a second subscription would run Tick twice
  // per frame.
  if (std::exchange(initialized, true)) return;
  NoxTimeManager::Instance().OnUpdate += {this, &ObjectStore::Tick};
}

void ObjectStore::Listen() {
  // Removes earlier subscriptions first, since a context change and WorldInitialized can both call
  // this for the same context.
  StopListening();
  if (!context) return;
  context->caches().objectLookup.onChanged += {this, &ObjectStore::UpdateState};
  context->caches().activeObjects.onChanged += {this, &ObjectStore::UpdateState};
}

void ObjectStore::StopListening() {
  if (!context) return;
  context->caches().objectLookup.onChanged -= {this, &ObjectStore::UpdateState};
  context->caches().activeObjects.onChanged -= {this, &ObjectStore::UpdateState};
}

// Notifies listeners of a change. Only a new continent creates a new state, because a sector can bring hundreds of
// objects at once. The state looks up its objects when asked.
void ObjectStore::UpdateState() {
  if (GetState()->context == context) return Notify();
  SetState({context});
}

void ObjectStore::Tick() {
  auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  if (toFetch.empty() || !world) return;
  // A non-empty toFetch implies a context: GetObject adds ids only when there is one, and a change
  // of context clears them. The reply carries the context it was requested for, as another context
  // may have the same continent id.
  world->GetObjects(context->continent().CID(), std::exchange(toFetch, {}),
                    [this, from = context](const std::vector<Object>& objects) { OnObjectsFetched(from, objects); });
}

void ObjectStore::OnObjectsFetched(const std::shared_ptr<ClientContinentContext>& from,
                                   const std::vector<Object>& objects) {
  if (from != context) return;  // the player has gone to another continent
  for (const Object& object : objects) {
    // Taken out first, because a callback may call GetObject and change the map. The object is
    // cached before the callback, which can therefore already look it up.
    const auto fetch = fetchesInProgress.extract(object->oid);
    context->caches().AddOrUpdate(object);
    if (fetch) engine::NotifyAll("ObjectStore.onFetchComplete", fetch.mapped().onFetchComplete, object);
  }
  if (!objects.empty()) Notify();
}
