/*
 * Shows a shield's remaining time, reusing the two-line layout of the base class and adding an
 * icon and title for the shield's state. Populate asks the callback for the times and flags, lets
 * Show fill in the lines, and then derives the rest from the result.
 */
#include "client/ui/items/ItemSelectorRemainingShieldTime.h"

#include "client/assets/BundleManager.h"
#include "client/ui/kit/PlayerFaction.h"

REGISTER_CLASS(ItemSelectorRemainingShieldTime, ItemSelectorRemainingTime);

engine::SceneObject* ItemSelectorRemainingShieldTime::GetPrefab() {
  return BundleManager::Load("UI/StackablePopups/ItemSelectorRemainingShieldTime");
}

void ItemSelectorRemainingShieldTime::InitUI(const std::string& title, const std::string& infoTitle,
                                             const std::string& info, const OnRemainingTime& onRemainingTime) {
  // The base gets an empty callback because Populate is overridden here and uses this class's own,
  // which also fills in the shield flags.
  ItemSelectorRemainingTime::InitUI(title, infoTitle, info, {});
  m_onRemainingTime = onRemainingTime;
  m_remainingTime = {};
  AltIcon->SetSpriteName(BySide("ui_01_icn_region", "ui_01_icn_kovant_region"));
}

void ItemSelectorRemainingShieldTime::Populate() {
  Show(m_onRemainingTime && m_onRemainingTime(m_remainingTime), m_remainingTime);
  // Must follow Show, which decides whether the second line is active.
  OrLabel->Owner().SetActive(Alt.Root->IsActive());
  struct Status {
    const char* sprite;
    const char* title;
  };
  // An active shield takes precedence if both flags are set.
  const Status status = m_remainingTime.ShieldActive
                            ? Status{"ui_02_CombatProtectionActive_01", "ID_SHIELD_COMBAT_PROTECTION_ON"}
                        : m_remainingTime.ShieldUnavailable
                            ? Status{"ui_02_CombatProtectionDisabled_01", "ID_SHIELD_COMBAT_PROTECTION_UNAVAILABLE"}
                            : Status{"ui_02_CombatProtectionDown_01", "ID_SHIELD_COMBAT_PROTECTION_OFF"};
  MainIcon->SetSpriteName(status.sprite);
  Title->SetText(status.title);
}
