// Shows what has happened on the map while the player was away.
#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "engine/core/Time.h"

using engine::time::Game;

// Builds the list of moments and how long each is shown. It does not start the clock: OnPlayReplay
// does that, and UpdateReplay then moves on.
void AvEStore::OnStartReplay(const AvE::StartReplay& action) {
  AvEState& state = MutableState();
  const AvE::InstanceData* instance = state.InstanceData.get();
  if (!instance) return;
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const auto steps = static_cast<float>(BalanceDataFacade::Instance().ave().towerRevealRadius);

  // The first moment is the starting point itself and takes no time. Both lists grow together, so
  // one index fits both.
  AvEState::ReplayState replay{.instanceId = instance->_id, .moments = {action.startTS}, .momentTimes = {0}};
  const std::int32_t lastTS = AvEUtils::GetNextNodeEventTS(instance, Hux::Time::Now() + 1, -1);
  float total = 0;
  // Each step asks for the event after ts, so ts has to grow for the loop to end.
  for (std::int32_t ts = AvEUtils::GetNextNodeEventTS(instance, action.startTS, 1); ts <= lastTS;
       ts = AvEUtils::GetNextNodeEventTS(instance, ts, 1)) {
    const bool isTower = AvEUtils::WasTowerClearedAtTS(*instance, ts);  // the fog around a tower takes longer to clear
    const float time = config.baseTimePerMoment * (isTower ? steps * config.FogRevealTowerDelayFactor : 1);
    replay.moments.push_back(ts);
    replay.momentTimes.push_back(time);
    total += time;
  }
  if (total > 0) {
    const float budget = std::min(total, config.maxReplayTime);
    // Scales the times to the budget. Times of 2, 2 and 6 seconds with a limit of 5 give shares of
    // 0.2, 0.2 and 0.6, and a linear curve would turn them into 1, 1 and 3 seconds. A total of 0
    // is left out, as it would divide by zero.
    for (float& time : replay.momentTimes) time = budget * config.replayTimeCurve.At(time / total);
  }
  state.replayState = std::move(replay);
  Notify();
}

void AvEStore::OnPlayReplay(const AvE::PlayReplay&) {
  if (auto& replay = MutableState().replayState)
    replay->nextIndexTime = Game() + AvEUIConfig::Instance().initialReplayDelay;
}

void AvEStore::OnPauseReplay(const AvE::PauseReplay&) {
  // Zero means paused, and UpdateReplay does nothing until OnPlayReplay sets a time again.
  if (auto& replay = MutableState().replayState) replay->nextIndexTime = 0;
}

void AvEStore::OnStepReplay(const AvE::StepReplay& action) {
  auto& replay = MutableState().replayState;
  if (!replay) return;
  const auto lastIndex = static_cast<std::int32_t>(replay->moments.size()) - 1;
  // Stops at both ends instead of wrapping. The list holds at least the starting moment, so the
  // upper bound is not below 0.
  replay->currentIndex = std::clamp(replay->currentIndex + action.direction, 0, lastIndex);
  Notify();
}

void AvEStore::UpdateReplay() {
  auto& replay = MutableState().replayState;
  if (!replay || replay->nextIndexTime == 0 || Game() <= replay->nextIndexTime) return;
  // With three moments, the index goes from 0 to 1 and 2, where the final delay is added. The next
  // step gives 3, which is past the end and finishes the replay.
  const auto next = static_cast<std::size_t>(++replay->currentIndex);
  if (next < replay->moments.size()) {
    const bool isLast = next + 1 == replay->moments.size();
    replay->nextIndexTime = Game() + replay->momentTimes[next] + (isLast ? AvEUIConfig::Instance().endReplayDelay : 0);
  } else {
    // Removed before the action goes out, so handlers no longer find a replay in the state.
    replay.reset();
    ReactiveViewLayer::Dispatcher::Dispatch(AvE::ReplayComplete());
  }
  Notify();
}
