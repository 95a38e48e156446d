#pragma once

#include <memory>
#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/render/Camera.h"

struct PreviewActionTextProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;  // the army or base that would go to the hex
  HexPos hexPos;
};

// Shows over a hex what an army would do there: fight or harvest. Requires "continentContext", "worldCamera" and
// "uiCamera" in the view context.
class PreviewActionText : public ReactiveViewLayer::View<PreviewActionTextProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using CameraRef = engine::Ref<engine::Camera>;

  std::string TextId() const;  // empty: nothing to show
  engine::Vector3 CalcPosition();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  ReactiveViewLayer::Child<engine::SceneObject> previewText{this, "PreviewText"};
};
