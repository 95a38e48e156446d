#pragma once

#include "client/ui/view/ViewComponent.h"

namespace ReactiveViewLayer {

// What a view shows of a store. The view is rendered anew whenever the store changes.
//
//   struct FleetView : View<> {
//     FromStore<FleetStore> fleet{this};
//     ElementPtr Render() override { ... fleet->ships ... }
//   };
template <class StoreType>
class FromStore {
 public:
  explicit FromStore(ViewComponent* view) : changed_(view, &ViewComponent::MarkDirty) {
    StoreType::Instance().onChanged += changed_;
  }
  ~FromStore() { StoreType::Instance().onChanged -= changed_; }
  FromStore(const FromStore&) = delete;
  FromStore& operator=(const FromStore&) = delete;

  const typename StoreType::State* operator->() const { return StoreType::Instance().GetState().get(); }

 private:
  const engine::Action<> changed_;
};

}  // namespace ReactiveViewLayer
