/*
 * Keeps the player signed in, driven by events and a timer. OnStart() subscribes to the login
 * events and begins the first login. A failed login or an ended session goes through GoOnAfter(),
 * which plans the next login and, for errors that aren't ordinary, shows a notice. OnUpdate()
 * separately watches the connection and stays out of the way while such an error is on show. Both
 * use the same single notice through Tell() and CloseNotice().
 */
#include "client/startup/SignIn.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/SafeAction.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/session/LoginListener.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/ui/text/Localizer.h"
#include "client/ui/window/critical/CriticalError.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace Hux {

REGISTER_CLASS(SignIn, engine::Component);

using WylApp::NetZentroFusionCog;
using Zentro::Hub;
using Zentro::HubState;

void SignIn::Begin(const ServerEnv& env) {
  engine::SceneObject* object = engine::SceneObject::Create("SignIn");
  object->KeepAcrossScenes();
  object->Add<SignIn>()->url_ = env.Url;
}

void SignIn::OnStart() {
  NetZentroFusionCog* cog = NetZentroFusionCog::GetInstance();
  if (!cog || url_.empty()) return;  // a scene to look at, or a game without a backend
  LoginListener& listener = *LoginListener::Instance();
  // Subscribed before LogIn(), so that the result of the first login can't be missed.
  listener.onLoggedIn += {this, &SignIn::OnLoggedIn};
  listener.onLoginFailed += {this, &SignIn::OnLoginFailed};
  listener.onDisconnected += {this, &SignIn::OnDisconnected};
  cog->SetServerEndpoint(url_);
  cog->ConfigureQueltZentroHubSubsystem();
  LogIn();
}

void SignIn::OnDestroy() {
  LoginListener& listener = *LoginListener::Instance();
  listener.onLoggedIn -= {this, &SignIn::OnLoggedIn};
  listener.onLoginFailed -= {this, &SignIn::OnLoginFailed};
  listener.onDisconnected -= {this, &SignIn::OnDisconnected};
  // A planned login must not outlive the object it would run on.
  Coroutines::ClearTimeout(retry_);
}

void SignIn::LogIn() {
  NetZentroFusionCog::GetInstance()->ForStartup_BeginZentroSetupAndLogin();
  Coroutines::ClearTimeout(retry_);  // last, since a login that this ends has just asked for the next one
  hasFailed_ = false;
}

// Replaces a login that is already planned, so there is at most one. The timer takes milliseconds:
// 10 seconds become 10000.
void SignIn::LogInLater(float seconds) {
  Coroutines::ClearTimeout(retry_);
  retry_ = Coroutines::SetTimeout(SafeAction::Wrap(this, [this] { LogIn(); }), static_cast<int>(seconds * 1000));
}

void SignIn::OnLoggedIn() {
  const Zentro::User* user = Hub::Instance()->LoginManager->LocalUser();
  engine::log::Info("Signed in as {}", user ? user->Name : "nobody");
  CloseNotice();
  if (BundleManager* bundles = BundleManager::Instance()) bundles->Begin();
}

void SignIn::OnLoginFailed(const std::string& error) {
  engine::log::Warning("No login: {}", error);
  GoOnAfter(error);
}

void SignIn::OnDisconnected(const std::string& error) {
  engine::log::Warning("The session has ended: {}", error);
  GoOnAfter(error);
}

void SignIn::GoOnAfter(const std::string& error) {
  const bool isOrdinary = error == Hub::ERROR_INVALID_SESSION || error == Hub::ERROR_ZENTRO_DISCONNECTED ||
                          error == Hub::ERROR_ZENTRO_LOGGED_OUT;
  // Even without a delay this goes through the timer, so the new login doesn't start inside the
  // handler of the old one.
  if (isOrdinary) return LogInLater(0);
  hasFailed_ = true;
  // An error that is neither marked with '^' nor known to the Localizer would mean nothing to the
  // player, who gets the general message instead.
  const bool isText = error.starts_with('^') || Localizer::HasString(error);
  Tell(isText ? error : "ID_FATAL_LOGINRETRY_MESSAGE", true);
  // Who plays on another device now decides where to go on.
  if (error != Hub::ERROR_DUPLICATE_LOGIN) LogInLater(kRetryDelay);
}

void SignIn::OnUpdate() {
  // After a failure the notice gives the reason. Going on would let the return of the connection
  // close it below.
  if (!Hub::Instance() || hasFailed_) return;
  if (IsCutOff()) {
    // True in just one frame, the one that reaches kPatience. With frames of 0.5 seconds the time
    // goes from 0 to 0.5 to 1: the second frame tells the player, and the third has `before` at 1
    // and does nothing.
    const float before = std::exchange(cutOffFor_, cutOffFor_ + engine::time::FrameTime());
    if (before < kPatience && cutOffFor_ >= kPatience) {
      engine::log::Warning("The backend cannot be reached");
      Tell("ID_UI_SERVER_CANNOT_CONNECT", false);
      CheckSession();
    }
  } else if (const float lost = std::exchange(cutOffFor_, 0.0f); lost > 0) {
    if (lost >= kPatience) engine::log::Info("The backend can be reached again");
    CloseNotice();
  }
}

// During a login what is sent fails again and again; in a session the push socket is lost.
bool SignIn::IsCutOff() const {
  const Hub& hub = *Hub::Instance();
  if (hub.State() != HubState::Connected) return hub.ApiEndPoint()->IsHavingNetworkProblems();
  return hub.ProdderManager->GetSocketState() != Net::WebSocketState::Open;
}

// The backend hears of it as soon as it can be reached. If it has forgotten the session, that ends here too, and a new
// one begins.
void SignIn::CheckSession() {
  Hub& hub = *Hub::Instance();
  if (hub.State() == HubState::Connected) hub.ApiEndPoint()->Service(hub.ApiEndPoint()->Post("/util/ping"));
}

void SignIn::Tell(const std::string& text, bool asksForRetry) {
  // A login that keeps failing for the same reason leaves the open notice alone instead of
  // reopening it at each attempt.
  if (notice_ && told_ == text) return;
  CloseNotice();
  told_ = text;
  // This constructor takes a count and a value, so the list holds one retry button or none.
  const std::vector<std::string> buttons(asksForRetry ? 1 : 0, "ID_FATAL_BUTTON_RETRY");
  notice_ = CriticalError::Open("ID_FATAL_LOGINRETRY_HEADLINER", text, false, buttons);
  notice_->AddListenerOnce(WindowInfo::Event::Closed, SafeAction::Wrap(this, [this](const WindowInfoPtr& closed) {
                             // By now Tell() may have opened another notice; the closing of the
                             // old one must not make this class forget the new one.
                             if (notice_ == closed) notice_ = nullptr;
                             if (CriticalError::GetPressedButtonIndex(closed) == 0) LogIn();
                           }));
}

void SignIn::CloseNotice() {
  // Cleared before the window closes, so the listener above finds that this notice is no longer
  // the current one.
  const WindowInfoPtr notice = std::exchange(notice_, nullptr);
  if (notice) WindowManager::Instance()->Close(notice->layer, notice->name, notice->initData->sourceName);
}

}  // namespace Hux
