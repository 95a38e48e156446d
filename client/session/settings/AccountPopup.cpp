/*
 * Builds the account popup and carries out what the player chooses in it. SetupWindow fills the
 * consent boxes, the buttons, the widget for the other faction and one button for each entry of
 * kServices. A click on a service either signs out and restarts the game, or starts linking, whose
 * result comes back through static handlers on the LoginListener. These find the popup through the
 * shared reference `linking`, since it may have closed in the meantime. Deactivation passes
 * through two questions before the account is deleted and a new user is created.
 */
#include "client/session/settings/AccountPopup.h"

#include "client/core/text/Localizer.h"
#include "client/kernel/WylLogger.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/FacebookAuthenticator.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/GoogleAuthenticator.h"
#include "client/sdk/login/GooglePlayGamesManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/User.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/LoginListener.h"
#include "client/session/NoxCriticalError.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/social/profile/SwitchUserWidget.h"
#include "client/startup/AccountSelectDataManager.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"

REGISTER_CLASS(AccountPopup, NoxPopup);

using Hux::Localizer;
using namespace Hux::Zentro;
using Color = CTAButton::StyleColor;
using Listener = ::LoginListener;

// Holds what differs between the services, so that the code for buttons and linking can be shared.
// An entry's position in kServices is also the position of its button in m_socialButtons.
struct AccountPopup::Service {
  SocialButton::ButtonType type;
  std::string_view name;  // the authenticator's name
  const char *connect, *connected;
  bool (User::*hasId)() const;
  void (*signOut)();
  bool emptyErrorMeansCanceled;  // linking fails without an error if the player has canceled it
};

// SetupWindow picks the entries by position, so Facebook must stay first and Google Play second.
// The lambdas must not capture anything, or they would not convert to the plain function pointer
// signOut.
constinit const std::array<AccountPopup::Service, 2> AccountPopup::kServices = {{
    {SocialButton::ButtonType::Facebook, FacebookAuthenticator::AuthName, "ID_AUTH_FACEBOOK_CONNECT",
     "ID_AUTH_FACEBOOK_CONNECTED", &User::HasFacebookId,
     [] {
       Hub::Find<FacebookManager>()->LogOut();
       Listener::SetPreferredAuthenticatorName("");
     },
     true},
    {SocialButton::ButtonType::GooglePlay, GoogleAuthenticator::AuthName, "ID_AUTH_GOOGLE_PLAY_CONNECT",
     "ID_AUTH_GOOGLE_PLAY_CONNECTED", &User::HasGoogleId, [] { Hub::Find<GooglePlayGamesManager>()->Logout(); }, false},
}};

// Needs the InitInfo that Open passes. It has no content and only its type is checked; without it
// the error is logged and the popup gets none of its controls.
void AccountPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "ID_ACCOUNT_TITLE");
  NoxPopup::SetupWindow();
  const auto windowInfo = Window::InitInfo();
  auto& log = WylCommon::WylLogger::GetLogger<AccountPopup>();
  if (!windowInfo || windowInfo->data.IsEmpty()) return log.Error("AccountPopup > SetupWindow > initData is missing.");
  if (!windowInfo->data.GetIf<InitInfo>()) {
    return log.Error("AccountPopup > SetupWindow > initInfo data structure missing.");
  }
  SetupConsent();
  SetupButtons();
  SetupSwitchUser();

  // Comes before the buttons are added, because AddService looks up the authenticator at once to
  // choose the button's text and whether it is enabled.
  FacebookAuthenticator::Enable();
  AddService(*FacebookContainer, kServices[0]);
  AddService(*GooglePlayContainer, kServices[1]);
}

// ---- Email consent

