/*
 * Composes the announcements anew in each Render, placing them relative to the edges of the
 * screen. What is shown depends on the menu's visibility flags, the ticker store and the session.
 * The session is not read through a store, so a listener marks the view dirty when maintenance is
 * announced.
 */
#include "client/ui/hud/Announcements.h"

#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/session/LoginListener.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/ui/hud/SocialNotif.h"
#include "client/ui/hud/tickers/PersistentTickerUI.h"

// The backend can name a special text; otherwise the usual one is shown.
static std::string MaintenanceMessage() {
  // This is the key of a text, not the text itself.
  const std::string& message = Hux::Zentro::Hub::Instance()->LoginManager->SoftMaintenanceMsg();
  return Hux::Localizer::HasString(message) ? message : "ID_MAINTENANCE_TOASTER";
}

ReactiveViewLayer::ElementPtr Announcements::Render() {
  constexpr float kBesideHarvest = -20;  // centered between the counters of a harvest and the coins
  auto root = GetComponentRoot();
  root->Add(Element<SocialNotif>("SocialNotif", "UI/SharedComponents/HUD/SocialNotif",
                                 GOP().SetLocalPosition({screen->RightWithSafeZone(), screen->Top() - 150, 0})));
  // Without a ticker the element is left out. The visibility flag merely deactivates it, so it
  // stays in the hierarchy.
  if (tickers_->currentlyShowingTicker()) {
    root->Add(Element<PersistentTickerUI>("PersistentTickerUI", "UI/SharedComponents/HUD/PersistentTickerUI",
                                          GOP()
                                              .SetActive(menu_->IsFlagSet(HUDVisibilityFlags::PersistentTickerUI))
                                              .SetLocalPosition({kBesideHarvest, screen->Top() - 44, 0})));
  }
  const auto session = WylApp::NetZentroFusionCog::GetInstance();
  if (menu_->IsFlagSet(HUDVisibilityFlags::SystemMessage) && session && session->SoftMaintenance()) {
    // The label is bound on the added prefab, not on the root, because it is part of that prefab.
    root->Add(Prefab("SystemMessageDisplay", "UI/SharedComponents/HUD/SystemMessageDisplay",
                     GOP().SetLocalPosition({0, screen->Top() - 100, 0})))
        ->Add(Bind("Label", GOP().SetLabelText(MaintenanceMessage())));
  }
  return root;
}

void Announcements::ComponentDidMount() {
  Listen(LoginListener::Instance()->onSoftMaintenance, &Announcements::OnSoftMaintenance);
}
