/*
 * Chooses the account to sign in with, and turns the outcome of logins, account links and lost
 * connections into notices, dialogs or a restart. Handlers usually tell NetZentroFusionCog first,
 * then the default listener, and the subscribed callbacks last. A lost connection also passes
 * through HandleDisconnection, which picks by error code between a restart through startup mode,
 * the update dialog, silence, and a blocking notice with a retry button. Restarts wait for a
 * running mode transition, whereas the retry button does nothing during one.
 */
#include "client/session/LoginListener.h"

#include "client/core/runtime/Canvas.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/StartupMode.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/DeviceAuthenticator.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/session/NetworkStateManager.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/NotifyAll.h"

using engine::NotifyAll;
using Hux::Zentro::Account;
using Hux::Zentro::Authenticator;
using Hux::Zentro::DefaultLoginListener;
using Hux::Zentro::Hub;
using Hux::Zentro::Response;
using WylApp::NetZentroFusionCog;
using WylApp::NoxCriticalError;
using WylGameplay::GameModeCog;
using WylGameplay::TransitionType;

// The instance is created on the first call and never destroyed, so the returned reference stays
// valid even while the program shuts down.
const std::shared_ptr<LoginListener>& LoginListener::Instance() {
  static const engine::NeverDestroyed<std::shared_ptr<LoginListener>> instance(std::make_shared<LoginListener>());
  return *instance;
}

// ---- The login

void LoginListener::OnEnumerate(const std::vector<Account>& accounts) {
  DefaultLoginListener::OnEnumerate(accounts);
  _accounts = accounts;
}

// Tries the preferred authenticator, then the platform's, then the device's. A null from
// FindAuthenticator moves on to the next, and only if all three fail does the default listener
// choose. The order matters when several accounts are available: the device account must not win
// over one that the player used before.
void LoginListener::SelectAccount(const std::vector<Account>& accounts) {
  const std::string preferred = PreferredAuthenticatorName();
  const std::string platform = PlatformName();
  if (Authenticator* preferredAuthenticator = FindAuthenticator(accounts, preferred)) {
    engine::log::Info("[LoginListener.SelectAccount] selected previous/preferred authenticator: {}", preferred);
    Login(preferredAuthenticator);
  } else if (Authenticator* platformAuthenticator = FindAuthenticator(accounts, platform)) {
    engine::log::Info("[LoginListener.SelectAccount] selected platform authenticator: {}", platform);
    Login(platformAuthenticator);
  } else if (Authenticator* deviceAuthenticator =
                 FindAuthenticator(accounts, Hux::Zentro::DeviceAuthenticator::AuthName)) {
    engine::log::Info("[LoginListener.SelectAccount] selected device authenticator");
    Login(deviceAuthenticator);
  } else {
    engine::log::Warning("[LoginListener.SelectAccount] no preferred, platform, or device auth available");
    DefaultLoginListener::SelectAccount(accounts);
  }
}

void LoginListener::OnLoggedIn() {
  NetZentroFusionCog::GetInstance()->Notice_LoginSuccessful();
  DefaultLoginListener::OnLoggedIn();
  // Read after the default listener has handled the login. The user can be null, hence the
  // fallback name for the log.
  const Hux::Zentro::User* user = Hub::Instance()->LoginManager->LocalUser();
  engine::log::Info("Signed in as {}", user ? user->Name : "nobody");
  NotifyAll("LoginListener.onLoggedIn", onLoggedIn);
}

void LoginListener::OnLoginFailed(const std::string& error) {
  // Comes before the early return, so that the cold boot measurement ends for every kind of
  // failure.
  LoadTimeProfiler::LoadAbort("ColdBoot");
  // A client that is too old gets just the update dialog: the default listener and the
  // onLoginFailed callbacks are not told.
  if (error == Hub::ERROR_ZENTRO_MIN_VERSION) return NoxCriticalError::ShowUpdateRequired();
  // An ignored error skips only the log entry. The notices and callbacks below still run.
  if (!Hub::IsIgnoredError(error)) log.Error("Login Failure: {0}", Response::WithoutData(error));
  NetZentroFusionCog::GetInstance()->Notice_LoginFailure(error);
  DefaultLoginListener::OnLoginFailed(error);
  NotifyAll("LoginListener.onLoginFailed", onLoginFailed, error);
}

