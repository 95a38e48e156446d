/*
 * Sends inventory requests strictly one after another. Queue numbers each request and sends it at
 * once only if no other is waiting; every reply calls Finish, which sends the next one. Because
 * replies are counted in the order of the tickets, a ticket is done as soon as _done is greater
 * than it.
 */
#include "client/sdk/goods/InventoryAPI.h"

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Nonce.h"
#include "client/sdk/hub/Response.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {

std::int32_t InventoryAPI::Queue(Send send) {
  const std::int32_t ticket = _next++;
  _waiting.push_back(std::move(send));
  // The request stays at the front until its reply arrives, which makes later calls wait.
  if (_waiting.size() == 1) _waiting.front()();
  return ticket;
}

void InventoryAPI::Finish() {
  ++_done;
  _waiting.pop_front();
  if (!_waiting.empty()) _waiting.front()();
}

// A reply that arrives after this object was destroyed belongs to an earlier session, and is ignored.
std::int32_t InventoryAPI::Sync(Listener listener) {
  return Queue([this, listener] {
    _endPoint.Get("/inventory", {}, [self = weak_from_this(), callback = listener()](Response& response) {
      const auto api = self.lock();
      if (!api) return;
      // Comes before the callback, so IsDone is already true for this request there.
      api->Finish();
      callback(response.request->id, response.localizedError(), response.hashtable());
    });
  });
}

std::int32_t InventoryAPI::Add(const Items& items, Listener listener) {
  return Post("/inventory/add", items, -1, std::move(listener));
}

std::int32_t InventoryAPI::Use(const Items& items, Listener listener) {
  return Post("/inventory/use", items, -1, std::move(listener));
}

std::int32_t InventoryAPI::Purchase(const Items& items, std::int32_t cost, Listener listener) {
  return Post("/inventory/purchase", items, cost, std::move(listener));
}

std::int32_t InventoryAPI::Post(const std::string& path, const Items& items, std::int32_t cost, Listener listener) {
  // Reads _next before Queue raises it, so this is the ticket that Queue returns.
  return Queue([this, path, items, cost, listener, ticket = _next] {
    Json data = Json::Table({{"items", engine::WriteRecord(items)}, {"nonce", Nonce::Generate()}});
    // Add and Use pass -1 to leave out the cost; a cost of 0 is sent.
    if (cost >= 0) data.Set("cost", cost);
    _endPoint.Post(path, data, [self = weak_from_this(), callback = listener(), ticket](Response& response) {
      const auto api = self.lock();
      if (!api) return;
      api->Finish();
      const bool cannotPay = response.errorStr() == "nsf";
      callback(ticket, cannotPay ? "nsf" : response.localizedError(), response.hashtable());
    });
  });
}

Coroutines::RoutineHandle InventoryAPI::Wait(std::int32_t id) {
  constexpr int kTimeoutSeconds = 10;
  // Takes its values as parameters, not captures: the coroutine keeps copies of parameters, while
  // the lambda itself is gone once Wait returns.
  const auto wait = [](std::weak_ptr<InventoryAPI> self, std::int32_t ticket) -> Coroutines::Routine {
    const auto deadline = Time::Now() + kTimeoutSeconds;
    while (true) {
      const auto api = self.lock();
      if (!api || api->IsDone(ticket)) co_return;
      // A timeout ends only the wait; the request keeps its place in the queue.
      if (Time::Now() > deadline) {
        Debug::LogError("InventoryAPI _Wait timeout");
        co_return;
      }
      co_await engine::NextFrame();
    }
  };
  return Coroutines::Run(wait(weak_from_this(), id));
}

}  // namespace Hux::Zentro
