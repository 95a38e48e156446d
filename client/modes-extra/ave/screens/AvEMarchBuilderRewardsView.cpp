/*
 * Lays out the rewards of a battle as a grid of item cards with reward labels and the finder
 * turned off; with no rewards, the widget appears with an empty grid.
 */
#include "client/modes-extra/ave/screens/AvEMarchBuilderRewardsView.h"

#include "client/ui/items/ItemView.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr AvEMarchBuilderRewardsView::Render() {
  constexpr int kWidth = 90;
  constexpr float kHeaderOffset = -15;
  auto root = GetComponentRoot();
  auto grid = root->Add(Prefab("MarchBuilderRewardsWidget", "UI/SharedComponents/AvE/AvEMarchBuilderRewardsWidget"))
                  ->Add(Bind("GridContainer"))
                  ->Add(Element<ReactiveViewLayer::GridViewComponent>("GridViewComponent", {.elementWidth = kWidth},
                                                                      GOP().SetLocalPosition({0, kHeaderOffset, 0})));
  for (std::size_t i = 0; i < props->combatRewards.size(); ++i) {
    CostButton::InitData card(props->combatRewards[i], CostButton::LabelStyle::Reward);
    // The index is the key, so two identical rewards still get a card each.
    grid->Add(Element<ItemView>(std::to_string(i), {.initData = std::move(card), .disableFinder = true}));
  }
  return root;
}
