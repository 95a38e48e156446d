/*
 * Binds a card to one item of a store and leads the player from the tap through the description to
 * the purchase. Initialize may be called again with newer store data and redraws the card only if
 * the item differs, while UpdateState redraws it when affordability or the buff has flipped. The
 * button of the description ends in OnBuyClicked, which buys at once, offers to cover the deficit,
 * or tells what is missing. Because the card can change its item while a window is open, the id
 * remembered at the tap is compared before anything is bought.
 */
#include "client/store/cards/ItemStoreCardController.h"

#include <array>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/GachaModal.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

REGISTER_CLASS(ItemStoreCardController, engine::Component);

using Hux::Localizer;

// Returns the first good, or null if there is none or cards can't show its type.
static const DisplayableGood* FindGood(const std::vector<RedeemerObject>& goods) {
  // The type is checked before the lookup. For a cost, null makes Initialize fail; for a reward,
  // it only leaves the card without a tap action.
  static constexpr std::array<std::string_view, 4> kTypes = {"inv", "gs", "asb", "res"};
  if (goods.empty() || !engine::Contains(kTypes, goods.front().type)) return nullptr;
  return RulesFacade::Instance().GetDisplayableGoodById(goods.front().data, {});
}

bool ItemStoreCardController::Initialize(const StoreDataPtr& store, std::size_t index, StoreCardBase& storeCard) {
  const StoreItem& storeItem = store->items.at(index);
  const DisplayableGood* payment = FindGood(storeItem.costs);
  if (storeItem.redeemers.empty() || !payment) {
    engine::log::Error("PvpStorePopupCard GetItemConfig failed id={}",
                       storeItem.redeemers.empty() ? storeItem.storeItemId : storeItem.redeemers.front().data);
    return false;
  }
  // Compares the contents, not the pointers, since fresh store data holds new objects. If they are
  // equal, `storeCard` is ignored and the controller stays with the card it already has.
  const bool isUnchanged = item && *item == storeItem;
  // This pointer refers to the item but shares ownership of the whole store, so the item lives as
  // long as the card holds it. It is replaced even if nothing changed, so that the previous store
  // can be freed.
  item = {store, &storeItem};
  if (isUnchanged) return true;
  StoreCard = &storeCard;
  ID = item->storeItemId;
  storeId = store->storeId;
  itemDisplayableGood = FindGood(storeItem.redeemers);
  m_costIcon = payment->IconPath(LocalPlayerUtils::Faction());
  std::string title;
  if (itemDisplayableGood) {
    storeCard.SetCTAClickCallback({this, &ItemStoreCardController::OnItemSelected});
    title = itemDisplayableGood->FlavorName();
    const RedeemerObject& reward = item->redeemers.front();
    // The quantity is clamped to 32 bits for display only; a purchase sends the id of the item,
    // not its amounts.
    storeCard.SetReward(reward.data, engine::Saturate<std::int32_t>(reward.quantity));
  } else {
    // Removes the callback of an item shown earlier, which would otherwise open a description
    // without a good.
    storeCard.SetCTAClickCallback({});
    storeCard.SetReward("", 0);
  }
  storeCard.SetTitle(item->title.empty() ? title : Localizer::GetString(item->title));
  ShowState();
  return true;
}

void ItemStoreCardController::UpdateState() {
  // Compares with what ShowState last stored, so a call without a relevant change costs no redraw.
  // Needs a successful Initialize first, because `item` is null until then.
  const bool canPay = LocalPlayerUtils::CanApplySpends(item->costs, /*ignoreBuyable=*/false);
  if (canPay != m_canApplySpends || m_hasBuff != HasBuff()) ShowState();
}

bool ItemStoreCardController::HasBuff() const {
  return item->requiredBuff.empty() || BuffUtils::HasBuff(item->requiredBuff);
}

void ItemStoreCardController::ShowState() {
  m_canApplySpends = LocalPlayerUtils::CanApplySpends(item->costs, /*ignoreBuyable=*/false);
  m_hasBuff = HasBuff();
  StoreCard->SetCost(item->costs.front());
  // A missing buff outranks an empty stock: an item that is both locked and sold out appears as
  // locked, not as purchased.
  if (m_hasBuff && item->numAvailable == 0) {
    StoreCard->SetPurchased(true);
  } else {
    StoreCard->SetCanPurchase(m_hasBuff);
  }
}

// ---- Buying

