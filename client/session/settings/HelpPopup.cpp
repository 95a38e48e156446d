/*
 * Fills the support popup and shows its mail button only if a support address exists, which is why
 * OnWrite can build the mailto link without testing for an empty address.
 */
#include "client/session/settings/HelpPopup.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/services/URLManager.h"

REGISTER_CLASS(HelpPopup, NoxPopup);

using Hux::Zentro::Hub;

void HelpPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "ID_SETTINGS_SUPPORT");
  NoxPopup::SetupWindow();
  WriteButton->SetActive(!Hub::Instance()->TosManager->GetSupportCSEmail().empty());
}

void HelpPopup::OnWrite() {
  const Hub& hub = *Hub::Instance();
  hub.URLManager->HandleUrl("mailto:" + hub.TosManager->GetSupportCSEmail(), "options.support");
}
