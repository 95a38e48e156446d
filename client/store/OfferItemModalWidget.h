/*
 * Declares a list of goods that works by itself and a controller that turns it into a purchase
 * dialog. The list owns the labels and the button and knows nothing of prices; the controller
 * drives it through the public setters and InitCta. Creating the list for an offer attaches the
 * controller, so callers only need to deal with the list.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/store/cards/OfferStoreCardController.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/view/Listening.h"
#include "toolkit/scroll/ScrollView.h"

// A scrollable list of goods, with an optional description, timer and button.
class OfferItemModalWidget : public engine::Component {
 public:
  using Items = std::vector<RedeemerObject>;
  using Offer = std::shared_ptr<const Hux::Zentro::Offer>;

  // May be called more than once, and is skipped if empty, in which case the widget stays open.
  Hux::Action<> OnClose;  // called when the widget should be closed

  // An empty `discount` hides the discount badge. Without `showOkayButton` there is no button
  // until InitCta is called.
  void Initialize(const std::string& title, const Items& items, const std::string& subtitle,
                  const std::string& discount, bool showOkayButton, bool useFinder);
  void Initialize(const Offer& offer, const engine::Ref<OfferStoreCardController>& storeCardController, bool useFinder);
  // Returns the one button, created on demand, without a text or callback of its own.
  CTAButton& InitCta();
  // An empty text hides the label; the same holds for SetDescriptiveText.
  void SetDurationText(std::string_view duration);
  void SetDescriptiveText(std::string_view text);
  void CloseWidget();

  static void describe(auto& type) {
    using Self = OfferItemModalWidget;
    type.field("title", &Self::Title).ref("TitleBar/Label1");
    type.field("subtitle", &Self::Subtitle).ref("TitleBar/Label2");
    type.field("discount", &Self::DiscountContainer).ref("TitleBar/Discount");
    type.field("discountLabel", &Self::DiscountLabel).ref("TitleBar/Discount/Label1");
    type.field("grid", &Self::Grid).ref("ScrollView/Grid");
    Fields<&Self::LabelTimer, &Self::Description, &Self::ScrollArea, &Self::ScrollView, &Self::CTAButtonContainer>(
        type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void InitItems(const Items& items, bool useFinder);
  void InitItem(const RedeemerObject& item, bool useFinder);

  Ref<toolkit::Label> Title, Subtitle, DiscountLabel, LabelTimer, Description;
  Ref<toolkit::Widget> DiscountContainer, Grid, ScrollArea, CTAButtonContainer;
  Ref<toolkit::ScrollView> ScrollView;
  // Left out of describe because InitCta creates it at run time; null until then.
  Ref<CTAButton> CtaButton;
};

// Lets the player buy the offer whose goods the OfferItemModalWidget on the same object lists. The purchase itself is
// made by the store card that opened the list.
class OfferStoreItemModalController : public engine::Component, public Hux::Listening {
 public:
  using Offer = OfferItemModalWidget::Offer;

  // Stores its arguments before the first Tick, which already uses the offer and the list.
  void Initialize(const Offer& offer, OfferItemModalWidget& itemModal,
                  const engine::Ref<OfferStoreCardController>& storeCardController);

 private:
  void ShowPrice(CTAButton& button) const;
  void Tick();
  void OnBuyClicked();

  // Shared ownership keeps the offer alive for Tick and ShowPrice while the list is open.
  Offer offer;
  engine::Ref<OfferItemModalWidget> ItemModal;
  // May be null, so it is tested before the purchase.
  engine::Ref<OfferStoreCardController> storeCardController;
};
