/*
 * Turns Game Center's sign-in messages into answers to Authenticate. Init puts a receiving
 * component on a child of the hub's object; it forwards messages through Instance to the
 * authenticator, where they settle the waiting callbacks. A message can also come unasked:
 * `_currentId` is then updated, and a change of player ends the session.
 */
#include "client/sdk/login/GameCenterAuthenticator.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {

REGISTER_CLASS(ZentroGameCenterAuthenticator, engine::Component);

namespace {

struct GameCenterAuthData : AuthData {
  using AuthData::AuthData;
  std::string Name() const override { return Dot::String("alias", Data()); }
  std::string Email() const override { return {}; }
};

}  // namespace

GameCenterAuthenticator* GameCenterAuthenticator::Instance() {
  // The cast gives null if the login manager has no such authenticator, so callers must check the
  // result.
  return dynamic_cast<GameCenterAuthenticator*>(Hub::Instance()->LoginManager->GetAuthenticator(AuthName));
}

void GameCenterAuthenticator::Init(const Json&, Action<const std::string&, bool> callback) {
  if (!GameCenterService::Instance().IsAvailable()) return callback("", false);
  // Keeps repeated calls of Init from adding a second receiver.
  if (!engine::World::Instance().FindComponent<ZentroGameCenterAuthenticator>()) {
    engine::SceneObject::Create("gc_authenticator", &Hub::Instance()->Owner())->Add<ZentroGameCenterAuthenticator>();
  }
  callback("", true);
}

void GameCenterAuthenticator::Authenticate(bool silent, Action<const std::string&, const Json&> callback) {
  // A remembered refusal blocks only silent logins; an explicit one asks again, and a success
  // clears the flag.
  if (!GameCenterService::Instance().IsAvailable() || (silent && Cancelled())) return callback("", {});
  // Calls that overlap are added up, and the service's next message answers them all.
  _authCallback += callback;
  GameCenterService::Instance().Authenticate();
}

void GameCenterAuthenticator::OnAuthenticate(const Json& data) {
  Cancelled.Set(false);
  const std::string previousId = std::exchange(_currentId, Dot::String("id", data));
  // The callbacks are taken out before they run, so one that calls Authenticate again waits for
  // the next message. With none waiting, a change from player "A" to "B" is fatal, while a
  // repeated message for "A" does nothing.
  if (const auto callback = std::exchange(_authCallback, {})) {
    callback("", data);
  } else if (_currentId != previousId && !_currentId.empty() &&
             !GameCenterService::Instance().LocalPlayerId().empty()) {
    Hub::Instance()->FatalError(std::string(Hub::ERROR_GAMECENTER_LOGGED_IN));
  }
}

void GameCenterAuthenticator::OnAuthenticateError(const std::string& error) {
  _currentId.clear();
  if (const auto callback = std::exchange(_authCallback, {})) {
    // Set only if a login was waiting, so a failure that nobody requested does not block later
    // silent logins.
    Cancelled.Set(true);
    // An empty error is passed on as no error; any other text is replaced by a general message.
    callback(error.empty() ? "" : "ID_UI_SERVER_CANNOT_CONNECT", {});
  }
}

std::shared_ptr<AuthData> GameCenterAuthenticator::GetAuthData(const Json& record) {
  return std::make_shared<GameCenterAuthData>(record, *this);
}

void ZentroGameCenterAuthenticator::OnAuthenticate(const std::string& json) {
  // A message that arrives while there is no authenticator is dropped.
  if (auto* authenticator = GameCenterAuthenticator::Instance()) authenticator->OnAuthenticate(JSON::Parse(json));
}

void ZentroGameCenterAuthenticator::OnAuthenticateError(const std::string& error) {
  if (auto* authenticator = GameCenterAuthenticator::Instance()) authenticator->OnAuthenticateError(error);
}

}  // namespace Hux::Zentro
