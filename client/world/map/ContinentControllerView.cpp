/*
 * Composes the scene of the continent map from the state of several stores: sectors, armies, the
 * selection, the preview of a moving base and the clouds. The camera mode decides how much is
 * built: the overview has no sectors, and armies at rest need the local mode. AddArmies applies
 * the visibility rules and the tutorial's exceptions.
 */
#include "client/world/map/ContinentControllerView.h"

#include <string>
#include <vector>

#include "client/army/map/ArmyEntityView.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/world/map/objects/DragPreviewViewComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/SectorView.h"
#include "client/world/map/SelectionView.h"
#include "client/world/render/WorldCameraCloudComponent.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;
using WorldShared::EntityType;

ElementPtr ContinentControllerView::Render() {
  auto root = GetComponentRoot();
  // Added in every mode; in the overview the group just stays empty.
  const ElementPtr sectorGroup = root->Add(Group("Sectors", {}, Flags::AllowMultiFrameInstantiate));
  AddArmies(*root->Add(Group("Armies")));
  root->Add(Element<SelectionView>("Selection", {.selectionState = SelectionStore::Instance().GetState()}));
  if (camera->mode != WorldCameraMode::Overview) {
    const bool isHomeHidden = NUEUtils::WantsHiddenHomeBase();
    // Outside of the tutorial the list is empty, so commanders still listed in the store are not
    // hidden.
    const auto hiddenCommanders = tutorial->NUEActive() ? tutorial->hiddenCommanders : std::vector<std::string>();
    for (const auto& sector : sectors->ActiveSectors) {
      sectorGroup->Add(Element<SectorView>(sector->pos.ToString(), {.sectorData = sector,
                                                                    .cameraMode = camera->mode,
                                                                    .isHomeHidden = isHomeHidden,
                                                                    .hiddenCommanders = hiddenCommanders,
                                                                    .allianceId = AllianceUtils::LocalAID()}));
    }
  }
  if (baseMove->IsMovingBase()) {
    const auto base = (*continentContext)->continent().TryGetEntity(baseMove->BaseEntityID);
    root->Add(Element<DragPreviewViewComponent>("BaseMovePreview",
                                                {.draggedEntity = base, .hexPos = baseMove->GetBaseMoveHex()}));
  }
  root->Add(Element<WorldCameraCloudComponent>("Clouds", "UI/SharedComponents/Widgets/WorldCloudViewComponentPrefab"));
  return root;
}

// Adds the visible armies. The tutorial may hide some, and add one that doesn't exist on the continent.
void ContinentControllerView::AddArmies(ViewElement& group) const {
  const bool isTutorial = tutorial->NUEActive();
  // This filter covers the armies of the continent, but not the tutorial's own army below.
  if (WorldViewUtils::IsEntityTypeVisible(EntityType::Army)) {
    for (const auto& entity : entities->Entities()) {
      // The type is compared first, so the visibility check runs only for armies.
      if (entity->type != EntityType::Army || !WorldViewUtils::IsVisible(**continentContext, *entity)) continue;
      if (isTutorial && tutorial->IsCommanderHidden(entity->configId)) continue;
      // A moving army is added in every camera mode, one at rest only in the local mode and with a
      // simpler set of properties.
      if (WorldShared::MovementUtils::IsMoving(*entity)) {
        group.Add(Element<ArmyEntityView>(entity->eid, {.entityData = entity, .cameraMode = camera->mode}));
      } else if (camera->mode == WorldCameraMode::Local) {
        group.Add(Element<StaticArmyEntityView>(entity->eid, {.entityData = entity}));
      }
    }
  }
  // The army may still be set in the store when the tutorial is over, so both are checked. Its
  // view gets no camera mode and keeps the default.
  const auto& tutorialArmy = tutorial->nueEntity;
  if (tutorialArmy && isTutorial) group.Add(Element<ArmyEntityView>(tutorialArmy->eid, {.entityData = tutorialArmy}));
}
