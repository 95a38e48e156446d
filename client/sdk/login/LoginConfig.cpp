#include "client/sdk/login/LoginConfig.h"

#include "client/sdk/login/AppleAuthenticator.h"
#include "client/sdk/login/DefaultLoginListener.h"
#include "client/sdk/login/DeviceAuthenticator.h"
#include "client/sdk/login/FacebookAuthenticator.h"
#include "client/sdk/login/GameCenterAuthenticator.h"
#include "client/sdk/login/GoogleAuthenticator.h"

namespace Hux::Zentro {

LoginConfig::LoginConfig()
    : Listener(std::make_shared<DefaultLoginListener>()),
      Authenticators{AuthenticatorOf<DeviceAuthenticator>, AuthenticatorOf<AppleAuthenticator>,
                     AuthenticatorOf<GameCenterAuthenticator>, AuthenticatorOf<FacebookAuthenticator>,
                     AuthenticatorOf<GoogleAuthenticator>} {}

}  // namespace Hux::Zentro
