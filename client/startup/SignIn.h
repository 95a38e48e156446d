#pragma once

#include <string>

#include "client/core/runtime/Coroutines.h"
#include "client/session/BuildConstants.h"
#include "client/ui/window/WindowInfo.h"

namespace Hux {

// Signs the player in when the game starts, and again when the session has ended. While the backend cannot be reached
// the player sees a notice; it goes as soon as the game can go on.
class SignIn : public engine::Component {
 public:
  // With the first scene, on an object that lives as long as the game.
  static void Begin(const ServerEnv& env = ServerEnv::Packaged());

 protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  static constexpr float kPatience = 1;     // in seconds: for so long a lost connection is no news
  static constexpr float kRetryDelay = 10;  // before the next login, when something is wrong

  void OnLoggedIn();
  void OnLoginFailed(const std::string& error);
  void OnDisconnected(const std::string& error);
  void GoOnAfter(const std::string& error);
  void LogIn();
  void LogInLater(float seconds);
  bool IsCutOff() const;
  void CheckSession();
  void Tell(const std::string& text, bool asksForRetry);
  void CloseNotice();

  std::string url_;  // of the backend
  WindowInfoPtr notice_;
  std::string told_;        // by it
  bool hasFailed_ = false;  // the notice says why, until the next login
  float cutOffFor_ = 0;     // in seconds
  Coroutines::Handle retry_;
};

}  // namespace Hux
