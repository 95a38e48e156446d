/*
 * Fills the legal popup and forwards its buttons to SettingsUtils. SetupWindow checks the window's
 * data first, then uses the links held by TosManager to decide whether the optional button appears
 * and what it says.
 */
#include "client/session/settings/LegalPopup.h"

#include "client/core/runtime/Version.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/TosManager.h"
#include "client/session/settings/SettingsUtils.h"

REGISTER_CLASS(LegalPopup, NoxPopup);

void LegalPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "ID_SETTINGS_LEGAL");
  NoxPopup::SetupWindow();
  const auto windowInfo = Window::InitInfo();
  auto& log = WylCommon::WylLogger::GetLogger<LegalPopup>();
  if (!windowInfo || windowInfo->data.IsEmpty()) return log.Error("LegalPopup > SetupWindow > initData is missing.");
  if (!windowInfo->data.GetIf<InitInfo>())
    return log.Error("LegalPopup > SetupWindow > initInfo data structure missing.");
  const auto& tos = *Hux::Zentro::Hub::Instance()->TosManager;
  const bool hasDontSellInfo = !tos.GetDontSellInfoLink().empty();
  OptionalButton->SetActive(hasDontSellInfo || !tos.GetFurtherNoticeLink().empty());
  // One button serves two links. The do-not-sell text wins when both exist, although OnOptional
  // then opens both pages. With neither link the text is still set, but the button is inactive.
  PrimaryLabel->SetText(hasDontSellInfo ? "ID_SETTINGS_DONT_SELL_INFO" : "ID_SETTINGS_FURTHER_NOTICE");
  ClientInfo->SetText("cl: " + Hux::Version::GetVersion());
}

void LegalPopup::OnTerms() { SettingsUtils::ShowTermsOfUse(); }
void LegalPopup::OnPrivacy() { SettingsUtils::ShowPrivacyPolicy(); }
void LegalPopup::OnAdChoices() { SettingsUtils::ShowAdChoices(); }
void LegalPopup::OnAttributions() { SettingsUtils::ShowAttributions(); }
void LegalPopup::OnOptional() {
  SettingsUtils::ShowFurtherNotice();
  SettingsUtils::ShowDontSellInfo();
}
