/*
 * Shows where a dragged base or army would go. Render adds the model and, for anything but an
 * army, circles on the ground. After mounting, the model gets the player's color and an updater
 * that asks GetDragPosition where to put it, so it can follow the finger without being rendered
 * again.
 */
#include "client/world/map/objects/DragPreviewViewComponent.h"

#include <vector>

#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Updaters.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/BaseColorComponent.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityType;

ElementPtr DragPreviewViewComponent::Render() {
  auto root = GetComponentRoot();
  if (!props->draggedEntity) return root;
  if (props->draggedEntity->type != EntityType::Army) AddPlacementArea(*root);
  root->Add(Prefab("Preview", GetPrefabPath()));
  return root;
}

void DragPreviewViewComponent::AddPlacementArea(ReactiveViewLayer::ViewElement& root) const {
  const auto& base = *props->draggedEntity;
  const auto circle = [&](std::string id, const char* path, HexPos hex) {
    root.Add(Prefab(std::move(id), path, GOP().SetGlobalPosition(HexGrid::HexToWorld(hex))));
  };
  circle("ValidBasePlacementArea", "Circle_Blue", props->hexPos);
  std::vector<HexPos> blocked;
  // The result isn't needed, because the list alone decides which red circles appear. The blue one
  // marks the target whether or not the base fits there.
  WorldShared::WorldUtils::CanPlaceBaseAtHex(**continentContext, base.uid, base.eid, base.aid, props->hexPos, &blocked);
  for (std::size_t i = 0; i < blocked.size(); ++i) {
    // The index gives each circle its own id: two blocked hexes yield InvalidBasePlacementArea0
    // and InvalidBasePlacementArea1.
    circle("InvalidBasePlacementArea" + std::to_string(i), "Circle_Red", blocked[i]);
  }
}

// Returns the model of the player's own faction.
std::string DragPreviewViewComponent::GetPrefabPath() const {
  if (props->draggedEntity->type == EntityType::Army) {
    return BySide("pce_tl_baseCommanderVehicle_01_pre", "pce_kovant_baseCommanderVehicle_01_pre");
  }
  const int level = WorldShared::EntityUtils::GetCommonsLevel(**continentContext, *props->draggedEntity);
  const RulesFacade& rules = RulesFacade::Instance();
  return BySide(rules.GetWMBasePrefabTehlani(level), rules.GetWMBasePrefabKovant(level));
}

void DragPreviewViewComponent::ComponentDidMount() {
  // Without a model there is nothing to color or move.
  if (!previewGO) return;
  if (auto* color = previewGO->Get<WMColorComponent>()) color->UpdateColor(WMColorComponent::ColorState::Player);
  previewGO->Add<ReactiveViewLayer::PositionUpdater>()->SetPositionProvider(
      {this, &DragPreviewViewComponent::GetDragPosition});
}

engine::Vector3 DragPreviewViewComponent::GetDragPosition() {
  // The finger takes precedence over the hex, so the model moves smoothly rather than from hex to
  // hex. With neither, it stays at the origin.
  if (props->dragPos) return HexGrid::ScreenToWorld(props->dragPos());
  return props->hexPos == HexPos::Invalid ? engine::Vector3(0) : HexGrid::HexToWorld(props->hexPos);
}
