#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

// A line of the HUD with the player's next goal, and a button that leads there or to the giver of the reward.
class NextGoal : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void Refresh(const std::string&) { MarkDirty(); }
  void OncePerSecond();
  static void GoThere();

  bool isDone_ = false;  // as currently shown
};
