#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/buffs/BuffSlotWidget.h"
#include "toolkit/layout/Grid.h"

// Lets the player put items with a temporary effect into the slots of a building. The building's level determines the
// number of slots; some of them have to be rented first.
class BuffActivatorISDP : public BasicISDP {
 public:
  explicit BuffActivatorISDP(const std::shared_ptr<BuildingData>& building);

  std::shared_ptr<BuildingData> HeaderBuilding() const override { return m_buildingData; }
  void InitUI(engine::SceneObject& parent) override;
  void UpdateDataProvider() override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void OnSelected(const Item& item, bool needsBuy) override;
  void Teardown() override;

 private:
  using Slots = std::vector<engine::Ref<BuffSlotWidget>>;

  void InitializeBuffSlots();
  void UpdateBuffSlots();
  void OnBuildingUpgraded(const std::shared_ptr<BuildingData>& building);
  void OnBuySlot(std::int32_t slot, std::int32_t cost);
  void OnHcSlotExpired(const ActiveBuffSlotHC&) { UpdateBuffSlots(); }  // fewer rented slots lower the rent

  std::shared_ptr<BuildingData> m_buildingData;
  engine::Ref<toolkit::Grid> slotsGrid;
  Slots m_freeBuffSlots, m_hcBuffSlots;
  std::int32_t m_updateTS = 0;  // time of the last update of the slots, in seconds
};