void LoginListener::OnUpdateRequired(const std::string& storeLink) {
  DefaultLoginListener::OnUpdateRequired(storeLink);
  // The link has to be stored before the dialog opens, because ShowUpdateRequired takes no link
  // itself.
  NoxCriticalError::SetStoreLink(storeLink);
  NoxCriticalError::ShowUpdateRequired();
}

// Shows the error with a link to customer support. The message reopens after each tap on the link, so that the player
// finds it when they return.
static void ShowErrorWithSupportLink(const std::string& error, const std::string& link) {
  // `error` may be a text id or plain text. A known id is translated, other text is shown as it
  // is, and an empty result gives way to the general message below.
  const std::string reason = Hux::Localizer::HasText(error) ? Hux::Localizer::GetString(error) : error;
  NoxCriticalError::ShowCustomErrorChoiceDialog(
      "ID_FATAL_ERROR_HEADLINER", reason.empty() ? "ID_FATAL_ERROR_MESSAGE" : reason, "ID_SETTINGS_SUPPORT",
      [error, link] {
        Hux::Canvas::OpenURL(link);
        ShowErrorWithSupportLink(error, link);
      },
      "ID_FATAL_BUTTON_RESTART", &NoxCriticalError::OnRestartApp);
}

void LoginListener::OnLoginSupportUrl(const std::string& error, const std::string& link) {
  DefaultLoginListener::OnLoginSupportUrl(error, link);
  ShowErrorWithSupportLink(error, link);
}

void LoginListener::OnBannedUser(const std::string& error) {
  DefaultLoginListener::OnBannedUser(error);
  NoxCriticalError::ShowError(error);
}

void LoginListener::OnSoftMaintenance(bool active) {
  NotifyAll("LoginListener.onSoftMaintenance", onSoftMaintenance, active);
}

// ---- The end of a session

void LoginListener::OnDisconnected(const std::string& error) {
  Hux::BusyBlockerManager::Instance().RemoveAllBlockers();  // the replies that the blockers wait for may never arrive
  NetZentroFusionCog::GetInstance()->Notice_LoginDisconnect();
  DefaultLoginListener::OnDisconnected(error);
  NotifyAll("LoginListener.onDisconnected", onDisconnected, error);
  // Comes last, so that the callbacks hear of the disconnection before a restart can begin.
  HandleDisconnection(error);
}

// Restarts the game, even in the middle of a startup. Does nothing if startup mode is already asking the player whether
// to begin. Waits for a running mode transition to end, because TransitionTo is ignored until then.
static engine::Routine RestartGame(std::optional<TransitionType> transition) {
  while (GameModeCog::IsTransitioning()) co_await engine::NextFrame();
  // Fetched only after the wait, since the wait can span many frames. If there is no instance by
  // then, there is nothing to restart.
  GameModeCog* modes = GameModeCog::GetInstance();
  if (!modes) co_return;
  const bool isAtStartup = modes->GetCurrentStateName() == GameModeCog::MODE_STARTUP;
  // During a running startup sequence the code goes on, and the transition to startup mode begins
  // it anew.
  if (isAtStartup && !WylApp::StartupSequencer::GetInstance()->IsSequenceRunning()) co_return;
  // An empty `transition` leaves the choice of the effect to TransitionTo.
  modes->TransitionTo(GameModeCog::MODE_STARTUP, {}, transition);
}

static void RetryAfterDisconnection() {
  if (GameModeCog::IsTransitioning()) return;  // the notice stays, so the player can try again
  // Takes back the Disconnected state that ShowDisconnection set for the same category. Otherwise
  // its notice would go on blocking the screen and the input during the restart.
  Hub::Find<NetworkStateManager>()->SetState(NetworkStateManager::Category::Zentro,
                                             NetworkStateManager::IssueState::Good);
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_STARTUP);
}

