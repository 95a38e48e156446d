#pragma once

#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/view/ViewComponent.h"

struct Item;

struct CollectedRewardsModalProps : ReactiveViewLayer::GameObjectProperties {
  std::vector<RedeemerObject> rewards;
};

// The body of a dialog that lists the items that the player has just collected, two in a row. Other rewards, such as
// currencies, are left out.
class CollectedRewardsModal : public ReactiveViewLayer::View<CollectedRewardsModalProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  static constexpr int kScrollViewWidth = 888, kScrollViewHeight = 511;

  void FillCategoryGrid(ReactiveViewLayer::ViewElement& grid) const;
};

struct CollectedRewardItemProps : ReactiveViewLayer::GameObjectProperties {
  const Item* item = nullptr;  // a row of the rules
  RedeemerObject reward;
};

// A collected item, with its picture, name and amount.
struct CollectedRewardItemView : ReactiveViewLayer::View<CollectedRewardItemProps> {
  ReactiveViewLayer::ElementPtr Render() override;
};
