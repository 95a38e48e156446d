/*
 * Collects scores and achievement progress in two lists with one entry per id, and hands a list to
 * ApplyUpdates once half a second has passed without a new report of its kind. Update drives this
 * while the manager is connected and signed in; it holds further lists back until UpdatesDone is
 * called.
 */
#include "client/sdk/login/PlatformManagerAbstract.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {
namespace {

constexpr float kDefaultDelay = 0.5f;  // in seconds

template <class Update>
Update& FindOrAdd(std::vector<Update>& updates, const std::string& id) {
  Update* update = engine::Find(updates, id, &Update::Id);
  return update ? *update : updates.emplace_back(Update{id});
}

}  // namespace

void PlatformManagerAbstract::ReportScore(const std::string& leaderboardId, int score) {
  FindOrAdd(_scoreUpdates, leaderboardId).Score = score;
  _scoreDelay = kDefaultDelay;
}

void PlatformManagerAbstract::ReportProgress(const std::string& achievementId, float percent) {
  FindOrAdd(_progressUpdates, achievementId).Percent = std::clamp(percent, 0.0f, 100.0f);
  _progressDelay = kDefaultDelay;
}

void PlatformManagerAbstract::Delay(float seconds) {
  _scoreDelay = std::max(_scoreDelay, seconds);
  _progressDelay = std::max(_progressDelay, seconds);
}

void PlatformManagerAbstract::Update() {
  if (State() != SubSystemState::Connected || !IsLoggedIn()) return;
  // Both delays run on while an update is in progress, so the next list can go out at the first
  // Update after it is done.
  _progressDelay -= Time::deltaTime();
  _scoreDelay -= Time::deltaTime();
  if (_updateInProgress) return;
  const auto sendUpdates = [this](const char* what, auto& updates) {
    engine::log::Info("Doing {} updates {}", what, updates.size());
    _updateInProgress = true;  // set first, because the service may finish within the call
    if (!ApplyUpdates(updates)) _updateInProgress = false;
  };
  // Progress goes first. Scores that are due as well wait for a later call.
  if (!_progressUpdates.empty() && _progressDelay < 0) {
    sendUpdates("progress", _progressUpdates);
  } else if (!_scoreUpdates.empty() && _scoreDelay < 0) {
    sendUpdates("score", _scoreUpdates);
  }
}

}  // namespace Hux::Zentro
