#pragma once

#include <string>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Tells a platform's game service of scores and achievements: of each the latest value, one after the other, once they
// have been quiet for a moment. What is reported while the player is not signed in there waits.
class PlatformManagerAbstract : public SubSystem, public Updatable {
 public:
  struct ScoreUpdate {
    std::string Id;
    int Score = 0;
  };
  struct ProgressUpdate {
    std::string Id;
    float Percent = 0;
  };

  void ReportScore(const std::string& leaderboardId, int score);
  void ReportProgress(const std::string& achievementId, float percent);
  void Delay(float seconds);  // holds back for at least so long what was reported; a new report ends that for its kind
  void ResetAchievements() { _progressUpdates.clear(); }

  virtual bool IsLoggedIn() const = 0;
  virtual void ShowLeaderboardUI() = 0;
  virtual void ShowAchievementsUI() = 0;

  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }
  void Update() override;

 protected:
  // Takes at least one out of the list, which has some. True when the service now has it; UpdatesDone must follow.
  virtual bool ApplyUpdates(std::vector<ProgressUpdate>& updates) = 0;
  virtual bool ApplyUpdates(std::vector<ScoreUpdate>& updates) = 0;
  void UpdatesDone() { _updateInProgress = false; }

 private:
  std::vector<ScoreUpdate> _scoreUpdates;
  std::vector<ProgressUpdate> _progressUpdates;
  float _scoreDelay = 0, _progressDelay = 0;  // in seconds
  bool _updateInProgress = false;
};

}  // namespace Hux::Zentro
