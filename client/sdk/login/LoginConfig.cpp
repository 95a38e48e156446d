/*
 * Sets the default listener and the default ways to sign in, which a game can replace before the
 * hub starts.
 */
#include "client/sdk/login/LoginConfig.h"

#include "client/sdk/login/AppleAuthenticator.h"
#include "client/sdk/login/DefaultLoginListener.h"
#include "client/sdk/login/DeviceAuthenticator.h"
#include "client/sdk/login/FacebookAuthenticator.h"
#include "client/sdk/login/GameCenterAuthenticator.h"
#include "client/sdk/login/GoogleAuthenticator.h"

namespace Hux::Zentro {

// The entries are functions, not objects: LoginManager calls them once to collect init data and
// again for the authenticators it keeps.
LoginConfig::LoginConfig()
    : Listener(std::make_shared<DefaultLoginListener>()),
      Authenticators{CreateAuthenticator<DeviceAuthenticator>, CreateAuthenticator<AppleAuthenticator>,
                     CreateAuthenticator<GameCenterAuthenticator>, CreateAuthenticator<FacebookAuthenticator>,
                     CreateAuthenticator<GoogleAuthenticator>} {}

}  // namespace Hux::Zentro
