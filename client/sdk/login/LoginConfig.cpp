#include "client/sdk/login/LoginConfig.h"

#include "client/sdk/login/DefaultLoginListener.h"
#include "client/sdk/login/DeviceAuthenticator.h"

namespace Hux::Zentro {

LoginConfig::LoginConfig()
    : Listener(std::make_shared<DefaultLoginListener>()), Authenticators{AuthenticatorOf<DeviceAuthenticator>} {}

}  // namespace Hux::Zentro
