/*
 * Draws one titled group of goods as a grid of cells. Render sets the labels from the props, then
 * looks up how many of each good the player owns and asks Cell for a view of those with at least
 * one. Protection appears in two separate ways: as a total for the group in its labels, or per
 * item in the text of each cell, for which ProtectedAmountOf finds the amount.
 */
#include "client/region/windows/StorageGroupView.h"

#include "client/core/text/Localizer.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/session/goods/BuffUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/GridViewComponent.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr StorageGroupView::Render() {
  // A count of -1 means that there is no number to show, and hides its label.
  const bool isProtectedShown = props->displayProtected && props->ProtectedCount != -1;
  // Turns the owned amount red if part of it is unprotected, for example 10 owned with 4
  // protected.
  const bool isPartlyUnprotected = props->displayProtected && props->ProtectedCount < props->OwnedCount;
  std::string owned = Localizer::Substitute("ID_OWNED", "number", props->OwnedCount);
  if (isPartlyUnprotected) owned = StyleGuide::FormatStringWithColor(owned, StyleGuide::red());

  auto root = GetComponentRoot();
  auto group = root->Add(Prefab("StorageGroupView", "UI/SharedComponents/PlayerStorage/StorageGroupWidget"));
  group->Add(Bind("TitleLabel", GOP().SetLabelText(props->Title)));
  group->Add(Bind("LabelContainer/ProtectedLabel",
                  GOP()
                      .SetActive(isProtectedShown)
                      .SetLabelText(Localizer::Substitute("ID_PROTECTED_NUMBER", "number", props->ProtectedCount))));
  group->Add(Bind("LabelContainer/OwnedLabel", GOP().SetActive(props->OwnedCount != -1).SetLabelText(owned)));

  auto grid = group->Add(Bind("GridContainer"))
                  ->Add(Element<ReactiveViewLayer::GridViewComponent>("StorageGridView",
                                                                      {.maxPerLine = props->maxPerLine,
                                                                       .elementWidth = props->elementWidth,
                                                                       .elementHeight = props->elementHeight,
                                                                       .pivot = toolkit::Pivot::TopLeft},
                                                                      GOP().SetLocalPosition(props->gridOffset)));
  for (const DisplayableGood* good : props->Items) {
    // The count is read here, not taken from the props, so callers may list goods that the player
    // does not own.
    const std::int32_t count = LocalItemUtils::GetItemCount(good->GetId());
    if (count >= 1) grid->Add(Cell(*good, count));
  }
  return root;
}

// The first match decides, so an item with the craft attribute is treated as such even if it has a
// world attribute too. World goods are looked up by rarity and share one value per rarity; the
// remaining items are looked up by their own id.
static std::int32_t ProtectedAmountOf(const DisplayableGood& good) {
  const auto* item = dynamic_cast<const Item*>(&good);
  if (!item) return BuffUtils::GetBuffedProtection(good.GetId() == "cpvp" ? "res" : "item", good.GetId(), 0);
  if (LocalItemUtils::HasAttribute(*item, "craft")) return BuffUtils::GetBuffedProtection("craft", {}, 0);
  if (LocalItemUtils::HasWorldAttribute(*item)) {
    return BuffUtils::GetBuffedProtection("world", ItemRarityExtensions::AsString(item->rarity), 0);
  }
  return BuffUtils::GetBuffedProtection("item", item->id, 0);
}

ElementPtr StorageGroupView::Cell(const DisplayableGood& good, std::int32_t owned) const {
  const std::int32_t protectedAmount = props->perItemProtection ? ProtectedAmountOf(good) : 0;
  const auto* item = dynamic_cast<const Item*>(&good);
  ItemViewProperties cell;
  cell.initData.item = item;
  // Just one of the two pointers is set, so whoever handles the cell must expect a null item.
  cell.initData.displayableGood = item ? nullptr : &good;
  cell.initData.number = owned;
  cell.initData.denominator = item && LocalItemUtils::HasAttribute(*item, "offer_pack_flow") ? 0 : -1;
  cell.initData.labelStyle = CostButton::LabelStyle::Custom;
  // Without protection the cell shows the plain number, which is also the case whenever
  // perItemProtection is off.
  cell.initData.customLabelOverride = protectedAmount < 1 ? StyleGuide::FormatInt(owned, /*abbreviate=*/true)
                                                          : LocalItemUtils::GetProtectedString(owned, protectedAmount);
  // Other cells keep the default reaction to a tap.
  if (item && item->isPack) cell.OverrideOnSelected = props->OnItemPackSelected;
  return Element<ItemView>("ItemStorageView" + std::string(good.GetId()), std::move(cell));
}
