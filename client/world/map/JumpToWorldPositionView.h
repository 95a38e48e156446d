#pragma once

#include "client/ui/view/ViewComponent.h"
#include "toolkit/controls/TextInput.h"

struct JumpToWorldPositionProps : ReactiveViewLayer::GameObjectProperties {
  int InitX = 0, InitY = 0;  // initial input
};

// Moves the camera to the hex whose coordinates the player enters.
class JumpToWorldPositionView : public ReactiveViewLayer::View<JumpToWorldPositionProps> {
 public:
  static void Open(const Properties& props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnGotoClicked();

  ReactiveViewLayer::Child<toolkit::TextInput> xInput{this, "XCoord/XInput"}, yInput{this, "YCoord/YInput"};
};
