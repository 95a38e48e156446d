#pragma once

#include <memory>

#include "client/core/runtime/Action.h"
#include "client/region/data/BuildingData.h"
#include "client/ui/items/BasicISDP.h"

// Shortens a building's upgrade with items, or ends it at once.
class BuildingRushISDP : public BasicISDP {
 public:
  using OnSelectedCallback = Hux::Action<const Item&, const engine::Value&, bool>;  // the item, userData, needsBuy

  explicit BuildingRushISDP(std::shared_ptr<BuildingData> building, OnSelectedCallback callback = {})
      : BasicISDP(building), m_buildingData(std::move(building)), onSelected(std::move(callback)) {}

  bool ShouldIncludeItem(const ConsumableConfigData&) const override { return false; }
  void OnSelected(const Item&, bool) override {}

 protected:
  std::shared_ptr<BuildingData> m_buildingData;
  OnSelectedCallback onSelected;
};
