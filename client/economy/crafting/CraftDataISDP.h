#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"

struct CraftData;

// Lets the player shorten the queue of a recipe by using items.
class CraftDataISDP : public BasicISDP {
 public:
  CraftDataISDP(std::string recipeId, std::string entityId)
      : m_recipeId(std::move(recipeId)), m_entityId(std::move(entityId)) {}

  std::string title() const override { return "ID_ITEM_SELECTOR_CRAFT_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GENERIC_SPEED_UP"; }
  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override;  // true once nothing is left to craft
  void OnCardSelected(const Item& item) override;
  bool WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards& cards) override {
    return GetAutoSelectIndex(cards) != autoSelected;
  }
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  std::int32_t GetBuyThroughCost() override;
  void OnBuyThrough() override;
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void OnSelected(const Item& item, bool needsBuy) override;
  void OnUseItem(const Item& item) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;

 private:
  using Progress = ItemSelectorSingleProgress::Progress;

  const CraftData* Queue() const;    // looks up the queue; null if it no longer exists
  std::int32_t SecondsLeft() const;  // returns the time until the whole queue is done
  bool OnProgress(Progress& progress);

  const std::string m_recipeId, m_entityId;
  engine::Ref<ItemSelectorSingleProgress> m_progress;
  std::int64_t m_currentAmount = 0;  // time that the selected card saves, in milliseconds
  std::int32_t m_queueSize = 0;      // number of orders when the popup opened
};