void AccountPopup::SetupConsent() {
  const TosManager& tos = *Hub::Instance()->TosManager;
  const std::string defaultToken = tos.GetMarketingConsentToken("default");
  const std::string ownToken = tos.GetMarketingConsentToken("pembrook");
  const std::string affiliatesToken = tos.GetMarketingConsentToken("affiliates");
  // Both texts must exist for separate consent. If only one of them does, its box stays hidden and
  // the single box asks for everything.
  m_modeGDPR = !ownToken.empty() && !affiliatesToken.empty();
  // A box without text is hidden. One that cannot be ticked only shows its text, and gets neither
  // a state nor a handler.
  const auto show = [this](CheckboxWithText& checkbox, const std::string& text, bool isTicked, bool canTick = true) {
    checkbox.Owner().SetActive(!text.empty());
    checkbox.Init(text, canTick);
    if (!canTick) return;
    // The state is set before the handler is added, so that showing the stored choice cannot send
    // it to the backend again.
    checkbox.SetState(isTicked);
    checkbox.onToggle += {this, &AccountPopup::MaybeUpdateEmailConsent};
  };
  const std::string text =
      defaultToken.empty() ? "" : Localizer::Substitute(defaultToken, "csEmail", tos.GetSupportCSEmail());
  // With separate consent this box remains as plain text above the choices, since canTick is then
  // false.
  show(*NonGDPR, text, tos.GetEmailOptin(), !m_modeGDPR);
  show(*Pembrook, m_modeGDPR ? Localizer::GetString(ownToken) : "", tos.GetEmailOptin());
  show(*Affiliates, m_modeGDPR ? Localizer::GetString(affiliatesToken) : "", tos.GetEmailOptin3P());
}

// Calls `change` on all services that store the player's email address.
static void UpdateMailProfiles(void (IUseAppboy::*change)()) {
  const Hub& hub = *Hub::Instance();
  const auto changeProfile = [&](auto* service) {
    // The managers and authenticators that do not implement IUseAppboy give null here and are
    // skipped. The lambda is generic because the two lists hold different pointer types.
    if (auto* profile = dynamic_cast<IUseAppboy*>(service)) (profile->*change)();
  };
  for (Manager* manager : hub.Managers()) changeProfile(manager);
  for (Authenticator* authenticator : hub.LoginManager->Authenticators()) changeProfile(authenticator);
}

// Ignores the new state it is given and reads the boxes instead, because both answers are always
// sent together. Without separate consent the single box counts for both. With it, Pembrook ticked
// and Affiliates not ticked gives true and false, and the mail profiles follow the first value
// alone.
void AccountPopup::MaybeUpdateEmailConsent(bool) {
  const bool opt = (m_modeGDPR ? Pembrook : NonGDPR)->IsChecked();
  const bool opt3p = m_modeGDPR ? Affiliates->IsChecked() : opt;
  const User* player = Hub::Instance()->LoginManager->LocalUser();
  // The callback does not capture the popup, so it may run after the popup has closed. The
  // captured player is only compared with the current one, never dereferenced.
  Hub::Instance()->TosManager->UpdateEmailOptin(opt, opt3p, [opt, player](bool) {
    const User* currentPlayer = Hub::Instance()->LoginManager->LocalUser();
    if (currentPlayer && currentPlayer != player) return;  // another player has signed in, and the profiles are theirs
    UpdateMailProfiles(opt ? &IUseAppboy::MaybeUpdateAppboy : &IUseAppboy::MaybeClearAppboy);
  });
}

// ---- Legal pages, and the other faction

static CTAButton* AddButton(toolkit::Widget& container, const char* text, const Hux::Action<>& onClick) {
  CTAButton* button = StyleGuide::AddCtaButton(container);
  button->SetMode(CTAButton::Mode::OneLine);
  button->SetState(text, {}, {}, CTAButton::Style::Active, Color::Secondary);
  button->SetOnClickCallback(onClick);
  return button;
}

void AccountPopup::SetupButtons() {
  AddButton(*CTAContainerL, "ID_SETTINGS_PRIVACY_POLICY", &SettingsUtils::ShowGenericPrivacyPolicy);
  AddButton(*CTAContainerR, "ID_SETTINGS_TERMS_OF_USE", &SettingsUtils::ShowGenericTermsOfUse);
  // If this returns, ResetAccountCTA stays null. That is fine for OnFingerSnap and AskToConfirm,
  // which can only be reached through that button.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::CLIENT_ACCOUNT_UNLINK)) return;
  ResetAccountCTA =
      AddButton(*ThanosButtonContainer, "ID_SETTINGS_ACCOUNT_UNLINK", {this, &AccountPopup::OnFingerSnap});
}

