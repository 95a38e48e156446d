#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

// A line of the HUD: what the player is asked for next, and the way there, or to who rewards him for it.
class NextGoal : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void Refresh(const std::string&) { MarkDirty(); }
  void OncePerSecond();
  static void GoThere();

  bool isDone_ = false;  // as it is shown
};
