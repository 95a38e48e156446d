/*
 * Ties the TECH_ORDER building to the scholars' order window and tells the reactive view layer
 * when that window closes.
 */
#include "client/economy/techtree/TechTreeOrdersPopup.h"

#include "client/economy/techtree/TechTreeActions.h"
#include "client/region/BuildingWindow.h"
#include "client/rules/data/BuildingRows.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(TechTreeOrdersPopup, TradingPostPopup);

static const BuildingWindow orders(BuildingConfig::TECH_ORDER, GameElement::TECHTREEORDER,
                                   [](const std::shared_ptr<BuildingData>& it) { TechTreeOrdersPopup::Open(it); });

void TechTreeOrdersPopup::TeardownWindow() {
  ReactiveViewLayer::Dispatcher::Dispatch(TechOrderWindowClosed{});
  // The override replaces the base teardown, so it has to call it.
  TradingPostPopup::TeardownWindow();
}
