#pragma once

#include <string_view>

#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Camera.h"

struct PinnedProperties : ReactiveViewLayer::GameObjectProperties {
  ReactiveViewLayer::PositionUpdater::Provider getWorldPos;
  engine::Vector3 screenSpaceOffset{0};  // pixels from `getWorldPos`
};

// A panel of widgets that stays next to a position on the map. Only the rendered child called `panelName` moves; the
// name must be a literal. Requires "worldCamera" and "uiCamera" in the view context.
template <class Props>
class PinnedView : public ReactiveViewLayer::View<Props> {
 public:
  explicit PinnedView(std::string_view panelName = "Panel") : panel{this, panelName} {}

  void ComponentDidMount() override { Pin(); }
  void ComponentDidUpdate() override { Pin(); }

 private:
  using CameraRef = engine::Ref<engine::Camera>;

  void Pin() {
    if (!panel) return;
    panel->template GetOrAdd<ReactiveViewLayer::PositionUpdater>().SetPositionProvider(
        [pinned = PinnedProperties(*this->props), world = *worldCamera, ui = *uiCamera] {
          return OnScreen(pinned, world, ui);
        },
        ReactiveViewLayer::PositionUpdaterOptions::ForceZeroLocalZ);
  }
  static engine::Vector3 OnScreen(const PinnedProperties& pinned, const CameraRef& world, const CameraRef& ui) {
    if (!world || !ui) return {};
    const engine::Vector2 point(world->WorldToScreen(pinned.getWorldPos()) + pinned.screenSpaceOffset);
    return ui->ScreenToWorld({point, 0});
  }

  ReactiveViewLayer::Child<engine::SceneObject> panel;
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<CameraRef> uiCamera{this, "uiCamera"};
};
