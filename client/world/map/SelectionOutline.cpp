#include "client/world/map/SelectionOutline.h"

#include "engine/render/Renderer.h"

void SelectionOutline::UpdateFromProps() {
  if (!outline) return;
  outline->GetOrAdd<ReactiveViewLayer::PositionUpdater>().SetPositionProvider(props->getWorldPos);
  auto* renderer = outline->GetInChildren<engine::MeshRenderer>();
  if (renderer && props->color != engine::Color(1)) renderer->OwnMaterial()->SetColor("_ColorTint", props->color);
}
