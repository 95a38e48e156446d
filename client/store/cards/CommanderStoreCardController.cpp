/*
 * Connects a large store card, a ChestSale and the dialog that shows the drawn goods. InitData
 * redraws the card and the dialog's buy button from the same price, so both offer the same next
 * draw. A purchase changes the HUD, OnDrawn opens the dialog or replays it, and the store stops
 * rendering behind it. Closing the dialog undoes both changes, while a failed draw restores the
 * HUD at once.
 */
#include "client/store/cards/CommanderStoreCardController.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/GenericStoreCard.h"
#include "client/store/StoreWidget.h"
#include "client/store/StoreWindow.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"

REGISTER_CLASS(CommanderStoreCardController, engine::Component);

using Payment = ChestSale::Payment;
using ReactiveViewLayer::Dispatcher;

void CommanderStoreCardController::Initialize(const CommanderStoreOfferConfig& newOffer, StoreCardBase& storeCard,
                                              const ChestSale::Chest& gachaBox) {
  offer = newOffer;
  ID = offer.id;
  StoreCard = &storeCard;
  const bool takesTokens = gachaBox->Tokens.Cost > 0 && !gachaBox->IsFreeBox();
  // Stays empty for chests that take no tokens and for free boxes, whose tokens are just a step of
  // the free draw.
  gachaBoxIconPath = takesTokens ? "UITextures/Icons/Tehlani/Gachas/" + offer.spriteName : "";
  sale_ = &Owner().GetOrAdd<ChestSale>();
  sale_->onChange = {this, &CommanderStoreCardController::InitData};
  sale_->onMissing = &OnMissing;
  sale_->onDrawn = {this, &CommanderStoreCardController::OnDrawn};
  sale_->SetChest(gachaBox);
  StoreCard->SetTitle(offer.title);
  StoreCard->SetSubtitle(offer.description);
  // Takes the picture for the player's side; an empty path leaves the card's background as it is.
  const std::string& picture = BySide(gachaBox->BackgroundImage, gachaBox->KovantBackgroundImage);
  if (!picture.empty()) StoreCard->SetBackgroundS3(picture);
  if (CTAButton* button = StoreCard->GetCtaButton()) button->Owner().SetName(offer.id);
  StopListening();
  Listen(NoxTimeManager::Instance().OnHuxTick, &CommanderStoreCardController::Tick);
  InitData();
}

// ---- Price of the next draw

void CommanderStoreCardController::InitData() {
  // The card is a separate object and can be gone when a change or the dialog calls this.
  if (!StoreCard) return;
  const ChestSale::Price price = sale_->NextPrice();
  ShowTokens();
  ShowPrice(price);
  RefreshGachaCta(price);
  // NextPrice gives an unaffordable token price only if the chest has no pearl price, so
  // CanBuyForHC then comes down to whether the token itself can be bought. Unaffordable coins or
  // pearls keep the button enabled, since the press leads on to OnMissing.
  const bool hasAction = price.canAfford || price.payment != Payment::Token || CanBuyForHC();
  const bool isEnabled = hasAction && price.payment != Payment::Wait && !sale_->IsDrawing();
  StoreCard->SetCTAClickCallback({this, &CommanderStoreCardController::OnBuyClicked});
  if (CTAButton* button = StoreCard->GetCtaButton()) button->SetButtonEnabled(isEnabled);
  if (gachaModal) gachaModal->setBuyButtonEnabled(isEnabled);
}

bool CommanderStoreCardController::CanBuyForHC() const {
  const Item* token = WorldRulesFacade::Instance().GetItemConfig(sale_->GetChest().Token);
  return (token && token->isBuyable) || sale_->GetChest().HardCurrency.Cost > 0;
}

void CommanderStoreCardController::ShowTokens() {
  const Hux::Zentro::GachaBox& chest = sale_->GetChest();
  // A free box passes 0 as the goal, because its tokens are not something the player collects.
  StoreCard->SetProgress(sale_->TokenCount(), chest.IsFreeBox() ? 0 : chest.Tokens.Cost, gachaBoxIconPath);
}

static std::string IconOf(const ChestSale::Price& price) {
  return price.payment == Payment::SoftCurrency ? StyleGuide::SC_ICON_PATH() : StyleGuide::HC_ICON_PATH();
}

void CommanderStoreCardController::ShowPrice(const ChestSale::Price& price) {
  switch (price.payment) {
    case Payment::Free: return StoreCard->SetCostString("ID_FREE");
    case Payment::Token: return StoreCard->SetCostString("ID_CLAIM");
    case Payment::HardCurrency:
      return StoreCard->SetCost(IconOf(price), StyleGuide::FormatInt(price.cost), price.canAfford);
    // Shows the word for buying instead of the amount, unlike pearls; the cost still decides
    // whether it appears as affordable.
    case Payment::SoftCurrency: return StoreCard->SetCost(IconOf(price), "ID_BUY", price.canAfford);
    case Payment::Wait: {
      const std::int64_t seconds = sale_->GetChest().FreeSecondsRemaining();
      return StoreCard->SetCostString(TimeUtils::ClockNotationCounterForDuration(seconds * 1000));
    }
  }
}

