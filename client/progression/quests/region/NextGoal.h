#pragma once

#include "client/ui/view/ViewComponent.h"

// A line of the HUD: what the player is asked for next, and the way there, or to who rewards him for it.
class NextGoal : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  template <class... Args>
  void Refresh(Args...) {
    MarkDirty();
  }
  static void GoThere();
};
