/*
 * Works out what the next draw from a chest costs and carries the draw out. Draw takes the price
 * from NextPrice and goes straight to Pick, or through ClaimFree first, which turns a free draw
 * into tokens that Pick then spends. Both requests end in FinishDraw. The callbacks hold a Ref to
 * the component instead of relying on it, so a draw runs to its end even if the card is destroyed
 * meanwhile.
 */
#include "client/store/cards/ChestSale.h"

#include "client/fx/AudioClick.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/store/StoreWidget.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"

REGISTER_CLASS(ChestSale, engine::Component);

using Hux::Zentro::GachaBox, Hux::Zentro::GachaManager, Hux::Zentro::Hub, Hux::Zentro::ResourcesManager;

// Can be called again with another chest: the old listeners are dropped first, so one change does
// not notify twice.
void ChestSale::SetChest(const Chest& chest) {
  chest_ = chest;
  StopListening();
  Listen<ResourcesManager>(&ResourcesManager::OnResourceChange, &ChestSale::OnBalance);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &ChestSale::OnItems);
  Listen<GachaManager>(&GachaManager::TokensChanged, &ChestSale::OnTokens);
  Listen<GachaManager>(&GachaManager::FreeTimesChanged, &ChestSale::OnFreeTimes);
}

// The update brings new chest objects, so the one with the same name replaces the stored pointer.
// If the list lacks this chest, the old data stays.
void ChestSale::OnFreeTimes(const std::vector<Chest>& chests) {
  const Chest changed = engine::Find(chests, chest_->Name, [](const Chest& chest) { return chest->Name; });
  if (!changed) return;
  chest_ = changed;
  NotifyOfChange();
}

void ChestSale::NotifyOfChange() {
  if (onChange) onChange();
}

// ---- Price of the next draw

std::int32_t ChestSale::TokenCount() const {
  const auto* gacha = Hub::Find<GachaManager>();
  return gacha ? gacha->GetTokenCount(chest_->Token) : 0;
}

// Tokens come first, then coins, then pearls. With a token cost of 10 and 12 tokens held, the
// price is 10 tokens. With 4 held and a pearl price of 50, it is 50 pearls; with no pearl price it
// stays 10 tokens, marked as not affordable. Coins count only for a chest without a token cost.
ChestSale::Price ChestSale::NextPrice() const {
  const std::int32_t tokens = chest_->Tokens.Cost, coins = chest_->SoftCurrency.Cost,
                     pearls = chest_->HardCurrency.Cost;
  const bool hasTokens = tokens > 0 && TokenCount() >= tokens;
  if (chest_->IsFreeBox()) {
    if (chest_->FreeState() == GachaBox::Free::Claimable) return {Payment::Free};
    if (!hasTokens) return {Payment::Wait};
    return {Payment::Token, tokens};  // tokens left from an interrupted draw
  }
  if (hasTokens || (tokens > 0 && pearls < 1)) return {Payment::Token, tokens, hasTokens};
  if (tokens < 1 && coins > 0) return {Payment::SoftCurrency, coins, LocalPlayerUtils::CanAffordSoftCurrency(coins)};
  return {Payment::HardCurrency, pearls, LocalPlayerUtils::CanAffordHardCurrency(pearls)};
}

// ---- Drawing

bool ChestSale::IsDrawing() const { return Hub::Instance() && drawSession_ == Hub::Instance()->Session(); }

void ChestSale::Draw() {
  const Price price = NextPrice();
  if (!Hub::Find<GachaManager>() || IsDrawing() || price.payment == Payment::Wait) return;
  const std::string_view good = price.payment == Payment::SoftCurrency   ? "sc"
                                : price.payment == Payment::HardCurrency ? "hc"
                                                                         : std::string_view(chest_->Token);
  if (!price.canAfford) return onMissing(good);
  // Must be set before NotifyOfChange, so that the card sees IsDrawing as true and disables its
  // button.
  drawSession_ = Hub::Instance()->Session();
  NotifyOfChange();
  AudioSpend::Play();
  if (price.payment == Payment::Free) return ClaimFree();
  Pick(this, *chest_, price.payment == Payment::Token ? RedeemerUtil::PAYMENT_TOKEN : good);
}

void ChestSale::ClaimFree() {
  // The closure keeps its own pointer to the chest, because chest_ is gone once the card is
  // destroyed, and the tokens received still have to be spent.
  Hub::Find<GachaManager>()->ClaimFreeBox(
      chest_.get(), [self = Self(this), chest = chest_](const std::string& error,
                                                        const Hux::Zentro::GachaTokenCount* token, std::int32_t) {
        if (token && token->Count > 0) return Pick(self, *chest, RedeemerUtil::PAYMENT_TOKEN);
        FinishDraw(self, error.empty() ? "No tokens received!" : error, nullptr);
      });
}

void ChestSale::Pick(const Self& self, const GachaBox& chest, std::string_view payment) {
  Hub::Find<GachaManager>()->PickFromBox(
      &chest, payment, 1, [self](const std::string&, const Hux::Zentro::GachaPickResult* result) {
        if (result) return FinishDraw(self, {}, &result->Items);
        FinishDraw(self, "OnGachaSpinComplete received null GachaPickResult", nullptr);
      });
}

// Ends the draw, and gives the card the result if it still exists.
void ChestSale::FinishDraw(const Self& self, const std::string& error, const Items* items) {
  if (!items) engine::log::Error("{}", error);
  if (self) {
    // Reset before the notification, so that the card can enable its button again; the result
    // follows last, when the card's state is up to date.
    self->drawSession_.reset();
    self->NotifyOfChange();
    return self->onDrawn(items);
  }
  if (StoreWidget::Instance()) {  // the store is open, but has rebuilt its cards
    ReactiveViewLayer::Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Minimal_A});
  }
}
