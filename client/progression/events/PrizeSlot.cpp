#include "client/progression/events/PrizeSlot.h"

#include "client/session/goods/RedeemerUtil.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/UIHelper.h"

void PrizeSlot::Show(engine::SceneObject& place, const Prize& prize) {
  auto& slot = place.GetOrAdd<PrizeSlot>();
  if (slot.shown_ == prize) return;
  slot.shown_ = prize;
  UIHelper::DestroyChildren(&place);
  if (prize) Add(place, *prize, CostButton::LabelStyle::None);
}

void PrizeSlot::Add(engine::SceneObject& place, const RedeemerObject& prize, CostButton::LabelStyle style) {
  CostButton::InitData good(RedeemerUtil::FactionSwapRedeemerObject(prize, RedeemerUtil::FACTION_SWAP_SOURCE_EVENT),
                            style);
  good.useFinderInRedeemerCollections = false;
  CostItemFactory::AddCostItem(place, std::move(good), true);
}
