#include "client/world/map/SelectionView.h"

#include "client/ui/kit/PlayerFaction.h"
#include "client/world/map/SelectionOutline.h"

// Whether the object is the control point that the player attacks in the tutorial. The tutorial itself points at it, so
// it needs no ring.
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
