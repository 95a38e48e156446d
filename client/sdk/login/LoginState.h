#pragma once

namespace Hux::Zentro {

enum class LoginState {
  Disconnected = 0,    // no session
  Initializing = 1,    // the first request of a run is on its way
  Initialized = 2,     // the ways of signing in are known
  Authenticating = 3,  // one of them is asked for the player's credentials
  LoggingIn = 4,       // the backend has them, and sends the session's data
  LoggedIn = 5,        // all of it is there
};

}  // namespace Hux::Zentro
