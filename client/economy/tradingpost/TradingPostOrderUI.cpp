/*
 * Shows one order of a docked boat and delivers it when tapped. OnClicked() goes straight to Buy()
 * if the player has the goods, and otherwise through a popup that offers to find or purchase them.
 * The order is looked up by its index each time it is needed, so a base that was replaced in the
 * meantime is taken into account. After a successful delivery Buy() shows the rewards and asks the
 * window to refresh, which initialises the cells again.
 */
#include "client/economy/tradingpost/TradingPostOrderUI.h"

#include "client/economy/tradingpost/TradingPostPopup.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/fx/AudioClick.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/GameData.h"
#include "client/session/commands/TradingPostCommands.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/store/GachaSpinManager.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/StyleGuide.h"

REGISTER_CLASS(TradingPostOrderUI, engine::Component);

void TradingPostOrderUI::InitOrder(const InitData& data) {
  m_initData = data;
  const TradingPostOrderData* order = Order();
  if (!order) return;
  Completed->SetActive(order->complete != 0);
  Active->SetActive(order->complete == 0);
  // A cell is reused for other orders, so the hint of an earlier, open order has to go. The amount
  // and icon need no update, as they are not filled in for a completed order.
  if (order->complete != 0) return ItemHintOverlay::Remove(*Icon);
  const std::int32_t have = LocalItemUtils::GetItemCount(order->item);
  Amount->SetText(
      StyleGuide::FormatProgressString(have, order->quantity, /*abbreviate=*/false, -1, have < order->quantity));
  const DisplayableGood& good = *RulesFacade::Instance().GetDisplayableGoodById(order->item, {});
  Icon->SetBaseTexturePath(good.IconPath(LocalPlayerUtils::Faction()));
  // Swiping searches for the item, which is offered only while some are missing: with 39 of 40 the
  // action is set, with 40 of 40 it is null.
  ItemHintOverlay::Add(*Icon, good, order->quantity).OnSwipe =
      have < order->quantity ? Hux::Action<const engine::Value&>(this, &TradingPostOrderUI::OnFind) : nullptr;
}

// ---- Player actions

void TradingPostOrderUI::OnClicked() {
  const TradingPostOrderData* order = Order();
  // The order may have vanished or been completed since it was drawn. The pause drops a second tap
  // that was meant for the price which the orders have just replaced.
  if (!order || order->complete != 0 || m_initData.Pause.IsActive()) return;
  AudioClick::Play();
  if (TradingPostUtils::CanBuyOrder(*order, /*allowBuying=*/false)) {
    Buy();
  } else {
    BuyMissing();
  }
}

// Sends a reward flying to its target on the screen. `angleOffset` sets the direction: Buy() uses
// -20 for xp and 20 for coins, so the two part ways.
static void Fly(const std::string& item, std::int32_t count, float angleOffset) {
  constexpr float kSpreadAngle = 5;
  auto* doobers = DooberManager::Instance();
  if (!doobers) return;
  engine::SceneObject* container = nullptr;
  // GetTarget() also fills in `container`, so it has to run before SpawnDoober() dereferences it.
  const engine::Vector3 target = DooberManager::GetTarget(container);
  doobers->SpawnDoober(engine::Vector3(0), *container, {.itemId = item, .count = count},
                       {.target = target, .angleRange = kSpreadAngle, .angleOffset = angleOffset});
}

void TradingPostOrderUI::Buy() {
  const auto building = m_initData.Boat.Building();
  if (!building) return;
  // The command is kept in a variable because its result is read after it has run.
  const auto command = std::make_shared<Zindle::TradingPost::BuyOrder>(
      LocalPlayerUtils::HomeBase()->baseId, building->buildingConfigId, m_initData.Boat.index, m_initData.OrderIndex);
  AudioSpend::Play();
  // A command that was not accepted or did not succeed pays out nothing, so no reward is shown and
  // no refresh requested.
  if (!ZindleManager::TryCommand(command) || !command->result.Success) return;
  const auto& rewards = command->result.AdditionalItems;
  if (const std::int32_t* xp = rewards.Find("xp")) Fly("xp", *xp, -20);
  // A gacha box comes with the order that completes the boat. Its modal lists the other rewards
  // too, except xp, which is already flying. With {xp: 5, sc: 30} the modal gets sc: 30; without a
  // box the 30 coins fly instead, so they are shown once either way.
  if (const std::string& box = command->result.Gacha; command->result.Complete && !box.empty()) {
    GachaModal::Quantities otherRewards;
    for (const auto& [id, amount] : rewards) {
      if (id != "xp") otherRewards[id] = amount;
    }
    GachaSpinManager::OpenGachaSpinWithToken(box, "ID_UI_GACHASPIN_TITLE", "ID_UI_GACHASPIN_SOURCE_BUILDING", {},
                                             otherRewards);
  } else if (const std::int32_t* coins = rewards.Find("sc")) {
    Fly("sc", *coins, 20);
  }
  if (m_initData.Window) m_initData.Window->TradingPostPopupRefresh();
}

void TradingPostOrderUI::BuyMissing() {
  // OnClicked() has just checked that the order exists.
  const TradingPostOrderData& order = *Order();
  // The popup receives the whole quantity, not the shortfall: for an order of 41 with 40 in stock
  // it is 41.
  CraftDeficitPopup::Open({RedeemerUtil::CostDataToRedeemer(order.item, order.quantity)},
                          {this, &TradingPostOrderUI::OnDeficitFind}, {this, &TradingPostOrderUI::OnDeficitPurchase});
}

void TradingPostOrderUI::OnFind(const engine::Value&) {
  // The order is looked up again because it may be gone by the time the player swipes or answers
  // the popup.
  if (const TradingPostOrderData* order = Order()) HomeMapController::RegionFindItem(order->item, "order");
}

void TradingPostOrderUI::OnDeficitFind(CostButton*) {
  CraftDeficitPopup::Close();
  OnFind({});
}

void TradingPostOrderUI::OnDeficitPurchase() {
  CraftDeficitPopup::Close();
  // Goes directly to Buy(), since OnClicked() would check the stock again and could reopen the
  // popup.
  Buy();
}
