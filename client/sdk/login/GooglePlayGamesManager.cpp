#include "client/sdk/login/GooglePlayGamesManager.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/TosManager.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

GooglePlayGamesService& PlayGames() { return GooglePlayGamesService::Instance(); }

template <class Update>
Update TakeFirst(std::vector<Update>& updates) {
  Update first = std::move(updates.front());
  updates.erase(updates.begin());
  return first;
}

}  // namespace

// ---- Signing in

bool GooglePlayGamesManager::IsLoggedIn() const { return PlayGames().IsAuthenticated(); }

void GooglePlayGamesManager::Authenticate(bool silent, Action<bool> callback) {
  if (IsLoggedIn()) return callback(true);
  authenticated_ += callback;
  PlayGames().Authenticate(silent, [this](bool isSignedIn) {
    if (const Action<bool> callbacks = std::exchange(authenticated_, {})) callbacks(isSignedIn);
  });
}

void GooglePlayGamesManager::GetAuthCode(Action<const std::string&> callback) {
  PlayGames().GetServerAuthCode(std::move(callback));
}

void GooglePlayGamesManager::Logout() { PlayGames().SignOut(); }

// ---- Scores and achievements

bool GooglePlayGamesManager::ApplyUpdates(std::vector<ProgressUpdate>& updates) {
  const ProgressUpdate update = TakeFirst(updates);
  PlayGames().ReportProgress(update.Id, update.Percent, [this] { UpdatesDone(); });
  return true;
}

bool GooglePlayGamesManager::ApplyUpdates(std::vector<ScoreUpdate>& updates) {
  const ScoreUpdate update = TakeFirst(updates);
  PlayGames().ReportScore(update.Id, update.Score, [this] { UpdatesDone(); });
  return true;
}

void GooglePlayGamesManager::ShowLeaderboardUI() { PlayGames().ShowLeaderboardUI(); }
void GooglePlayGamesManager::ShowAchievementsUI() { PlayGames().ShowAchievementsUI(); }

// ---- The marketing profile

void GooglePlayGamesManager::MaybeUpdateAppboy() {
  if (!IsLoggedIn() || BrazeLinked() || FacebookManager::BrazeLinked() || !Hub().TosManager->GetEmailOptin()) return;
  MarketingProfile& profile = MarketingProfile::Instance();
  const std::string displayName = PlayGames().UserDisplayName();
  const std::string address = PlayGames().UserEmail();
  if (const std::string_view name = engine::Trim(displayName); !name.empty()) {
    const std::size_t blank = name.rfind(' ');
    profile.SetFirstName(std::string(name.substr(0, blank)));
    profile.SetLastName(std::string(blank == name.npos ? "" : name.substr(blank + 1)));
  }
  if (const std::string_view email = engine::Trim(address); !email.empty()) {
    profile.SetEmail(std::string(email));
    profile.SetEmailSubscription(true);
    BrazeLinked.Set(true);
  }
}

void GooglePlayGamesManager::MaybeClearAppboy() {
  if (!BrazeLinked()) return;
  MarketingProfile::Instance().SetEmailSubscription(false);
  BrazeLinked.Set(false);
}

}  // namespace Hux::Zentro
