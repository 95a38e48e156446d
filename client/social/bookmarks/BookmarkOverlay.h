#pragma once

#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/HexPos.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraActions.h"
#include "engine/render/Camera.h"

struct BookmarkOverlayProps : ReactiveViewLayer::GameObjectProperties {
  Hux::Zentro::BookmarkManager::Bookmarks bookmarks;
  Hux::Function<engine::Vector3, HexPos> getWorldPos;  // returns the center of a hex
  engine::Vector3 worldOffset{0};                      // offset of the pins in the Local mode
  WorldCameraMode mode = WorldCameraMode::Local;       // Strategy: icons without names
};

// Shows a pin over each bookmarked hex whose category appears on the map. Needs the contexts "worldCamera" and
// "uiCamera".
class BookmarkOverlay : public ReactiveViewLayer::View<BookmarkOverlayProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 protected:
  bool ShouldComponentUpdate(const Properties& newProps, const State&) override {
    return newProps.bookmarks != props->bookmarks || newProps.mode != props->mode;
  }

 private:
  struct Pin {
    engine::Ref<engine::SceneObject> object;
    engine::Vector3 position;
  };
  void UpdatePinPositions();

  std::vector<Pin> pins_;
  engine::Matrix lastViewProjection_{0};  // the camera's view when the pins were placed
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
