/*
 * Fills a scrollable list of goods and, for an offer, keeps its price, countdown and buy button up
 * to date. The offer overload of Initialize sets up the plain list first, then adds an
 * OfferStoreItemModalController to the same object, which takes over the button and the timer
 * text. Both classes end through CloseWidget, which leaves the actual closing to OnClose.
 */
#include "client/store/OfferItemModalWidget.h"

#include <algorithm>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/Offer.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/OffersManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Saturate.h"

REGISTER_CLASS(OfferItemModalWidget, engine::Component);
REGISTER_CLASS(OfferStoreItemModalController, engine::Component);

using Hux::Localizer;

// Resets the timer, description and button before listing the goods, so SetDescriptiveText and
// InitCta have to be called after this, not before.
void OfferItemModalWidget::Initialize(const std::string& title, const Items& items, const std::string& subtitle,
                                      const std::string& discount, bool showOkayButton, bool useFinder) {
  Title->SetText(title);
  Subtitle->SetText(subtitle);
  DiscountContainer->Owner().SetActive(!discount.empty());
  // A discount of "30" is put into the text ID_PERCENT_OFF as its percent value; an empty one
  // leaves the label blank and its container hidden.
  DiscountLabel->SetText(discount.empty() ? "" : Localizer::Substitute("ID_PERCENT_OFF", "percent", discount));
  SetDurationText({});
  SetDescriptiveText({});
  CTAButtonContainer->Owner().SetActive(false);
  InitItems(items, useFinder);
  if (!showOkayButton) return;
  CTAButton& okay = InitCta();
  okay.SetState("ID_UI_OKAY", {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  okay.SetOnClickCallback({this, &OfferItemModalWidget::CloseWidget});
}

void OfferItemModalWidget::Initialize(const Offer& offer, const Ref<OfferStoreCardController>& storeCardController,
                                      bool useFinder) {
  // No okay button here, because the controller claims the same single button for the purchase.
  Initialize(offer->OfferTitle, ClientRedeemerUtils::ToRedeemerObjects(offer->OfferedItems()), offer->OfferTitleSub,
             offer->GetPercentOff().value_or(""), /*showOkayButton=*/false, useFinder);
  Owner().Add<OfferStoreItemModalController>()->Initialize(offer, *this, storeCardController);
}

// ---- The goods

// Lists the goods. Up to two rows are visible at once; players scroll to see more.
void OfferItemModalWidget::InitItems(const Items& items, bool useFinder) {
  constexpr int kItemsPerRow = 4, kRowHeight = 200;
  // Bundles are flattened before the faction swap, so that the swap also sees the goods inside
  // them. The height below depends on this final list, whose size can differ from that of `items`.
  const Items shownItems = ClientRedeemerUtils::ToDisplayableList(
      RedeemerUtil::FactionSwapRedeemerObjects(RedeemerObject::Flatten(items), {}));
  for (const RedeemerObject& item : shownItems) InitItem(item, useFinder);
  // Four goods or fewer give a height of 200, five or more give 400. An empty list still takes up
  // one row.
  ScrollArea->SetHeight(shownItems.size() <= kItemsPerRow ? kRowHeight : 2 * kRowHeight);
  ScrollView->ResetPosition();
}

void OfferItemModalWidget::InitItem(const RedeemerObject& item, bool useFinder) {
  auto& card = *Hux::Util::AddChild(&Grid->Owner(), BundleManager::Load("UI/SharedComponents/OfferItemCard"));
  CostButton::InitData data(item, CostButton::LabelStyle::None);
  data.useFinderInRedeemerCollections = useFinder;
  // The card's own button is available only with `useFinder`; otherwise it is hidden.
  CostItemFactory::AddCostItem(*card.Find("ItemContainer"), data, /*useGoTo=*/true, /*hideCTA=*/!useFinder);
  const auto setLabel = [&card](const char* label, std::string_view text) {
    card.Find(label)->Get<toolkit::Label>()->SetText(text);
  };
  // The name comes from the general goods by id, whereas the picture is built from the whole item
  // through CostItemFactory.
  setLabel("LabelName", RulesFacade::Instance().GetDisplayableGoodById(item.data, {})->FlavorName());
  setLabel("LabelCount", StyleGuide::FormatInt(engine::Saturate<std::int32_t>(item.quantity)));
}

// ---- Button and texts

CTAButton& OfferItemModalWidget::InitCta() {
  // Creates the button on the first call and returns the same one afterwards, so a caller that
  // sets a new state or callback replaces the earlier one.
  if (!CtaButton) {
    CTAButtonContainer->Owner().SetActive(true);
    CtaButton = StyleGuide::AddCtaButton(*CTAButtonContainer);
    CtaButton->SetMode(CTAButton::Mode::OneLineWithIcon);
  }
  return *CtaButton;
}

void OfferItemModalWidget::SetDurationText(std::string_view duration) {
  LabelTimer->Owner().SetActive(!duration.empty());
  LabelTimer->SetText(duration);
}

void OfferItemModalWidget::SetDescriptiveText(std::string_view text) {
  Description->Owner().SetActive(!text.empty());
  Description->SetText(text);
}

void OfferItemModalWidget::CloseWidget() {
  if (OnClose) OnClose();
}

// ---- An offer

void OfferStoreItemModalController::Initialize(const Offer& newOffer, OfferItemModalWidget& itemModal,
                                               const engine::Ref<OfferStoreCardController>& card) {
  offer = newOffer;
  ItemModal = &itemModal;
  storeCardController = card;
  CTAButton& button = ItemModal->InitCta();
  ShowPrice(button);
  // Set after ShowPrice, which only decides how the button looks and whether it is visible.
  button.SetDisableAudio(true);  // a purchase has its own sound
  button.SetOnClickCallback({this, &OfferStoreItemModalController::OnBuyClicked});
  Listen(NoxTimeManager::Instance().OnHuxTick, &OfferStoreItemModalController::Tick);
  // Runs once by hand so that the countdown is there from the start. If the offer has already
  // expired, this calls OnClose from within Initialize, so OnClose should be set beforehand.
  Tick();
}

// Picks one of three outcomes: a store product shows its localized price, otherwise the first
// entry of the cost is shown with that good's icon, and with neither the button is hidden. The
// former price is added only while the offer is on sale and has one.
void OfferStoreItemModalController::ShowPrice(CTAButton& button) const {
  const std::string formerPrice = offer->OnSale() ? offer->GetSlashedCost().value_or("") : "";
  const std::string slashedPrice = formerPrice.empty() ? "" : StyleGuide::FormatSlashed(formerPrice);
  if (const auto product = offer->IAPCost()) {
    return button.SetStateForPurchase(product->localizedCost, {}, {}, /*canBuyThrough=*/true, /*enoughCurrency=*/true,
                                      /*showAsDisabled=*/false, slashedPrice);
  }
  const auto costs = offer->Cost();
  if (costs.empty()) return button.SetVisible(false);  // the price is unknown
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(costs.front().Data, {});
  // Only the first cost is displayed, but affordability is checked for the offer as a whole.
  button.SetStateForPurchase(StyleGuide::FormatInt(costs.front().Quantity), {},
                             good->IconPath(LocalPlayerUtils::Faction()), /*canBuyThrough=*/true,
                             OffersManager::CanAffordOffer(*offer), /*showAsDisabled=*/false, slashedPrice);
}

void OfferStoreItemModalController::Tick() {
  // At zero or below the timer text becomes empty, which also hides its label.
  const std::int64_t secondsLeft = offer->CountdownSeconds();
  ItemModal->SetDurationText(secondsLeft > 0 ? TimeUtils::CombatFormatSeconds(secondsLeft) : "");
  // An expired offer stays open as long as it is still on sale. Until the owner removes the
  // widget, further ticks can call OnClose again.
  if (!offer->OnSale() && offer->HasExpired()) ItemModal->CloseWidget();
}

void OfferStoreItemModalController::OnBuyClicked() {
  // The purchase is started before closing, as OnClose may do anything with this widget. Without a
  // store card the click just closes the list.
  if (storeCardController) storeCardController->DoBuy();
  ItemModal->CloseWidget();
}
