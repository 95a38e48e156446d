#pragma once

#include <string>
#include <vector>

#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/PlatformManagerAbstract.h"
#include "client/sdk/login/PreferenceFlag.h"

namespace Hux::Zentro {

// The player's Google Play Games account: signs in for GoogleAuthenticator, and reports scores and achievements.
class GooglePlayGamesManager : public PlatformManagerAbstract, public IUseAppboy {
 public:
  static constexpr PreferenceFlag BrazeLinked{"gp-appboy-linked"};

  bool IsLoggedIn() const override;
  void Authenticate(bool silent, Action<bool> callback);  // the callback gets whether the player is signed in now
  void GetAuthCode(Action<const std::string&> callback);  // one-time proof of the sign-in for the backend; may be empty
  void Logout();

  void ShowLeaderboardUI() override;
  void ShowAchievementsUI() override;
  void MaybeUpdateAppboy() override;
  void MaybeClearAppboy() override;
  void Initialize(const Config&) override {}

 private:
  bool ApplyUpdates(std::vector<ProgressUpdate>& updates) override;
  bool ApplyUpdates(std::vector<ScoreUpdate>& updates) override;

  Action<bool> authenticated_;  // callbacks that wait for the service's next answer
};

}  // namespace Hux::Zentro
