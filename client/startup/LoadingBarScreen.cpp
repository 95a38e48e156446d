/*
 * Shows the loading screen in stages. SetupWindow reads the InitInfo, hides the parts and starts
 * Reveal, which waits briefly and then shows either the picture for a new player or the account
 * card. Meanwhile OnUpdate fetches the progress from the parent each frame. Reopen repeats the
 * setup with other data, and DissolveScreenAndClose fades the parts before it closes the window.
 * Switching the faction is only requested here; the results travel as dispatched actions.
 */
#include "client/startup/LoadingBarScreen.h"

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/User.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/startup/ProgressCog.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "toolkit/motion/Tweens.h"

namespace WylApp {

REGISTER_CLASS(LoadingBarScreen, Hux::Window);

using engine::SceneObject;
using Hux::Localizer;
using Hux::Zentro::Hub;
using toolkit::AlphaTween;

static constexpr float kSecondsUntilReveal = 0.3f, kRevealSeconds = 1;

// Activates the object first, because HidePart may have switched it off. The fade starts from the
// alpha that the part has now, which the setup has set to 0.
static void FadeIn(toolkit::Widget& part) {
  part.Owner().SetActive(true);
  AlphaTween::Begin(part.Owner(), kRevealSeconds, 1);
}

static void HidePart(toolkit::Widget& part) {
  part.SetAlpha(0);
  part.Owner().SetActive(false);
}

// ---- The window

void LoadingBarScreen::SetupWindow() {
  Window::SetupWindow();
  // If this or the check of initData fails, the error is logged but the setup goes on: the tip
  // appears, and Reveal ends early if initInfo is null.
  initInfo = Window::InitInfo<LoadingBarScreen::InitInfo>();
  if (!Info() || !Info()->initData) {
    engine::log::Error("LoadingBarScreen > SetupWindow > initData is missing.");
  } else if (!initInfo) {
    engine::log::Error("LoadingBarScreen > SetupWindow > initInfo data structure missing.");
  } else {
    // Reveal makes just one of these two pictures opaque. Without the reset, reopening the screen
    // for another kind of player could leave both visible.
    installBackgroundImage->SetAlpha(0);
    bootBackgroundImage->SetAlpha(0);
    mainTitle->SetAlpha(0);
    HidePart(*rebootSelect);
    HidePart(*loadingBarAndSpinner);
    mainSpinner->Owner().SetActive(true);
    accountSelectBox->Owner().SetActive(!initInfo->isNewUser);
  }
  labelGameTip->Owner().SetActive(true);
  labelGameTip->SetText(Localizer::GetString(ChooseTip()));
  // After Reopen, an earlier Reveal may still be waiting. It is stopped so that the two don't both
  // show their parts.
  StopRoutine(reveal_);
  reveal_ = StartRoutine(Reveal());
}

// The new data must be stored before SetupWindow, which reads it from there. The window needs to
// have been opened, because Info() is used unchecked.
void LoadingBarScreen::Reopen(const std::shared_ptr<struct InitInfo>& info) {
  Info()->initData = info;
  SetupWindow();
}

void LoadingBarScreen::OnUpdate() {
  if (initInfo && accountSelectBox) accountSelectBox->UpdateProgress(initInfo->parent.Progress());
}

engine::Routine LoadingBarScreen::Reveal() {
  co_await engine::Seconds(kSecondsUntilReveal);
  if (!initInfo) co_return;
  // The spinner and the bar share a parent, which fades in below. Switching off the bar leaves
  // just the spinner.
  loadingBar->Owner().SetActive(false);
  if (initInfo->isNewUser) {
    ShowNewPlayer();
  } else {
    ShowReturningPlayer();
  }
  FadeIn(*mainTitle);
  FadeIn(*loadingBarAndSpinner);
  // Comes after the background has become opaque, so that there is a picture when the logo goes.
  ReactiveViewLayer::Dispatcher::Dispatch(ProgressHideSplashLogo());
}

void LoadingBarScreen::ShowNewPlayer() {
  labelGameTip->Owner().SetActive(false);
  installBackgroundImage->SetAlpha(1);
}

void LoadingBarScreen::ShowReturningPlayer() {
  bootBackgroundImage->SetAlpha(1);
  accountSelectBox->Init({this, &LoadingBarScreen::CreateNewUser}, /*loadingFactionData=*/true);
  if (!initInfo->parent.CanSwitchAccounts()) accountSelectBox->HideButton();
  ShowAccount();
}

// Also works while another window covers this screen, which would otherwise reappear when that window closes.
void LoadingBarScreen::DissolveScreenAndClose(float fadeDuration) { Hux::Coroutines::Run(Dissolve(fadeDuration)); }

// Runs apart from the window's own routines, so the window may be gone when the wait ends. The
// reference tells whether there is still something to close.
engine::Routine LoadingBarScreen::Dissolve(float fadeDuration) {
  const engine::Ref<LoadingBarScreen> self(this);
  // The parts in front vanish in half the time, but in no more than 0.5 seconds: a fade of 0.6
  // gives them 0.3, a fade of 2 gives them 0.5.
  const float firstFade = std::min(0.5f, fadeDuration * 0.5f);
  for (SceneObject* part : {&loadingBarAndSpinner->Owner(), &mainTitle->Owner(), &accountSelectBox->Owner(),
                            &rebootSelect->Owner(), &labelGameTip->Owner()}) {
    AlphaTween::Begin(*part, firstFade, 0);
  }
  AlphaTween::Begin(backgroundImage->Owner(), fadeDuration, 0);
  // The extra tenth of a second lets the fades finish before the window closes.
  co_await engine::Seconds(fadeDuration + 0.1f);
  if (self) CloseWindow();
}

// ---- The tip

static std::string TipId(int number) { return fmt::format("ID_LOADINGSCREEN_{}", number); }

// Finds the last tip in steps of ten first, because that takes fewer lookups.
std::string LoadingBarScreen::ChooseTip() {
  // With tips up to 23, this asks for 10, 20 and 30, then for 21 to 24, and stops at 23 after
  // seven lookups. It relies on numbers without gaps.
  int lastTip = 0;
  while (Localizer::HasString(TipId(lastTip + 10))) lastTip += 10;
  while (Localizer::HasString(TipId(lastTip + 1))) ++lastTip;
  // The upper limit is at least 2, so the range stays valid even if no tip was found.
  return fmt::format("ID_LOADINGSCREEN_{:02}", engine::random::Range(1, std::max(lastTip, 2)));
}

// ---- The account

void LoadingBarScreen::ShowAccount() {
  const std::string& faction = LocalPlayerUtils::Faction();
  const auto* accounts = Hub::Find<AccountSelectDataManager>();
  const bool isTehlani = PlayerFaction::IsTehlani(faction);
  AccountSelectDataManager::Summary account;
  // Every faction but Tehlani gets the Kovant data here, including none at all. That is why the
  // faction is checked again before the slot is filled.
  if (accounts) account = isTehlani ? accounts->TehlaniData() : accounts->KovantData();
  FadeIn(*rebootSelect);
  mainSpinner->Owner().SetActive(false);
  if (account && isTehlani) {
    FillSlot(*account, faction, "Bundles/UITextures/rdl_tl_warrior_03_01");
  } else if (account && PlayerFaction::IsKovant(faction)) {
    FillSlot(*account, faction, "Bundles/UITextures/rdl_kovant_military_02_01");
  } else {
    // Also reached if the faction is known but its account data isn't there. The slot is then left
    // as it was, and the rest of the card is still filled in.
    engine::log::Error("User has no faction so LoadingBarScreen is crashing");
  }
  if (firstStyleA) firstStyleA->SetActive(false);
  labelTitleA->SetText(AccountSelectBox::FactionText("ID_LOADING_FACTION", faction));
  const Hub* hub = Hub::Instance();
  const Hux::Zentro::User* user = hub ? hub->LoginManager->LocalUser() : nullptr;
  // Has to follow FillSlot, because it steps in only where the name is still empty. A user without
  // a name is shown by id.
  if (labelNameA->Text().empty() && user) labelNameA->SetText(user->HasName() ? user->Name : user->Id.ToString());
  tosContainer->SetActive(hub && !hub->TosManager->GetToSLink().empty());
}

void LoadingBarScreen::FillSlot(const AccountSelectData& account, const std::string& faction,
                                const std::string& commander) {
  labelNameA->SetText(account.name);
  labelStrongholdLevelA->SetText(
      Localizer::Substitute("ID_STRONGHOLD_LEVEL_LOADING_" + engine::ToUpper(faction), "level", account.gameStats.cul));
  labelContinentA->SetText(Localizer::Substitute("ID_CONTINENT_LOADING", "id", account.cid));
  labelPlayerLevelA->SetText(std::to_string(account.levelrewards.xp.last_awarded_level));
  commanderTextureA->SetBaseTexturePath(commander);
}

void LoadingBarScreen::OnTerms() { SettingsUtils::ShowTermsOfUse(); }

void LoadingBarScreen::DissolveRebootSelector() { accountSelectBox->HideButton(); }

// Restarts with the other account. This happens even if the backend refuses to switch, because the login then tells
// which account is active.
void LoadingBarScreen::CreateNewUser(const std::string& faction) {
  highlightA->Owner().SetActive(false);
  factionSpinnerA->Owner().SetActive(false);
  ReactiveViewLayer::Dispatcher::Dispatch(ProgressBarAppLoadStateAction{true});
  // The callback ignores its arguments, so any answer leads to the restart. It captures nothing of
  // this screen, which may be closed by then.
  Hub::Find<PlayerDataManager>()->SwitchFaction(faction, "NUE", "", [](const std::string&, const auto&) {
    ReactiveViewLayer::Dispatcher::Dispatch(ProgressSwitchingFactions{true});
  });
}

}  // namespace WylApp
