#pragma once

#include <memory>

#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/PanelPlace.h"
#include "engine/render/Camera.h"

struct PinnedProperties : ReactiveViewLayer::GameObjectProperties {
  ReactiveViewLayer::PositionUpdater::Provider getWorldPos;
  engine::Vector3 screenSpaceOffset{0};  // from there, in pixels
  bool findsRoom = false;                // a panel: where that place is taken, it goes elsewhere around the menu
  bool isName = false;                   // it fades where the HUD stands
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
        [pinned = PinnedProperties(*this->props), panel = engine::Ref<engine::SceneObject>(panel), world = *worldCamera,
         ui = *uiCamera] { return OnScreen(pinned, panel, world, ui); },
        ReactiveViewLayer::PositionUpdaterOptions::ForceZeroLocalZ);
  }
  static engine::Vector3 OnScreen(const PinnedProperties& pinned, const engine::Ref<engine::SceneObject>& panel,
                                  const CameraRef& world, const CameraRef& ui) {
    if (!world || !ui || !panel) return {};
    const engine::Vector3 place = world->WorldToScreen(pinned.getWorldPos());
    const engine::Vector2 point = pinned.findsRoom
                                      ? PanelPlace::For(*panel, *ui, engine::Vector2(place), -pinned.screenSpaceOffset.y)
                                      : engine::Vector2(place + pinned.screenSpaceOffset);
    if (pinned.isName) PanelPlace::FadeName(*panel, point);
    return ui->ScreenToWorld({point, 0});
  }

  ReactiveViewLayer::Child<engine::SceneObject> panel{this, "Panel"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<CameraRef> uiCamera{this, "uiCamera"};
};
