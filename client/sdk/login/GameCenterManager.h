#pragma once

#include "client/core/runtime/EventEmitter.h"
#include "client/sdk/login/PlatformManagerAbstract.h"
#include "engine/scene/Component.h"

namespace Hux::Zentro {

// Hears what Game Center tells of scores, achievements and challenges, and passes it on as events.
class ZentroGameCenterManager : public engine::Component {
 public:
  EventEmitter Events;

  // Messages from the service.
  void OnAchievementChallengePlayerList(const std::string& players);
  void OnScoreChallengePlayerList(const std::string& players);
  void OnActiveChallengeList(const std::string& challenges);
  void OnLeaderboardTitle(const std::string& idAndTitle);  // with a ; between them
  void OnReportScore(const std::string& error);
  void OnReportProgress(const std::string& error);
  static void describe(auto& type) {
    type.method("OnAchievementChallengePlayerList", &ZentroGameCenterManager::OnAchievementChallengePlayerList);
    type.method("OnScoreChallengePlayerList", &ZentroGameCenterManager::OnScoreChallengePlayerList);
    type.method("OnActiveChallengeList", &ZentroGameCenterManager::OnActiveChallengeList);
    type.method("OnLeaderboardTitle", &ZentroGameCenterManager::OnLeaderboardTitle);
    type.method("OnReportScore", &ZentroGameCenterManager::OnReportScore);
    type.method("OnReportProgress", &ZentroGameCenterManager::OnReportProgress);
  }
};

// Apple's game service. Nobody signs in to it here, so no report goes out; its screens and its messages work where the
// platform has them.
class GameCenterManager : public PlatformManagerAbstract {
 public:
  GameCenterManager();

  // Callbacks for the service's next message of that kind: what was asked for, and the list as the service writes it.
  using Answer = Action<const std::string&, const std::string&>;
  void GetAchievementChallengeablePlayers(const std::string& achievementName, Answer callback);
  void GetScoreChallengeablePlayers(const std::string& leaderboardId, Answer callback);
  void GetActiveChallenges(Action<const std::string&> callback);
  // From now on for every title that comes, with its leaderboard's id.
  void GetLeaderboardTitle(Answer callback) { _leaderboardTitleCallback = std::move(callback); }

  bool IsLoggedIn() const override { return false; }
  void ShowLeaderboardUI() override;
  void ShowAchievementsUI() override;
  void Initialize(const Config&) override {}

 private:
  bool ApplyUpdates(std::vector<ProgressUpdate>& updates) override { return updates.clear(), false; }
  bool ApplyUpdates(std::vector<ScoreUpdate>& updates) override { return updates.clear(), false; }
  void OnLeaderboardTitle(const Json& message) const;

  engine::Ref<ZentroGameCenterManager> _callbacks;  // on an object of the hub, with which it goes
  Answer _leaderboardTitleCallback;
};

}  // namespace Hux::Zentro
