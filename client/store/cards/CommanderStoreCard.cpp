/*
 * Shows a chest as a list row and leaves pricing and drawing to a ChestSale on the same object.
 * InitData rebuilds the texts and the button from NextPrice, both when the sale reports a change
 * and on each tick, which keeps the countdown moving. A press goes to ChestSale::Draw, and the
 * drawn goods come back through OnDrawn.
 */
#include "client/store/cards/CommanderStoreCard.h"

#include <fmt/format.h>

#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/GachaModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"

REGISTER_CLASS(CommanderStoreCard, GenericStoreCard);

void CommanderStoreCard::Initialize(const CommanderStoreOfferConfig& offer, const ChestSale::Chest& gachaBox) {
  GenericStoreCard::Initialize(offer.title, offer.description, UIUtils::GetUITexturePath(offer.spriteName));
  ButtonPurchase->Owner().SetName(offer.id);
  sale_ = &Owner().GetOrAdd<ChestSale>();
  sale_->onChange = {this, &CommanderStoreCard::InitData};
  sale_->onMissing = &GenericStoreCard::NotEnoughItems;
  sale_->onDrawn = {this, &CommanderStoreCard::OnDrawn};
  sale_->SetChest(gachaBox);
  OnPurchased = {sale_.Get(), &ChestSale::Draw};
  // Keeps a repeated Initialize from adding a second tick listener.
  StopListening();
  Listen(NoxTimeManager::Instance().OnHuxTick, &CommanderStoreCard::InitData);
  InitData();
}

void CommanderStoreCard::InitData() {
  using enum ChestSale::Payment;
  const Hux::Zentro::GachaBox& chest = sale_->GetChest();
  const ChestSale::Price price = sale_->NextPrice();
  const std::string tokens = fmt::format("{} / {} Tokens", sale_->TokenCount(), chest.Tokens.Cost);
  const bool isForTokens = price.payment == Token;
  switch (price.payment) {
    case Free: SetPurchaseText("Free!"); break;
    case Wait:
      // Seconds become milliseconds, 90 to 90000, in 64 bits so that long waits do not overflow.
      SetPurchaseText(TimeUtils::ClockNotationCounterForDuration(chest.FreeSecondsRemaining() * std::int64_t{1000}));
      break;
    case Token: SetPurchaseText(tokens); break;
    case SoftCurrency: SetPurchaseText(std::to_string(price.cost), "sc"); break;
    case HardCurrency: SetPurchaseText(std::to_string(price.cost), "hc"); break;
  }
  // Mentions tokens as the other way to pay: with 4 of 10 tokens held and a pearl price, the row
  // reads "4 / 10 Tokens" below the pearls.
  SetSubText(chest.Tokens.Cost > 0 && !chest.IsFreeBox() && !isForTokens ? tokens : "");
  LabelPurchase->SetColorLookupName(price.canAfford ? StyleGuide::ctatextId : StyleGuide::redDarkId);
  // A price the player cannot afford leaves the button enabled, because the press leads to
  // onMissing.
  ButtonPurchase->SetEnabled(price.payment != Wait && !sale_->IsDrawing());
}

void CommanderStoreCard::OnDrawn(const ChestSale::Items* items) {
  if (!items) return;
  GachaModal::Open(*items, "ID_UI_COMMANDER_STORE_REWARD_TITLE", "ID_UI_COMMANDER_STORE_REWARD_DESC", {},
                   GachaModal::BoxSize::Small);
}
