/*
 * Shows a list of goods in a modal, filled either from an offer with its card controller or from a
 * plain list. The Open overloads only pack their arguments into one of two structs; SetupWindow
 * later unpacks it and initializes the body to match.
 */
#include "client/store/OfferItemModalWindow.h"

#include "client/store/OfferItemModalWidget.h"

REGISTER_CLASS(OfferItemModalWindow, NoxModal);

Hux::WindowInfoPtr OfferItemModalWindow::Open(const Offer& offer, OfferStoreCardController& storeCardController,
                                              bool useFinder) {
  return Show<OfferItemModalWindow>(OfferInitInfo{offer, &storeCardController, useFinder});
}

Hux::WindowInfoPtr OfferItemModalWindow::Open(const ItemListInitInfo& info) { return Show<OfferItemModalWindow>(info); }

Hux::WindowInfoPtr OfferItemModalWindow::Open(const std::string& title, const Items& items, bool useFinder,
                                              const std::string& subtitle, const std::string& discount,
                                              bool showOkayButton) {
  // The description stays empty here, as this overload has no argument for it.
  return Open({.title = title,
               .subtitle = subtitle,
               .discount = discount,
               .showOkayButton = showOkayButton,
               .items = items,
               .useFinder = useFinder});
}

void OfferItemModalWindow::SetupWindow() {
  const auto info = InitInfo();
  // GetIf gives null for a struct of the other type, so the type that was passed to Show decides
  // which branch fills the body.
  if (const auto* offerInfo = info ? info->data.GetIf<OfferInitInfo>() : nullptr) {
    Body->Initialize(offerInfo->offer, offerInfo->storeCardController, offerInfo->useFinder);
  } else if (const auto* list = info ? info->data.GetIf<ItemListInitInfo>() : nullptr) {
    Body->Initialize(list->title, list->items, list->subtitle, list->discount, list->showOkayButton, list->useFinder);
    Body->SetDescriptiveText(list->description);
  }
  Body->OnClose = {this, &OfferItemModalWindow::Close};
  NoxModal::SetupWindow();
}
