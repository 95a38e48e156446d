#pragma once

namespace Hux::Zentro {

enum class LoginState {
  Disconnected = 0,    // no session
  Initializing = 1,    // waiting for the backend's settings, once per run
  Initialized = 2,     // the ways of signing in are known
  Authenticating = 3,  // waiting for the player's credentials
  LoggingIn = 4,       // sending the credentials and loading the session's data
  LoggedIn = 5,        // all data has been received
};

}  // namespace Hux::Zentro