void LoginListener::HandleDisconnection(const std::string& error) {
  if (WylGameplay::StartupMode::IsSigningOut()) return;  // the game is already restarting
  // The coroutine takes `transition` by value, so it can outlive this function while it waits for
  // later frames.
  const auto restart = [](std::string_view reason, std::optional<TransitionType> transition = {}) {
    engine::log::Info("[LoginListener] {} Restarting...", reason);
    Hux::Coroutines::Run(RestartGame(transition));
  };
  // An expired session passes no transition type, while the two cases below ask for none
  // explicitly.
  if (error == Hub::ERROR_INVALID_SESSION) return restart("EXPIRED SESSION!");
  if (error == Hub::ERROR_ZENTRO_DISCONNECTED) return restart("CLIENT DISCONNECT!", TransitionType::None);
  if (error == Hub::ERROR_ZENTRO_LOGGED_OUT) return restart("CLIENT LOGGED OUT!", TransitionType::None);
  if (error == Hub::ERROR_ZENTRO_MIN_VERSION) return NoxCriticalError::ShowUpdateRequired();
  // A change of the Game Center account is left alone here: it causes neither a restart nor a
  // notice. Every other error that gets this far ends in the notice.
  const bool hasAccountChanged = error == Hub::ERROR_GAMECENTER_LOGGED_IN ||
                                 error == Hub::ERROR_GAMECENTER_LOGGED_OUT || error == Hub::ERROR_GAMECENTER_CHANGED;
  if (!hasAccountChanged) ShowDisconnection(error);
}

void LoginListener::ShowDisconnection(const std::string& error) {
  // The error doubles as the description of the notice. Being offline only changes the headline
  // and adds the icon; the retry button is the same for all errors.
  const bool isOffline = error == "ID_ZENTRO_ERROR_NOT_CONNECTED";
  // Both block flags are set, so the player can't go on using a game without a connection. The
  // state lasts until something sets it again, as RetryAfterDisconnection does.
  Hub::Find<NetworkStateManager>()->SetState(
      NetworkStateManager::Category::Zentro, NetworkStateManager::IssueState::Disconnected,
      NetworkStateManager::IssueProps{.Title = isOffline ? "ID_NO_NETWORK_HEADLINER" : "ID_FATAL_ERROR_HEADLINER",
                                      .Description = error,
                                      .IconSpriteName = isOffline ? "ui_02_icn_wifiOff_01" : "",
                                      .ButtonLabel = "ID_FATAL_BUTTON_RETRY",
                                      .ButtonCallback = RetryAfterDisconnection,
                                      .VisualBlock = true,
                                      .UIInputBlock = true});
}

// ---- Linked accounts

void LoginListener::OnLinkSuccess(const std::string& authenticatorName) {
  NetZentroFusionCog::GetInstance()->Notice_LinkSuccessful(authenticatorName);
  Hux::Util::BroadcastMessage("OnLinkSuccess", authenticatorName);
  NotifyAll("LoginListener.onLinkSuccess", onLinkSuccess, authenticatorName);
}

// The notice and the broadcast go out in any case. A subscribed onLinkAlreadyLinked callback then
// takes over completely, and the log entry is only the fallback without one.
void LoginListener::OnLinkAlreadyLinked(const std::string& authenticatorName) {
  NetZentroFusionCog::GetInstance()->Notice_LinkAleadyLinked(authenticatorName);
  Hux::Util::BroadcastMessage("OnLinkAlreadyLinked", authenticatorName);
  if (onLinkAlreadyLinked) {
    return NotifyAll("LoginListener.onLinkAlreadyLinked", onLinkAlreadyLinked, authenticatorName);
  }
  const Authenticator* authenticator = GetAuthenticator(authenticatorName);
  // Without a callback, the conflict is logged only if the authenticator exists and is signed in.
  if (authenticator && authenticator->IsLoggedIn()) LogAlreadyLinked(authenticatorName);
}

void LoginListener::OnLinkFailed(const std::string& authenticatorName, const std::string& error) {
  NetZentroFusionCog::GetInstance()->Notice_LinkFailure(authenticatorName, error);
  DefaultLoginListener::OnLinkFailed(authenticatorName, error);
  // A subscribed callback replaces the handling below, so the player doesn't get a dialog on top
  // of the callback's own reaction.
  if (onLinkFailed) return NotifyAll("LoginListener.onLinkFailed", onLinkFailed, authenticatorName, error);
  // An existing link is logged without the error dialog. For other errors the dialog opens, unless
  // the text is empty and there is nothing to show.
  if (error == Hub::ERROR_LINK_ALREADY_LINKED) return LogAlreadyLinked(authenticatorName);
  if (!error.empty()) NoxCriticalError::ShowError(error);
}

void LoginListener::LogAlreadyLinked(const std::string& authenticatorName) {
  log.Error("ID_ZENTRO_ERROR_LINK_ALREADY_LINKED authenticatorName=" + authenticatorName);
}
