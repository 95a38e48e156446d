#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/army/units/BasePlayerArmyDataProvider.h"

// A commander's deck in a run, as the deck editor reads and changes it. Always refers to the map on display.
class AvEArmyDataProvider : public BaseArmyDataProvider {
 public:
  explicit AvEArmyDataProvider(std::string commanderId) : m_commanderId(std::move(commanderId)) {}

  bool CanEditName() const override { return false; }
  std::string name() const override { return "ID_AVE_MARCH_DECK_TITLE"; }
  void SetName(const std::string& value) override;  // not supported: logs an error
  bool isDefault() const override { return m_isDefault; }
  void SetIsDefault(bool value) override { m_isDefault = value; }
  std::vector<std::string> units() const override;
  bool ReplaceSlot(std::int32_t index, const std::string& itemId) override;
  bool CanReplaceSlot(std::int32_t index, const std::string& itemId) const override;

 private:
  const std::string m_commanderId;
  bool m_isDefault = false;
};

// What the deck editor offers in a run: a single deck, and also the units that the run has unlocked.
class PlayerAvEArmyDataProvider : public BasePlayerArmyDataProvider {
 public:
  explicit PlayerAvEArmyDataProvider(std::string commanderId) : m_commanderId(std::move(commanderId)) {}

  std::string Title() const override { return "ID_AVE_DECK_EDIT_TITLE"; }
  bool ShowDeckTabs() const override { return false; }
  bool IsLocked() const override { return IsCommanderLocked(m_commanderId); }
  bool ShowArmy() const override { return true; }
  std::int32_t GetArmyPower(std::int32_t index, const TargetInfo& targetInfo) const override;
  std::int32_t GetArmyCount() const override { return 1; }
  std::shared_ptr<BaseArmyDataProvider> GetArmyDataAtIndex(std::int32_t index) const override;
  std::int32_t GetDefaultArmyIndex() const override { return 0; }
  UnitLevel GetUnitLevel(const std::string& id, const TargetInfo& targetInfo) const override;
  void ActivateUnitInfo(const std::string& unitId, std::int32_t sortMode, std::int32_t sortOrder) override;
  std::vector<UnitSlotInfo> GetUnitList() const override;

 protected:
  LevelBuffs GatherLevelBuffs(const TargetInfo& targetInfo) const override;  // returns the best commander's buffs

 private:
  const std::string m_commanderId;
};
