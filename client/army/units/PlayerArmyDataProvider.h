#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/army/units/BasePlayerArmyDataProvider.h"

// A deck of one of the player's commanders. It stores no data of its own: each read looks up the current record.
class ArmyDataProvider : public BaseArmyDataProvider {
 public:
  ArmyDataProvider(std::string commanderId, std::string armyId)
      : m_commanderId(std::move(commanderId)), m_armyId(std::move(armyId)) {}

  bool CanEditName() const override { return true; }
  std::string name() const override { return m_armyId; }
  void SetName(const std::string& value) override;
  bool isDefault() const override { return true; }
  void SetIsDefault(bool value) override;
  std::vector<std::string> units() const override;
  bool ReplaceSlot(std::int32_t index, const std::string& itemId) override;
  bool CanReplaceSlot(std::int32_t index, const std::string& itemId) const override;

 private:
  const std::string m_commanderId, m_armyId;
};

// The current decks of one of the player's commanders. Without a commander, only the units are available.
class PlayerArmyDataProvider : public BasePlayerArmyDataProvider {
 public:
  explicit PlayerArmyDataProvider(std::string commanderId);

  std::string Title() const override;
  bool ShowDeckTabs() const override { return true; }
  bool IsLocked() const override { return IsCommanderLocked(m_commanderId); }
  bool ShowArmy() const override { return !m_commanderId.empty(); }
  std::int32_t GetArmyPower(std::int32_t index, const TargetInfo& targetInfo) const override;
  std::int32_t GetArmyCount() const override;
  std::shared_ptr<BaseArmyDataProvider> GetArmyDataAtIndex(std::int32_t index) const override;
  std::int32_t GetDefaultArmyIndex() const override { return 0; }
  UnitLevel GetUnitLevel(const std::string& id, const TargetInfo& targetInfo) const override;
  void ActivateUnitInfo(const std::string& unitId, std::int32_t sortMode, std::int32_t sortOrder) override;

 protected:
  LevelBuffs GatherLevelBuffs(const TargetInfo& targetInfo) const override;

 private:
  const std::string m_commanderId;
  std::vector<std::shared_ptr<ArmyDataProvider>> m_armyDataProvider;
};