void AccountPopup::SetupSwitchUser() {
  const auto* accounts = Hub::Find<AccountSelectDataManager>();
  const std::string other = PlayerFaction::Opposite(LocalPlayerUtils::Faction());
  // Kept in a local variable so that the data outlives the call below, which takes a plain
  // pointer.
  const auto account = PlayerFaction::IsTehlani(other) ? accounts->TehlaniData() : accounts->KovantData();
  SwitchUserWidget::Populate(*SwitchUser, other, account.get());
}

// ---- Deactivation

void AccountPopup::AskToConfirm(const char* title, const char* text, void (AccountPopup::*onYes)()) {
  GenericModal::Open(
      {.title = title, .msg = text, .leftButtonText = "ID_YES", .rightButtonText = "ID_NO", .closingIsNo = true},
      [self = Ref<AccountPopup>(this), onYes](bool isYes) {
        // The popup may have been destroyed while the question was open.
        if (!self) return;
        if (isYes) {
          (self.Get()->*onYes)();
        } else {
          // Undoes the disabling in OnFingerSnap, whichever of the two questions was declined.
          // Closing the question counts as a no, so the button cannot stay disabled that way.
          self->ResetAccountCTA->SetButtonEnabled(true);
        }
      });
}

void AccountPopup::OnFingerSnap() {
  // Stays disabled through both questions and the deactivation, so that a second click cannot
  // start the sequence again.
  ResetAccountCTA->SetButtonEnabled(false);
  AskToConfirm("ID_ACCOUNT_UNLINK_TITLE", "ID_ACCOUNT_UNLINK_BODY", &AccountPopup::OnFingerSnapFinal);
}

void AccountPopup::OnFingerSnapFinal() {
  // This runs inside the answer to the first question, so the second one is opened a moment later
  // from a routine instead of from within that callback.
  StartRoutine([this]() -> engine::Routine {
    co_await engine::Seconds(0.05f);
    AskToConfirm("ID_ACCOUNT_UNLINK_TITLE_2", "ID_ACCOUNT_UNLINK_BODY_2", &AccountPopup::Deactivate);
  });
}

// After the first response the account is gone, so the game must restart even if the next step fails.
void AccountPopup::Deactivate() {
  // Neither callback captures the popup, so the steps after the response do not depend on it still
  // being open. The new user gets the faction of the old one.
  Hub::Instance()->LoginManager->DeactivateUID([](const std::string& error) {
    const auto fail = [](const std::string&) { WylApp::NoxCriticalError::ShowError(); };
    if (error.empty()) return SwitchUserWidget::CreateNewUser(LocalPlayerUtils::Faction(), fail);
    engine::log::Error("Could not delete the account: {}", error);
    fail(error);
  });
}

// ---- Other services

static void Restart() {
  using Modes = WylGameplay::GameModeCog;
  Modes::GetInstance()->TransitionTo(Modes::MODE_STARTUP, {}, WylGameplay::TransitionType::None);
}

// Adds the button for a service.
void AccountPopup::AddService(toolkit::Widget& container, const Service& service) {
  SocialButton* button = StyleGuide::AddSocialButton(container);
  // The index is the distance from the start of kServices, so `service` must be an element of that
  // array and not a copy. The button must be stored before ShowService, which reads it from here.
  m_socialButtons[&service - kServices.data()] = button;
  // Capturing the service by reference is fine because kServices lives as long as the program. The
  // popup does not, so it is held by a Ref and checked.
  button->Init(service.type, "", [self = Ref<AccountPopup>(this), &service] {
    if (self) self->OnServiceClicked(service);
  });
  ShowService(service);
}

// Shows a service as connected only if its authenticator is signed in and the player's account
// also has an id for it. Signed in to Facebook but without a Facebook id, the button still offers
// to connect.
void AccountPopup::ShowService(const Service& service) {
  const Authenticator* authenticator = Hub::Instance()->LoginManager->GetAuthenticator(service.name);
  const User* user = Hub::Instance()->LoginManager->LocalUser();
  const bool isConnected = authenticator && authenticator->IsLoggedIn() && user && (user->*service.hasId)();
  SocialButton& button = *m_socialButtons[&service - kServices.data()];
  button.SetText(isConnected ? service.connected : service.connect);
  // Also enables the button again after linking, for which OnServiceClicked has disabled it. The
  // handlers of a result therefore have to come through here.
  button.SetButtonEnabled(authenticator != nullptr);
}

