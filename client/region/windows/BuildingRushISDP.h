#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/region/data/BuildingData.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"
#include "client/ui/items/TimeISDP.h"

// Shortens a building's upgrade with items, or ends it immediately.
class BuildingRushISDP : public TimeISDP {
 public:
  using OnSelectedCallback = Hux::Action<const Item&, const engine::Value&, bool>;  // the item, userData, needsBuy

  explicit BuildingRushISDP(const std::shared_ptr<BuildingData>& building, OnSelectedCallback callback = {});

  std::string title() const override { return "ID_ITEM_SELECTOR_BUILD_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GENERIC_SPEED_UP"; }
  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override;
  void OnCardSelected(const Item& item) override;
  bool WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards& cards) override {
    return GetAutoSelectIndex(cards) != autoSelected;
  }
  void OnUseItem(const Item& item) override;
  void Teardown() override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  std::int32_t GetBuyThroughCost() override;
  void OnBuyThrough() override;
  void OnSelected(const Item& item, bool needsBuy) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  engine::SceneObject* CreateBuyThroughVisual(engine::SceneObject& parent) override;

 protected:
  bool m_wantsParentClose = false;  // the last result of WantsParentClose

 private:
  using Progress = ItemSelectorSingleProgress::Progress;
  const BuildingData& Building();
  bool OnProgress(Progress& progress);
  void RefreshUI();

  std::shared_ptr<BuildingData> m_buildingData;  // as of the last lookup
  OnSelectedCallback onSelected;
  engine::Ref<ItemSelectorSingleProgress> m_progress;
  std::int64_t m_currentAmount = 0;  // milliseconds that the selected item skips
  const std::int32_t m_freeSeconds;  // the last part of an upgrade, which can be skipped for free
  const std::int64_t m_totalDurationMS;
};
