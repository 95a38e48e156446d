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

// All decks of one commander, and the units that the deck editor offers for them. Held by shared pointers: a window that
// it has opened still tells it what changes there after the editor has gone on to somebody else.
class BasePlayerArmyDataProvider : public std::enable_shared_from_this<BasePlayerArmyDataProvider> {
 public:
  using TargetInfo = ArmySelect::TargetInfo;
  using LevelBuffs = Table<std::int32_t>;  // levels more, by filters of units
  struct UnitLevel {
    std::int32_t level = 0;       // its own
    std::int32_t buff = 0;        // levels more
    bool individualBuff = false;  // a part of them is for this unit alone

    std::int32_t Sum() const { return level + buff; }
  };

  virtual ~BasePlayerArmyDataProvider() = default;

  virtual std::string Title() const = 0;  // of the window
  virtual bool ShowDeckTabs() const = 0;
  virtual bool IsLocked() const = 0;  // nobody may change the decks now
  virtual bool ShowArmy() const = 0;  // false: there is no deck, the units alone are shown
  virtual std::int32_t GetArmyPower(std::int32_t index, const TargetInfo& targetInfo) const = 0;
  virtual std::int32_t GetArmyCount() const = 0;
  virtual std::shared_ptr<BaseArmyDataProvider> GetArmyDataAtIndex(std::int32_t index) const = 0;  // or null
  virtual std::int32_t GetDefaultArmyIndex() const = 0;  // of the deck that is shown first
  virtual UnitLevel GetUnitLevel(const std::string& id, const TargetInfo& targetInfo) const;
  virtual std::string GetUnitIconPath(const std::string& id) const;
  virtual void ActivateUnitInfo(const std::string& unitId, std::int32_t sortMode, std::int32_t sortOrder);
  virtual std::vector<UnitSlotInfo> GetUnitList() const;

  Hux::Action<> onDataChanged;  // what is told of the units

  static bool IsCommanderLocked(std::string_view commanderId);  // he is not at home

 protected:
  void OnDataChanged();
  // What raises the levels of units. A list asks for many of them in one frame, for which they are gathered once.
  virtual LevelBuffs GatherLevelBuffs(const TargetInfo& targetInfo) const;
  const LevelBuffs& GetLevelBuffs(const TargetInfo& targetInfo) const;

 private:
  mutable LevelBuffs levelBuffs_;
  mutable std::int64_t gathered_ = -1;  // in this frame ...
  mutable const TargetInfo* gatheredFor_ = nullptr;  // ... for this target, which is compared and never read
};
