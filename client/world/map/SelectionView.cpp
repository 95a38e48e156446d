#include "client/world/map/SelectionView.h"

#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/SelectionOutline.h"

static constexpr engine::Vector3 kAboveGround{0, 0.05f, 0};

// The tutorial points at the other side's control point by itself.
static bool IsEnemyTutorialPoint(const WorldShared::ObjectData& object) {
  return object.commanderId ==
         (LocalPlayerUtils::IsTehlani() ? "npc_controlPoint_kovant_nue" : "npc_controlPoint_tl_nue");
}

ReactiveViewLayer::ElementPtr SelectionView::Render() {
  auto root = GetComponentRoot();
  if (!props->selectionState->IsHexSelected()) return root;
  const HexPos hex = props->selectionState->SelectedHexPos;
  const auto owner = (*continentContext)->continent().GetOwnerAt(hex);
  const auto object = (*continentContext)->continent().GetObjectAt(hex);
  if (object && IsEnemyTutorialPoint(*object)) return root;
  const bool isLarge = (owner && owner->type != WorldShared::EntityType::Army) || (object && object->radius > 0);
  root->Add(Element<SelectionOutline>("SelectedHexOutline",
                                      {.prefabPath = isLarge ? "ui_selectionHex_07_pre" : "ui_selectionHex_01_pre",
                                       .getWorldPos = [at = HexGrid::HexToWorld(hex) + kAboveGround] { return at; }}));
  return root;
}
