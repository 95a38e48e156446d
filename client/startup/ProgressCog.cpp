/*
 * Turns dispatched actions into overlays, windows and bar values. Between Cog_Prepare and
 * Cog_Finish, which register and remove the handlers, the tick advances the timer and either moves
 * the logo's bar or takes the splash screens from ShowA through a fade to ShowB and Done. Splash
 * screens, logo, faction choice and fades are overlay objects that this cog destroys itself. The
 * loading bar and its black background are windows, whose info can exist before the window does.
 * The splash screens share one timer with the callers of StartTimer.
 */
#include "client/startup/ProgressCog.h"

#include <array>

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Util.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/startup/AccountSelectBox.h"
#include "client/startup/BlackLoadingBackground.h"
#include "client/startup/faction/FactionSelectScreen.h"
#include "client/startup/LoadingBarScreen.h"
#include "client/startup/Overlay.h"
#include "client/startup/ProgressGUIFade.h"
#include "client/startup/TestEvent.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "engine/assets/Resources.h"
#include "engine/core/NotifyAll.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

namespace WylApp {

const TestEvent<ProgressShowSplashScreensAction> splashEvent("ProgressShowSplashScreensAction");
const TestEvent<ProgressShowSplashLogo> logoEvent("ProgressShowSplashLogo");
const TestEvent<ProgressShowFactionSelectScreen> factionEvent("ProgressShowFactionSelectScreen");

using engine::SceneObject;
using Fade = ProgressFadeAction::Type;

// How far each of ProgressFlags moves the bar on the logo screen, in percent. PrepareGameplay counts twice, because
// showing the screen already counts as that step.
static constexpr std::array displayPercents = {5, 5, 50, 5, 20, 10, 5};

// One list serves both registration and removal, so a handler added here is also unregistered.
// Each handler takes a different action type, which is why the visitors are generic lambdas.
template <class Visitor>
void ProgressCog::ForEachHandler(const Visitor& visit) {
  visit(&ProgressCog::OnBarUpdate);
  visit(&ProgressCog::OnAppLoadState);
  visit(&ProgressCog::OnSwitchingFactions);
  visit(&ProgressCog::OnShowSplashScreens);
  visit(&ProgressCog::OnHideSplashScreens);
  visit(&ProgressCog::OnShowLogo);
  visit(&ProgressCog::OnHideLogo);
  visit(&ProgressCog::OnStepComplete);
  visit(&ProgressCog::OnShowLoadingBar);
  visit(&ProgressCog::OnHideLoadingBar);
  visit(&ProgressCog::OnShowBlackBackground);
  visit(&ProgressCog::OnDisableRebootSelector);
  visit(&ProgressCog::OnShowFactionSelect);
  visit(&ProgressCog::OnHideFactionSelect);
  visit(&ProgressCog::OnFade);
}

void ProgressCog::Cog_Prepare(WylCommon::CogManager&) {
  ForEachHandler([this](auto handler) { ReactiveViewLayer::Dispatcher::RegisterHandler(this, handler); });
}

void ProgressCog::Cog_Finish(WylCommon::CogManager&) {
  ForEachHandler([this](auto handler) { ReactiveViewLayer::Dispatcher::UnregisterHandler(this, handler); });
}

void ProgressCog::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  if (timerIsRunning) timer += dt;
  if (splashState == SplashState::Logo) {
    // Each frame covers 1% of the remaining distance, so the bar slows down as it nears its
    // target: from 0.05 towards 0.55 the first frame gives 0.055. The step depends on the number
    // of frames, not on dt.
    sourceProgress += (destProgress - sourceProgress) * 0.01f;
    if (splashAccountBox) splashAccountBox->UpdateProgress(sourceProgress);
  } else if (splashState == SplashState::ShowB && HasSeenSplash()) {
    // Set before the listeners run, so that the event is sent once and a state set by a listener
    // is not overwritten.
    splashState = SplashState::Done;
    engine::NotifyAll("ProgressCog.onSplashscreensDone", onSplashscreensDone, ProgressShowSplashScreensDone());
  } else if (splashState == SplashState::ShowA && HasSeenSplash()) {
    // No branch of this tick handles TransitionToB, so the fade starts just once. ShowSecondSplash
    // takes over when the screen is black.
    splashState = SplashState::TransitionToB;
    OnFade({Fade::OutAndStick, {this, &ProgressCog::ShowSecondSplash}});
  }
}

