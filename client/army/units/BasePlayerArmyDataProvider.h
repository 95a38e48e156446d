#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/army/units/BaseArmyDataProvider.h"
#include "client/army/units/UnitSlotInfo.h"
#include "client/core/runtime/Action.h"
#include "client/rules/data/Table.h"

// All decks of one commander, and the units that the deck editor offers for them. Held by shared pointers, because a
// unit window can still report changes after the editor has switched to another commander.
class BasePlayerArmyDataProvider : public std::enable_shared_from_this<BasePlayerArmyDataProvider> {
 public:
  using TargetInfo = ArmySelect::TargetInfo;
  using LevelBuffs = Table<std::int32_t>;  // extra levels by unit filter
  struct UnitLevel {
    std::int32_t level = 0;       // without buffs
    std::int32_t buff = 0;        // extra levels from buffs
    bool individualBuff = false;  // whether some extra levels are for this unit only

    std::int32_t Sum() const { return level + buff; }
  };

  virtual ~BasePlayerArmyDataProvider() = default;

  virtual std::string Title() const = 0;  // window title
  virtual bool ShowDeckTabs() const = 0;
  virtual bool IsLocked() const = 0;  // true: the decks can't be changed now
  virtual bool ShowArmy() const = 0;  // false: only units are shown, without a deck
  virtual std::int32_t GetArmyPower(std::int32_t index, const TargetInfo& targetInfo) const = 0;
  virtual std::int32_t GetArmyCount() const = 0;
  virtual std::shared_ptr<BaseArmyDataProvider> GetArmyDataAtIndex(std::int32_t index) const = 0;  // may be null
  virtual std::int32_t GetDefaultArmyIndex() const = 0;                                            // deck shown first
  virtual UnitLevel GetUnitLevel(const std::string& id, const TargetInfo& targetInfo) const;
  virtual std::string GetUnitIconPath(const std::string& id) const;
  virtual void ActivateUnitInfo(const std::string& unitId, std::int32_t sortMode, std::int32_t sortOrder);
  virtual std::vector<UnitSlotInfo> GetUnitList() const;

  Hux::Action<> onDataChanged;  // called when a unit has changed

  static bool IsCommanderLocked(std::string_view commanderId);  // true while the commander's army is away from home

 protected:
  void OnDataChanged();
  // Collects the buffs that raise unit levels. `GetLevelBuffs` caches them for the frame, because a list asks for many
  // units at once.
  virtual LevelBuffs GatherLevelBuffs(const TargetInfo& targetInfo) const;
  const LevelBuffs& GetLevelBuffs(const TargetInfo& targetInfo) const;

 private:
  mutable LevelBuffs levelBuffs_;
  mutable std::int64_t cachedFrame_ = -1;             // frame number of the cached buffs
  mutable const TargetInfo* cachedTarget_ = nullptr;  // target of the cached buffs; only compared, never dereferenced
};
