#pragma once

#include <memory>
#include <utility>

#include "client/kernel/WylLogger.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/NotifyAll.h"

namespace ReactiveViewLayer {

// All classes of stores in the program.
class Stores {
 public:
  // Creates all stores, so that each of them receives every action. Call it before the first action.
  static void EnsureAll();

 private:
  template <class, class>
  friend class Store;
  static bool Add(void (*ensure)());
  static void KeepForThisFrame(std::shared_ptr<const void> record);
};

// Holds one part of what screens show, as an immutable record: a handler replaces the record to change something, and
// listeners are notified. The pointer from GetState keeps its record alive as long as needed; a reference into the
// record stays valid until the end of the frame, whatever is dispatched until then.
//
//   struct CounterState { int count = 0; };
//   class CounterStore : public Store<CounterStore, CounterState> {
//    public:
//     CounterStore() { RegisterHandler(&CounterStore::OnCounted); }
//    private:
//     void OnCounted(const Counted& action) { SetState({.count = GetState()->count + action.by}); }
//   };
//
// A store whose record is too large to copy changes it in place with MutableState, and then calls Notify. Readers of
// such a store must not dispatch while they iterate over a list in its record.
template <class StoreType, class StateType>
class Store {
 public:
  using State = StateType;

  static StoreType& Instance() {
    static engine::NeverDestroyed<StoreType> instance;
    return *instance;
  }
  static void EnsureInstance() { Instance(); }

  std::shared_ptr<const State> GetState() const { return state_; }
  engine::Action<> onChanged;  // called after each SetState or Notify, even if nothing has changed

  Store(const Store&) = delete;
  Store& operator=(const Store&) = delete;

 protected:
  Store() : log(WylCommon::WylLogger::GetLogger<StoreType>()), state_(std::make_shared<State>()) { (void)isListed; }
  virtual ~Store() = default;

  // All previous records stay in memory until the end of the frame. To change a large record many times per frame, do
  // it in place, with MutableState().
  void SetState(State state) {
    Stores::KeepForThisFrame(std::exchange(state_, std::make_shared<State>(std::move(state))));
    Notify();
  }
  State& MutableState() { return *state_; }
  void Notify() { engine::NotifyAll(engine::TypeName<StoreType>(), onChanged); }

  template <class T>
  void RegisterHandler(void (StoreType::*handler)(const T&)) {
    Dispatcher::RegisterHandler(static_cast<StoreType*>(this), handler, WaitFor());
  }
  // The store whose handlers must come first, if there is one.
  virtual Subscriber WaitFor() const { return {}; }

  WylCommon::WylLogger& log;

 private:
  static inline const bool isListed = Stores::Add(&EnsureInstance);

  std::shared_ptr<State> state_;
};

}  // namespace ReactiveViewLayer
