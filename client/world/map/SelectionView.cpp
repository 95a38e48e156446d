#include "client/world/map/SelectionView.h"

#include "client/ui/kit/PlayerFaction.h"
#include "client/world/map/SelectionOutline.h"

// The tutorial itself points at the control point of the other faction.
static bool IsEnemyTutorialPoint(const WorldShared::ObjectData& object) {
  return object.commanderId == BySide("npc_controlPoint_kovant_nue", "npc_controlPoint_tl_nue");
}

ReactiveViewLayer::ElementPtr SelectionView::Render() {
  auto root = GetComponentRoot();
  if (!props->selectionState->IsHexSelected()) return root;
  const HexPos hex = props->selectionState->SelectedHexPos;
  const auto owner = (*continentContext)->continent().GetOwnerAt(hex);
  const auto object = (*continentContext)->continent().GetObjectAt(hex);
  if (object && IsEnemyTutorialPoint(*object)) return root;
  const bool isLarge = (owner && owner->type != WorldShared::EntityType::Army) || (object && object->radius > 0);
  root->Add(Element<SelectionOutline>("SelectedHexOutline", SelectionOutline::Around(hex, isLarge)));
  return root;
}
