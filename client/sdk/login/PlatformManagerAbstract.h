#pragma once

#include <string>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Reports scores and achievements to the platform's game service: only the latest value of each, one at a time, after a
// moment without new reports. Reports wait while the player is not signed in to the service.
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
  void Delay(float seconds);  // delays pending reports by at least `seconds`; a new one resets the delay of its kind
  void ResetAchievements() { _progressUpdates.clear(); }

  virtual bool IsLoggedIn() const = 0;
  virtual void ShowLeaderboardUI() = 0;
  virtual void ShowAchievementsUI() = 0;

  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }
  void Update() override;

 protected:
  // Passes one or more updates to the service, or drops them, and removes them from the list, which is never empty.
  // Returns whether any were passed; if so, UpdatesDone must be called once the service has finished.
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
