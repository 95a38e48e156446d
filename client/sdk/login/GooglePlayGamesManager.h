#pragma once

#include "client/sdk/login/OutsideServices.h"
#include "client/sdk/login/PlatformManagerAbstract.h"
#include "client/sdk/login/PreferenceFlag.h"

namespace Hux::Zentro {

// The player's account at Google Play Games: signs in for GoogleAuthenticator, and tells of scores and achievements.
class GooglePlayGamesManager : public PlatformManagerAbstract, public IUseAppboy {
 public:
  static constexpr PreferenceFlag BrazeLinked{"gp-appboy-linked"};

  bool IsLoggedIn() const override;
  void Authenticate(bool silent, Action<bool> callback);  // whether the player is signed in now
  void GetAuthCode(Action<const std::string&> callback);  // proves it to the backend, once; empty when there is none
  void Logout();

  void ShowLeaderboardUI() override;
  void ShowAchievementsUI() override;
  void MaybeUpdateAppboy() override;
  void MaybeClearAppboy() override;
  void Initialize(const Config&) override {}

 private:
  bool ApplyUpdates(std::vector<ProgressUpdate>& updates) override;
  bool ApplyUpdates(std::vector<ScoreUpdate>& updates) override;

  Action<bool> authenticated_;  // all who wait for the service's next answer
};

}  // namespace Hux::Zentro
