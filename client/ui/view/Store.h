#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "client/kernel/WylLogger.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/TellAll.h"

namespace ReactiveViewLayer {

// All classes of stores in the program.
class Stores {
 public:
  // Every store exists from here on and hears each action. Comes before the first of them.
  static void EnsureAll();

 private:
  template <class, class>
  friend class Store;
  static bool Add(void (*ensure)());
  static void KeepForThisFrame(std::shared_ptr<const void> record);
};

// Holds one slice of what screens show, as a record that never changes: a handler that changes something replaces the
// record, and who listens hears of it. Who keeps the pointer has the record for as long as they like, and a reference
// into it holds to the end of the frame, whatever is dispatched meanwhile.
//
//   struct CounterState { int count = 0; };
//   class CounterStore : public Store<CounterStore, CounterState> {
//    public:
//     CounterStore() { RegisterHandler(&CounterStore::OnCounted); }
//    private:
//     void OnCounted(const Counted& action) { SetState({.count = GetState()->count + action.by}); }
//   };
//
// A store whose record is too large to be copied changes it in place: Record().rallies.push_back(rally); Notify(); Its
// readers must not dispatch while they walk through a list.
template <class StoreType, class StateType>
class Store {
 public:
  using State = StateType;

  static StoreType& Instance() {
    static StoreType& instance = *new StoreType;  // stores live as long as the process
    return instance;
  }
  static void EnsureInstance() { Instance(); }

  std::shared_ptr<const State> GetState() const { return state_; }
  engine::Action<> onChanged;  // after every change, whether or not the new record differs

  Store(const Store&) = delete;
  Store& operator=(const Store&) = delete;

 protected:
  Store() : log(WylCommon::WylLogger::GetLogger<StoreType>()), state_(std::make_shared<State>()) { (void)isListed; }
  virtual ~Store() = default;

  // The record before stays in memory to the end of the frame, each one. Who changes a large one many times in a frame
  // does it in place, by Record().
  void SetState(State state) {
    Stores::KeepForThisFrame(std::exchange(state_, std::make_shared<State>(std::move(state))));
    Notify();
  }
  State& Record() { return *state_; }
  void Notify() { engine::TellAll(engine::TypeName<StoreType>(), onChanged); }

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
