#include "client/army/map/ArmySidebarView.h"

#include "client/army/map/ArmySidebarElementView.h"
#include "client/rules/world/MovementUtils.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/SidebarConfig.h"

using ReactiveViewLayer::ElementPtr;

static engine::Ref<ArmySidebarView> latestSidebar;

ArmySidebarView* ArmySidebarView::Instance() { return latestSidebar.Get(); }

void ArmySidebarView::ComponentDidMount() { latestSidebar = this; }

std::vector<toolkit::Widget*> ArmySidebarView::ShownParts() const {
  std::vector<toolkit::Widget*> parts;
  const auto add = [&parts](const engine::SceneObject* part) {
    if (part && part->IsActiveInHierarchy()) parts.push_back(part->Get<toolkit::Widget>());
  };
  for (const auto& place : refGameObject->Children()) {
    for (const auto& face : place->Find("StatusDisplay")->Children()) {
      add(face.get());
      for (const char* beside : {"StatusLabel", "JoinButton"}) add(face->Find(beside));
    }
  }
  return parts;
}

ElementPtr ArmySidebarView::Render() {
  auto root = GetComponentRoot();
  for (const SidebarData& element : sidebar->sidebarElements) root->Add(CreateArmyStatusDisplay(element));
  return root;
}

static engine::Vector3 PlaceOfSlot(std::int32_t index) {
  const SidebarConfig& config = *SidebarConfig::Instance();
  const float step = config.ButtonSize + config.ButtonVerticalSpacing;
  const float above = static_cast<float>(SidebarState::kMaxSlots / 2 - index);
  return {ScreenRatioManager::Instance().RightWithSafeZone() - config.HorizontalPadding,
          above * step - config.VerticalOffset, 0};
}

ElementPtr ArmySidebarView::CreateArmyStatusDisplay(const SidebarData& element) const {
  return Element<ArmySidebarElementView>(std::to_string(element.index),
                                         {.index = element.index,
                                          .commanderId = element.commanderId,
                                          .entity = element.armyEntity,
                                          .displayStatus = element.status,
                                          .showCombatWarning = element.showCombatWarning,
                                          .isSelected = IsSelected(element),
                                          .isRendering = ShouldShowSlot(element.status)},
                                         GOP().SetLocalPosition(PlaceOfSlot(element.index)));
}

bool ArmySidebarView::ShouldShowSlot(CmdrDisplayStatus status) const {
  switch (status) {
    case CmdrDisplayStatus::Locked:
    case CmdrDisplayStatus::Unlockable: return props->wantsLockedArmies;
    case CmdrDisplayStatus::Rental: return props->wantsArmyRentals;
    default: return props->wantsUnlockedSlots;
  }
}

bool ArmySidebarView::IsSelected(const SidebarData& element) const {
  const auto& army = element.armyEntity;
  if (!army) return false;
  return selection->SelectedEntityID == army->eid ||
         (selection->IsHexSelected() && WorldShared::MovementUtils::IsAtPos(*army, selection->SelectedHexPos));
}
