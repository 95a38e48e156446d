#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/window/transitions/Track.h"

namespace Hux {

// One animation of a UITransition: tracks that run in parallel. Calls back in the frame after its last track has ended;
// a looping transition never calls back. There is only one callback; a new one replaces it.
//
// Functions whose names end in "Safe" first wait until the pending callback has been called. After 60 frames they call
// it themselves. If ForceCallbackExecution is false, they log an error instead, and do nothing.
class UITransition::Transition {
 public:
  int id = -1;  // referenced by the TriggerTransitionID of tracks
  std::string Name;
  bool IsLooping = false;
  bool FastDeviceOnly = false;  // skips to its end while LimitFEAnimation is on
  std::vector<Track> Tracks;

  // Starts from the beginning, even if it is playing.
  void Play(const Action<>& callback, bool useTimeScale = false);
  void Pause() { isPlaying_ = false; }  // a jump can resume it
  // Jumps to a progress between 0 and 1. Without a callback, the pending one is kept.
  void JumpToProgress(float percentComplete, bool playAfterJump, const Action<>& completionCallback = {},
                      bool useTimeScale = false);
  // Jumps to a time in seconds. Without a callback, the pending one is kept.
  void JumpToTime(float time, bool playAfterJump, const Action<>& completionCallback = {}, bool useTimeScale = false);
  void JumpToStart();                 // shows everything as it is before the first track starts
  void JumpToEnd(bool fireCallback);  // shows everything as it is after the last track has ended
  struct Config {                     // for functions whose names end in "Safe"
    static constexpr int NumFramesToWait = 60;
    bool ForceCallbackExecution = true;
  } config;
  void PlaySafe(const Action<>& callback, bool useTimeScale = false);
  void JumpToProgressSafe(float percentComplete, bool playAfterJump, const Action<>& completionCallback = {},
                          bool useTimeScale = false);
  void JumpToTimeSafe(float time, bool playAfterJump, const Action<>& completionCallback = {},
                      bool useTimeScale = false);
  void ExecuteCallback();

  bool IsPlaying() const { return isPlaying_; }
  bool UsesTimeScale() const { return useTimeScale_; }
  float CurrentTime() const { return currentTime_; }
  float CurrentProgress() const;
  float Duration() const;
  Track* GetTrackWithID(int id);
  Track* GetTrackWithName(std::string_view name);

  static void describe(auto& type) {
    Fields<&Transition::id, &Transition::Name, &Transition::IsLooping, &Transition::FastDeviceOnly,
           &Transition::Tracks>(type);
  }

 private:
  friend class UITransition;

  // Advances all tracks by `time`, or jumps to it. Returns whether the transition is still playing.
  bool UpdateTracks(float time, bool simulateToTime);
  void Reset();
  void StartClock(bool useTimeScale);
  // `errorFormat` has a placeholder for the transition's name.
  void WaitForCallback(Action<> operation, std::string_view errorFormat);
  // For each property of each object, returns the track that `isBetter` prefers; sorted by type.
  template <class IsBetter>
  std::vector<Track*> FindDecidingTracks(IsBetter isBetter);

  UITransition* owner_ = nullptr;
  bool isPlaying_ = false;
  bool useTimeScale_ = false;
  float currentTime_ = 0;
  Action<> callback_;
};

}  // namespace Hux
