/*
 * Builds the scrolling grid of collected items. Render() nests a scroll view in the dialog and a
 * grid in the scroll view, and FillCategoryGrid() adds a row for each reward that the rules know
 * as an item. Each row then renders itself from the item, which gives the name, and the reward,
 * which gives the amount.
 */
#include "client/progression/levelups/CollectedRewardsModal.h"

#include "client/core/text/Localizer.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/GridViewComponent.h"

ReactiveViewLayer::ElementPtr CollectedRewardsModal::Render() {
  // Two rows side by side take 2 * 440 = 880 of the 888 units of the scroll view. Its height of
  // 511 holds three lines, 390, and most of a fourth, so wider or higher rows need a look at these
  // sizes too.
  constexpr int kPerLine = 2, kRowWidth = 440, kRowHeight = 130;
  auto root = GetComponentRoot();
  auto scroller = root->Add(Bind("ScrollListContainer"))
                      ->Add(Element<SimpleScrollViewComponent>("ItemsScroller", {.contentID = "ItemsScroller",
                                                                                 .contentPivot = toolkit::Pivot::Center,
                                                                                 .width = kScrollViewWidth,
                                                                                 .height = kScrollViewHeight}));
  // The grid must be a child of the scroller, or its rows would not scroll.
  FillCategoryGrid(
      *scroller->Add(Element<ReactiveViewLayer::GridViewComponent>("GridView", {.maxPerLine = kPerLine,
                                                                                .elementWidth = kRowWidth,
                                                                                .elementHeight = kRowHeight,
                                                                                .pivot = toolkit::Pivot::Center})));
  return root;
}

void CollectedRewardsModal::FillCategoryGrid(ReactiveViewLayer::ViewElement& grid) const {
  for (const RedeemerObject& reward : props->rewards) {
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(reward.data);
    // This is what leaves out currencies: they have no row among the items. It also guarantees
    // that a row's `item` is not null.
    if (!item) continue;
    grid.Add(Element<CollectedRewardItemView>(item->id, "UI/SharedComponents/GachaUI/CollectedRewardItemView",
                                              {.item = item, .reward = reward}));
  }
}

// Uses `item` without a check, so whoever creates this view must set it; its default is null.
ReactiveViewLayer::ElementPtr CollectedRewardItemView::Render() {
  auto root = GetComponentRoot();
  root->Add(Bind("IconContainer"))
      ->Add(ItemView::Element(props->item->id, {props->reward, CostButton::LabelStyle::Custom}));
  root->Add(Bind("NameLabel", GOP().SetLabelText(props->item->FlavorName())));
  const std::string amount = Hux::Localizer::Substitute("ID_GENERIC_AMOUNT", "number", props->reward.quantity);
  root->Add(Bind("AmountLabel", GOP().SetLabelText(amount)));
  return root;
}
