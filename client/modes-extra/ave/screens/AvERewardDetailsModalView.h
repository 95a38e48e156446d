#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

struct AvERewardDetailsModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveType;
  int difficultyIndex = 0;
  bool allowDifficultyPaging = false;
};

// What can be won, by difficulty, tier and rank.
class AvERewardDetailsModalView : public ReactiveViewLayer::View<AvERewardDetailsModalProperties> {
 public:
  static void Open(const std::string& aveType, int difficultyIndex, bool allowDifficultyPaging);

  ReactiveViewLayer::ElementPtr Render() override;
};
