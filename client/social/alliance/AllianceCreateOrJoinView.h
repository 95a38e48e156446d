#pragma once

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

struct AllianceCreateOrJoinProps : ReactiveViewLayer::GameObjectProperties {
  bool disabledButtons = false;  // true on the tutorial's island
};

// The prompt to join or found an alliance, shown where a player needs one.
class AllianceCreateOrJoinView : public ReactiveViewLayer::View<AllianceCreateOrJoinProps> {
 public:
  static void Open(bool disableButtons = false);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnCreate();
  void OnJoin();
  void Close();

  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
};
