/*
 * Hands each dispatched action to the handlers registered for its type, through one Delivery
 * shared by the whole program. Dispatcher's static functions turn types into `std::type_info` and
 * handlers into AnyHandler, so the code here needs no templates. Add queues an action and, unless
 * a delivery is already running, works the queue off; Deliver then goes through the registrations
 * and Run calls each handler, those it waits for first. Handlers may dispatch, register and
 * unregister meanwhile, which is what most of the bookkeeping is for.
 */
#include "client/ui/view/Dispatcher.h"

#include <algorithm>
#include <deque>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"

namespace ReactiveViewLayer {

// Once an engine object is gone its name is too, so the address has to do.
std::string Subscriber::ToString() const { return object_ ? object_->Name() : fmt::format("{}", address_); }

// Delivers one action at a time; others wait in the queue.
class Delivery {
 public:
  struct Registration {
    Subscriber subscriber;
    std::shared_ptr<const Dispatcher::AnyHandler> handler;
    Subscriber waitFor;
    // Progress with the current action; Deliver sets it back before the next one.
    enum class State { NotCalled, Called, Complete } state = State::NotCalled;
  };
  using Registrations = std::vector<std::shared_ptr<Registration>>;
  struct Action {
    const std::type_info* type = nullptr;
    std::shared_ptr<const void> record;
  };

  void Add(Action action, const Subscriber& notifier) {
    queue_.push_back(std::move(action));
    // If a handler of A dispatches B, B is queued and this returns at once; the outer loop
    // delivers B when A is done.
    if (current_.record) return;  // a handler dispatched it, so the loop below is already running
    // Runs on an exception too. Otherwise `current_` would stay set, and every later Add would
    // queue its action and return.
    struct CurrentActionReset {
      Action& current;
      ~CurrentActionReset() { current = {}; }
    };
    while (!queue_.empty()) {
      const CurrentActionReset reset{current_};
      current_ = std::move(queue_.front());
      queue_.pop_front();
      Deliver(notifier);
    }
  }

  // Removes a registration. The index of a delivery in progress is corrected, because later registrations move up.
  void Remove(Registrations& from, Registrations::iterator registration) {
    // `next_` is already past the handler being called. With `next_` at 3, removing index 1 moves
    // the handler at 3 to 2, so `next_` must become 2 or that handler would be skipped.
    if (&from == currentRegistrations_ && static_cast<std::size_t>(registration - from.begin()) < next_) --next_;
    from.erase(registration);
  }

  // Deliver holds a reference to one of these lists while handlers run. That is sound because an
  // unordered_map keeps its elements in place when it grows, and entries are not erased, even when
  // their list is empty.
  std::unordered_map<std::type_index, Registrations> registrations;
  int nextId = 1;

 private:
  // Iterates by index, because handlers may register and unregister others.
  void Deliver(const Subscriber& notifier) {
    const auto found = registrations.find(*current_.type);
    if (found == registrations.end()) return;
    Registrations& registrationsOfType = found->second;
    for (const auto& registration : registrationsOfType) registration->state = Registration::State::NotCalled;
    currentRegistrations_ = &registrationsOfType;
    // The size is read anew each time, so a handler registered during the delivery for the same
    // type still receives the current action.
    for (next_ = 0; next_ < registrationsOfType.size();) {
      const auto& registration = registrationsOfType[next_++];
      if (registration->subscriber.Exists()) {
        Run(registration);
      } else {
        engine::log::Error("[Error] Dispatch of action Type[{}] by [{}] has subscribers that no longer exist",
                           engine::TypeName(*current_.type), notifier ? notifier.ToString() : "global dispatcher");
      }
    }
  }

  // Takes the pointer by value, because the handler may unregister itself.
  void Run(const std::shared_ptr<Registration> registration) {
    // Skips handlers already called for another one's sake, and also ends circles: if A and B wait
    // for each other, A is marked Called and runs B, B finds A already marked and is handled, and
    // then A is.
    if (registration->state != Registration::State::NotCalled) return;
    registration->state = Registration::State::Called;
    if (registration->waitFor.Exists()) RunHandlersOf(registration->waitFor);
    registration->handler->Call(current_.record.get());
    registration->state = Registration::State::Complete;
  }

  void RunHandlersOf(const Subscriber& subscriber) {
    // Deliver has found an entry for this type before, so the lookup adds none.
    const Registrations& registrationsOfType = registrations[*current_.type];
    for (std::size_t i = 0; i < registrationsOfType.size(); ++i) {
      if (registrationsOfType[i]->subscriber == subscriber) Run(registrationsOfType[i]);
    }
  }

  std::deque<Action> queue_;
  Action current_;
  const Registrations* currentRegistrations_ = nullptr;  // registrations for the current or last action's type
  std::size_t next_ = 0;                                 // index in `currentRegistrations_` of the next handler to call
};

static Delivery& TheDelivery() {
  // Never destroyed, so objects that go away at program exit can still unregister.
  static engine::NeverDestroyed<Delivery> delivery;
  return *delivery;
}

int Dispatcher::Register(const std::type_info& type, const Subscriber& subscriber,
                         std::shared_ptr<const AnyHandler> handler, const Subscriber& waitFor) {
  if (!subscriber || !handler) {
    engine::log::Error("[ERROR] Trying to register null to dispatcher");
    return -1;
  }
  Delivery& delivery = TheDelivery();
  auto registration = std::make_shared<Delivery::Registration>();
  registration->subscriber = subscriber;
  registration->handler = std::move(handler);
  registration->waitFor = waitFor;
  delivery.registrations[type].push_back(std::move(registration));
  // The id is not stored; Unregister finds a handler by subscriber and callback. Registering the
  // same pair twice makes two entries, and so two calls per action.
  return delivery.nextId++;
}

void Dispatcher::Unregister(const std::type_info& type, const Subscriber& subscriber, const AnyHandler& handler) {
  auto& all = TheDelivery().registrations;
  const auto found = all.find(type);
  if (found == all.end()) {
    return engine::log::Warning("[WARNING] Cannot Unsubscribe from Type[{}] as it was never Registered",
                                engine::TypeName(type));
  }
  // Both handlers belong to the same `type`, which the cast in IsSame relies on. Only the first
  // match is removed.
  const auto match = std::ranges::find_if(found->second, [&](const auto& registration) {
    return registration->subscriber == subscriber && registration->handler->IsSame(handler);
  });
  if (match != found->second.end()) {
    TheDelivery().Remove(found->second, match);
  } else {
    engine::log::Warning(
        "[WARNING] callback[{}] of Subscriber[{}] not found in Dispatcher. Are you sure it was "
        "registered?",
        engine::TypeName(type), subscriber.ToString());
  }
}

void Dispatcher::Deliver(const std::type_info& type, std::shared_ptr<const void> action, const Subscriber& notifier) {
  TheDelivery().Add({&type, std::move(action)}, notifier);
}

}  // namespace ReactiveViewLayer