void ItemStoreCardController::OnItemSelected() {
  AudioClick::Play();
  if (!m_hasBuff) return FloatingTextManager::SpawnTextUI("ID_UI_STORE_BUFF_REQUIRED_" + item->requiredBuff);
  // A sold-out item can still be looked at, but its description has no button to buy it.
  if (item->numAvailable == 0) {
    ItemModal::Open({.data = itemDisplayableGood, .hideCta = true});
    return;
  }
  // Must be set before the window opens, because IsStillOffered compares it with the item the card
  // shows when the player confirms.
  m_offeredItemId = item->storeItemId;
  const RedeemerObject& cost = item->costs.front();
  m_popupInfo = ItemModal::Open({.data = itemDisplayableGood,
                                 .cb = {this, &ItemStoreCardController::OnItemModalBuyClick},
                                 .costIcon = m_costIcon,
                                 .costVal = StyleGuide::FormatInt(engine::Saturate<std::int32_t>(cost.quantity)),
                                 .canPurchase = m_canApplySpends});
}

void ItemStoreCardController::OnItemModalBuyClick(const engine::Value&) {
  if (m_popupInfo) Hux::WindowManager::Instance()->Close(m_popupInfo->layer, m_popupInfo->name);
  // If the card has moved on to another item, the tap just closes the window, so the player never
  // pays for something they did not see.
  if (IsStillOffered()) OnBuyClicked();
}

void ItemStoreCardController::OnBuyClicked() {
  // Checked again here, as the stock may have run out or a purchase may have begun while the
  // description was open.
  if (m_transactionActive || item->numAvailable == 0) return;
  const std::string& payment = item->costs.front().data;
  // If the costs can't be paid, the first one picks the way out: "sc" opens the deficit popup,
  // "hc" moves the store to the currency, and another id such as "cpvp" ends in ShowMissingGood.
  if (LocalPlayerUtils::CanApplySpends(item->costs, /*ignoreBuyable=*/false)) {
    OnBuyItem(/*wantsBuyThrough=*/false);
  } else if (payment == "sc") {
    CraftDeficitPopup::Open(item->costs, {}, {this, &ItemStoreCardController::OnHCBuythrough}, {});
  } else if (payment == "hc") {
    StoreWindow::PanToCurrency();
  } else {
    ShowMissingGood(payment);
  }
}

// "cpvp" is won from other players, so the button leads to them.
void ItemStoreCardController::ShowMissingGood(const std::string& goodId) {
  AudioError::Play();
  const bool canFind = goodId == "cpvp";
  GenericModal::Open({.title = "ID_INSUFFICIENT_RESOURCES",
                      .msg = Localizer::GetString("ID_INSUFFICIENT_" + engine::ToUpper(goodId)),
                      .leftButtonText = canFind ? "ID_FIND" : "ID_UI_OKAY"},
                     [canFind](bool leftTapped) {
                       if (canFind && leftTapped) HomeMapController::RegionFindItem("pvp", "Tags");
                     });
}

void ItemStoreCardController::OnHCBuythrough() {
  if (!IsStillOffered()) return CraftDeficitPopup::Close();
  OnBuyItem(/*wantsBuyThrough=*/true);
}

void ItemStoreCardController::OnBuyItem(bool wantsBuyThrough) {
  auto* stores = Hux::Zentro::Hub::Find<StoreManager>();
  if (!stores || m_transactionActive) return;
  AudioSpend::Play();
  // Raised before the request goes out, so a second confirmation can't send another one; OnBought
  // lowers it.
  m_transactionActive = true;
  VFXUI_SparkleBlast::Play(Owner(), "UI/SharedComponents/VFXUI_SparkleBlast", /*lifeSeconds=*/4);
  CraftDeficitPopup::Close();
  stores->BuyItem(storeId, item->storeItemId, wantsBuyThrough,
                  [card = engine::Ref(this)](const auto* rewards) { OnBought(card, rewards); });
}

// The store may have closed by now: the player still sees what they bought, but an error does not open the store again.
void ItemStoreCardController::OnBought(const engine::Ref<ItemStoreCardController>& card,
                                       const std::vector<Hux::Zentro::RedeemerItem>* rewards) {
  // Lowered after an error too, so that the player can try again.
  if (card) card->m_transactionActive = false;
  if (rewards) {
    GachaModal::ShowRewards(*rewards, "ID_UI_PVP_STORE_GACHA_POPUP_HEADER", "ID_UI_PVP_STORE_GACHA_POPUP_DESC");
  } else if (card) {
    StoreWindow::PanToCurrency();
  }
}
