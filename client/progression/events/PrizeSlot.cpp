/*
 * Shows a prize inside a container and remembers it in a component there, so that a repeated call
 * with an equal prize leaves the widgets alone.
 */
#include "client/progression/events/PrizeSlot.h"

#include "client/session/goods/RedeemerUtil.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/UIHelper.h"

void PrizeSlot::Show(engine::SceneObject& container, const Prize& prize) {
  auto& slot = container.GetOrAdd<PrizeSlot>();
  // A new slot remembers no prize, so a first call without one also ends here.
  if (slot.shown_ == prize) return;
  slot.shown_ = prize;
  UIHelper::DestroyChildren(&container);
  // An empty prize leaves the container cleared.
  if (prize) Add(container, *prize, CostButton::LabelStyle::None);
}

void PrizeSlot::Add(engine::SceneObject& container, const RedeemerObject& prize, CostButton::LabelStyle style) {
  CostButton::InitData good(RedeemerUtil::FactionSwapRedeemerObject(prize, RedeemerUtil::FACTION_SWAP_SOURCE_EVENT),
                            style);
  good.useFinderInRedeemerCollections = false;
  CostItemFactory::AddCostItem(container, std::move(good), /*useGoTo=*/true, /*hideCTA=*/true);
}
