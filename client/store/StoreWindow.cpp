#include "client/store/StoreWindow.h"

#include "client/session/FeatureKillManager.h"

// Its strip of cards is still to come, and the feature hidden until then.
void StoreWindow::Open(bool /*debugMode*/, StoreTab /*defaultTab*/) { FeatureKillManager::DisabledUI(); }

void StoreWindow::PanToCurrency() { Open(false, StoreTab::Currency); }

void StoreWindow::SetupWindow() { NoxPopup::SetupWindow(); }
void StoreWindow::TeardownWindow() { NoxPopup::TeardownWindow(); }
