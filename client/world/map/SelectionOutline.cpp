/*
 * Describes a ring around a hex and passes position and color from the props to the rendered
 * outline after each mount and update.
 */
#include "client/world/map/SelectionOutline.h"

#include "client/world/data/HexGrid.h"
#include "engine/render/Renderer.h"

SelectionOutlineProperties SelectionOutline::Around(HexPos hex, bool isLarge) {
  constexpr engine::Vector3 kAboveGround{0, 0.05f, 0};
  // The position is computed once and captured by value, so this ring stays at its hex.
  return {.prefabPath = isLarge ? "ui_selectionHex_07_pre" : "ui_selectionHex_01_pre",
          .getWorldPos = [at = HexGrid::HexToWorld(hex) + kAboveGround] { return at; }};
}

void SelectionOutline::UpdateFromProps() {
  if (!outline) return;
  outline->GetOrAdd<ReactiveViewLayer::PositionUpdater>().SetPositionProvider(props->getWorldPos);
  auto* renderer = outline->GetInChildren<engine::MeshRenderer>();
  // White skips the tint and leaves the material as it is.
  if (renderer && props->color != engine::Color(1)) renderer->OwnMaterial()->SetColor("_ColorTint", props->color);
}
