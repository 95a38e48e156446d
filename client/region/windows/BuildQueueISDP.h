#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "client/region/windows/BuildingRushISDP.h"

// Rents a builder, or extends the rental. Each builder has its own items and buffs.
class BuildQueueISDP : public BasicISDP {
 public:
  // `waitForQueueIncrease`: blocks input until the new builder is available.
  BuildQueueISDP(int buildQueueId, bool waitForQueueIncrease, Hux::Action<> onBack);

  static std::int32_t GetRentalSeconds(int buildQueueId);  // remaining rental time; below 1: not rented
  static std::string GetMethod(int buildQueueId);          // method of the items that rent this builder

  std::string title() const override { return "ID_ITEM_SELECTOR_BUILDER_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_BUILDER_BUTTON"; }
  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override;
  void Teardown() override { m_onBack = nullptr; }
  bool EnterWaitState() override { return m_close && m_waitForQueueIncrease; }
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  void OnBackClicked() override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void OnSelected(const Item& item, bool needsBuy) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;

 private:
  const int m_buildQueueId;
  const bool m_waitForQueueIncrease;
  const std::int32_t m_originalQueueCount;
  Hux::Action<> m_onBack;
};

// Speeds up a builder's work, and returns to the list of builders.
class BuildQueueBuildingRushISDP : public BuildingRushISDP {
 public:
  BuildQueueBuildingRushISDP(const std::shared_ptr<BuildingData>& building, Hux::Action<> onComplete)
      : BuildingRushISDP(building), onComplete(std::move(onComplete)) {}

  void Teardown() override;
  void OnBackClicked() override { onComplete(); }

 private:
  const Hux::Action<> onComplete;
};
