#pragma once

#include <string>
#include <vector>

#include "client/ui/window/transitions/Track.h"

namespace Hux {

// One animation of a UITransition: tracks that run side by side. It calls back in the frame after its last track has
// ended; a looping one never does. It holds one callback, and a later one takes its place.
class UITransition::Transition {
 public:
  int id = -1;  // by which the triggers of tracks refer to it
  std::string Name;
  bool IsLooping = false;
  bool FastDeviceOnly = false;  // while LimitFEAnimation is on, it is over at once
  std::vector<Track> Tracks;

  // From the beginning, even if it is playing.
  void Play(const Action<>& callback, bool useTimeScale = false);
  void Pause() { isPlaying_ = false; }  // a jump can take it up again
  // To a place between 0 and 1, or to so many seconds. Without a callback, the one that waits goes on waiting.
  void JumpToProgress(float percentComplete, bool playAfterJump, const Action<>& completionCallback = {},
                      bool useTimeScale = false);
  void JumpToTime(float time, bool playAfterJump, const Action<>& completionCallback = {}, bool useTimeScale = false);
  // Everything looks as it does before the first track starts, or after the last one has ended.
  void JumpToStart();
  void JumpToEnd(bool fireCallback);
  // The same once nobody waits for its end any more. After 60 frames who still does is called at once; or, without
  // ForceCallbackExecution, nothing comes of it but a complaint.
  struct Config {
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

  // Moves all tracks on by a time, or to it. Whether it still plays.
  bool UpdateTracks(float time, bool simulateToTime);
  void Reset();
  void StartClock(bool useTimeScale);
  void WaitForCallback(Action<> operation, std::string_view complaint);  // which has a place for its name
  // Of the tracks that change the same property of the same object the one that `isBetter` prefers; kind by kind.
  template <class IsBetter>
  std::vector<Track*> Deciding(IsBetter isBetter);

  UITransition* owner_ = nullptr;
  bool isPlaying_ = false;
  bool useTimeScale_ = false;
  float currentTime_ = 0;
  Action<> callback_;
};

}  // namespace Hux
