#include "client/session/LoginListener.h"

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/TellAll.h"

using engine::TellAll;
using Hux::Zentro::DefaultLoginListener;
using Hux::Zentro::Hub;
using WylApp::NetZentroFusionCog;

static constexpr const char* kListener = "a listener to the session";

// True when the player needs a newer game, and was told so.
static bool AskForUpdate(std::string_view error) {
  if (error != Hub::ERROR_ZENTRO_MIN_VERSION) return false;
  Hux::WindowManager::Instance()->ShowError("ID_FATAL_UPDATE_REQUIRED_HEADLINER", "ID_FATAL_UPDATE_REQUIRED_MESSAGE");
  return true;
}

const std::shared_ptr<LoginListener>& LoginListener::Instance() {
  static const auto& instance = *new std::shared_ptr<LoginListener>(std::make_shared<LoginListener>());
  return instance;
}

void LoginListener::OnLoggedIn() {
  NetZentroFusionCog::GetInstance()->Notice_LoginSuccessful();
  DefaultLoginListener::OnLoggedIn();
  TellAll(kListener, onLoggedIn);
}

void LoginListener::OnLoginFailed(const std::string& error) {
  LoadTimeProfiler::LoadAbort("ColdBoot");
  if (AskForUpdate(error)) return;
  NetZentroFusionCog::GetInstance()->Notice_LoginFailure(error);
  DefaultLoginListener::OnLoginFailed(error);
  TellAll(kListener, onLoginFailed, error);
}

void LoginListener::OnDisconnected(const std::string& error) {
  NetZentroFusionCog::GetInstance()->Notice_LoginDisconnect();
  DefaultLoginListener::OnDisconnected(error);
  if (!AskForUpdate(error)) TellAll(kListener, onDisconnected, error);
}

void LoginListener::OnUpdateRequired(const std::string& storeLink) {
  DefaultLoginListener::OnUpdateRequired(storeLink);
  AskForUpdate(Hub::ERROR_ZENTRO_MIN_VERSION);
}

void LoginListener::OnLoginSupportUrl(const std::string& error, const std::string& link) {
  DefaultLoginListener::OnLoginSupportUrl(error, link);
  Hux::WindowManager::Instance()->ShowError(error);
}

void LoginListener::OnBannedUser(const std::string& error) {
  DefaultLoginListener::OnBannedUser(error);
  Hux::WindowManager::Instance()->ShowError(error);
}

void LoginListener::OnSoftMaintenance(bool active) { TellAll(kListener, onSoftMaintenance, active); }
