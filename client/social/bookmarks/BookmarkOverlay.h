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
  Hux::Function<engine::Vector3, HexPos> getWorldPos;  // the middle of a hex
  WorldCameraMode mode = WorldCameraMode::Local;       // from far away signs without names are seen
};

// A pin over each marked place of the map whose category is seen there. The tree needs "worldCamera" and "uiCamera".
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
    engine::Vector3 place;
  };
  void Follow();

  std::vector<Pin> pins_;
  engine::Matrix seenFrom_{0};  // when they were placed
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> uiCamera{this, "uiCamera"};
};
