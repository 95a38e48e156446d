/*
 * Signs the player in to Google Play Games, sends scores and achievements there, and copies the
 * account's name and e-mail to the marketing profile. Sign-in requests gather in authenticated_
 * until the service answers. BrazeLinked records that the profile got its e-mail from this
 * account, so that MaybeClearAppboy ends only a subscription made here.
 */
#include "client/sdk/login/GooglePlayGamesManager.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/TosManager.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

// The vector must not be empty, since front() would then be undefined. The others keep their
// order.
template <class Update>
Update TakeFirst(std::vector<Update>& updates) {
  Update first = std::move(updates.front());
  updates.erase(updates.begin());
  return first;
}

}  // namespace

// ---- Signing in

bool GooglePlayGamesManager::IsLoggedIn() const { return GooglePlayGamesService::Instance().IsAuthenticated(); }

void GooglePlayGamesManager::Authenticate(bool silent, Action<bool> callback) {
  if (IsLoggedIn()) return callback(true);
  authenticated_ += callback;
  GooglePlayGamesService::Instance().Authenticate(silent, [this](bool isSignedIn) {
    // The list is emptied before the callbacks run, so one that calls Authenticate again waits for
    // a new answer. With two requests pending, the first answer runs both callbacks and the second
    // finds none.
    if (const Action<bool> callbacks = std::exchange(authenticated_, {})) callbacks(isSignedIn);
  });
}

void GooglePlayGamesManager::GetAuthCode(Action<const std::string&> callback) {
  GooglePlayGamesService::Instance().GetServerAuthCode(std::move(callback));
}

void GooglePlayGamesManager::Logout() { GooglePlayGamesService::Instance().SignOut(); }

// ---- Scores and achievements

bool GooglePlayGamesManager::ApplyUpdates(std::vector<ProgressUpdate>& updates) {
  const ProgressUpdate update = TakeFirst(updates);
  GooglePlayGamesService::Instance().ReportProgress(update.Id, update.Percent, [this] { UpdatesDone(); });
  return true;
}

bool GooglePlayGamesManager::ApplyUpdates(std::vector<ScoreUpdate>& updates) {
  const ScoreUpdate update = TakeFirst(updates);
  GooglePlayGamesService::Instance().ReportScore(update.Id, update.Score, [this] { UpdatesDone(); });
  return true;
}

void GooglePlayGamesManager::ShowLeaderboardUI() { GooglePlayGamesService::Instance().ShowLeaderboardUI(); }
void GooglePlayGamesManager::ShowAchievementsUI() { GooglePlayGamesService::Instance().ShowAchievementsUI(); }

// ---- The marketing profile

void GooglePlayGamesManager::MaybeUpdateAppboy() {
  if (!IsLoggedIn() || BrazeLinked() || FacebookManager::BrazeLinked() || !Hub().TosManager->GetEmailOptin()) return;
  MarketingProfile& profile = MarketingProfile::Instance();
  const std::string displayName = GooglePlayGamesService::Instance().UserDisplayName();
  const std::string address = GooglePlayGamesService::Instance().UserEmail();
  if (const std::string_view name = engine::Trim(displayName); !name.empty()) {
    // Splits at the last blank: "Ana Maria Silva" gives "Ana Maria" and "Silva". Without a blank,
    // the whole name is the first name and the last name is empty.
    const std::size_t blank = name.rfind(' ');
    profile.SetFirstName(std::string(name.substr(0, blank)));
    profile.SetLastName(std::string(blank == name.npos ? "" : name.substr(blank + 1)));
  }
  if (const std::string_view email = engine::Trim(address); !email.empty()) {
    profile.SetEmail(std::string(email));
    profile.SetEmailSubscription(true);
    // Set only with an e-mail, so an account that gives just a name is tried again at the next
    // call.
    BrazeLinked.Set(true);
  }
}

void GooglePlayGamesManager::MaybeClearAppboy() {
  if (!BrazeLinked()) return;
  MarketingProfile::Instance().SetEmailSubscription(false);
  BrazeLinked.Set(false);
}

}  // namespace Hux::Zentro
