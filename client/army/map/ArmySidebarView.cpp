#include "client/army/map/ArmySidebarView.h"

#include <algorithm>

#include "client/army/map/ArmySidebarElementView.h"
#include "client/combat/reports/details/BattleDetailsButtonView.h"
#include "client/combat/reports/details/BattleDetailsControllerView.h"
#include "client/fx/AudioClick.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/hud/FoldStore.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/SidebarConfig.h"

using BattleDetails::BattleDetailsStore;
using ReactiveViewLayer::ElementPtr;

static engine::Ref<ArmySidebarView> latestSidebar;

ArmySidebarView* ArmySidebarView::Instance() { return latestSidebar.Get(); }

void ArmySidebarView::ComponentDidMount() {
  latestSidebar = this;
  Listen(FoldStore::Instance().onChanged, &ArmySidebarView::MarkDirty);
  Listen(NUEStore::Instance().onChanged, &ArmySidebarView::MarkDirty);
  Listen(BattleDetailsStore::Instance().onChanged, &ArmySidebarView::UpdateBadgeCount);
}

void ArmySidebarView::UpdateBadgeCount() {
  const BattleDetailsStore& battles = BattleDetailsStore::Instance();
  const bool isShown = battles.GetBattleDetailsBadgeCount() == battleDetailsBadgeCount &&
                       battles.GetBaseCombatStatus() == baseCombatStatus;
  if (!isShown) MarkDirty();
}

std::vector<toolkit::Widget*> ArmySidebarView::ShownParts() const {
  std::vector<toolkit::Widget*> parts;
  const auto add = [&parts](const engine::SceneObject* part) {
    if (part && part->IsActiveInHierarchy()) parts.push_back(part->Get<toolkit::Widget>());
  };
  for (const auto& child : refGameObject->Children()) {
    const engine::SceneObject* army = child->Find("StatusDisplay");
    if (!army) {  // the button for all battles
      add(child.get());
      add(child->Find("BaseCombatIndicator/Label/Plate"));
      continue;
    }
    for (const auto& face : army->Children()) {
      add(face.get());
      for (const char* beside : {"StatusLabel", "JoinButton"}) add(face->Find(beside));
    }
  }
  return parts;
}

static engine::Vector3 PlaceOfSlot(std::int32_t index) {
  const SidebarConfig& config = *SidebarConfig::Instance();
  const float step = config.ButtonSize + config.ButtonVerticalSpacing;
  const float above = static_cast<float>(SidebarState::kMaxSlots / 2 - index);
  return {ScreenRatioManager::Instance().RightWithSafeZone() - config.HorizontalPadding,
          above * step - config.VerticalOffset, 0};
}

// Of the slots that the player can still get, only the first of each kind is shown. Hidden slots leave no gap.
ElementPtr ArmySidebarView::Render() {
  auto root = GetComponentRoot();
  root->Add(CreateBattleDetailsButton());
  const auto isOwn = [](CmdrDisplayStatus status) {
    using enum CmdrDisplayStatus;
    return status != Locked && status != Unlockable && status != Rental;
  };
  const auto isFirst = [&all = sidebar->sidebarElements](const SidebarData& element) {
    return std::ranges::find(all, element.status, &SidebarData::status)->index == element.index;
  };
  std::int32_t slot = 0;
  for (const SidebarData& element : sidebar->sidebarElements) {
    const bool isShown = ShouldShowSlot(element.status) && (isOwn(element.status) || isFirst(element));
    root->Add(CreateArmyStatusDisplay(element, isShown, slot));
    slot += isShown;
  }
  return root;
}

