#pragma once

#include <memory>

#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Camera.h"

struct PinnedProperties : ReactiveViewLayer::GameObjectProperties {
  ReactiveViewLayer::PositionUpdater::Provider getWorldPos;
  engine::Vector3 screenSpaceOffset{0};  // from there, in pixels
};

// A panel of widgets that stays beside a place of the map. What is called "Panel" in its render follows. The tree needs
// "worldCamera" and "uiCamera".
template <class Props>
class PinnedView : public ReactiveViewLayer::View<Props> {
 public:
  void ComponentDidMount() override { Pin(); }
  void ComponentDidUpdate() override { Pin(); }

 private:
  using CameraRef = engine::Ref<engine::Camera>;

  void Pin() {
    if (!panel) return;
    panel->template GetOrAdd<ReactiveViewLayer::PositionUpdater>().SetPositionProvider(
        [getWorldPos = this->props->getWorldPos, offset = this->props->screenSpaceOffset, world = *worldCamera,
         ui = *uiCamera] { return OnScreen(getWorldPos(), offset, world, ui); },
        ReactiveViewLayer::PositionUpdaterOptions::ForceZeroLocalZ);
  }
  static engine::Vector3 OnScreen(const engine::Vector3& place, const engine::Vector3& offset, const CameraRef& world,
                                  const CameraRef& ui) {
    if (!world || !ui) return {};
    const engine::Vector3 point = world->WorldToScreen(place) + offset;
    return ui->ScreenToWorld({point.x, point.y, 0});
  }

  ReactiveViewLayer::Child<engine::SceneObject> panel{this, "Panel"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<CameraRef> uiCamera{this, "uiCamera"};
};
