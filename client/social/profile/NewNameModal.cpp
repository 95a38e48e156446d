/*
 * Runs the dialog in which a player changes their name. SetupWindow reads the user's current name
 * and whether the change is free, and ShowButton uses both to update the button as the text
 * changes. OnConfirm checks the input and the price, then sends the request; OnReply shows an
 * error or finishes. Finish closes the window and reports the new name, or "" if it is unchanged.
 */
#include "client/social/profile/NewNameModal.h"

#include "client/fx/AudioClick.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(NewNameModal, NoxModal);

using Hux::Zentro::Hub;
using Hux::Zentro::LoginManager;

static std::vector<RedeemerObject> RenamePrice() {
  return RedeemerObject::FromRedeemerString(BalanceDataFacade::Instance().global_values().PlayerRenameCost);
}

// Until the player has chosen a name, suggests the one from the platform's game service.
static std::string SuggestedName(const LoginManager& login) {
  // Relies on the caller, SetupWindow, having checked that there is a local user.
  const Hux::Zentro::User& user = *login.LocalUser();
  const auto* center = login.GetAuthenticator("gamecenter");
  const bool isKnownThere = user.NumNames == 1 && center && center->IsLoggedIn() && login.AuthData();
  const std::string name = isKnownThere ? login.AuthData()->Name() : "";
  return name.empty() ? user.Name : name;
}

Hux::WindowInfoPtr NewNameModal::Open(const OnClosed& onClosed) { return Show<NewNameModal>(onClosed); }

void NewNameModal::SetupWindow() {
  NoxModal::SetupWindow();
  button = StyleGuide::AddCtaButton(*ButtonContainer);
  button->SetOnClickCallback({this, &NewNameModal::OnConfirm});
  InputField->onChange += {this, &NewNameModal::ShowButton};
  InputField->onSubmit += {this, &NewNameModal::OnConfirm};
  Errors->Owner().SetActive(false);
  const Hub* hub = Hub::Instance();
  if (!hub || !hub->LoginManager->LocalUser()) return;
  const Hux::Zentro::User& user = *hub->LoginManager->LocalUser();
  // With NumNames 1 the change is free; from 2 on it costs RenamePrice.
  freeRename = user.NumNames < 2;
  currentName = user.Name;
  InputField->SetDefaultText(currentName);
  InputField->SetValue(SuggestedName(*hub->LoginManager));
  InputField->SetFocus(true);
  // Must follow the assignments above, because it compares the input with currentName and reads
  // freeRename.
  ShowButton();
}

void NewNameModal::ShowButton() {
  using enum CTAButton::Mode;
  const std::string& name = InputField->Value();
  const auto style = name.empty() ? CTAButton::Style::Disabled : CTAButton::Style::Active;
  const bool isNew = !name.empty() && name != currentName;
  // The price stays empty for a free, empty or unchanged name. The button then has one line, or
  // two with "ID_FREE".
  const std::vector<RedeemerObject> price = isNew && !freeRename ? RenamePrice() : std::vector<RedeemerObject>();
  std::string note = isNew && freeRename ? "ID_FREE" : "", icon;
  if (!price.empty()) {
    const RedeemerObject& firstCost = price.front();
    const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(firstCost.data, {});
    // Only the first cost is shown: a quantity of 500 gives the note "500", with an icon if the
    // good is known. OnConfirm verifies the whole price.
    note = std::to_string(firstCost.quantity);
    if (good) icon = good->IconPath(LocalPlayerUtils::Faction());
  }
  button->SetMode(note.empty() ? OneLine : icon.empty() ? TwoLines : TwoLinesWithIcon);
  button->SetState("ID_CONFIRM", note, icon, style);
  button->SetDisableAudio(!price.empty());  // paying has a sound of its own
}

void NewNameModal::OnConfirm() {
  const std::string name = InputField->Value();
  // isBusy blocks a second request while the first is pending, for example when submit and button
  // are both pressed.
  if (name.empty() || isBusy || GetState() != State::Open) return;
  if (name == currentName) return Finish("");
  if (!freeRename && !ClientRedeemerService::Instance().VerifySpend(RenamePrice())) {
    AudioError::Play();
    CloseWindow();
    return StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
  }
  isBusy = true;
  // The reply carries just an error text, so the name has to be kept for OnReply.
  requestedName = name;
  AudioSpend::Play();
  Hub::Instance()->LoginManager->SetName(name, /*assignUnique=*/false, {this, &NewNameModal::OnReply});
}

void NewNameModal::OnReply(const std::string& error) {
  isBusy = false;
  Errors->Owner().SetActive(!error.empty());
  Errors->SetText(error);
  // The window stays open after an error, and with isBusy cleared the player can try again.
  if (!error.empty()) return;
  ReactiveViewLayer::Dispatcher::Dispatch(PlayerRenamed{});
  Finish(requestedName);
}

void NewNameModal::Finish(const std::string& newName) {
  // The window may have closed while the request was pending. The rename has been announced by
  // then, but onClosed isn't called.
  if (GetState() != State::Open) return;
  // Fetch the callback before closing, since it belongs to the window's data. It runs last, when
  // CloseWindow has already been called.
  const auto onClosed = InitData<OnClosed>();
  CloseWindow();
  if (onClosed) onClosed(newName);
}

void NewNameModal::OnTerms() { SettingsUtils::ShowGenericTermsOfUse(); }
void NewNameModal::OnPrivacy() { SettingsUtils::ShowGenericPrivacyPolicy(); }
