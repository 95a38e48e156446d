#include "client/core/runtime/EventEmitter.h"

#include <atomic>
#include <mutex>

#include "client/core/runtime/Debug.h"

namespace Hux {

// A list of handlers is never changed, only replaced, so an emission walks it without a copy. A replaced list is freed
// once no emission can be walking it.
struct EventEmitter::Core {
  using Handlers = std::vector<HandlerPtr>;
  struct Event {
    std::string name;
    std::unique_ptr<const Handlers> handlers;
  };

  std::recursive_mutex emissionMutex;  // held while handlers run
  std::atomic<int> running = 0;        // emissions in progress; they can be nested
  std::shared_ptr<Core> keepAlive;     // keeps this object alive after a handler has destroyed the emitter

  std::mutex eventsMutex;     // guards the members below; no outside code runs and nothing is freed while it is held
  std::vector<Event> events;  // so few that a scan beats a hash
  std::vector<std::unique_ptr<const Handlers>> replaced;
  std::atomic<bool> hasReplaced = false;

  Event* Find(std::string_view name) {
    for (Event& event : events) {
      if (event.name == name) return &event;
    }
    return nullptr;
  }

  void Change(auto&& change) {
    {
      std::lock_guard lock(eventsMutex);
      change();
    }
    FreeReplaced();
  }

  void Replace(Event& event, Handlers newHandlers) {
    replaced.push_back(std::exchange(event.handlers, std::make_unique<const Handlers>(std::move(newHandlers))));
    hasReplaced = true;
  }

  void FreeReplaced() {
    std::vector<std::unique_ptr<const Handlers>> unused;
    std::lock_guard lock(eventsMutex);
    if (running > 0) return;
    unused.swap(replaced);
    hasReplaced = false;
  }

  void Remove(std::string_view name, const Handler& like) {
    bool isMissing = false;
    Change([&] {
      Event* event = Find(name);
      if (!event) return;
      Handlers handlers = *event->handlers;
      const auto found =
          std::ranges::find_if(handlers, [&](const HandlerPtr& handler) { return handler->Equals(like); });
      isMissing = found == handlers.end();
      if (isMissing) return;
      handlers.erase(found);
      Replace(*event, std::move(handlers));
    });
    if (isMissing) Debug::LogWarning("Warning callback not found for name: " + std::string(name));
  }
};

EventEmitter::EventEmitter() : core_(std::make_shared<Core>()) {}

EventEmitter::~EventEmitter() {
  std::lock_guard lock(core_->emissionMutex);
  if (core_->running > 0) core_->keepAlive = core_;  // destroyed by one of its own handlers: the emission continues
}

EventEmitter::Emission::Emission(Core& core, std::string_view name) : core_(core) {
  core.emissionMutex.lock();
  std::lock_guard lock(core.eventsMutex);
  core.running.store(core.running.load(std::memory_order_relaxed) + 1, std::memory_order_relaxed);
  if (const Core::Event* event = core.Find(name)) handlers = *event->handlers;
}

EventEmitter::Emission::~Emission() {
  const int running = core_.running.load(std::memory_order_relaxed) - 1;
  core_.running.store(running, std::memory_order_release);
  std::shared_ptr<Core> keepAlive;
  if (running == 0) {
    if (core_.hasReplaced.load(std::memory_order_relaxed)) core_.FreeReplaced();
    keepAlive = std::move(core_.keepAlive);
  }
  core_.emissionMutex.unlock();
}

EventEmitter::Handle EventEmitter::Add(std::string_view name, HandlerPtr handler) {
  Handle handle;
  handle.C = handler;
  handle.P = core_;
  handle.N = name;
  core_->Change([&] {
    Core::Event* event = core_->Find(name);
    if (!event) event = &core_->events.emplace_back(handle.N, std::make_unique<const Core::Handlers>());
    Core::Handlers newHandlers = *event->handlers;
    newHandlers.push_back(std::move(handler));
    core_->Replace(*event, std::move(newHandlers));
  });
  return handle;
}

void EventEmitter::RemoveEqual(std::string_view name, const Handler& like) { core_->Remove(name, like); }

void EventEmitter::Remove(const Handle& handle) {
  if (handle.C) core_->Remove(handle.N, *handle.C);
}

void EventEmitter::RemoveAll(std::string_view name) {
  core_->Change([&] {
    if (Core::Event* event = core_->Find(name)) core_->Replace(*event, {});
  });
}

void EventEmitter::Clear() {
  core_->Change([&] {
    for (Core::Event& event : core_->events) core_->Replace(event, {});
    core_->events.clear();
  });
}

void EventEmitter::Handle::Clear() {
  if (const auto core = P.lock()) core->Remove(N, *C);
  P.reset();
}

void EventEmitter::Self::Remove() {
  if (const auto owner = core.lock()) owner->Remove(name, *handler.lock());
  core.reset();
}

}  // namespace Hux