void AccountPopup::OnServiceClicked(const Service& service) {
  LoginManager& logins = *Hub::Instance()->LoginManager;
  const Authenticator* authenticator = logins.GetAuthenticator(service.name);
  if (!authenticator) {
    if (service.type == SocialButton::ButtonType::Facebook) {
      WylCommon::WylLogger::GetLogger<AccountPopup>().Error("Facebook authenticator is null!!");
    }
    return;
  }
  if (authenticator->IsLoggedIn()) {
    service.signOut();
    return Restart();
  }
  m_socialButtons[&service - kServices.data()]->SetButtonEnabled(false);  // until the service has answered
  // The flag is static and outlives an attempt, so it is cleared before each new one.
  if (service.type == SocialButton::ButtonType::GooglePlay) GoogleAuthenticator::Cancelled.Set(false);
  EndLink();  // so that nothing is subscribed twice
  // Set, like the subscriptions below, before Link is called, so that a result that arrives at
  // once still finds the popup.
  linking = this;
  Listener& login = *Listener::Instance();
  login.onLinkSuccess += &AccountPopup::OnAuthLinkSuccess;
  login.onLinkAlreadyLinked += &AccountPopup::OnAuthLinkAlreadyLinked;
  login.onLinkFailed += &AccountPopup::OnAuthLinkFailure;
  logins.Link(std::string(service.name));
}

// Unsubscribes from the results of linking, and returns the popup that waited for one; null if it has closed.
AccountPopup* AccountPopup::EndLink() {
  // Any result removes all three handlers, since only one of them is expected per attempt.
  // OnServiceClicked also calls this when nothing is subscribed yet.
  Listener& login = *Listener::Instance();
  login.onLinkSuccess -= &AccountPopup::OnAuthLinkSuccess;
  login.onLinkAlreadyLinked -= &AccountPopup::OnAuthLinkAlreadyLinked;
  login.onLinkFailed -= &AccountPopup::OnAuthLinkFailure;
  return linking.Get();
}

// The button is found by the authenticator's name. The mail profiles are updated even if no
// service has that name.
void AccountPopup::ShowLinked(const std::string& name) {
  for (const Service& service : kServices) {
    if (service.name == name) ShowService(service);
  }
  UpdateMailProfiles(&IUseAppboy::MaybeUpdateAppboy);
}

void AccountPopup::OnAuthLinkSuccess(const std::string& name) {
  // If the popup has closed, the result only ends the subscription.
  if (AccountPopup* popup = EndLink()) popup->ShowLinked(name);
}

// Reached from the listener and also from OnAuthLinkFailure, so it ends the subscription itself.
// The player may then switch to the account that the service is already linked to.
void AccountPopup::OnAuthLinkAlreadyLinked(const std::string& name) {
  AccountPopup* popup = EndLink();
  if (!popup) return;
  popup->ShowLinked(name);
  GenericModal::Open({.title = "ID_AUTH_LINK_ALREADY_LINKED_TITLE",
                      .msg = "ID_AUTH_LINK_ALREADY_LINKED",
                      .leftButtonText = "ID_YES",
                      .rightButtonText = "ID_NO"},
                     [name](bool isYes) {
                       if (!isYes) return;
                       // Must be set before the restart, which leaves the current mode. The name
                       // is captured by value because the answer comes after this function has
                       // returned.
                       Listener::SetPreferredAuthenticatorName(name);
                       Restart();
                     });
}

void AccountPopup::OnAuthLinkFailure(const std::string& name, const std::string& error) {
  // Checked first, because this error leads to a question instead of a failure message, and the
  // function called here does its own EndLink.
  if (error == Hub::ERROR_LINK_ALREADY_LINKED) return OnAuthLinkAlreadyLinked(name);
  AccountPopup* popup = EndLink();
  // Comes before the check for the popup, so the profiles are updated even if it has closed.
  UpdateMailProfiles(&IUseAppboy::MaybeUpdateAppboy);
  if (!popup) return;
  for (const Service& service : kServices) {
    if (service.name != name) continue;
    popup->ShowService(service);
    // Facebook with an empty error counts as canceled, so the button is restored without a
    // message. Google Play with an empty error still reaches the message below.
    if (error.empty() && service.emptyErrorMeansCanceled) return;
  }
  GenericModal::Open({.title = "ID_FATAL_ERROR_HEADLINER", .msg = "ID_AUTH_LINK_FAILED"});
}
