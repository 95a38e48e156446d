#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "client/kernel/WylLogger.h"
#include "client/ui/view/Dispatcher.h"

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
};

// Holds one slice of what screens show, as a record that never changes: a handler that changes something replaces the
// record, and who listens hears of it. Readers may keep a record for as long as they like.
//
//   struct CounterState { int count = 0; };
//   class CounterStore : public Store<CounterStore, CounterState> {
//    public:
//     CounterStore() { RegisterHandler(&CounterStore::OnCounted); }
//    private:
//     void OnCounted(const Counted& action) { SetState({.count = GetState()->count + action.by}); }
//   };
template <class StoreType, class StateType>
class Store {
 public:
  using State = StateType;

  static StoreType& Instance() {
    static StoreType& instance = *new StoreType;  // stores live as long as the process
    return instance;
  }
  static void EnsureInstance() { Instance(); }

  const std::shared_ptr<const State>& GetState() const { return state_; }
  engine::Action<> onChanged;  // after every replacement, whether or not the new record differs

  Store(const Store&) = delete;
  Store& operator=(const Store&) = delete;

 protected:
  Store() : log(WylCommon::WylLogger::GetLogger<StoreType>()), state_(std::make_shared<State>()) { (void)isListed; }
  virtual ~Store() = default;

  void SetState(State state) { SetState(std::make_shared<const State>(std::move(state))); }
  void SetState(std::shared_ptr<const State> state) {
    state_ = std::move(state);
    if (onChanged) onChanged();
  }

  template <class T>
  void RegisterHandler(void (StoreType::*handler)(const T&)) {
    Dispatcher::RegisterHandler(static_cast<StoreType*>(this), handler, WaitFor());
  }
  // The store whose handlers must come first, if there is one.
  virtual Subscriber WaitFor() const { return {}; }

  WylCommon::WylLogger& log;

 private:
  static inline const bool isListed = Stores::Add(&EnsureInstance);

  std::shared_ptr<const State> state_;
};

}  // namespace ReactiveViewLayer
