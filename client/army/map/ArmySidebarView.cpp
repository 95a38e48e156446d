/*
 * Lays out the sidebar as a column of army slots with the battle details button placed relative to
 * the first slot. Render turns each element of the sidebar state into an ArmySidebarElementView
 * and passes on its data, selection and visibility. The badge count and combat status drawn last
 * are kept as members, so that a change in the battle store causes a new render only if it alters
 * what the button shows.
 */
#include "client/army/map/ArmySidebarView.h"

#include "client/army/map/ArmySidebarElementView.h"
#include "client/combat/reports/details/BattleDetailsButtonView.h"
#include "client/combat/reports/details/BattleDetailsControllerView.h"
#include "client/fx/AudioClick.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/SidebarConfig.h"

using BattleDetails::BattleDetailsStore;
using ReactiveViewLayer::ElementPtr;

void ArmySidebarView::ComponentDidMount() {
  Listen(BattleDetailsStore::Instance().onChanged, &ArmySidebarView::UpdateBadgeCount);
}

// Compares the store with the values that CreateBattleDetailsButton saved. Other changes in the
// store are ignored, which avoids rebuilding all slots for nothing.
void ArmySidebarView::UpdateBadgeCount() {
  const BattleDetailsStore& battles = BattleDetailsStore::Instance();
  const bool isShown = battles.GetBattleDetailsBadgeCount() == battleDetailsBadgeCount &&
                       battles.GetBaseCombatStatus() == baseCombatStatus;
  if (!isShown) MarkDirty();
}

static engine::Vector3 SlotPosition(std::int32_t index) {
  const SidebarConfig& config = *SidebarConfig::Instance();
  const float step = config.ButtonSize + config.ButtonVerticalSpacing;
  // The integer division picks the middle slot, which lies at height 0 before the offset. With
  // kMaxSlots at 5, for example, 5 / 2 is 2, so index 0 lies two steps above the middle and index
  // 3 one step below it.
  const float above = static_cast<float>(SidebarState::kMaxSlots / 2 - index);
  return {ScreenRatioManager::Instance().RightWithSafeZone() - config.HorizontalPadding,
          above * step - config.VerticalOffset, 0};
}

ElementPtr ArmySidebarView::Render() {
  auto root = GetComponentRoot();
  root->Add(CreateBattleDetailsButton());
  for (const SidebarData& element : sidebar->sidebarElements) root->Add(CreateArmyStatusDisplay(element));
  return root;
}

ElementPtr ArmySidebarView::CreateBattleDetailsButton() {
  const BattleDetailsStore& battles = BattleDetailsStore::Instance();
  // Saved before the button is built, and even if the button is inactive, because UpdateBadgeCount
  // relies on these being the values of the latest render.
  battleDetailsBadgeCount = battles.GetBattleDetailsBadgeCount();
  baseCombatStatus = battles.GetBaseCombatStatus();
  BattleDetailsButtonView::Properties button;
  button.badgeCount = battleDetailsBadgeCount;
  button.baseCombatStatus = baseCombatStatus;
  button.SetOnClick(this, &ArmySidebarView::OnBattleDetailsClicked);
  button.SetLocalPosition(SlotPosition(0) + engine::Vector3(0, SidebarConfig::Instance()->BattleDetailsOffset, 0))
      .SetActive(props->showBattleDetails);
  return BattleDetailsButtonView::CreateElement("BattleDetailsButton", std::move(button));
}

// Names the element after the slot index, not after the army, so the name stays the same when
// armies come and go. A slot that should not show is still created with isRendering off, and so it
// can still react to taps on perches.
ElementPtr ArmySidebarView::CreateArmyStatusDisplay(const SidebarData& element) const {
  return Element<ArmySidebarElementView>(std::to_string(element.index),
                                         {.index = element.index,
                                          .commanderId = element.commanderId,
                                          .entity = element.armyEntity,
                                          .displayStatus = element.status,
                                          .showCombatWarning = element.showCombatWarning,
                                          .isSelected = IsSelected(element),
                                          .isRendering = ShouldShowSlot(element.status)},
                                         GOP().SetLocalPosition(SlotPosition(element.index)));
}

bool ArmySidebarView::ShouldShowSlot(CmdrDisplayStatus status) const {
  switch (status) {
    case CmdrDisplayStatus::Locked:
    case CmdrDisplayStatus::Unlockable: return props->wantsLockedArmies;
    case CmdrDisplayStatus::Rental: return props->wantsArmyRentals;
    // Covers Idle and all statuses of an army in action, so a newly added status is shown along
    // with the unlocked slots.
    default: return props->wantsUnlockedSlots;
  }
}

// An army counts as selected by its own ID or by the hex it stands on, so several armies on one
// selected hex are all highlighted. A slot without an army is never selected.
bool ArmySidebarView::IsSelected(const SidebarData& element) const {
  const auto& army = element.armyEntity;
  if (!army) return false;
  return selection->SelectedEntityID == army->eid ||
         (selection->IsHexSelected() && WorldShared::MovementUtils::IsAtPos(*army, selection->SelectedHexPos));
}

void ArmySidebarView::OnBattleDetailsClicked() {
  // A blocked element ignores the tap silently. A feature that is switched off answers with an
  // error sound and a notice instead, so the order of the two checks decides what the player
  // notices.
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::BATTLE_DETAILS)) return;
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::BATTLE_DETAILS)) {
    AudioError::Play();
    return FeatureKillManager::DisabledUI();
  }
  AudioClick::Play();
  BattleDetailsControllerView::Open();
}