void ProgressCog::StartTimer() {
  timer = 0;
  timerIsRunning = true;
}

// ---- Screens that need no window manager

// Fades the screen out over the next one, so that there is no black between them.
static void Dissolve(engine::Ref<SceneObject>& screen) {
  constexpr float kSeconds = 0.4f;
  if (!screen) return;
  toolkit::AlphaTween::Begin(*screen, kSeconds, 0);
  // Clears the reference at once, so a new screen can take its place while the old one fades for
  // 0.4 seconds and is then destroyed.
  engine::Destroy(std::exchange(screen, nullptr), kSeconds);
}

// Players who return to a battle don't wait for the splash screens.
bool ProgressCog::HasSeenSplash() const { return timer >= SPLASH_ViewItDuration || CombatManager::HasLocalCombats(); }

void ProgressCog::ShowSplash(Object& screen, const char* name, SplashState state) {
  engine::Destroy(screen);
  screen = ShowOverlay(name);
  // Gives each splash screen its own full second, which HasSeenSplash measures with this timer.
  timer = 0;
  splashState = state;
}

void ProgressCog::OnShowSplashScreens(const ProgressShowSplashScreensAction&) {
  ShowSplash(splashObjA, "SplashScreenA", SplashState::ShowA);
}

void ProgressCog::ShowSecondSplash() {
  // The splash screens may have been hidden, or the logo shown, during the fade to black. Then the
  // second screen is skipped, but the steps below must still run, or the screen would stay black.
  if (splashState == SplashState::TransitionToB) ShowSplash(splashObjB, "SplashScreenB", SplashState::ShowB);
  engine::Destroy(splashObjA);
  OnFade({Fade::In});
}

void ProgressCog::OnHideSplashScreens(const ProgressHideSplashScreensAction&) {
  Dissolve(splashObjA);
  Dissolve(splashObjB);
  // Also keeps a fade that is still running from bringing up the second splash screen.
  splashState = SplashState::Done;
  HideLogo();
}

void ProgressCog::OnShowLogo(const ProgressShowSplashLogo&) {
  destProgress = 0;
  splashState = SplashState::Logo;
  // Needs the target reset above: this call copies that 0 to the bar's current value and then sets
  // the target to 0.05.
  OnStepComplete({ProgressFlags::PrepareGameplay});
  engine::Destroy(splashObjLogo);
  splashObjLogo = ShowOverlay("SplashScreenLogo");
  splashAccountBox = Hux::Util::FindComponent<AccountSelectBox>(splashObjLogo, "accountSelectBox_pre");
  if (!splashAccountBox) return;
  splashAccountBox->Init({}, /*loadingFactionData=*/false);
  splashAccountBox->SetLoadingLabelText("ID_LOADINGSCREEN_LOADING");
}

void ProgressCog::HideLogo() { Dissolve(splashObjLogo); }

void ProgressCog::OnStepComplete(const MarkDownloadProgressComplete& action) {
  // The bar jumps to the end of the earlier steps, however far it had crept. With a target of
  // 0.55, ZentroLogin puts the bar at 0.55 and the target at 0.60.
  sourceProgress = destProgress;
  const auto step = static_cast<std::size_t>(action.progress);
  // The table covers steps 0 to 6. PreloadPrefabs is 7, so it leaves the target alone.
  if (step < displayPercents.size()) destProgress += static_cast<float>(displayPercents[step]) / 100;
}

