/*
 * Shows one critical message with up to two buttons and runs the action of the tapped one. The
 * Show functions describe the message in an InitInfo and hand it to Open, which keeps it in the
 * static `info`, so the latest request wins even if the window isn't ready. Open then updates the
 * open message, relies on a window that is still coming, or creates one. OnStart draws `info` and
 * registers the component as `instance`. Taps go through HandleAnswer, which runs the callback and
 * closes the message unless it must stay.
 */
#include "client/session/NoxCriticalError.h"

#include "client/assets/Assets.h"
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Canvas.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/DeviceBridge.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/critical/NoxCriticalWindow.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/NotifyAll.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "toolkit/controls/Button.h"
#include "toolkit/input/Listener.h"

namespace WylApp {

REGISTER_CLASS(NoxCriticalError, engine::Component);
REGISTER_CLASS(CriticalErrorWidgetLoader, engine::Component);

using engine::SceneObject;
using Hux::Localizer;
using Hux::Zentro::Hub;
using WylGameplay::GameModeCog;

// Open, IsWindowComing and Close all find the window by this name, together with the Critical
// layer.
static constexpr const char* kErrorWindow = "NoxCriticalWindow";
static constexpr const char* kPlayGames = "com.google.android.play.games";
static constexpr const char* kPlayServices = "com.google.android.gms";

NoxCriticalError::InitInfo NoxCriticalError::info;

// ---- Button actions

static std::string StorePageOf(const std::string& packageId) {
  // An empty id stays empty instead of becoming an address without a package, so that callers can
  // tell that the page is unknown.
  return packageId.empty() ? "" : "market://details?id=" + packageId;
}

std::string NoxCriticalError::URL_APP_STORE() {
  return storeLink.empty() ? StorePageOf(Hux::DeviceBridge::Instance().GetPackageName()) : storeLink;
}

// The address is worked out at the tap, so a link that SetStoreLink receives while the message is
// open still counts.
void NoxCriticalError::OnUpdateApp() { Hux::Canvas::OpenURL(URL_APP_STORE()); }

void NoxCriticalError::OnUpdateGooglePlay() {
  // Button callbacks take no arguments, so the package comes from the static that
  // ShowGooglePlayGamesUpdateRequired has set. Without one, the page of Play services opens.
  Hux::Canvas::OpenURL(StorePageOf(s_googlePackageId.empty() ? kPlayServices : s_googlePackageId));
}

// Waits for a running mode transition to end, because TransitionTo is ignored until then.
static engine::Routine RestartWhenPossible() {
  while (GameModeCog::IsTransitioning()) co_await engine::NextFrame();
  // The wait can take many frames, so the modes are looked up only after it, and may be gone by
  // then.
  if (GameModeCog* modes = GameModeCog::GetInstance()) modes->TransitionTo(GameModeCog::MODE_STARTUP);
}

void NoxCriticalError::OnRestartApp() { Hux::Coroutines::Run(RestartWhenPossible()); }

static void AcceptDownload() {
  engine::log::Error("DOWNLOAD ACCEPTED");
  if (BundleManager* bundles = BundleManager::Instance()) bundles->AcceptRemoteDownload();
}

static void CancelDownload() {
  if (BundleManager* bundles = BundleManager::Instance()) bundles->CancelRemoteDownload();
}

static void ReauthorizeFacebook() {
  Hub::Instance()->FacebookManager->Login({"email"}, [](const std::string& error) {
    // The restart follows whether or not the login worked. After an error the preference is set
    // first, so the new startup already finds it.
    if (!error.empty()) engine::preferences::SetInteger("pyx.facebook.reauth.skip", 1);
    NoxCriticalError::OnRestartApp();
  });
}

// ---- Messages

void NoxCriticalError::ShowDownloadRequired() {
  const auto& queue = BundleManager::Instance()->GetDownloadQueue(BundleManager::DownloadQueueType::Remote);
  // The message is a finished text instead of an id, because the size is filled in here. It
  // doesn't follow later changes of the queue.
  Open(
      {.title = "ID_FATAL_DOWNLOAD_REQUIRED_HEADLINER",
       .msg = Localizer::Substitute("ID_FATAL_DOWNLOAD_REQUIRED_MESSAGE", "download_size", queue.GetDownloadSizeInMB()),
       .leftButtonText = "ID_FATAL_BUTTON_CONTINUE",
       .leftButtonCb = AcceptDownload,
       .rightButtonText = "ID_FATAL_BUTTON_CANCEL",
       .rightButtonCb = CancelDownload});
}

void NoxCriticalError::ShowGooglePlayGamesUpdateRequired(const std::string& packageId) {
  // Must be stored for OnUpdateGooglePlay, which reads it at the tap. Any package other than
  // kPlayGames gets the message about Play services.
  s_googlePackageId = packageId;
  Open({.title = "ID_FATAL_GPLAY_UPDATE_REQUIRED_HEADLINER",
        .msg = packageId == kPlayGames ? "ID_FATAL_GPLAY_GAMES_UPDATE_REQUIRED_MESSAGE"
                                       : "ID_FATAL_GPLAY_SERVICES_UPDATE_REQUIRED_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_UPDATE",
        .leftButtonCb = OnUpdateGooglePlay,
        .autoClose = false});
}

// Stays open, because the game can't continue without an update.
void NoxCriticalError::ShowUpdateRequired() {
  Open({.title = "ID_FATAL_UPDATE_REQUIRED_HEADLINER",
        .msg = "ID_FATAL_UPDATE_REQUIRED_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_UPDATE",
        .leftButtonCb = OnUpdateApp,
        .autoClose = false});
}

void NoxCriticalError::ShowAndroidPermsRetry(const Hux::Action<>& cbRetry) {
  Open({.title = "ID_FATAL_ANDROIDPERMS_HEADLINER",
        .msg = "ID_FATAL_ANDROIDPERMS_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_RETRY",
        .leftButtonCb = cbRetry});
}

// The message closes after the tap, unless cbRetry fails at once and shows a message again;
// HandleAnswer notices that and leaves the new one open.
void NoxCriticalError::ShowLoginRetry(const Hux::Action<>& cbRetry) {
  Open({.title = "ID_FATAL_LOGINRETRY_HEADLINER",
        .msg = "ID_FATAL_LOGINRETRY_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_RETRY",
        .leftButtonCb = cbRetry});
}

void NoxCriticalError::ShowMaintenanceMode() {
  Open({.title = "ID_FATAL_MAINTENANCE_HEADLINER",
        .msg = "ID_FATAL_MAINTENANCE_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_RESTART",
        .leftButtonCb = OnRestartApp});
}

// Also the mark by which CloseNetworkDisconnected recognizes its message. Another message with
// this `msg` would be closed by it too.
static constexpr const char* kNotConnected = "ID_ZENTRO_ERROR_NOT_CONNECTED";

void NoxCriticalError::ShowNetworkDisconnected(const Hux::Action<>& cb) {
  Open({.title = "ID_FATAL_ERROR_HEADLINER",
        .msg = kNotConnected,
        .leftButtonText = "ID_FATAL_BUTTON_RETRY",
        .leftButtonCb = cb});
}

void NoxCriticalError::CloseNetworkDisconnected() {
  // `info` keeps the last request even after its message has closed. In that case Close finds no
  // instance and does nothing.
  if (info.msg == kNotConnected) Close();
}

void NoxCriticalError::ShowRulesDownloadFailed() {
  Open({.title = "ID_FATAL_ERROR_HEADLINER",
        .msg = "ID_FATAL_ERROR_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_RETRY",
        .leftButtonCb = OnRestartApp});
}

void NoxCriticalError::ShowFacebookReauthorization() {
  Open({.title = "ID_FATAL_FACEBOOK_REAUTH_HEADER",
        .msg = "ID_FATAL_FACEBOOK_REAUTH_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_CONTINUE",
        .leftButtonCb = ReauthorizeFacebook});
}

void NoxCriticalError::ShowQuitApp() {
  // The right button has a text but no callback, so it only closes the message. UpdateContent
  // therefore makes it the primary button and lets the player dismiss the window.
  Open({.title = "ID_CLOSE_APP_TITLE",
        .msg = "ID_CLOSE_APP_MESSAGE",
        .leftButtonText = "ID_CLOSE_APP_BUTTON_YES",
        .leftButtonCb = [] { engine::platform::Quit(); },
        .rightButtonText = "ID_CLOSE_APP_BUTTON_NO"});
}

void NoxCriticalError::ShowError(const std::string& customText) {
  // These two errors are compared before the text lookup, because they need other buttons than a
  // restart or a message of their own. Otherwise "^Water in the hold" is shown as "Water in the
  // hold", and a string without a text gives the standard message.
  if (customText == Hub::ERROR_ZENTRO_MIN_VERSION) return ShowUpdateRequired();
  if (customText == Hub::ERROR_ZENTRO_MAINTENANCE) return ShowMaintenanceMode();
  const bool isText = Localizer::HasText(customText);
  Open({.title = "ID_FATAL_ERROR_HEADLINER",
        .msg = isText ? Localizer::GetString(customText) : "ID_FATAL_ERROR_MESSAGE",
        .leftButtonText = "ID_FATAL_BUTTON_RESTART",
        .leftButtonCb = OnRestartApp});
}

// The positive choice is on the right and the negative one on the left. An empty cbPositive with a
// label makes the message one that can be dismissed, as in ShowQuitApp.
void NoxCriticalError::ShowCustomErrorChoiceDialog(const std::string& title, const std::string& msg,
                                                   const std::string& labelPositive, const Hux::Action<>& cbPositive,
                                                   const std::string& labelNegative, const Hux::Action<>& cbNegative) {
  Open({.title = title,
        .msg = msg,
        .leftButtonText = labelNegative,
        .leftButtonCb = cbNegative,
        .rightButtonText = labelPositive,
        .rightButtonCb = cbPositive});
}

// ---- The window

// Shows a message, which replaces the open one. During startup, the message is a separate object instead of a window,
// because windows and their scenes come and go.
void NoxCriticalError::Open(InitInfo request) {
  // Stored before anything else, because UpdateContent reads it, both right below and later from
  // OnStart of a window that is still opening.
  info = std::move(request);
  // Counted even if no new window is made. HandleAnswer compares this number to find out whether a
  // callback has asked for another message.
  ++requests;
  Hux::BusyBlockerManager::Instance().RemoveAllBlockers();  // they may never end, and would block the buttons
  if (instance) return instance->UpdateContent();
  // The coming window draws `info` when it starts, so it will show this request without a second
  // window.
  if (IsWindowComing()) return;
  // Set before the window is made, because OnStart clears it. If it were set afterwards, a window
  // that starts at once would seem to be opening forever.
  pending = true;
  const auto* start = StartupSequencer::GetInstance();
  // Remembered for Close and IsWindowComing: the startup may have ended by then, but the message
  // must be removed in the way it was made.
  context = start && start->IsSequenceRunning() ? ErrorContext::StandAlone : ErrorContext::WindowManager;
  if (context == ErrorContext::StandAlone) {
    auto* prefab =
        Hux::Assets::Load<SceneObject>("UI/SharedComponents/UI01/CriticalWindowStandAlone", /*returnSurrogate=*/true);
    standAlone = prefab->Instantiate();
    // The startup may change scenes while the message waits for its answer.
    standAlone->KeepAcrossScenes();
  } else {
    const auto init = std::make_shared<Hux::WindowInitInfo>();
    init->sourceName = std::string(kErrorWindow) + ".Open";
    init->data = info.msg;
    Hux::WindowManager::Instance()->Open(QueltWindowLayer::Critical(), kErrorWindow, init);
  }
}

// Returns whether a window is opening. One that was closed before it was ready doesn't count.
bool NoxCriticalError::IsWindowComing() {
  // `pending` alone isn't enough. If the window disappears before OnStart, nothing clears the
  // flag, so the object or the window stack has to confirm it. Otherwise no later message could
  // open.
  if (!pending) return false;
  if (context == ErrorContext::StandAlone) return standAlone != nullptr;
  return Hux::WindowManager::Instance()->IsInStack(QueltWindowLayer::Critical(), kErrorWindow);
}

void NoxCriticalError::Close() {
  if (!instance) return;
  // Cleared before the window goes away. From here on HandleAnswer ignores further taps, and a new
  // Open makes a new window instead of updating the closing one.
  instance = nullptr;
  if (context == ErrorContext::StandAlone) {
    Hux::Util::Destroy(standAlone);
    // IsWindowComing takes a non-null object as a sign that a message exists.
    standAlone = nullptr;
  } else {
    Hux::WindowManager::Instance()->Close(QueltWindowLayer::Critical(), kErrorWindow);
  }
}

void NoxCriticalError::OnStart() {
  toolkit::Listener::Get(*leftButton).onClick += {this, &NoxCriticalError::OnLeftTapped};
  toolkit::Listener::Get(*rightButton).onClick += {this, &NoxCriticalError::OnRightTapped};
  // Draws the latest request, which may be newer than the one that created this window. Once
  // `instance` is set below, Open updates the content directly.
  UpdateContent();
  pending = false;
  instance = this;
}

static void SetButtonStyle(SceneObject& button, toolkit::Label& label, bool isPrimary) {
  using enum toolkit::Feedback::State;
  // The state completes the name: a primary button under the pointer gets
  // "ui_01_primaryButtonHover_01".
  const std::string sprite = isPrimary ? "ui_01_primaryButton" : "ui_01_secondaryButton";
  auto& buttonWidget = *button.Get<toolkit::Button>();
  buttonWidget.SetSprite(Normal, sprite + "Normal_01");
  buttonWidget.SetSprite(Hover, sprite + "Hover_01");
  buttonWidget.SetSprite(Pressed, sprite + "Pressed_01");
  label.SetColor(isPrimary ? StyleGuide::ctatext() : StyleGuide::ctatextSecondary());
}

// Redraws everything from `info`, so it can run any number of times on the same window.
// ShowQuitApp, for example, gives canDismiss = true: the right button is primary and no answer is
// needed. ShowLoginRetry has no right button, which gives false: the left one is primary and the
// window insists on an answer.
void NoxCriticalError::UpdateContent() {
  Title->SetText(info.title);
  MessageText->SetText(info.msg);
  // If the right button only closes the message, it is the primary one.
  const bool canDismiss = !info.rightButtonText.empty() && !info.rightButtonCb;
  SetButtonStyle(*leftButton, *LeftButtonLabel, !canDismiss);
  SetButtonStyle(*rightButton, *RightButtonLabel, canDismiss);
  ShowButton(leftButton, *LeftButtonLabel, info.leftButtonText);
  ShowButton(rightButton, *RightButtonLabel, info.rightButtonText);
  // The player may close the window without an answer only if one of the buttons does just that.
  auto* window = Owner().GetInParents<Hux::NoxCriticalWindow>();
  // Null if the message stands alone during startup, without a window around it.
  if (window) window->needsAnswer = !canDismiss;
}

// Changes the current request without counting a new one. So a callback that only relabels a
// button doesn't keep the message open, and the next Open overwrites the change.
void NoxCriticalError::SetLeftButtonInfo(const std::string& txt, const Hux::Action<>& cb) {
  info.leftButtonText = txt;
  info.leftButtonCb = cb;
  UpdateContent();
}

void NoxCriticalError::SetRightButtonInfo(const std::string& txt, const Hux::Action<>& cb) {
  info.rightButtonText = txt;
  info.rightButtonCb = cb;
  UpdateContent();
}

void NoxCriticalError::ShowButton(const engine::Ref<SceneObject>& button, toolkit::Label& label,
                                  const std::string& text) {
  button->SetActive(!text.empty());
  label.SetText(text);
  // Closes the gap of a hidden button, or makes room for one that has appeared.
  CtaGrid->Reposition();
}

// The callback may show another message, which must stay open.
void NoxCriticalError::HandleAnswer(Hux::Action<> callback) {
  if (instance.Get() != this) return;  // already answered, and closing
  // Both values are read before the callback runs, because it may call Open, which overwrites
  // `info` and raises `requests`. The callback itself is passed by value for the same reason.
  const bool closesAfterwards = info.autoClose;
  const int answeredRequest = requests;
  engine::NotifyAll("the callback of a NoxCriticalError button", callback);
  // If `requests` was 5 and the callback shows another message, it is 6 now, and the window stays
  // with the new content. If the callback has called Close itself, the second Close does nothing.
  if (closesAfterwards && answeredRequest == requests) Close();
}

void CriticalErrorWidgetLoader::OnStart() { Hux::Util::AddChild(&Owner(), Widget); }

}  // namespace WylApp
