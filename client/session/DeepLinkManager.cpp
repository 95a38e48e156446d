/*
 * Splits an action at its first bar and picks the screen by the part before it; only the store
 * uses a second part. Actions and tabs that aren't known are logged and open nothing.
 */
#include "client/session/DeepLinkManager.h"

#include <map>

#include "client/kernel/WylLogger.h"
#include "client/progression/events/EventCenterPopup.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/leaderboards/LBOverviewPopup.h"
#include "client/store/StoreWindow.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

static WylCommon::WylLogger& DeepLinkLog() { return WylCommon::WylLogger::GetLogger<DeepLinkManager>(); }

void DeepLinkManager::DoAction(std::string_view action) {
  std::string_view rest = action;
  // Also moves `rest` past the bar: "store|gachas" gives the screen "store" and leaves "gachas".
  const std::string_view screen = engine::TakeUntil('|', rest);
  if (screen == "leaderboards") {
    HandleLeaderboard();
  } else if (screen == "events") {
    HandleEvents();
  } else if (screen != "store") {
    // Logs the whole action, not just the screen, so that the parameters can be seen too.
    DeepLinkLog().Error("No deep link handler for action= {0}", action);
  } else if (action.size() == screen.size()) {
    DeepLinkLog().Error("Cannot open Store page without tab parameter.");
  } else {
    HandleStore(engine::TakeUntil('|', rest));
  }
}

void DeepLinkManager::HandleLeaderboard() {
  // Does nothing, and logs nothing, while the feature is switched off.
  if (FeatureKillManager::IsFeatureActive(FeatureKillManager::LEADERBOARDS_V2)) LBOverviewPopup::Open();
}

void DeepLinkManager::HandleEvents() { EventCenterPopup::Open(false); }

void DeepLinkManager::HandleStore(std::string_view tab) {
  static const std::map<std::string_view, StoreTab> tabs = {
      {"offers", StoreTab::Offers}, {"daily_deals", StoreTab::DailyDeals}, {"gachas", StoreTab::Recruits},
      {"items", StoreTab::Items},   {"honor", StoreTab::HonorStore},       {"social", StoreTab::AllianceStore}};
  if (const StoreTab* storeTab = engine::FindByKey(tabs, tab)) {
    StoreWindow::Open(/*debugMode=*/false, *storeTab);
  } else {
    DeepLinkLog().Error("No support for store tab= {0}", tab);
  }
}