void ProgressCog::PreloadFactionSelectPrefabs() {
  const auto tutorial = NUEDataManager::Tutorial();
  // Without tutorial data, or once a faction is chosen, nothing is loaded, and OnShowFactionSelect
  // then has nothing to show.
  if (!tutorial || tutorial->chosenFaction) return;
  factionSelectPrefab_ = engine::resources::LoadTemplate("UI/GameplayOverlays/FactionSelectScreen");
}

void ProgressCog::OnShowFactionSelect(const ProgressShowFactionSelectScreen&) {
  // Gives up the static reference, so each preload serves one showing. The temporary keeps the
  // template referenced until ShowOverlay has returned.
  if (factionSelectPrefab_) factionSelectObj = ShowOverlay(std::exchange(factionSelectPrefab_, {}).Get());
}

void ProgressCog::OnHideFactionSelect(const ProgressHideFactionSelectScreen&) {
  if (!factionSelectObj) return;
  if (auto* screen = factionSelectObj->Get<FactionSelectScreen>()) screen->CloseHintOverlay();
  engine::Destroy(factionSelectObj);
}

// Replaces the previous fade, which may still keep the screen black.
void ProgressCog::OnFade(const ProgressFadeAction& action) {
  // The old fade goes after the new one exists, so a screen held black by OutAndStick is not
  // uncovered in between.
  const Object oldFade = fadeObj;
  fadeObj = ProgressGUIFade::Begin(action.type, action.callback);
  engine::Destroy(oldFade);
}

// ---- Windows

LoadingBarScreen* ProgressCog::LoadingBar() const {
  // Also null while the window is still opening; loadingBarInfo is then already set, which is how
  // the callers tell the two cases apart.
  return loadingBarInfo ? dynamic_cast<LoadingBarScreen*>(loadingBarInfo->window.Get()) : nullptr;
}

void ProgressCog::OnShowLoadingBar(const ProgressShowLoadingBarScreen& action) {
  // Takes back an earlier ProgressDisableRebootSelector, even if the screen is already open.
  canSwitchAccounts = true;
  const auto info = std::make_shared<LoadingBarScreen::InitInfo>(action.isNewUser, *this);
  if (LoadingBarScreen* open = LoadingBar()) return open->Reopen(info);
  auto* windows = Hux::WindowManager::Instance();
  if (!windows || loadingBarInfo) return;  // already opening
  if (action.isNewUser) ShowBlackBackground();
  loadingBarInfo = windows->Open("Popup", "LoadingBarScreen", info);
  if (action.isNewUser) OnFade({Fade::In});
}

void ProgressCog::OnHideLoadingBar(const ProgressHideLoadingBarScreen& action) {
  if (LoadingBarScreen* open = LoadingBar(); open && open->IsActiveAndEnabled()) {
    open->DissolveScreenAndClose(action.fadeDuration);
  } else if (loadingBarInfo) {  // covered by another window, or not open yet
    Hux::WindowManager::Instance()->Close(loadingBarInfo->layer, loadingBarInfo->name);
  }
  // Forgotten on both paths, so that the next OnShowLoadingBar opens a new window.
  loadingBarInfo = nullptr;
  if (const Hux::WindowInfoPtr black = std::exchange(blackBackgroundInfo, nullptr); black && black->window) {
    static_cast<BlackLoadingBackground&>(*black->window).DissolveScreenAndClose(action.fadeDuration);
  }
}

void ProgressCog::ShowBlackBackground() { blackBackgroundInfo = BlackLoadingBackground::Open(); }

void ProgressCog::OnDisableRebootSelector(const ProgressDisableRebootSelector&) {
  // The flag is kept as well, because a screen that is still opening cannot be reached through
  // LoadingBar().
  canSwitchAccounts = false;
  if (LoadingBarScreen* open = LoadingBar()) open->DissolveRebootSelector();
}

}  // namespace WylApp
