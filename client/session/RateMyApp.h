#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"
#include "toolkit/sprites/TextureWidget.h"

struct RateMyAppProperties : ReactiveViewLayer::GameObjectProperties {
  std::string title, description, leftButton, rightButton;  // text ids
  std::string keyArtTag;
  Hux::Action<> leftCb, rightCb;
};

class RateMyAppView : public ReactiveViewLayer::View<RateMyAppProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  ReactiveViewLayer::Child<toolkit::TextureWidget> keyArt{this, "KeyArt"};
};

// Asks the player to rate the game.
class RateMyApp : public Hux::Window {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/RateMyAppModal";

  static Hux::WindowInfoPtr Open(RateMyAppProperties properties);
  static void ListenToTriggers();  // queues the window when the backend asks for it

  void SetupWindow() override;
};
