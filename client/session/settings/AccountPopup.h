#pragma once

#include <array>
#include <string>

#include "client/session/settings/SocialButton.h"
#include "client/ui/kit/CheckboxWithText.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxPopup.h"

// The player's account: email consent, linked services, the player's account in the other faction, and deactivation.
class AccountPopup : public NoxPopup {
 public:
  struct InitInfo {};

  static void Open() { Show<AccountPopup>(InitInfo{}, ""); }

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&AccountPopup::NonGDPR, &AccountPopup::Pembrook, &AccountPopup::Affiliates, &AccountPopup::FacebookContainer,
           &AccountPopup::GooglePlayContainer, &AccountPopup::SwitchUser, &AccountPopup::CTAContainerL,
           &AccountPopup::CTAContainerR, &AccountPopup::ThanosButtonContainer>(type);
  }

 private:
  // Email consent
  void SetupConsent();
  void MaybeUpdateEmailConsent(bool);

  void SetupButtons();
  void SetupSwitchUser();

  // Deactivation, which the player must confirm twice
  void OnFingerSnap();
  void OnFingerSnapFinal();
  void Deactivate();
  void AskToConfirm(const char* title, const char* text, void (AccountPopup::*onYes)());

  // Services with which the player can sign in
  struct Service;
  static const std::array<Service, 2> kServices;
  void AddService(toolkit::Widget& container, const Service& service);
  void ShowService(const Service& service);
  void OnServiceClicked(const Service& service);
  void ShowLinked(const std::string& authenticatorName);

  template <class T>
  using Ref = engine::Ref<T>;

  // The first result of linking ends the subscription, and is ignored if the popup has closed.
  static void OnAuthLinkSuccess(const std::string& authenticatorName);
  static void OnAuthLinkAlreadyLinked(const std::string& authenticatorName);
  static void OnAuthLinkFailure(const std::string& authenticatorName, const std::string& error);
  static AccountPopup* EndLink();
  static inline Ref<AccountPopup> linking;  // the popup that waits for a result

  Ref<CheckboxWithText> NonGDPR, Pembrook, Affiliates;
  Ref<toolkit::Widget> FacebookContainer, GooglePlayContainer, CTAContainerL, CTAContainerR, ThanosButtonContainer;
  Ref<engine::SceneObject> SwitchUser;
  std::array<Ref<SocialButton>, 2> m_socialButtons;  // one for each service
  Ref<CTAButton> ResetAccountCTA;                    // null if the backend does not allow deactivation
  bool m_modeGDPR = false;                           // emails from affiliates require separate consent
};
