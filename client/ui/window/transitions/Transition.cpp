/*
 * Drives a list of tracks on one clock, with jumps, loops and a single pending callback. Play
 * resets the tracks, shows the state before the first one starts, and marks the transition as
 * playing; UpdateTracks then advances them until all are complete and schedules the callback.
 * ExecuteCallback empties callback_, which is also how the waiting functions see that a play is
 * over. The owner must be set before playing or jumping, since the clock, the coroutines and a
 * second playing flag belong to it.
 */
#include "client/ui/window/transitions/Transition.h"

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/SafeAction.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

namespace Hux {

void UITransition::Transition::Play(const Action<>& callback, bool useTimeScale) {
  if (isPlaying_ && callback_ && callback_ != callback) {
    Debug::LogError(
        "UITransition.Play(..): we're going to stomp on the call-back of a UITransition that is already playing!");
  }
  callback_ = callback;
  StartClock(useTimeScale);
  // Comes before JumpToStart, because To and By tracks must capture the values that the objects
  // have now, before the start state overwrites them.
  Reset();
  JumpToStart();
  isPlaying_ = owner_->isPlaying_ = true;
}

void UITransition::Transition::JumpToProgress(float percentComplete, bool playAfterJump,
                                              const Action<>& completionCallback, bool useTimeScale) {
  if (isPlaying_ && callback_ && callback_ != completionCallback) {
    Debug::LogError(
        "UITransition.JumpToProgress(..): we're going to stomp on the call-back of a UITransition that is already "
        "playing!");
  }
  JumpToTime(Duration() * percentComplete, playAfterJump, completionCallback, useTimeScale);
}

void UITransition::Transition::JumpToTime(float time, bool playAfterJump, const Action<>& completionCallback,
                                          bool useTimeScale) {
  if (completionCallback) callback_ = completionCallback;
  // Value tracks set this flag but don't clear it, so after a jump backwards the finished ones
  // would stay still. The tracks aren't reset: To and By keep the values captured earlier.
  for (Track& track : Tracks) track.Complete = false;
  StartClock(useTimeScale);
  UpdateTracks(time, /*simulateToTime=*/true);
  if (playAfterJump) isPlaying_ = owner_->isPlaying_ = true;
}

void UITransition::Transition::StartClock(bool useTimeScale) {
  useTimeScale_ = useTimeScale;
  // The time is kept in the owner, so starting one transition moves it for the owner's others as
  // well.
  owner_->lastUpdateTime_ = engine::time::Real();
}

void UITransition::Transition::Reset() {
  for (Track& track : Tracks) track.Reset();
}

bool UITransition::Transition::UpdateTracks(float time, bool simulateToTime) {
  const bool isLimited = FastDeviceOnly && LimitFEAnimation && !simulateToTime;
  if (isLimited) {
    // No callback from here, because the code below schedules it for the next frame.
    JumpToEnd(false);
  } else {
    currentTime_ = simulateToTime ? time : currentTime_ + time;
    for (Track& track : Tracks) track.Update(time, simulateToTime);
  }
  // True for an empty list too, so a transition without tracks ends at its first update and still
  // calls back.
  isPlaying_ = !std::ranges::all_of(Tracks, &Track::Complete);
  if (isPlaying_) return true;
  // A limited transition ends even if it loops; otherwise it would restart and skip to its end
  // forever, without calling back.
  if (IsLooping && !isLimited) {
    // Captures anew, so a looping By track that adds 10 runs from 0 to 10 and then from 10 to 20.
    Reset();
    JumpToStart();
    isPlaying_ = true;
    return true;
  }
  if (callback_) Coroutines::NextFrame(SafeAction::Wrap(owner_, [this] { ExecuteCallback(); }));
  return false;
}

void UITransition::Transition::ExecuteCallback() {
  // Cleared first, because the callback may play this transition again with another callback.
  const Action<> callback = std::exchange(callback_, {});
  engine::NotifyAll("the callback of a UITransition", callback);
}

template <class IsBetter>
std::vector<UITransition::Track*> UITransition::Transition::FindDecidingTracks(IsBetter isBetter) {
  std::vector<Track*> deciding;
  for (Track& track : Tracks) {
    if (!track.Target) {
      Debug::LogWarning("UITransition Target is missing on transition named: '{0}'", Name);
      continue;
    }
    // Tracks of the same type and target compete. In a tie the earlier one in the list stays, as
    // `isBetter` is a strict comparison.
    const auto rival = std::ranges::find_if(
        deciding, [&](const Track* other) { return other->Type == track.Type && other->Target == track.Target; });
    if (rival == deciding.end()) {
      deciding.push_back(&track);
    } else if (isBetter(track, **rival)) {
      *rival = &track;
    }
  }
  // Follows the order of the TYPE enum, so colors are applied after alphas.
  std::ranges::stable_sort(deciding, {}, &Track::Type);
  return deciding;
}

void UITransition::Transition::JumpToStart() {
  currentTime_ = 0;
  const auto startsFirst = [](const Track& a, const Track& b) { return a.ActualStartTime() < b.ActualStartTime(); };
  for (Track* track : FindDecidingTracks(startsFirst)) {
    // At its own start a track has an elapsed time of 0, which applies its start value but sends
    // no event. Of two moves that start at 0.2 and 1.5, the first decides where the object begins.
    // The timer then goes back to 0, so that the track waits for its start again.
    track->Update(track->ActualStartTime(), /*simulateToTime=*/true);
    track->InternalTimer = 0;
    track->Complete = false;
  }
}

void UITransition::Transition::JumpToEnd(bool fireCallback) {
  if (isPlaying_ && fireCallback) ExecuteCallback();
  currentTime_ = Duration();
  const auto endsLast = [](const Track& a, const Track& b) { return a.EndTime() > b.EndTime(); };
  for (Track* track : FindDecidingTracks(endsLast)) track->Update(track->EndTime(), /*simulateToTime=*/true);
  // Includes the tracks that lost to a rival, which would otherwise go on changing the property.
  // isPlaying_ is left to the next UpdateTracks, which finds all tracks complete.
  for (Track& track : Tracks) {
    track.InternalTimer = currentTime_;
    track.Complete = true;
  }
}

float UITransition::Transition::Duration() const {
  float duration = 0;
  for (const Track& track : Tracks) {
    const bool isParticles = track.Type == Track::TYPE::PARTICLE;  // particles may outlast the transition
    // A particle track that starts at 0.5 and lasts 3 adds 0.5 here, not 3.5.
    duration = std::max(duration, isParticles ? track.ActualStartTime() : track.EndTime());
  }
  return duration;
}

float UITransition::Transition::CurrentProgress() const {
  const float duration = Duration();
  // Without a length the transition counts as finished, which also avoids dividing by zero.
  return duration > 0 ? currentTime_ / duration : 1;
}

UITransition::Track* UITransition::Transition::GetTrackWithID(int wanted) {
  return engine::Find(Tracks, wanted, &Track::id);
}

UITransition::Track* UITransition::Transition::GetTrackWithName(std::string_view name) {
  return engine::Find(Tracks, name, &Track::Name);
}

// ---- Waiting for the pending callback

void UITransition::Transition::PlaySafe(const Action<>& callback, bool useTimeScale) {
  // Captures copies, because the operation may run frames later, when the caller's arguments are
  // gone.
  WaitForCallback([=, this] { Play(callback, useTimeScale); },
                  "Transition: {0} never finished playing - so we weren't able to set a new Transition.Play");
}

void UITransition::Transition::JumpToProgressSafe(float percentComplete, bool playAfterJump,
                                                  const Action<>& completionCallback, bool useTimeScale) {
  WaitForCallback([=, this] { JumpToProgress(percentComplete, playAfterJump, completionCallback, useTimeScale); },
                  "WaitToJumpToProgress waited for a minute - but the currently playing transition ({0}) never "
                  "finished");
}

void UITransition::Transition::JumpToTimeSafe(float time, bool playAfterJump, const Action<>& completionCallback,
                                              bool useTimeScale) {
  WaitForCallback([=, this] { JumpToTime(time, playAfterJump, completionCallback, useTimeScale); },
                  "Transition: {0} never finished playing - so we weren't able to set a Transition.JumpToTime");
}

void UITransition::Transition::WaitForCallback(Action<> operation, std::string_view errorFormat) {
  // `errorFormat` is a view that is held across frames, so callers must pass text that outlives
  // the wait, such as a literal.
  owner_->StartRoutine([this, errorFormat, operation = std::move(operation)]() -> engine::Routine {
    // Without a pending callback there is no wait. The frame limit is needed for looping
    // transitions, whose callback stays pending.
    for (int frame = 0; callback_ && frame < Config::NumFramesToWait; ++frame) co_await engine::NextFrame();
    if (callback_ && !config.ForceCallbackExecution) {
      Debug::LogError(errorFormat, Name);
      co_return;
    }
    // Must precede the operation, which can replace callback_ and so lose the overdue one.
    ExecuteCallback();
    operation();
  });
}

}  // namespace Hux
