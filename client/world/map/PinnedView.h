#pragma once

#include <memory>

#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/PanelPlace.h"
#include "engine/render/Camera.h"

struct PinnedProperties : ReactiveViewLayer::GameObjectProperties {
  ReactiveViewLayer::PositionUpdater::Provider getWorldPos;
  engine::Vector3 screenSpaceOffset{0};  // pixels from `getWorldPos`
  bool findsRoom = false;                // for panels: if that position is taken, moves elsewhere around the menu
  bool isName = false;                   // fades out where the HUD covers it
};

// A panel of widgets that stays next to a position on the map. Only the rendered child called "Panel" moves. Requires
// "worldCamera" and "uiCamera" in the view context.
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
        [pinned = PinnedProperties(*this->props), panel = engine::Ref<engine::SceneObject>(panel), world = *worldCamera,
         ui = *uiCamera] { return OnScreen(pinned, panel, world, ui); },
        ReactiveViewLayer::PositionUpdaterOptions::ForceZeroLocalZ);
  }
  static engine::Vector3 OnScreen(const PinnedProperties& pinned, const engine::Ref<engine::SceneObject>& panel,
                                  const CameraRef& world, const CameraRef& ui) {
    if (!world || !ui || !panel) return {};
    const engine::Vector3 screenPosition = world->WorldToScreen(pinned.getWorldPos());
    const engine::Vector2 point =
        pinned.findsRoom ? PanelPlace::For(*panel, *ui, engine::Vector2(screenPosition), -pinned.screenSpaceOffset.y)
                         : engine::Vector2(screenPosition + pinned.screenSpaceOffset);
    if (pinned.isName) PanelPlace::FadeName(*panel, point);
    return ui->ScreenToWorld({point, 0});
  }

  ReactiveViewLayer::Child<engine::SceneObject> panel{this, "Panel"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<CameraRef> uiCamera{this, "uiCamera"};
};
