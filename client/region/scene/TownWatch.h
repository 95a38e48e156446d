#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/region/BuildingStore.h"
#include "client/ui/view/ViewComponent.h"

// Renders a view again when the town's buildings have changed. Dragging a building does not count: views that follow it
// read its position from the store in each frame.
class TownWatch : public engine::Object {
 public:
  explicit TownWatch(ReactiveViewLayer::ViewComponent* view);
  ~TownWatch() override;

  const BuildingStoreState* operator->() const { return state_.get(); }
  // Changes whenever a building, or what the player can do with it, may have changed. Comparing pointers is not enough,
  // because buildings are modified in place.
  std::uint32_t Revision() const { return revision_; }

 private:
  using Building = std::shared_ptr<BuildingData>;

  template <class Do>
  void ForEachEvent(const Do& each);
  void OnBuildings();
  void OnInventory(std::string_view, std::int32_t) { MarkChanged(); }
  void OnUnlock(const std::string&) { MarkChanged(); }
  void OnHarvest(const Building&) { MarkChanged(); }
  void MarkChanged();

  const engine::Ref<ReactiveViewLayer::ViewComponent> view_;
  std::shared_ptr<const BuildingStoreState> state_;
  std::uint32_t revision_ = 0;
};
