/*
 * Shows the credits as one scrolling list. SetupWindow mounts the view on the popup, and the
 * view's Render walks the credits in the balance data, adding a header row for each section and
 * then a row for each of its names.
 */
#include "client/session/settings/CreditsPopup.h"

#include "client/rules/data/BalanceDataFacade.h"
#include "client/ui/kit/ReactHost.h"
#include "client/ui/kit/ScrollViewComponent.h"

REGISTER_CLASS(CreditsPopup, NoxPopup);

void CreditsPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "ID_SETTINGS_CREDITS");
  ReactHost::Render(*this, ReactHost::Element<CreditsPopupControllerView>("CreditsPopupView",
                                                                          "UI/SharedComponents/CreditsWidget", {}));
  NoxPopup::SetupWindow();
}

ReactiveViewLayer::ElementPtr CreditsPopupControllerView::Render() {
  auto root = GetComponentRoot();
  auto list =
      root->Add(Bind("ScrollContainer"))
          ->Add(Element<ScrollViewComponent>(
              "Scroller", {.elementSize = kRowHeight, .width = kScrollerViewWidth, .height = kScrollViewHeight}));
  // One counter runs through headers and names, so rows get different keys even when a name is
  // listed twice. A section with two names takes 0, 1 and 2, and the next header takes 3.
  int row = 0;
  const auto add = [&](const char* piece, const std::string& text) {
    const std::string path = std::string("UI/SharedComponents/") + piece;
    list->Add(Prefab(std::to_string(row++), path, GOP().SetLabelText(text), Flags::PooledUI));
  };
  for (const auto& [title, names] : BalanceDataFacade::Instance().balancedata->credits) {
    add("CreditsHeader", title);
    for (const std::string& name : names) add("CreditsName", name);
  }
  return root;
}
