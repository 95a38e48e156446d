#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/EventEmitter.h"
#include "client/sdk/login/PlatformManagerAbstract.h"
#include "engine/scene/Component.h"

namespace Hux::Zentro {

// Receives Game Center's messages about scores, achievements and challenges, and emits them as events.
class ZentroGameCenterManager : public engine::Component {
 public:
  EventEmitter Events;

  // Messages from the service.
  void OnAchievementChallengePlayerList(const std::string& players);
  void OnScoreChallengePlayerList(const std::string& players);
  void OnActiveChallengeList(const std::string& challenges);
  void OnLeaderboardTitle(const std::string& idAndTitle);  // separated by ";"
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

// Apple's Game Center. Scores and achievements are never reported to it, because IsLoggedIn is always false; its
// screens and messages work if the platform has them.
//
// Getters request nothing, but wait for the service's next message of their kind. Their callbacks get the name or ID
// passed to the getter, if any, and the list in the message, in the service's format.
class GameCenterManager : public PlatformManagerAbstract {
 public:
  GameCenterManager();

  using Answer = Action<const std::string&, const std::string&>;
  void GetAchievementChallengeablePlayers(const std::string& achievementName, Answer callback);
  void GetScoreChallengeablePlayers(const std::string& leaderboardId, std::int64_t playerScore, Answer callback);
  void GetActiveChallenges(Action<const std::string&> callback);
  // The callback gets all titles that arrive from now on, with the ids of their leaderboards.
  void GetLeaderboardTitle(Answer callback) { _leaderboardTitleCallback = std::move(callback); }

  bool IsLoggedIn() const override { return false; }
  void ShowLeaderboardUI() override;
  void ShowAchievementsUI() override;
  void Initialize(const Config&) override {}

 private:
  bool ApplyUpdates(std::vector<ProgressUpdate>& updates) override {
    updates.clear();
    return false;
  }
  bool ApplyUpdates(std::vector<ScoreUpdate>& updates) override {
    updates.clear();
    return false;
  }
  void OnLeaderboardTitle(const Json& message) const;

  engine::Ref<ZentroGameCenterManager> _callbacks;  // on a child of the hub's object, so it is destroyed with the hub
  Answer _leaderboardTitleCallback;
};

}  // namespace Hux::Zentro
