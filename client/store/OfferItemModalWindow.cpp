#include "client/store/OfferItemModalWindow.h"

#include "client/ui/kit/GenericModal.h"

Hux::WindowInfoPtr OfferItemModalWindow::Open(const ItemListInitInfo& info) {
  const std::string& text = info.subtitle.empty() ? info.description : info.subtitle;
  GenericModal::Open({.title = info.title, .msg = text, .leftButtonText = "ID_UI_OKAY", .rewards = info.items});
  return {};
}

Hux::WindowInfoPtr OfferItemModalWindow::Open(const std::string& title, const Items& items, bool useFinder,
                                              const std::string& subtitle, const std::string& discount,
                                              bool showOkayButton) {
  return Open({.title = title,
               .subtitle = subtitle,
               .discount = discount,
               .showOkayButton = showOkayButton,
               .items = items,
               .useFinder = useFinder});
}