void CommanderStoreCardController::RefreshGachaCta(const ChestSale::Price& price) {
  if (!gachaModal) return;
  const bool isPaidByTokens = price.payment == Payment::Token;
  const bool isFree = price.payment == Payment::Free || price.payment == Payment::Wait;
  // The dialog offers another draw only if it can be paid for now or with pearls. Free boxes are
  // left out even when the next free draw is ready.
  if (isFree || (isPaidByTokens && !price.canAfford) || !CanBuyForHC()) {
    return gachaModal->DeactivateBuyButton();
  }
  CTAButton& button = gachaModal->GetBuyButton();
  if (isPaidByTokens) {
    button.SetMode(CTAButton::Mode::OneLine);
    // Counts the whole draws the tokens cover: 25 tokens at 10 each give 2. The cost is above 0
    // here and the result at least 1, because unaffordable token prices have returned above.
    button.SetState(Hux::Localizer::Substitute("ID_CLAIM_COUNT", "count", sale_->TokenCount() / price.cost));
  } else {
    button.SetMode(CTAButton::Mode::TwoLinesWithIcon);
    button.SetStateForPurchase("ID_BUY_AGAIN", StyleGuide::FormatInt(price.cost), IconOf(price), /*canBuyThrough=*/true,
                               price.canAfford);
  }
  button.SetOnClickCallback({this, &CommanderStoreCardController::OnBuyClicked});
  gachaModal->ActivateBuyButton();
}

void CommanderStoreCardController::Tick() {
  if (sale_->GetChest().IsFreeBox()) InitData();  // updates the countdown to the next free draw
  // While the card counts down to a free draw, the timer of the offer is not updated.
  if (sale_->NextPrice().payment == Payment::Wait) return;
  // The extra second lets the timer reach 0 one second after visibleTo: with visibleTo at 100 it
  // shows 1 at 100 and 0 at 101, and from 102 on it is left alone.
  const std::int64_t secondsLeft = std::int64_t{offer.visibleTo} - Hux::Time::Now() + 1;
  if (secondsLeft >= 0) StoreCard->SetTimer(TimeUtils::ShortFormatDuration(secondsLeft));
}

// ---- Drawing

void CommanderStoreCardController::OnBuyClicked() {
  sale_->Draw();
  // Draw can return without starting anything, for instance when the player has too little. The
  // HUD must change only for a draw under way, because OnDrawn or the closing dialog is what
  // changes it back.
  if (sale_->IsDrawing()) Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::StaticBackgroundA});
}

void CommanderStoreCardController::OnMissing(std::string_view good) {
  if (good != "hc") return GenericStoreCard::NotEnoughItems(good);
  StoreWindow::PanToCurrency();
}

void CommanderStoreCardController::OnDrawn(const ChestSale::Items* items) {
  // No dialog will open whose closing could restore the HUD, so it happens here.
  if (!items) return Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Minimal_A});
  // A draw bought from within the dialog plays in that same dialog, which keeps its close
  // callback.
  if (gachaModal) return gachaModal->InitAndPlay(*items);
  const auto size = engine::ParseEnum<GachaModal::BoxSize>(offer.gachaBoxSize).value_or(GachaModal::BoxSize::None);
  // Holds a Ref, since the dialog can outlive the card when the store rebuilds its cards.
  const auto onClose = [card = engine::Ref(this)] { OnCloseGachaModal(card); };
  const auto window = GachaModal::Open(*items, "ID_RECEIVED_REWARDS", {}, onClose, size, gachaBoxIconPath);
  // The store is still drawn for one second after the dialog is opened; OnCloseGachaModal turns it
  // on again.
  Dispatcher::Dispatch(SetShopRendering{.rendering = false, .delay = 1});
  window->AddListenerOnce(Hux::WindowInfo::Event::TransitionInBegin,
                          {this, &CommanderStoreCardController::OnGachaModalLoaded});
}

void CommanderStoreCardController::OnGachaModalLoaded(const Hux::WindowInfoPtr& windowInfo) {
  // The window is taken from the event, as it may not exist yet when Open returns. InitData then
  // sets up its buy button, which it had to skip while gachaModal was empty.
  gachaModal = dynamic_cast<GachaModal*>(windowInfo->window.Get());
  InitData();
}

// `card` is empty if the store has rebuilt its cards. If the store has closed, leaves the HUD alone, because it belongs
// to the screen behind the store.
void CommanderStoreCardController::OnCloseGachaModal(const engine::Ref<CommanderStoreCardController>& card) {
  if (card) card->gachaModal = nullptr;
  if (!StoreWidget::Instance()) return;
  Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Minimal_A});
  Dispatcher::Dispatch(SetShopRendering{.rendering = true});
}
