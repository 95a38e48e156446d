#pragma once

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

struct AllianceCreateOrJoinProps : ReactiveViewLayer::GameObjectProperties {
  bool disabledButtons = false;
};

// What a player without an alliance sees where one is needed.
class AllianceCreateOrJoinView : public ReactiveViewLayer::View<AllianceCreateOrJoinProps> {
 public:
  static void Open(bool disableButtons = false);
  static std::string WhyNotYet();  // what the player has to build before an alliance takes him

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnCreate();
  void OnJoin();
  void Close();

  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
};
