#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "client/rules/world/ObjectData.h"
#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorCritPreview.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"

class ClientContinentContext;
namespace WorldShared {
class ContinentContext;
}

// Lets the player use items on an army on the map. The world server applies the effect; the item is spent immediately.
class ArmyItemISDP : public BasicISDP {
 public:
  using Continent = std::shared_ptr<ClientContinentContext>;
  // Called with the item, the army's eid, and whether the item has to be bought first. The item is null, and the eid
  // empty, if the army stopped before the player chose one.
  using OnArmyItem = Hux::Action<const Item*, const std::string&, bool>;

  ArmyItemISDP(const std::string& eid, Continent context, OnArmyItem onSelected);

  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void Teardown() override { onSelected = nullptr; }

 protected:
  std::shared_ptr<WorldShared::EntityData> Army() const;     // current record, or null
  bool IsForArmy(const ConsumableConfigData& config) const;  // whether the item fits; rallies have their own
  void Use(const Item& item, bool needsBuy, HexPos dest);
  void NotifySelected(const Item* item, bool needsBuy) const;

  const std::string eid_;
  const Continent context;

 private:
  OnArmyItem onSelected;
};

// Shortens a march or harvest. A used item shortens the remaining time shown here immediately. The map follows later;
// until then, its longer time is ignored.
class ArmyHurryISDP : public ArmyItemISDP {
 public:
  using ArmyItemISDP::ArmyItemISDP;

  void UpdateDataProvider() override { m_secondsRemaining = std::min(m_secondsRemaining, SecondsLeft()); }
  void OnCardSelected(const Item& item) override;

 protected:
  void AddProgress(engine::SceneObject& parent, const std::string& infoTitle, const std::string& info);
  virtual float SecondsLeft() const = 0;          // according to the map; 0: finished
  virtual float SecondsLeftWithItem() const = 0;  // with the selected item

  float m_currentAmount = 0;  // effect of the selected item: percent for marches, seconds for harvests
  float m_secondsRemaining = 0, m_secondsDuration = 0;

 private:
  bool FillProgress(ItemSelectorSingleProgress::Progress& progress) const;  // returns false if there is nothing to show

  engine::Ref<ItemSelectorSingleProgress> m_progress;
};

// Shortens a march.
class ArmyMoveSpeedISDP : public ArmyHurryISDP {
 public:
  ArmyMoveSpeedISDP(const std::string& eid, Continent context, OnArmyItem onSelected = {});

  std::string title() const override { return "ID_ITEM_SELECTOR_TRAVEL_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GENERIC_SPEED_UP"; }
  void InitUI(engine::SceneObject& parent) override { AddProgress(parent, "ID_TRAVEL_INFO_TITLE", "ID_TRAVEL_INFO"); }
  bool WantsParentClose() override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  void OnSelected(const Item& item, bool needsBuy) override;

 protected:
  float SecondsLeft() const override;
  float SecondsLeftWithItem() const override { return m_secondsRemaining * (1 - m_currentAmount / 100); }

 private:
  bool IsArmyStationary() const;
  void CloseWithoutSelection();
};

// Shortens a harvest.
class ArmyBoostHarvestSpeedISDP : public ArmyHurryISDP {
 public:
  ArmyBoostHarvestSpeedISDP(const std::string& eid, Continent context, OnArmyItem onSelected = {});

  std::string title() const override;
  std::string button() const override { return "ID_UI_SPEEDUP_BUTTON"; }
  void InitUI(engine::SceneObject& parent) override { AddProgress(parent, "ID_HARVEST_INFO_TITLE", "ID_HARVEST_INFO"); }
  bool WantsParentClose() override { return m_secondsRemaining <= 0; }
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  std::int32_t GetAutoSelectIndex(const Cards& cards) override;
  bool WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards& cards) override {
    return GetAutoSelectIndex(cards) != autoSelected;
  }
  void OnSelected(const Item& item, bool needsBuy) override;

 protected:
  float SecondsLeft() const override;
  float SecondsLeftWithItem() const override { return std::max(0.0f, m_secondsRemaining - m_currentAmount); }
};

// Makes better finds more likely during a harvest.
class ArmyBoostHarvestSkillISDP : public ArmyItemISDP {
 public:
  using ArmyItemISDP::ArmyItemISDP;

  void InitUI(engine::SceneObject& parent) override;
  void UpdateDataProvider() override;
  bool WantsParentClose() override { return !FindHarvestable(); }
  bool WantsRefresh() override { return std::exchange(needsRefresh, false); }
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  bool CanUse(const Item& item) const override;  // true if it would make a difference
  void OnSelected(const Item& item, bool needsBuy) override;

 private:
  std::shared_ptr<WorldShared::ObjectData> FindHarvestable() const;  // null if the army is not harvesting

  engine::Ref<ItemSelectorCritPreview> previewBar;
  float shownSkill_ = -1;
  bool needsRefresh = false;
};

// Calls a marching army home immediately. The player gets back what the march cost.
class ArmyGoHomeISDP : public ArmyItemISDP {
 public:
  using ArmyItemISDP::ArmyItemISDP;

  std::string title() const override { return "ID_ITEM_SELECTOR_GOHOME_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_GOHOME_BUTTON"; }
  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  void OnSelected(const Item& item, bool needsBuy) override;
};

// Takes an army off its harvest before somebody robs it.
class ArmyLeaveSoloISDP : public ArmyItemISDP {
 public:
  using ArmyItemISDP::ArmyItemISDP;

  static bool IsConsumableFor(const ConsumableConfigData& config, std::int32_t tier);
  // Returns the warning that the player reads before an army leaves a harvest early.
  static std::string GetLeaveEarlyString(const WorldShared::ContinentContext& context,
                                         const WorldShared::EntityData& army);

  std::string title() const override { return "ID_ITEM_SELECTOR_LEAVESOLO_TITLE"; }
  std::string button() const override { return "ID_ITEM_SELECTOR_LEAVESOLO_BUTTON"; }
  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  void OnSelected(const Item& item, bool needsBuy) override;
};

// Rents an additional march slot, "rental1" or "rental2", for a limited time.
class ArmySlotRentalISDP : public BasicISDP {
 public:
  using OnRented = Hux::Action<const Item&, const std::string&, bool>;  // item, slot id, needsBuy

  explicit ArmySlotRentalISDP(const std::string& slotId, OnRented onSelected = {});

  std::string title() const override { return "ID_UI_ARMY_RENTAL_TITLE"; }
  std::string button() const override { return "ID_UI_ADD_ARMY_BUTTON"; }
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void InitUI(engine::SceneObject& parent) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;  // throws for an unknown slot
  void OnSelected(const Item& item, bool needsBuy) override;
  void Teardown() override { onSelected = nullptr; }

 private:
  const std::string slotId_;
  OnRented onSelected;
};

namespace Hux::UIUtils {

void ShowArmyRentalItemSelector(const std::string& slotId, const ArmySlotRentalISDP::OnRented& onSelected = {});

}  // namespace Hux::UIUtils
