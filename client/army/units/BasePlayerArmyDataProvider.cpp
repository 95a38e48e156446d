/*
 * Supplies what is common to the deck providers: unit levels with buffs, icons, the unit list, and
 * the unit window with its change report. A level request combines the player's own record with
 * buffs that are gathered once per frame and target. An upgrade in the unit window comes back
 * through OnDataChanged to whoever listens on onDataChanged.
 */
#include "client/army/units/BasePlayerArmyDataProvider.h"

#include "client/army/select/ArmySelectUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/army/units/UnitInfoPopup.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

BasePlayerArmyDataProvider::UnitLevel BasePlayerArmyDataProvider::GetUnitLevel(const std::string& id,
                                                                               const TargetInfo& targetInfo) const {
  // The buff is kept apart from the level: level 4 with a buff of 2 has a Sum of 6. individualBuff
  // stays false here.
  const std::int32_t buff = ArmySelectUtils::GetUnitLevelBuffAmount(GetLevelBuffs(targetInfo), id).amount;
  return {.level = LocalUnitUtils::GetUnitLevel(id), .buff = buff};
}

BasePlayerArmyDataProvider::LevelBuffs BasePlayerArmyDataProvider::GatherLevelBuffs(const TargetInfo&) const {
  return ArmySelectUtils::GetGlobalLevelBuffs();
}

const BasePlayerArmyDataProvider::LevelBuffs& BasePlayerArmyDataProvider::GetLevelBuffs(
    const TargetInfo& targetInfo) const {
  const std::int64_t now = engine::time::FrameNumber();
  // The target is recognized by its address, so changing its contents within a frame does not
  // gather the buffs again. The returned reference is to the cache itself, which the next call
  // with another frame or target overwrites.
  if (cachedFrame_ != now || cachedTarget_ != &targetInfo) {
    levelBuffs_ = GatherLevelBuffs(targetInfo);
    cachedFrame_ = now;
    cachedTarget_ = &targetInfo;
  }
  return levelBuffs_;
}

std::string BasePlayerArmyDataProvider::GetUnitIconPath(const std::string& id) const {
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(id);
  return unit ? unit->IconPath(LocalPlayerUtils::Faction()) : "";
}

std::vector<UnitSlotInfo> BasePlayerArmyDataProvider::GetUnitList() const { return LocalUnitUtils::GetValidUnits(); }

// Opens the unit's window. Its listener keeps this provider alive, because the window may outlive the deck editor.
void BasePlayerArmyDataProvider::ActivateUnitInfo(const std::string& unitId, std::int32_t sortMode,
                                                  std::int32_t sortOrder) {
  const auto info = UnitInfoPopup::Open(unitId, sortMode, sortOrder);
  // shared_from_this needs a provider that is already held by a shared pointer; otherwise it
  // throws.
  const auto subscribe = [self = shared_from_this()](const Hux::WindowInfoPtr& loaded) {
    auto* window = dynamic_cast<UnitInfoPopup*>(loaded->window.Get());
    if (window) window->OnUpgradeSuccess += [self] { self->OnDataChanged(); };
  };
  // A window that is already there is subscribed to directly, as waiting for its Loaded event
  // could miss it.
  if (info->window) return subscribe(info);
  info->AddListenerOnce(Hux::WindowInfo::Event::Loaded, subscribe);
}

void BasePlayerArmyDataProvider::OnDataChanged() {
  engine::NotifyAll("BasePlayerArmyDataProvider.onDataChanged", onDataChanged);
}

bool BasePlayerArmyDataProvider::IsCommanderLocked(std::string_view commanderId) {
  const auto context = WorldManager::PrimaryContinentContext();
  // Without a continent or an army of this commander the result is false, so the decks stay
  // editable.
  const auto army =
      context ? context->continent().GetEntityByCommanderId(LocalPlayerUtils::uid(), commanderId) : nullptr;
  return army && !WorldShared::EntityUtils::IsEntityAtHome(*context, *army);
}
