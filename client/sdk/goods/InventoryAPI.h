#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

// Sends requests about the player's items, one at a time. Each method returns a ticket for Wait.
class InventoryAPI : public std::enable_shared_from_this<InventoryAPI> {
 public:
  using Json = engine::Json;
  using Items = std::map<std::string, std::int32_t>;
  // Gets the ticket, an error or "", and the counts. The error "nsf" means that the player cannot pay. Sync passes the
  // id of its web request instead of the ticket.
  using Callback = Action<std::int32_t, const std::string&, const Json&>;
  // Creates the callback when the request is sent, because the callback records the state at that time.
  using Listener = Function<Callback>;

  explicit InventoryAPI(EndPoint& endPoint) : _endPoint(endPoint) {}

  std::int32_t Sync(Listener listener);
  std::int32_t Add(const Items& items, Listener listener);
  std::int32_t Use(const Items& items, Listener listener);
  std::int32_t Purchase(const Items& items, std::int32_t cost, Listener listener);

  bool IsDone(std::int32_t id) const { return id < _done; }
  Coroutines::RoutineHandle Wait(std::int32_t id);  // ends when the request is done, or after ten seconds

 private:
  using Send = Function<void>;
  std::int32_t Queue(Send send);
  std::int32_t Post(const std::string& path, const Items& items, std::int32_t cost, Listener listener);
  void Finish();

  EndPoint& _endPoint;
  std::deque<Send> _waiting;  // the first has already been sent
  std::int32_t _next = 0;     // next ticket
  std::int32_t _done = 0;     // number of answered requests
};

}  // namespace Hux::Zentro
