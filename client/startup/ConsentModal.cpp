/*
 * Builds the page from the messages in InitInfo: those with a token become rows of text, the
 * others become link buttons. Rows with a checkbox are collected in consentCheckboxes, and each
 * toggle makes RefreshButton test them all. OnAccept closes the window and then runs the callback.
 */
#include "client/startup/ConsentModal.h"

#include <algorithm>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/URLManager.h"
#include "client/ui/kit/StyleGuide.h"

namespace WylApp {

REGISTER_CLASS(ConsentModal, NoxModal);

using Hux::Zentro::Hub;

void ConsentModal::SetupWindow() {
  const auto info = InitData<InitInfo>();
  callback = info.callback;
  Title->SetText("ID_CONSENT_TITLE");
  button = AddButton(*CtaGrid, {"ID_CONSENT_BUTTON", {}, {}}, {this, &ConsentModal::OnAccept});
  CtaGrid->Reposition();
  const auto& tos = *Hub::Instance()->TosManager;
  for (const auto& message : info.messages) {
    if (message.Token) {
      AddMessage(*message.Token, message.Ack);
      // The link flags of a message that has a token are ignored.
      continue;
    }
    if (message.PPLink) AddLink("ID_CONSENT_VIEW_PP", tos.GetPrivacyPolicyLink(), "consent.privacy");
    if (message.CPLink) AddLink("ID_CONSENT_VIEW_CP", tos.GetCookiePolicyLink(), "consent.cookie");
    if (message.TOSLink) AddLink("ID_CONSENT_VIEW_TOS", tos.GetToSLink(), "consent.tos");
  }
  // Without checkboxes the button is enabled at once, since all_of is true for an empty list.
  RefreshButton();
  NoxModal::SetupWindow();
}

void ConsentModal::AddMessage(const std::string& token, bool hasCheckbox) {
  auto* row = Hux::Util::AddChild(ContentGrid.Get(), CheckBoxWithTextPrefab)->Get<CheckboxWithText>();
  row->Init(Hux::Localizer::GetString(token), hasCheckbox, ScrollView.Get());
  if (!hasCheckbox) return;
  row->onToggle += {this, &ConsentModal::OnToggle};
  consentCheckboxes.emplace_back(row);
}

void ConsentModal::AddLink(const char* label, const std::string& url, const char* from) {
  if (url.empty()) return;
  CTAButton* link = StyleGuide::AddCtaButton(*TabGrid);
  link->SetDimensions(282, 58);
  link->SetMode(CTAButton::Mode::OneLine);
  link->SetState(label, {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  // The click comes long after this call, so the url is copied. `from` is kept as a bare pointer
  // and must outlive the button, as the string literals in SetupWindow do.
  link->SetOnClickCallback([url, from] { Hub::Instance()->URLManager->HandleUrl(url, from); });
}

void ConsentModal::RefreshButton() {
  const bool isReady = std::ranges::all_of(consentCheckboxes, [](const auto& box) { return box->IsChecked(); });
  button->SetStyle(isReady ? CTAButton::Style::Active : CTAButton::Style::Disabled, CTAButton::StyleColor::Primary);
  button->SetButtonEnabled(isReady);
}

void ConsentModal::OnAccept() {
  // A toggle after this point would call RefreshButton, which could enable the button again.
  for (const auto& box : consentCheckboxes) box->onToggle -= {this, &ConsentModal::OnToggle};
  button->SetStyle(CTAButton::Style::Disabled, CTAButton::StyleColor::Primary);
  button->SetButtonEnabled(false);  // a second tap may be on its way
  CloseWindow();
  callback();
}

}  // namespace WylApp
