#pragma once

#include <memory>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct DragPreviewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> draggedEntity;
  engine::Function<engine::Vector2> dragPos;  // position of the finger on the screen; if empty, the hex is used
  HexPos hexPos = HexPos::Invalid;
};

// Previews a base or an army at its destination. For a base, also marks the hexes that block the move.
class DragPreviewViewComponent : public ReactiveViewLayer::View<DragPreviewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void AddPlacementArea(ReactiveViewLayer::ViewElement& root) const;
  std::string GetPrefabPath() const;
  engine::Vector3 GetDragPosition();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> previewGO{this, "Preview"};
};