ElementPtr ArmySidebarView::CreateBattleDetailsButton() {
  const BattleDetailsStore& battles = BattleDetailsStore::Instance();
  battleDetailsBadgeCount = battles.GetBattleDetailsBadgeCount();
  baseCombatStatus = battles.GetBaseCombatStatus();
  BattleDetailsButtonView::Properties button;
  button.badgeCount = battleDetailsBadgeCount;
  button.baseCombatStatus = baseCombatStatus;
  button.onClick = {this, &ArmySidebarView::OnBattleDetailsClicked};
  engine::Vector3 position = PlaceOfSlot(0) + engine::Vector3(0, SidebarConfig::Instance()->BattleDetailsOffset, 0);
  // Without armies below it, as in battles, the button moves to the lower edge, above the cards. Anywhere else it would
  // cover the fighters or the time until more of them arrive. Below a header, as in the campaign, it stays where it is:
  // lower down it would cover the buttons of a battle on the map.
  constexpr float kAboveCards = 245;
  const bool isAboveCards = !props->wantsUnlockedSlots && !props->hasHeader;
  if (isAboveCards) position.y = ScreenRatioManager::Instance().Bottom() + kAboveCards;
  const bool hasNews = battleDetailsBadgeCount > 0 || baseCombatStatus != BattleDetails::BaseCombatStatus::None;
  const bool canWait = props->wantsUnlockedSlots && !hasNews && FoldStore::Instance().GetState()->IsFolded();
  button.SetLocalPosition(position).SetActive(props->showBattleDetails && !canWait);
  return BattleDetailsButtonView::CreateElement("BattleDetailsButton", std::move(button));
}

ElementPtr ArmySidebarView::CreateArmyStatusDisplay(const SidebarData& element, bool isShown, std::int32_t slot) const {
  return Element<ArmySidebarElementView>(std::to_string(element.index),
                                         {.index = element.index,
                                          .commanderId = element.commanderId,
                                          .entity = element.armyEntity,
                                          .displayStatus = element.status,
                                          .showCombatWarning = element.showCombatWarning,
                                          .isSelected = IsSelected(element),
                                          .isRendering = isShown},
                                         GOP().SetLocalPosition(PlaceOfSlot(slot)));
}

// Returns true while the tutorial points to additional slots, or after it has done so.
static bool KnowsAdditionalSlots() {
  const NUEStepsConfig* step = NUEStore::Instance().CurrentStep();
  return (step && step->clickGO == "UnlockableState") ||
         NUEUtils::IsModuleCompleted(NUEUtils::NUE_MODULE_SECOND_MARCH_INTRO);
}

// In a small town with a folded HUD, slots that the player could unlock or rent stay hidden until all armies are out or
// the tutorial has introduced them.
bool ArmySidebarView::ShouldShowSlot(CmdrDisplayStatus status) const {
  const bool isFolded = FoldStore::Instance().GetState()->IsFolded();
  switch (status) {
    case CmdrDisplayStatus::Locked: return props->wantsLockedArmies && !isFolded;
    case CmdrDisplayStatus::Unlockable:
      return props->wantsLockedArmies && (!isFolded || !HasIdlePlace() || KnowsAdditionalSlots());
    case CmdrDisplayStatus::Rental: return props->wantsArmyRentals && (!isFolded || !HasIdlePlace());
    default: return props->wantsUnlockedSlots;
  }
}

bool ArmySidebarView::HasIdlePlace() const {
  return std::ranges::find(sidebar->sidebarElements, CmdrDisplayStatus::Idle, &SidebarData::status) !=
         sidebar->sidebarElements.end();
}

bool ArmySidebarView::IsSelected(const SidebarData& element) const {
  const auto& army = element.armyEntity;
  if (!army) return false;
  return selection->SelectedEntityID == army->eid ||
         (selection->IsHexSelected() && WorldShared::MovementUtils::IsAtPos(*army, selection->SelectedHexPos));
}

void ArmySidebarView::OnBattleDetailsClicked() {
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::BATTLE_DETAILS)) return;
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::BATTLE_DETAILS)) {
    AudioError::Play();
    return FeatureKillManager::DisabledUI();
  }
  AudioClick::Play();
  BattleDetailsControllerView::Open();
}
